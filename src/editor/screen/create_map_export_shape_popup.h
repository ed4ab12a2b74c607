#pragma once
// Keeps the groups of the grouping as a shape, in either of the two kinds.
#include "editor/document/shape_export.h"
#include "engine/ui/text_field.h"
#include "foundation/singletons/singleton.h"

namespace talmo {

// One kind: its name, where it goes and what it will hold.
class ShapeExportPanel : public Component {
    COMPONENT(ShapeExportPanel, Component);
    FIELD(bool, isVersion2) = false;
    FIELD(Ref<TextField>, shapePostfixInputTmp);
    FIELD(Ref<Text>, pathTmp);
    FIELD(Ref<Text>, reviewContentTmp);
    FIELD(Ref<Box>, calculateCenterPointImg);

    void RefreshStatus();  // after a change of the name or of the groups
    void OnCalculateCenterPointClick();
    void OnSaveClick();  // asks before it replaces a file
    OPERATION(RefreshStatus);
    OPERATION(OnCalculateCenterPointClick);
    OPERATION(OnSaveClick);

private:
    std::string ShapeId() const { return (isVersion2 ? "shape2." : "shape.") + shapePostfixInputTmp->text; }
    std::string FilePath() const;
    void Save();

    bool calculateCenterPoint_ = true;
    ShapeData shape_;
    ShapeDataV2 shapeV2_;
};

class CreateMapExportShapePopup : public Singleton<CreateMapExportShapePopup> {
    COMPONENT(CreateMapExportShapePopup, Singleton<CreateMapExportShapePopup>);
    FIELD(Ref<GameObject>, content);
    FIELD(std::vector<Ref<ShapeExportPanel>>, panels);

    void OnShow(const ShapeExport::Groups& groups);
    void OnClose() { content->SetActive(false); }
    OPERATION(OnClose);
    const ShapeExport::Groups& Groups() const { return groups_; }

private:
    ShapeExport::Groups groups_;
};

}  // namespace talmo
