// Levels as a designer might make them who types whatever comes to his mind: what the editor takes it can save, and what it
// saved it can load, and so can the game. `build/test_editor --gtest_filter=RandomLevels.* --gtest_repeat=50` goes on with further seeds.
#include <gtest/gtest.h>

#include <random>

#include "editor/document/edit_history.h"
#include "editor/scene/create_map_popup.h"
#include "editor/scene/unsaved_work.h"
#include "editor/screen/group_setting_manager.h"
#include "editor/screen/ui_create_map.h"
#include "editor_scene.h"
#include "foundation/text/any_text.h"

namespace talmo {
namespace {

// Acts on the shared level and selection, with one seed deciding the whole course of its work. A
// failure can thus be repeated from the seed, and done lists what led to it.
class Designer {
public:
    explicit Designer(int seed) : random_(std::uint32_t(seed)) {}

    // Does one piece of work and holds it to a rule: if the level refused something, its text must
    // be what it was before. Follow comes after the piece, so Undo can take back pieces one at a
    // time.
    void WorkOnce() {
        const std::string before = Level();
        refusals_.clear();
        const int kind = Draw(0, int(std::size(kWork)) - 1);
        (this->*kWork[kind].second)();
        // A failed ASSERT leaves this function alone; the test's loops see it through HasFailure
        // and stop.
        if (!refusals_.empty()) ASSERT_EQ(Level(), before) << kWork[kind].first << " was refused, and yet it changed something: " << refusals_;
        done += std::string(kWork[kind].first) + (refusals_.empty() ? "" : " (refused)") + ", ";
        EditHistory::Instance().Follow();
    }
    static std::string Level() { return Json::Write(CreateMapData::Instance().GenEditorLevel()); }

    std::string done;

private:
    int Draw(int from, int to) { return std::uniform_int_distribution(from, to)(random_); }
    // The list must not be empty, for Draw(0, -1) has no meaning. The result refers into the list,
    // so a list written in the call lasts only until that statement ends.
    template <class T> const T& OneOf(const std::vector<T>& all) { return all[Draw(0, int(all.size()) - 1)]; }

    // Two times out of three a whole number from 0 to 12, otherwise one of the odd texts. In
    // doubles, 400 nines are too large, 200 nines fit but their square doesn't, and the last text
    // takes infinity from infinity, which is no number.
    std::string Number() {
        static const std::vector<std::string> odd{"0", "-1", "1/0", "(3", "", "abc", "2.5", "1.23456", "3*1.5", "-7+0.4", "99", "100", "101", "360", "499.9996", "500", "501",
                                                  "4500", "5000", "5001", "20000", "20001", "2147483647", "2147483648", "-2147483648", "99999999999999999999",
                                                  std::string(60, '9'), std::string(400, '9'), std::string(200, '9') + "*" + std::string(200, '9'),
                                                  std::string(300, '9') + "*99999999999-" + std::string(300, '9') + "*99999999999"};
        return Draw(0, 2) ? std::to_string(Draw(0, 12)) : OneOf(odd);
    }
    // Five times out of six within 4 of the middle in steps of a tenth, otherwise up to 900 away.
    // The division belongs to the near case alone.
    Vec3 Place() { return Draw(0, 5) ? Vec3(Draw(-40, 40), 0, Draw(-40, 40)) / 10.0f : Vec3(Draw(-900, 900), 0, Draw(-900, 900)); }
    // Null on an empty level, which its callers check for.
    CreateMapData::Group Any() { return Data().Groups().empty() ? nullptr : OneOf(Data().Groups()); }

    void WriteLevelNumber() {
        const auto fields = FindAll(LevelField::StaticType(), true);
        auto* field = static_cast<LevelField*>(OneOf(fields));
        field->GetComponent<TextField>()->SetSilently(Number());
        field->OnEndEdit();
    }
    void AskForItems() {
        if (const auto group = Any()) Data().SetRequire(group->itemGroupData->id, Draw(0, 3) ? Draw(0, 9) : ParseInt(Number()).value_or(0));
    }
    void PlaceGroup() {
        // An open edit would keep the brush from being changed.
        Selection().EndAllEdit();
        Selection().SelectBrush(OneOf<BrushType>({BrushType::Mono, BrushType::Rect, BrushType::Circle, BrushType::RectPyramid, BrushType::CirclePyramid, BrushType::Polygon}));
        Selection().SelectItem(OneOf<std::string>({"f.1.0", "f.2.0", "f.3.0", "s.0.0", "s.2.0"}));
        Selection().PlaceHolder(Place());
    }
    void SetGroup() {
        if (const auto group = Any()) Selection().StartEditGroup(group, ItemGroupEditType::Edit);
        FrameLoop::Run(0.02);  // the settings show it
        const auto rows = GroupSettingManager::Instance().Owner().GetComponentsInChildren<GroupSettingRow>();
        if (rows.empty()) return;
        GroupSettingRow& row = *OneOf(rows);
        if (row.input) {
            row.input->value->SetSilently(Number());
            row.input->RefreshSlider();
        } else {
            if (row.field) row.field->SetSilently(Number());
            row.OnChanged();
        }
    }
    void CopyGroup() {
        if (const auto group = Any()) Selection().DuplicateItemGroup(group);
    }
    void CopyAll() {
        Selection().GroupingAll();
        // Copying the whole doubles the number of groups, so it stops at 60: 59 may still become
        // 118.
        if (Data().Groups().size() < 60) Selection().DuplicateGrouping();
    }
    void SpreadAll() {
        Selection().GroupingAll();
        Selection().DilateGrouping();
    }
    void DeleteGroup() {
        if (const auto group = Any()) Selection().DeleteItemGroup(group);
    }
    void DragGroup() {
        if (const auto group = Any()) Selection().StartEditGroup(group, ItemGroupEditType::WorldSpaceEdit);
        // No move has begun on an empty level, and MoveTo is left out then.
        if (Selection().IsMoving()) Selection().MoveTo(Place());
        Selection().EndAllEdit();
    }
    void DragAll() {
        Selection().GroupingAll();
        Selection().StartWorldSpaceEditGrouping();
        if (Selection().IsMoving()) Selection().MoveTo(Place());
        Selection().EndAllEdit();
    }
    void MoveBoard() {
        const Vec3 way = Place();
        Data().Translate(std::trunc(way.x), std::trunc(way.z));
    }
    void PaintTile() {
        const Vec3 at = Place();
        // The cast cuts towards zero, so -0.9 and 0.9 both fall on cell 0.
        const Editor_TilePosData cell{int(at.x), int(at.z)};
        if (!Data().HasPlaceFor(cell)) return;
        Data().SetNewTile({"m.0.4", 0, cell, Data().level.tileSize});
        Data().SetNewRrTile(TileEditType::CoinMap, cell);
    }
    void Undo() { EditHistory::Instance().Undo(); }
    void Redo() { EditHistory::Instance().Redo(); }

