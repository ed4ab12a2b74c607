#pragma once
// Parts of the engine and the app that are best understood by touching them: `./play --show gallery/samples`.
#include "app/lists/detect_element.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"

namespace talmo {

// --- Long lists

class RecyclableSample : public RecyclableBase {
    COMPONENT(RecyclableSample, RecyclableBase);
    FIELD(Ref<Text>, pageText);
    FIELD(Ref<Image>, image);
    using RecyclableBase::Init;
    void Init(int index, int detectedIndex);
};

class InfScrollLabelSample : public InfScrollLabelBase {
    COMPONENT(InfScrollLabelSample, InfScrollLabelBase);
    FIELD(Ref<Text>, textTmp);
    void Init(int newPageIndex, int newLabelIndex, int newDuplicateLabelPageIndex) override;
};

// One entry stays in sight.
class InfScrollSample : public InfScroll {
    COMPONENT(InfScrollSample, InfScroll);
    FIELD(int, detectedIndex) = 20;

protected:
    void OnStart() override;
};

class InfScrollInsertLabelsSample : public InfScrollInsertLabels {
    COMPONENT(InfScrollInsertLabelsSample, InfScrollInsertLabels);

protected:
    void OnStart() override;
};

// --- How a tool may show a component's fields

struct ButtonAttribute {
    std::string ButtonName;
};
struct ConditionalHideAttribute {
    std::string ConditionalSourceField;  // a bool beside it
    bool HideInInspector;
};
struct ReadOnlyAttribute {};

class AttributesDemo : public Component {
    COMPONENT(AttributesDemo, Component);
    FIELD(std::string, readOnly) = "This field is read-only";
    FIELD(bool, showCondition) = false;
    FIELD(std::string, showIfShowCondition) = "Display this field if ShowCondition is True";
    void Button() { Log::Warning("Method has be invoked!"); }
    OPERATION(Button);

    static inline const ReadOnlyAttribute ofReadOnly;
    static inline const ConditionalHideAttribute ofShowIf{"showCondition", true};
    static inline const ButtonAttribute ofButton{"Button"};
};

// Shows the demo's fields by their markers.
class MarkedFields : public Component {
    COMPONENT(MarkedFields, Component);
    FIELD(Ref<AttributesDemo>, demo);
    FIELD(Ref<Text>, readOnly);
    FIELD(Ref<Toggle>, showCondition);
    FIELD(Ref<Text>, showIf);
    FIELD(Ref<Text>, button);

protected:
    void OnUpdate() override;
};

// --- What the camera sees of the ground: `./play --show gallery/seen_ground`

class TestCamera : public Component {
    COMPONENT(TestCamera, Component);
    FIELD(Ref<GameObject>, topLeft);
    FIELD(Ref<GameObject>, bottomLeft);
    FIELD(Ref<GameObject>, bottomRight);
    FIELD(Ref<GameObject>, topRight);
    FIELD(Ref<GameObject>, center);
    FIELD(float, paddingScale) = 0.25f;  // above 0 the corners lie outside the picture, below it inside

protected:
    void OnUpdate() override;
};

}  // namespace talmo
