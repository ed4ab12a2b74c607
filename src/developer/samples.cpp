/*
 * Drives the gallery's samples: long lists, fields shown by their markers, and the camera's view
 * of the ground. The list samples say how a row is filled, then call Init with the number of rows.
 * MarkedFields and TestCamera work everything out again on each update, so a change to the demo or
 * the camera shows without any event.
 */
#include "developer/samples.h"

#include "foundation/text/with_values.h"
#include "foundation/view/camera_tools.h"

namespace talmo {

DESCRIBE(RecyclableSample)
DESCRIBE(InfScrollLabelSample)
DESCRIBE(InfScrollSample)
DESCRIBE(InfScrollInsertLabelsSample)
DESCRIBE(AttributesDemo)
DESCRIBE(MarkedFields)
DESCRIBE(TestCamera)

void RecyclableSample::Init(int index, int detectedIndex) {
    // Indices begin at 0 and pages at 1. Both colours are set, since a row reused for another
    // index would otherwise stay green.
    pageText->text = "Page " + std::to_string(index + 1);
    if (image) image->color = index == detectedIndex ? Color{0, 1, 0, 1} : Color{1, 1, 1, 1};
}

void InfScrollLabelSample::Init(int newPageIndex, int newLabelIndex, int newDuplicateLabelPageIndex) {
    InfScrollLabelBase::Init(newPageIndex, newLabelIndex, newDuplicateLabelPageIndex);
    textTmp->text = WithValues("Page {0} - Index {1} - Duplicate {2}",
                               {std::to_string(newPageIndex), std::to_string(newLabelIndex), std::to_string(newDuplicateLabelPageIndex)});
}

void InfScrollSample::OnStart() {
    OnRow<RecyclableSample>([this](RecyclableSample& row, int index) { row.Init(index, detectedIndex); });
    Init(100);
    if (auto* detect = GetComponent<DetectElement>()) detect->InitDetectedIndex(detectedIndex);
}

void InfScrollInsertLabelsSample::OnStart() {
    // No row has index -1, so none turns green.
    OnRow<RecyclableSample>([](RecyclableSample& row, int index) { row.Init(index, -1); });
    Init(50, 0, {0, 0, 5, 20});
}

void MarkedFields::OnUpdate() {
    // The toggle is copied first, because the condition read below is this very field.
    demo->showCondition = showCondition->on;
    readOnly->text = demo->readOnly;
    button->text = AttributesDemo::ofButton.ButtonName;
    std::size_t offset = 0;
    const auto& type = AttributesDemo::StaticType();
    // The field is found by name, and its bytes are read only if it exists. It must be a bool, as
    // the cast checks nothing.
    const bool isShown = type.FindField(AttributesDemo::ofShowIf.ConditionalSourceField, offset) &&
                         *reinterpret_cast<const bool*>(reinterpret_cast<const char*>(demo.Get()) + offset);
    showIf->text = demo->showIfShowCondition;
    showIf->Owner().SetActive(isShown || !AttributesDemo::ofShowIf.HideInInspector);
}

void TestCamera::OnUpdate() {
    using namespace CameraUtility;
    const Camera* camera = Camera::Main();
    const Vec3 middle = Center(camera);
    center->SetPosition(middle);
    // Each corner moves away from the middle by paddingScale times its distance: with the middle
    // at 4, a corner at 8 and 0.25, it is 8 * 1.25 - 4 * 0.25 = 9.
    for (const auto& [marker, corner] : {std::pair(topLeft, LeftTop(camera)), {bottomLeft, LeftBottom(camera)},
                                         {bottomRight, RightBottom(camera)}, {topRight, RightTop(camera)}})
        marker->SetPosition(corner * (1 + paddingScale) - middle * paddingScale);
}

}  // namespace talmo
