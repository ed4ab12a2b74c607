/*
 * Keeps the times at which the hole grew, with the index taken from the hole level, and writes the
 * record as JSON or as a readable report with optional colour tags.
 */
#include "editor/devtools/level_play_info.h"

#include "engine/core/json.h"
#include "gameplay/hole/growth.h"

namespace talmo {
namespace {

std::string OneDecimal(float number) {
    char text[32];
    std::snprintf(text, sizeof(text), "%.1f", number);
    return text;
}

}  // namespace

void LevelPlayInfo::OnLevelUp(int holeLevel, float time) {
    // The first growth is the one to hole level 2, so it gets index 0 and anything lower has no
    // place in the list.
    if (holeLevel < 2) return;
    // A leap from hole level 2 to 5 makes the list 4 long: indices 1 and 2 are filled with 0, and
    // index 3 gets the time.
    if (levelUpCompletionList.size() < std::size_t(holeLevel - 1)) levelUpCompletionList.resize(holeLevel - 1);
    levelUpCompletionList[holeLevel - 2] = time;
}

std::string LevelPlayInfo::ToJson() const { return Json::Write(*this); }

std::string LevelPlayInfo::ToRawData(bool richText) const {
    const auto colored = [&](const char* color, const std::string& text) {
        return richText ? std::string("<color=#") + color + ">" + text + "</color>" : text;
    };
    std::string report = "Level " + std::to_string(level) + "\nThời gian hoàn thành: " +
                         colored("4CFF00", completeDuration > 0 ? OneDecimal(completeDuration) + " s" : "???") +
                         "\nThời gian lên cấp lỗ:\n\n";
    // The listed times run on from growth to growth, so the value in brackets is the difference to
    // the row above: 12.0 and 20.5 give 12.0 and 8.5.
    float before = 0;
    for (std::size_t i = 0; i < levelUpCompletionList.size(); ++i) {
        const float time = levelUpCompletionList[i];
        report += " " + std::to_string(i + 1) + "\t" + colored("4CFF00", OneDecimal(time)) + "s \t(" +
                  colored("35A200", OneDecimal(time - before)) + "s) \t[" +
                  colored("00EAFF", std::to_string(LevelConfig::GetExpRequired(int(i) + 1, expPerLevelList))) + "]\n";
        before = time;
    }
    report += "\nSố Booster / Power Up đã dùng:\n";
    for (const auto& [type, count] : boosterUsedDic) report += " " + type + " \t" + std::to_string(count) + "\n";
    return report;
}

}  // namespace talmo