    static CreateMapData& Data() { return CreateMapData::Instance(); }
    static CreateMapSelection& Selection() { return CreateMapSelection::Instance(); }

    // Work is drawn evenly from the rows, so a repeated row comes up more often: setting a group
    // is 4 in 18. Adding or moving a row changes what a seed does.
    static constexpr std::pair<const char*, void (Designer::*)()> kWork[] = {
        {"write a number of the level", &Designer::WriteLevelNumber}, {"ask for items", &Designer::AskForItems},
        {"place a group", &Designer::PlaceGroup},                     {"place a group", &Designer::PlaceGroup},
        {"set a group", &Designer::SetGroup},                         {"set a group", &Designer::SetGroup},
        {"set a group", &Designer::SetGroup},                         {"set a group", &Designer::SetGroup},
        {"copy a group", &Designer::CopyGroup},                       {"copy all groups", &Designer::CopyAll},
        {"spread all groups", &Designer::SpreadAll},                  {"delete a group", &Designer::DeleteGroup},
        {"drag a group", &Designer::DragGroup},                       {"drag all groups", &Designer::DragAll},
        {"move the board", &Designer::MoveBoard},                     {"paint a tile", &Designer::PaintTile},
        {"undo", &Designer::Undo},                                    {"redo", &Designer::Redo}};

    std::mt19937 random_;
    // Declared before listening_, which refers to it: members go in reverse order, so the listener
    // is removed while the text still exists.
    std::string refusals_;
    // The signal outlives a Designer, so the listener is taken off again, or a later refusal would
    // write into a text that is gone.
    struct Listening {
        explicit Listening(std::string& told) : token(CreateMapData::refused.Add([&told](const std::string& why) { told += why + "\n"; })) {}
        ~Listening() { CreateMapData::refused.Remove(token); }
        SignalToken token;
    } listening_{refusals_};
};

TEST(RandomLevels, AreLoadedAsTheyWereSaved) {
    constexpr int kLevels = 40, kSteps = 20, kNumber = 7000;
    // Being static, it goes on counting when the test is repeated in one run, 40 seeds a time.
    static int seed = 0;
    OpenEditor();
    for (int level = 0; level < kLevels && !testing::Test::HasFailure(); ++level) {
        CreateMapData& data = CreateMapData::Instance();
        data.ClearAll();
        CreateMapSelection::Instance() = {};
        EditHistory::Instance().Begin();
        EditHistory::Instance().Follow();
        Designer designer(++seed);
        SCOPED_TRACE("seed " + std::to_string(seed));
        for (int step = 0; step < kSteps && !testing::Test::HasFailure(); ++step) designer.WorkOnce();
        SCOPED_TRACE(designer.done);
        CreateMapSelection::Instance().EndAllEdit();

        ASSERT_EQ(data.SaveData(std::to_string(kNumber)), "");
        EXPECT_TRUE(data.IsCurrentDataSameAsLevel(std::to_string(kNumber)));
        const auto saved = CreateMapData::LoadEditorData(std::to_string(kNumber));
        ASSERT_TRUE(saved);
        const std::string before = Designer::Level();
        data.Load(*saved);
        EXPECT_EQ(Designer::Level(), before);
        if (level % 10 == 0) {  // the editor ends without a word
            // Every tenth level also goes through a sudden end. An interval of 0 and a Touch let
            // the next frame keep the work, and after the restart the popup's left button must
            // bring it back.
            UnsavedWork::Instance().interval = 0;
            data.Touch();
            FrameLoop::Run(0.02);
            FrameLoop::Shutdown();
            OpenEditor();
            ASSERT_TRUE(CreateMapPopup::Instance().IsOpen());
            CreateMapPopup::Instance().OnButtonLeftClick();
            EXPECT_EQ(Designer::Level(), before);
        }
        for (const int version : {0, 1}) EXPECT_TRUE(CreateMapData::LoadMapData(kNumber, version)) << version;
    }
    // Otherwise the next start of the editor would offer the kept work again.
    UnsavedWork::Instance().Forget();
    FrameLoop::Shutdown();
}

}  // namespace
}  // namespace talmo
