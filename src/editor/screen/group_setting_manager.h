#pragma once
// The numbers and switches of the group that is being edited. Each change is laid out at once.
#include <functional>
#include <variant>

#include "editor/document/create_map_selection.h"
#include "editor/screen/slider_min_max_input.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

// One value of a group's data.
struct GroupSetting {
    using Place = std::variant<float*, int*, bool*>;
    enum Kind { Number, Whole, Angle, Field, Switch };  // slid, slid in whole steps or up to a full turn, written, on or off

    const char* label;
    const char* axis;
    Kind kind;
    bool isUnsigned;
    std::function<Place(ItemGroupDataBase& data)> place;

    static const std::vector<GroupSetting>& Transform();
    static const std::vector<GroupSetting>& Of(BrushType brush);
    float Read(ItemGroupDataBase& data) const;
    void Write(ItemGroupDataBase& data, float number) const;
};

// The control of one; it has a slider, a field or a button.
class GroupSettingRow : public Component {
    COMPONENT(GroupSettingRow, Component);
    FIELD(Ref<Text>, label);
    FIELD(Ref<Text>, axis);
    FIELD(Ref<SliderMinMaxInput>, input);
    FIELD(Ref<TextField>, field);
    FIELD(Ref<Box>, light);

    void Init(const GroupSetting& setting);
    void Show(ItemGroupDataBase& data);
    const GroupSetting& Setting() const { return *setting_; }
    void Forget() { shown_.reset(); }  // another group comes
    void OnChanged();
    OPERATION(OnChanged);

private:
    const GroupSetting* setting_ = nullptr;
    std::optional<float> shown_;
};

class GroupSettingManager : public Singleton<GroupSettingManager> {
    COMPONENT(GroupSettingManager, Singleton<GroupSettingManager>);
    FIELD(Ref<GameObject>, content);
    FIELD(Ref<GameObject>, transformPanel);
    FIELD(Ref<GameObject>, shapePanel);
    FIELD(Ref<GameObject>, shapeNumbers);
    FIELD(Ref<GameObject>, shapeFields);
    FIELD(Ref<GameObject>, shapeSwitches);
    FIELD(Ref<Text>, shapeTitle);
    FIELD(Ref<Text>, groupTitle);
    FIELD(Ref<GameObject>, numberRow);  // templates
    FIELD(Ref<GameObject>, fieldRow);
    FIELD(Ref<GameObject>, switchRow);
    FIELD(Ref<Box>, lockScaleButton);

    void Change(const GroupSetting& setting, float number);  // by the designer
    void OnClickLockButton() { isLockingScale_ = !isLockingScale_; }
    void Close() { CreateMapSelection::Instance().EndAllEdit(); }
    OPERATION(OnClickLockButton);
    OPERATION(Close);

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    void Init(const CreateMapData::Group& group);
    void AddRow(const GroupSetting& setting, GameObject& parent);

    CreateMapData::Group group_;
    std::vector<Ref<GroupSettingRow>> transformRows_, rows_;
    bool isLockingScale_ = true;
};

}  // namespace talmo
