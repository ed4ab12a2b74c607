/*
 * Fills both shape libraries one after the other while a bar shows the progress, then refreshes
 * the shape groups that are already on the board. The work is spread over frames by a time budget
 * that comes from the stored speed.
 */
#include "editor/screen/create_map_loading_popup.h"

#include "editor/document/create_map_data.h"
#include "editor/document/shape_data.h"
#include "engine/core/files.h"

namespace talmo {

DESCRIBE(CreateMapLoadingPopup)

namespace {

constexpr const char* kLoadPresetSpeedPrefKey = "CreateMap_LoadPresetSpeedPrefKey";
constexpr int kUsualSpeed = 1000;

}  // namespace

int CreateMapLoadingPopup::Speed() {
    const int speed = Preferences::GetInt(kLoadPresetSpeedPrefKey, kUsualSpeed);
    // GapTime divides by this, so zero or a negative number falls back to the usual speed.
    return speed > 0 ? speed : kUsualSpeed;
}
void CreateMapLoadingPopup::SetSpeed(int speed) { Preferences::SetInt(kLoadPresetSpeedPrefKey, speed); }

void CreateMapLoadingPopup::SetProgressField(std::size_t done, std::size_t count, const std::string& text) {
    // Callers must not pass a count of 0. With 50 of 200 the bar fills a quarter and the text ends
    // in "[ 50/200 (25%) ]".
    const float share = float(done) / float(count);
    fill->SetAnchors({Vec2(0), {share, 1}});
    detail->text = text + " [ " + std::to_string(done) + "/" + std::to_string(count) + " (" +
                   std::to_string(int(std::nearbyint(share * 100))) + "%) ]";
}

template <class Shape>
Task CreateMapLoadingPopup::ReadAll(std::string text) {
    constexpr float kFrame = 1 / 60.0f;
    ShapeLibrary<Shape>::shapes.clear();
    const auto files = ShapeLibrary<Shape>::Files();
    float spent = 0;
    for (std::size_t i = 0; i < files.size(); ++i) {
        ShapeLibrary<Shape>::Read(files[i]);
        SetProgressField(i + 1, files.size(), text);
        // Adds an assumed cost, not a measured time. At speed 1000 a file counts 0.0005 s, so a
        // frame of 1/60 s is used up after about 33 files; what is left over carries on to the
        // next.
        spent += GapTime();
        if (spent < kFrame) continue;
        spent -= kFrame;
        co_await NextFrame();
    }
}

Task CreateMapLoadingPopup::IEInitShape() {
    content->SetActive(true);
    co_await ReadAll<ShapeData>("Loading resources 1/2");
    co_await ReadAll<ShapeDataV2>("Loading resources v2 1/2");
    content->SetActive(false);
    // Shapes on the board were empty until now, or have changed.
    for (const auto& group : CreateMapData::Instance().Groups())
        if (group->itemGroupData->brushType == BrushType::Shape) {
            // Waits until both kinds are read, since a group may use either.
            group->RefreshGroup();
            CreateMapData::Instance().Touch();
        }
}

}  // namespace talmo
