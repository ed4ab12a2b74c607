#pragma once
// The lives that teammates offer, each to be taken by a touch.
#include "app/popups/in_game_popup_base.h"

namespace talmo {

class FreeLivesRow;
class Text;
struct SCGetFreeLivesData;

Task AskForOfferedLives();  // as soon as the player is logged in

class FreeLivesPopup : public InGamePopupBase {
    COMPONENT(FreeLivesPopup, InGamePopupBase);
    FIELD(Ref<GameObject>, waiting);
    FIELD(Ref<GameObject>, noLives);
    FIELD(Ref<Text>, totalTMP);
    FIELD(Ref<FreeLivesRow>, rowTemplate);
    FIELD(Ref<GameObject>, container);
    FIELD(Ref<PopupBase>, noMoreLivesPopup);  // closes too once the lives are full

    int total = 0;

    void OnGetData(const SCGetFreeLivesData& message);
    void IncreaseSuccess(FreeLivesRow& row);
    void InitNoMoreLivesPopup(PopupBase& popup) { noMoreLivesPopup = &popup; }
    void ClearAll();
    void ShowSample() override;

protected:
    void OnStart() override;
    void OnEnable() override;
    void OnDestroy() override;

private:
    void ShowTotal(int count);

    std::vector<Ref<FreeLivesRow>> rows_;
};

}  // namespace talmo
