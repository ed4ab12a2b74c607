/*
 * Swaps the skin standing on `ground` when another form is asked for, and fits `ground` to the
 * stage's width.
 */
#include "app/widgets/skin_ui.h"

#include "engine/core/templates.h"
#include "engine/ui/stage.h"
#include "gameplay/hole/zadu_skin.h"

namespace talmo {

DESCRIBE(SkinUI)

void SkinUI::Show(int form) {
    if (form == form_) return;
    form_ = form;
    if (skin_) Destroy(&skin_->Owner());
    skin_ = nullptr;
    if (const ZaduSkin* skin = ZaduSkinSO::GetZaduSkinPrefab(form)) skin_ = Instantiate(*skin, ground);
    // Makes the next late update place and scale `ground` and renew the stage, even where the
    // width is unchanged.
    width_ = 0;
}

void SkinUI::OnLateUpdate() {
    const RectArea area = stage->GetRect().Area();
    if (area.width == width_) return;
    width_ = area.width;
    ground->SetLocalPosition(Vec3(area.Center(), 0));
    ground->SetLocalScale(width_ * share);
    stage->Renew();
}

}  // namespace talmo
