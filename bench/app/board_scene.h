/*
 * Builds a repeatable board in its constructor: camera and sun first, then ground and hole, then a
 * grid of cells filled with items. Shape makes the scenery and keeps no pointer to it, while Item
 * adds its renderer to `items`, so a benchmark can reach the items and the camera afterwards. The
 * struct frees nothing itself; its pointers refer to objects made through GameObject::Create.
 */
#pragma once
// A board as in the middle of a level: groups of small items and single large ones around the hole.
#include "engine/core/game_object.h"
#include "engine/core/time.h"
#include "engine/picture/camera.h"
#include "engine/picture/renderers.h"

namespace talmo {

struct BoardScene {
    Camera* camera;
    std::vector<MeshRenderer*> items;

    explicit BoardScene(int columns = 6, int rows = 10, float smallShare = 0.8f, const char* ground = "grass") {
        // The fixed seed has to come before the first random draw, so that kinds, sizes and turns
        // come out the same in each run and timings stay comparable.
        Random::Seed(7);
        GameObject* eye = GameObject::Create("Eye");
        eye->tag = "MainCamera";
        eye->SetPosition({0, 12.1f, -5.9f});
        eye->SetEuler({64, 0, 0});
        camera = eye->AddComponent<Camera>();
        camera->fieldOfView = 60;
        GameObject* sun = GameObject::Create("Sun");
        sun->SetEuler({50, 35, 0});
        sun->AddComponent<Sun>();

        Shape("Ground", "plane", ground, {0, 0, 5}, Vec3(40, 1, 44));
        GameObject* hole = GameObject::Create("Hole");
        hole->SetLocalScale(0.7f);
        hole->AddComponent<HoleCut>()->radius = 1;
        Shape("Pit", "pit", "pit", {0, 0, 0}, {1, 3, 1}, hole);
        Shape("Rim", "ring", "rim", {0, 0.01f, 0}, Vec3(0.97f), hole);

        const char* const kinds[] = {"burger", "steak", "mango", "cookie", "apple", "cake", "fries", "pizza",
                                     "cheese", "grapes", "strawberry"};
        for (int row = 0; row < rows; ++row)
            for (int column = 0; column < columns; ++column) {
                // Centres the grid on the hole: 6 columns give x from -2.5 to 2.5, 10 rows give z
                // from -4.5 to 4.5.
                const Vec3 middle(float(column) - float(columns - 1) / 2, 0, float(row) - float(rows - 1) / 2);
                // Keeps the cells over the hole empty. With 6 by 10 that drops the four at x and z
                // of ±0.5 and leaves 56.
                if (std::abs(middle.x) < 1 && std::abs(middle.z) < 1.1f) continue;
                const Mesh mesh = Mesh::Get(kinds[Random::Range(0, int(std::size(kinds)))]);
                // A higher smallShare turns more cells into groups of four small items, and so
                // raises the item count.
                if (Random::Unit() > smallShare) {
                    Item(mesh, middle, 1);
                } else {
                    for (int i = 0; i < 4; ++i)
                        Item(mesh, middle + Vec3(i & 1 ? 0.235f : -0.235f, 0, i & 2 ? 0.235f : -0.235f), 0.45f);
                }
            }
    }

    void Item(const Mesh& mesh, Vec3 at, float size) {
        GameObject* object = GameObject::Create(mesh.Name());
        object->SetPosition(at);
        object->SetLocalScale(size);
        object->SetEuler({0, Random::Range(-14.f, 14.f), 0});
        items.push_back(object->AddComponent<MeshRenderer>());
        items.back()->mesh = mesh;
        items.back()->blob = 0.5f;
    }

    // Place and scale are relative to the parent, so the rim's 0.97 under the hole's 0.7 ends up
    // as about 0.68.
    static void Shape(const char* name, const char* mesh, const char* material, Vec3 at, Vec3 scale, GameObject* parent = nullptr) {
        GameObject* object = GameObject::Create(name, parent);
        object->SetLocalPosition(at);
        object->SetLocalScale(scale);
        auto* renderer = object->AddComponent<MeshRenderer>();
        renderer->mesh = Mesh::Get(mesh);
        renderer->material = Material::Get(material);
        renderer->castShadow = false;
    }
};

}  // namespace talmo
