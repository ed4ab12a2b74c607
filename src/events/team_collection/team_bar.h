#pragma once
// What a team has collected together. Each member's part is a piece of the fill, the player's own is green. What came in since
// he last looked grows in front of his eyes, and whoever brought it stands at its end.
#include "engine/motion/tween.h"
#include "engine/ui/rect.h"
#include "events/team_collection/team_collection_messages.h"

namespace talmo {

class AvatarUI;
class Text;

class TeamBar : public Component {
    COMPONENT(TeamBar, Component);
    FIELD(Ref<Rect>, fill);                    // hangs at the left and shows only what lies in it
    FIELD(Ref<GameObject>, pieceTemplate);
    FIELD(Ref<GameObject>, ownPieceTemplate);
    FIELD(std::vector<Ref<Rect>>, marks);      // where a chest is reached, one for each but the last
    FIELD(std::vector<Ref<Rect>>, chests);
    FIELD(Ref<Rect>, mover);
    FIELD(Ref<AvatarUI>, moverAvatar);
    FIELD(Ref<Text>, moverGain);
    FIELD(float, growDuration) = 0.7f;
    FIELD(float, lookDuration) = 0.8f;         // at each of those who brought something

    void Show(const TeamCollectionData& data);

protected:
    void OnDisable() override;

private:
    struct Gain {
        PlayerSortData player;
        int score;
    };
    static std::vector<Gain> NewsIn(const TeamCollectionData& data);  // the largest last
    void PlaceMarks(const TeamCollectionData& data);
    void ShowPieces(const TeamCollectionData& data);
    void SetScore(float score);
    void ShowMover(const Gain& gain);

    int full_ = 1;
    float score_ = 0;
    std::vector<Ref<GameObject>> pieces_;
    Tween growing_;
};

}  // namespace talmo
