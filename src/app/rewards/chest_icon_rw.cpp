/*
 * Shows a reward bundle as a chest figure in a given state. Init keeps the bundle for whoever asks
 * what is inside, then Dress picks figure and skin by the chest type and SetAnim sets the pose.
 */
#include "app/rewards/chest_icon_rw.h"

#include "data/catalogue/item_config.h"

namespace talmo {

DESCRIBE(ChestIconRW)

void ChestIconRW::Init(const MultipleRewardData* bundle, ChestState state) {
    // Null hides the icon and leaves the earlier bundle in place.
    Owner().SetActive(bundle);
    if (!bundle) return;
    bundle_ = *bundle;
    Figure* figure = Spine();
    if (!figure) return;
    Dress(*figure, bundle_.chestType);
    SetAnim(state);
}

void ChestIconRW::SetAnim(ChestState state) {
    Figure* figure = Spine();
    if (!figure) return;
    const bool isOpen = state == ChestState::Open || state == ChestState::OpenAnim;
    const bool moves = state != ChestState::Idle && state != ChestState::Open;
    const std::string animation = state == ChestState::IdleAnim1 ? "idle1" : isOpen ? "open-idle" : "idle";
    figure->startAnimation = "";  // shown again, it goes on with this one
    FigureTrack* track = figure->Play(animation, moves);
    // A still state jumps to the end of its animation and so rests on its last pose.
    if (track && !moves) figure->Advance(figure->Length(animation));
}

void ChestIconRW::Dress(Figure& figure, const std::string& chestType) {
    std::string skin = ItemConfig::GetChestSkinName(chestType);
    if (skin.empty()) skin = chestType;  // boxes and cups are called like their kind
    // The figure is switched before the question, as HasSkin is asked of the current one. The
    // first kind with that skin wins.
    for (const char* kind : {"chest", "gift_box", "candy"}) {
        figure.figure = kind;
        if (figure.HasSkin(skin)) return figure.SetSkin(skin);
    }
    figure.figure = "chest";
    figure.SetSkin("hom1");
}

}  // namespace talmo
