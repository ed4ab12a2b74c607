/*
 * Describes the editable values of a group as GroupSettings and gives each a control. Transform
 * and Of return tables that are built once; AddRow makes one row per entry, and the row keeps a
 * pointer into the table. Each frame OnUpdate brings the data to the rows through Show. Input
 * takes the other way, from OnChanged to Change, which writes through the setting. Both ways meet
 * in a row's shown_, the number on display: once it is emptied, the next Show fills the control
 * anew.
 */
#include "editor/screen/group_setting_manager.h"

#include "foundation/common/core_extensions.h"
#include "foundation/common/math_parser.h"
#include "level/groups/group_data_service.h"

namespace talmo {

DESCRIBE(GroupSettingRow)
DESCRIBE(GroupSettingManager)

// --- What can be set ------------------------------------------------------------------------------

namespace {

// Data must be the real type behind the base reference, since static_cast does not check it; Of
// sees to that with one table per brush. place may be a member pointer or a lambda, as std::invoke
// takes both, and the type it leads to (float, int or bool) picks the alternative of Place.
template <class Data>
GroupSetting Make(const char* label, const char* axis, GroupSetting::Kind kind, bool isUnsigned, auto place) {
    return {label, axis, kind, isUnsigned, [place](ItemGroupDataBase& data) -> GroupSetting::Place {
                return &std::invoke(place, static_cast<Data&>(data));
            }};
}
template <class Data> GroupSetting NumberOf(const char* label, auto place) { return Make<Data>(label, "", GroupSetting::Number, true, place); }
template <class Data> GroupSetting SignedOf(const char* label, auto place) { return Make<Data>(label, "", GroupSetting::Number, false, place); }
template <class Data> GroupSetting WholeOf(const char* label, auto place) { return Make<Data>(label, "", GroupSetting::Whole, true, place); }
template <class Data> GroupSetting FieldOf(const char* label, auto place) { return Make<Data>(label, "", GroupSetting::Field, false, place); }
template <class Data> GroupSetting SwitchOf(const char* label, auto place) { return Make<Data>(label, "", GroupSetting::Switch, true, place); }

template <class Data>
std::vector<GroupSetting> RectSettings() {
    return {NumberOf<Data>("Columns", [](Data& d) -> float& { return d.size.x; }),
            NumberOf<Data>("Rows", [](Data& d) -> float& { return d.size.y; }),
            NumberOf<Data>("Space X", [](Data& d) -> float& { return d.space.x; }),
            NumberOf<Data>("Space Z", [](Data& d) -> float& { return d.space.y; }), SwitchOf<Data>("Fill", &Data::fill)};
}

template <class Data>
std::vector<GroupSetting> RingSettings(std::vector<GroupSetting> own) {
    // The brush's own settings stay in front, as the rows of a panel follow this order.
    own.insert(own.end(), {FieldOf<Data>("Hide start", &Data::hideStart), FieldOf<Data>("Hide amount", &Data::hideAmount),
                           SwitchOf<Data>("Centripetal", &Data::centripetal), SwitchOf<Data>("Hide reverse", &Data::hideReverse)});
    return own;
}

// Compared by address further down, so a setting has to take its label from these constants and
// not from an equal literal.
constexpr const char *kScale = "Scale", *kRotation = "Rotation";

}  // namespace

const std::vector<GroupSetting>& GroupSetting::Transform() {
    static const std::vector<GroupSetting> settings = [] {
        std::vector<GroupSetting> all;
        using Data = ItemGroupDataBase;
        constexpr const char* kAxes[] = {"<color=#ff8d84>X", "<color=#9be86a>Y", "<color=#7db8ff>Z"};
        // The label decides the rest: rotation becomes an Angle, scale is unsigned, and position
        // may go below 0.
        for (const auto& [label, vector] : {std::pair("Position", &Data::positionCenter), std::pair(kRotation, &Data::rotationEuler),
                                            std::pair(kScale, &Data::scale)})
            for (int axis = 0; axis < 3; ++axis)
                all.push_back(Make<Data>(label, kAxes[axis], label == kRotation ? Angle : Number, label == kScale, [=](Data& d) -> float& { return (d.*vector)[axis]; }));
        all.push_back(Make<Data>("Parent", kAxes[1], Angle, false, &Data::yParentRotationEuler));
        return all;
    }();
    return settings;
}

// The tables do not change once the first call has built them, so rows may point to their entries.
// A brush without a table gets the empty list, and Init then hides the shape panel.
const std::vector<GroupSetting>& GroupSetting::Of(BrushType brush) {
    static const std::map<BrushType, std::vector<GroupSetting>> settings = [] {
        using Circle = ItemGroupDataCircle;
        using Polygon = ItemGroupDataPolygon;
        using Heap = ItemGroupDataRectPyramid;
        using Cone = ItemGroupDataCirclePyramid;
        std::map<BrushType, std::vector<GroupSetting>> all;
        all[BrushType::Rect] = RectSettings<ItemGroupDataRect>();
        all[BrushType::Circle] = RingSettings<Circle>({NumberOf<Circle>("Radius", &Circle::radius),
                                                       WholeOf<Circle>("Amount", &Circle::amount), SwitchOf<Circle>("Fill", &Circle::fill)});
        all[BrushType::Polygon] = RingSettings<Polygon>({WholeOf<Polygon>("Corners", &Polygon::vertices),
                                                         WholeOf<Polygon>("Per edge", &Polygon::amountPerEdge),
                                                         NumberOf<Polygon>("Space", &Polygon::space)});
        all[BrushType::RectPyramid] = RectSettings<Heap>();
        all[BrushType::RectPyramid].insert(all[BrushType::RectPyramid].end(), {WholeOf<Heap>("Layers", &Heap::layers), SignedOf<Heap>("Height", &Heap::height)});
        all[BrushType::CirclePyramid] = {NumberOf<Cone>("Radius", &Cone::radius), WholeOf<Cone>("Amount", &Cone::amount),
                                         WholeOf<Cone>("Layers", &Cone::layers), SignedOf<Cone>("Height", &Cone::height),
                                         SignedOf<Cone>("Twist", &Cone::angleOffset), SwitchOf<Cone>("Fill", &Cone::fill),
                                         SwitchOf<Cone>("Centripetal", &Cone::centripetal)};
        return all;
    }();
    static const std::vector<GroupSetting> kNone;
    const auto found = settings.find(brush);
    return found == settings.end() ? kNone : found->second;
}

// A switch reads as 0 or 1, which OnChanged relies on to flip it.
float GroupSetting::Read(ItemGroupDataBase& data) const {
    return std::visit([](auto* at) { return float(*at); }, place(data));
}

// Floats keep three decimals, so 1.23456 becomes 1.235. Whole numbers are rounded before the cast,
// so 2.6 ends as 3 and not as 2; for a switch anything that rounds to 0 is off, the rest on.
void GroupSetting::Write(ItemGroupDataBase& data, float number) const {
    std::visit([&]<class T>(T* at) {
        if constexpr (std::is_same_v<T, float>) *at = CoreExtensions::Round(number, 3);
        else *at = T(GroupDataService::RoundToInt(number));
    }, place(data));
}

// --- Its control ----------------------------------------------------------------------------------

void GroupSettingRow::Init(const GroupSetting& setting) {
    setting_ = &setting;
    label->text = setting.label;
    if (axis) axis->text = setting.axis;
    if (!input) return;
    input->Unsigned = setting.isUnsigned;
    input->snap = setting.kind == GroupSetting::Whole;
    input->staticMinMax = setting.kind == GroupSetting::Angle;
    input->staticMin = -360;
    input->staticMax = 360;
}

void GroupSettingRow::Show(ItemGroupDataBase& data) {
    const float number = setting_->Read(data);
    // A field in use is left alone, or its text would change under the typing. shown_ keeps its
    // old number meanwhile, so the row catches up once the focus is gone.
    if (shown_ == number || (field && field->IsFocused())) return;
    // An empty shown_ means a new group or a refused change; the slider then gets SetValue in
    // place of Take.
    if (input && shown_) input->Take(number);
    else if (input) input->SetValue(number);
    if (field) field->SetSilently(std::to_string(int(number)));
    if (light) light->style = number ? "editor_on" : "editor_quiet";
    shown_ = number;
}

void GroupSettingRow::OnChanged() {
    // A switch has no input to ask, so 1 - shown_ turns 1 into 0 and 0 into 1. With nothing shown
    // yet it yields 0.
    float number = input ? input->GetValue() : shown_ ? 1 - *shown_ : 0;
    if (field && !MathParser::TryEvaluateFloat(field->text, number)) {
        Log::Error("Cannot parse " + field->text + " to int!");
        // Lets the next Show after the focus is lost write the stored number over the unreadable
        // text.
        shown_.reset();
        return;
    }
    if (field && shown_ == number) return;  // it was only looked at
    GroupSettingManager::Instance().Change(*setting_, number);
}

// --- All of them ----------------------------------------------------------------------------------

void GroupSettingManager::OnStart() {
    // AddRow appends to rows_, so these rows are moved out afterwards; Init destroys whatever
    // rows_ holds and would take them along.
    for (const GroupSetting& setting : GroupSetting::Transform()) AddRow(setting, *transformPanel);
    transformRows_ = std::exchange(rows_, {});
}

void GroupSettingManager::AddRow(const GroupSetting& setting, GameObject& parent) {
    GameObject& original = setting.kind == GroupSetting::Switch ? *switchRow : setting.kind == GroupSetting::Field ? *fieldRow : *numberRow;
    auto* row = Instantiate(original, &parent)->GetComponent<GroupSettingRow>();
    // Asked before the push, while back() is still the row above. It compares the settings and not
    // the texts, since the Y row's text is already blank when Z comes; so "Position" stands only
    // beside X.
    const bool isNamedAbove = !rows_.empty() && rows_.back()->Setting().label == std::string_view(setting.label);
    row->Init(setting);
    if (isNamedAbove) row->label->text = "";
    rows_.push_back(row);
}

void GroupSettingManager::Init(const CreateMapData::Group& group) {
    group_ = group;
    isLockingScale_ = true;
    // The old rows go first: AddRow looks at the last row for its label, and the child count of
    // shapeFields below is meant for the new rows.
    for (const auto& row : std::exchange(rows_, {})) DestroyNow(&row->Owner());
    const BrushType brush = group->itemGroupData->brushType;
    for (const GroupSetting& setting : GroupSetting::Of(brush))
        AddRow(setting, setting.kind == GroupSetting::Switch  ? *shapeSwitches
                        : setting.kind == GroupSetting::Field ? *shapeFields
                                                              : *shapeNumbers);
    shapeFields->SetActive(shapeFields->ChildCount() > 0);
    shapePanel->SetActive(!rows_.empty());
    shapeTitle->text = NameOf(brush);
    // These rows outlive the group, so they have to drop the number of the former one.
    for (const auto& row : transformRows_) row->Forget();
}

void GroupSettingManager::OnUpdate() {
    const CreateMapSelection& selection = CreateMapSelection::Instance();
    const auto& group = selection.EditingGroup();
    const bool isOpen = group && selection.EditTypeOf(*group) == ItemGroupEditType::Edit;
    content->SetActive(isOpen);
    if (!isOpen) {
        group_ = nullptr;  // whoever opens it again begins anew
        return;
    }
    // Also holds when the same group is reopened, since closing emptied group_; the shape rows are
    // then rebuilt and the scale is locked again.
    if (group_ != group) Init(group);
    groupTitle->text = group->itemGroupData->id;
    for (const auto* rows : {&transformRows_, &rows_})
        for (const auto& row : *rows) row->Show(*group->itemGroupData);
    lockScaleButton->style = isLockingScale_ ? "editor_on" : "editor_button";
}

void GroupSettingManager::Change(const GroupSetting& setting, float number) {
    const bool isAllScale = isLockingScale_ && setting.label == kScale;
    // group_ has to be set here, as it is from Init until the panel closes.
    const bool isTaken = CreateMapData::Instance().Change(*group_, [&](ItemGroupDataBase& data) {
        setting.Write(data, number);
        // Read back after Write, so that all axes get the rounded number: 1.23456 for X gives
        // 1.235 on each.
        if (isAllScale) data.scale = Vec3(setting.Read(data));
    });
    if (isTaken) return;
    for (const auto* rows : {&transformRows_, &rows_})
        for (const auto& row : *rows) row->Forget();  // so that they show what is
}

}  // namespace talmo
