// Cameras, meshes and particles: numbers, not pictures.
#include <gmock/gmock.h>

#include "engine/core/codec.h"
#include "engine/core/frame_loop.h"
#include "engine/core/templates.h"
#include "engine/picture/camera.h"
#include "engine/picture/gpu.h"
#include "engine/picture/mesh.h"
#include "engine/picture/particles.h"
#include "engine/picture/renderers.h"

namespace talmo {
namespace {

// Gives each test a way to put a component on a posed object and to compare points. The destructor
// shuts the frame loop down after each test, also when an ASSERT has cut it short.
class PictureTest : public testing::Test {
protected:
    ~PictureTest() override { FrameLoop::Shutdown(); }

    template <class T> static T* Add(Vec3 position = Vec3(0), Vec3 euler = Vec3(0)) {
        GameObject* object = GameObject::Create("Object");
        object->SetPosition(position);
        object->SetEuler(euler);
        return object->AddComponent<T>();
    }
    // Measures the distance between the points, not each axis, and prints the point found when it
    // fails.
    static void ExpectNear(Vec3 found, Vec3 wanted, float room = 0.01f) {
        EXPECT_LT(glm::length(found - wanted), room) << found.x << " " << found.y << " " << found.z;
    }
};

TEST_F(PictureTest, CamerasTurnWorldPointsToScreenPointsAndBack) {
    Frame::SetSize(1000, 2000);
    // Screen points are in pixels from the lower left, with the depth in front of the camera as z.
    // The orthographic view is 10 high, so 5 up is the top edge at 2000 and 2.5 to the side is the
    // right edge at 1000.
    struct {
        bool orthographic;
        RectArea viewport;
        Vec3 world, screen;
    } const cases[] = {
        // From (0, 10, 0) straight down with z up on the screen.
        {true, {0, 0, 1, 1}, {0, 0, 0}, {500, 1000, 10}},
        {true, {0, 0, 1, 1}, {2.5f, 0, 5}, {1000, 2000, 10}},
        {true, {0.5f, 0, 0.5f, 0.5f}, {0, 2, 5}, {750, 1000, 8}},
        {false, {0, 0, 1, 1}, {0, 0, 10}, {500, 2000, 10}},
        {false, {0, 0, 1, 1}, {2.5f, 5, 0}, {1000, 1000, 5}},
        {false, {0, 0, 1, 1}, {0, 12, 0}, {500, 1000, -2}},
    };
    Camera* camera = Add<Camera>({0, 10, 0}, {90, 0, 0});
    // At 90 degrees half the height seen equals the depth: 10 away the top edge is at z = 10, and
    // 5 away the right edge is at x = 2.5, as the frame is half as wide as high.
    camera->fieldOfView = 90;
    for (const auto& one : cases) {
        camera->orthographic = one.orthographic;
        camera->viewport = one.viewport;
        ExpectNear(camera->WorldToScreen(one.world), one.screen);
        ExpectNear(camera->ScreenToWorld(one.screen), one.world);
        // The last point lies behind the camera, where a ray going forward does not come.
        if (one.screen.z < 0) continue;
        const auto ground = camera->ScreenRay(Vec2(one.screen)).AtHeight(one.world.y);
        ASSERT_TRUE(ground);
        ExpectNear(*ground, one.world);
    }
    camera->viewport = {0, 0, 1, 1};
    // The frame is half as wide as high, yet the width seen is now that of a square: at depth 5
    // the right edge moves from x = 2.5 to x = 5.
    camera->narrowest = 1;
    ExpectNear(camera->WorldToScreen({5, 5, 0}), {1000, 1000, 5});
    EXPECT_FALSE((Ray{{0, 1, 0}, {0, 1, 0}}.AtHeight(0))) << "looks away from the ground";
}

TEST_F(PictureTest, PhotographsHaveATransparentBackgroundAndOnlyTheLayersSeen) {
    Camera* camera = Add<Camera>({0, 0, -3});
    camera->layers = {"Board"};
    auto* shown = Add<MeshRenderer>({-0.6f, 0, 0});
    auto* hidden = Add<MeshRenderer>({0.6f, 0, 0});
    shown->mesh = hidden->mesh = Mesh::Get("sphere");
    // The layer that the camera knows as Board. The other sphere keeps its own layer and must
    // leave its pixel, at 67, transparent.
    shown->Owner().layer = 6;
    shown->tint = {1, 0, 0, 1};
    const Pixels picture = camera->Photograph(100, 100);
    EXPECT_EQ(picture.At(2, 2)[3], 0);
    EXPECT_GT(picture.At(33, 50)[0], 100);
    EXPECT_EQ(picture.At(33, 50)[3], 255);
    EXPECT_EQ(picture.At(67, 50)[3], 0);
}

TEST_F(PictureTest, WhatHasBeenDrawnBeforeShowsEachChangeOfItsPlace) {
    Camera* camera = Add<Camera>({0, 0, -3});
    GameObject* parent = GameObject::Create("Parent");
    auto* ball = Add<MeshRenderer>();
    ball->Owner().SetParent(parent);
    ball->mesh = Mesh::Get("sphere");
    // Takes a new picture each time and looks for anything but the transparent background, so a
    // renderer that kept its earlier place or mesh would be caught.
    const auto shows = [&](int x, int y) { return camera->Photograph(100, 100).At(x, y)[3] > 0; };
    EXPECT_TRUE(shows(50, 50));
    EXPECT_FALSE(shows(80, 50));
    // The pixel at 80 lies outside the sphere at its first size, so it turns opaque only if the
    // new size is used.
    ball->size = 3;
    EXPECT_TRUE(shows(80, 50)) << "larger";
    ball->size = 1;
    // The ball's own local place stays the same; the change has to reach it through its parent.
    parent->SetLocalPosition({1, 0, 0});
    EXPECT_TRUE(shows(80, 50)) << "moved with its parent";
    EXPECT_FALSE(shows(50, 50));
    parent->SetLocalPosition(Vec3(0));
    ball->mesh = Mesh::Get("plane");  // seen from its edge
    EXPECT_FALSE(shows(50, 60)) << "another mesh";
}

TEST_F(PictureTest, CamerasDrawInTheirOrderWithTheirStackAbove) {
    Frame::SetSize(90, 90);
    // The two balls are in line with the cameras and differ in layer, so the colour of a pixel
    // tells which camera drew it last.
    auto ball = [](Vec3 position, Color color, int layer) {
        auto* renderer = Add<MeshRenderer>(position);
        renderer->mesh = Mesh::Get("sphere");
        renderer->tint = color;
        renderer->Owner().layer = layer;
    };
    ball({0, 0, 0}, {1, 0, 0, 1}, 6);
    ball({0, 0, 3}, {0, 1, 0, 1}, 7);  // behind, but its camera comes later
    Camera* later = Add<Camera>({0, 0, -2});
    later->order = 5;
    later->viewport = {0.5f, 0, 0.5f, 1};
    later->background = {0, 0, 1, 1};
    // Neither ball is on this layer, so the right half of the frame shows the plain blue
    // background.
    later->layers = {"UI"};
    Camera* main = Add<Camera>({0, 0, -2});
    main->layers = {"Board"};
    Camera* above = Add<Camera>({0, 0, -2});
    above->layers = {"Normal"};
    above->overlay = true;
    // Names the largest of red, green and blue at the middle row. Equal values give the first, so
    // black would read as r.
    auto strongest = [&](int x) {
        const Pixels picture = Frame::Shot();
        const std::uint8_t* pixel = picture.At(x, 45);
        return "rgb"[std::max_element(pixel, pixel + 3) - pixel];
    };
    EXPECT_EQ(strongest(42), 'r') << "an overlay camera is not drawn on its own";
    EXPECT_EQ(strongest(60), 'b') << "the higher order is drawn over the lower one, in its part only";
    // The green ball is 3 further away than the red one, so sharing depth between the two cameras
    // would keep it hidden.
    main->stack = {above};
    EXPECT_EQ(strongest(42), 'g') << "the stack lies above whatever the distance";
}

TEST_F(PictureTest, FollowCameraKeepsItsOffsetAndIsPutWithoutAJump) {
    auto* follower = Add<FollowCamera>();
    GameObject* target = GameObject::Create("Target");
    follower->target = target;
    follower->offset = {0, 8, -4};
    target->SetPosition({1, 0, 2});
    FrameLoop::Run(0.02);
    // Target plus offset, (1, 0, 2) + (0, 8, -4), reached within a single frame while no damping
    // has been set.
    ExpectNear(follower->Owner().Position(), {1, 8, -2});

    follower->damping = 0.5f;
    target->SetPosition({5, 0, 2});
    FrameLoop::Run(0.02);
    // The target jumped by 4, and with damping one frame of 0.02 seconds covers less than 1 of
    // that.
    EXPECT_LT(follower->Owner().Position().x, 2);
    follower->offset = {0, 6, -3};
    // Puts the camera where the new offset wants it, (5, 6, -1). The next frame must leave it
    // there, not carry on easing from where it was before.
    follower->ForcePose(target->Position() + follower->offset, Quat(1, 0, 0, 0));
    FrameLoop::Run(0.02);
    ExpectNear(follower->Owner().Position(), {5, 6, -1});
}

TEST_F(PictureTest, CombiningMovesVerticesAndKeepsFacesOutwards) {
    const Mesh box = Mesh::Get("box");
    Mat4 moved(1), mirrored(1);
    moved[3] = Vec4(4, 0, 0, 1);
    // A negative scale turns the box inside out, so combining has to reverse the order of its
    // corners. It also doubles the width, to reach from -1 to 1, while the moved box reaches from
    // 3.5 to 4.5.
    mirrored[0].x = -2;
    const Mesh both = Mesh::Combine("both", {{box, 0, moved}, {box, 0, mirrored}});
    ExpectNear(both.Min(), {-1, -0.5f, -0.5f});
    ExpectNear(both.Max(), {4.5f, 0.5f, 0.5f});
    const MeshData& data = both.Data();
    ASSERT_EQ(data.indices.size(), box.Data().indices.size() * 2);
    // Takes the triangles three indices at a time and checks the winding of each against the
    // normal of its first corner.
    for (std::size_t i = 0; i < data.indices.size(); i += 3) {
        const auto corner = [&](std::size_t k) { return data.vertices[data.indices[i + k]]; };
        // In a left-handed world faces against the clock have their normal on the other side of the cross product.
        const Vec3 across = glm::cross(corner(1).position - corner(0).position, corner(2).position - corner(0).position);
        EXPECT_LT(glm::dot(across, corner(0).normal), 0);
    }
}

TEST_F(PictureTest, BakedSolidsAreClosedAndLieOnTheGround) {
    for (const char* name : {"burger", "coin", "doughnut", "bomb"}) {
        const Mesh solid = Mesh::Get(name);
        const Vec3 size = solid.Max() - solid.Min();
        EXPECT_NEAR(std::max(size.x, size.z), 1, 0.05) << name;
        EXPECT_NEAR(solid.Min().y, 0, 0.03) << name;
        // Fewer than 800 triangles, three indices each.
        EXPECT_LT(solid.Data().indices.size(), 2400u) << name;
        // Sums the directions in which each edge is run through. In a closed solid the neighbour
        // runs the shared edge the other way and the sum is 0; a lone triangle would leave 1 and
        // -1 on each side. It goes by index, so vertices doubled along a seam would count as a
        // gap.
        std::map<std::pair<std::uint32_t, std::uint32_t>, int> edges;
        const auto& indices = solid.Data().indices;
        for (std::size_t i = 0; i < indices.size(); ++i) {
            // The third corner leads back to the first: from i = 5 the edge goes to index 3.
            const std::uint32_t a = indices[i], b = indices[i % 3 == 2 ? i - 2 : i + 1];
            ++edges[{a, b}], --edges[{b, a}];
        }
        EXPECT_EQ(std::count_if(edges.begin(), edges.end(), [](auto& edge) { return edge.second != 0; }), 0) << name;
    }
}

TEST_F(PictureTest, ParticlesFlowEndAndTell) {
    auto* particles = Add<Particles>();
    particles->playOnEnable = false;
    // Comes before the listener is added, so this stop is not among those counted.
    particles->StopNow();
    ParticleLook& look = particles->Look();
    look.duration = 1;
    look.rate = 10;
    look.bursts = {{0.5f, 20}};
    // Each particle lives exactly half a second and starts without speed, so the counts can be
    // worked out and gravity alone moves them.
    look.life = {0.5f, 0.5f};
    look.speed = {0, 0};
    look.gravity = 1;
    int stopped = 0;
    particles->onStopped.Add([&] { ++stopped; });

    particles->Restart();
    particles->Step(0.45f);
    // Ten a second gives four by 0.45.
    EXPECT_EQ(particles->Count(), 4);
    particles->Step(0.1f);
    // At 0.55 there are five from the flow and 20 from the burst. One either way is allowed for
    // the edges of the steps.
    EXPECT_NEAR(particles->Count(), 25, 1);
    particles->Step(0.5f);
    // At 1.05 the duration is over and no more come, but the latest still live, so it counts as
    // playing until they are gone.
    EXPECT_FALSE(particles->IsFlowing());
    EXPECT_TRUE(particles->IsPlaying());
    EXPECT_LT(particles->All().back().position.y, 0) << "they fall";
    particles->Step(1);
    EXPECT_EQ(particles->Count(), 0);
    // Told once, when the last particle has gone, and not also when the flow ended.
    EXPECT_EQ(stopped, 1);

    look.loop = true;
    particles->Restart();
    // More than three times the duration, so it must have begun again.
    particles->Step(3.2f);
    EXPECT_TRUE(particles->IsFlowing());
    // Ends the flow and lets the living particles finish; the second step is longer than their
    // life.
    particles->Stop();
    particles->Step(1);
    EXPECT_EQ(stopped, 2);

    // Inactive objects stop theirs and tell so too.
    particles->Restart();
    particles->Owner().SetActive(false);
    EXPECT_EQ(stopped, 3);
}

TEST(PixelsTest, APhotoThatWasCutOffIsNone) {
    const std::string photo = *Codec::FromBase64(
        "/9j/2wBDACgcHiMeGSgjISMtKygwPGRBPDc3PHtYXUlkkYCZlo+AjIqgtObDoKrarYqMyP/L2u71////m8H////6/+b9//j/"
        "wAALCAAwABABAREA/8QAFgABAQEAAAAAAAAAAAAAAAAAAAUG/8QAFBABAAAAAAAAAAAAAAAAAAAAAP/aAAgBAQAAPwCaAANIA//Z");
    // The whole photo has to decode, or the refusals below would prove nothing.
    EXPECT_TRUE(Pixels::Decode(photo));
    // Cut by a little and by much: either way the answer is no picture, not one that is partly
    // filled.
    for (std::size_t missing : {4, 70}) EXPECT_FALSE(Pixels::Decode(photo.substr(0, photo.size() - missing))) << missing;
}

TEST_F(PictureTest, TemplatesNamePicturesMeshesAndMaterials) {
    const GameObject& board = Templates::Parse("MeshRenderer: {mesh: burger, material: grass}\nSpriteRenderer: {sprite: coin}", "a.yaml");
    EXPECT_EQ(board.GetComponent<MeshRenderer>()->mesh.Name(), "burger");
    EXPECT_EQ(board.GetComponent<SpriteRenderer>()->sprite.Name(), "coin");
    // Each name has a slip in it, and parsing itself must throw, not the first use of the mesh,
    // material or picture.
    for (const char* wrong : {"MeshRenderer: {mesh: burgr}", "MeshRenderer: {material: gras}", "SpriteRenderer: {sprite: coyn}"})
        EXPECT_THROW(Templates::Parse(wrong, "b.yaml"), ContentError) << wrong;

    auto* renderer = Add<MeshRenderer>();
    renderer->material = Material::Get("grass");
    // Changes a copy that belongs to this renderer, so the shared grass fetched by name keeps its
    // own number.
    renderer->OwnMaterial().SetNumber("joint", 0.5f);
    EXPECT_EQ(renderer->material.GetNumber("joint"), 0.5f);
    EXPECT_NE(Material::Get("grass").GetNumber("joint"), 0.5f);
    renderer->material = Material::Get("sand");
    // The renderer already had a copy of the grass. Given a shared material again, it must make a
    // new copy; taking the new one for its own would change the sand for everyone.
    renderer->OwnMaterial().SetNumber("joint", 0.5f);
    EXPECT_NE(Material::Get("sand").GetNumber("joint"), 0.5f) << "others wear it too";
}

}  // namespace
}  // namespace talmo
