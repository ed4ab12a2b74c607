#pragma once
// One side of the duel: the player or his opponent, who is a question mark until he is found.
#include "data/save/player_cards.h"
#include "engine/core/component.h"
#include "engine/motion/tween.h"
#include "engine/sound/sounds.h"

namespace talmo {

class AvatarUI;
class Mask;
class PlayerNameController;
class Rect;
class SoundPool;

ENUM(DuelSeat, Even, Winner, Loser)

class DuelPlayerUI : public Component {
    COMPONENT(DuelPlayerUI, Component);
    FIELD(Ref<AvatarUI>, avatarUI);
    FIELD(Ref<PlayerNameController>, playerNameController);
    FIELD(std::string, lastSignStr) = ".";  // ends a name that had to be shortened
    FIELD(Ref<Mask>, window);               // through which the avatar slides in
    FIELD(Ref<Rect>, avatarImage);
    FIELD(Ref<Rect>, questImage);           // the unknown opponent
    FIELD(Ref<Rect>, firstQuestionMark);
    FIELD(Ref<Rect>, secondQuestionMark);
    FIELD(float, slideDuration) = 0.3f;
    FIELD(float, slideDistance) = 112;
    FIELD(Ref<GameObject>, searchFx);       // shown while searching
    FIELD(Ref<SoundPool>, sounds);
    FIELD(ContentName<SoundNames>, tick);   // each mark that passes
    FIELD(ContentName<SoundNames>, found);
    FIELD(Ref<GameObject>, crown);
    FIELD(Ref<GameObject>, plate);          // with the name
    FIELD(float, side) = 1;                 // of the screen: -1 is left

    void ForceSetMyData();
    void ForceSetOpData(const UserInfo& info);
    void SetOpDataOnFound(const UserInfo& info);  // he slides in
    void ForceSetDefaultOpData();
    void StartFindingAnimation();
    void StopFindingAnimation();
    void TakeSeat(DuelSeat seat, bool animated);

private:
    void SetData(const UserInfo& info);
    std::string NormalizedName(const std::string& rawName);
    void ShowAvatar(bool isShown);

    Tween foundOpSeq_, findingSeq_, seatSeq_;
};

}  // namespace talmo
