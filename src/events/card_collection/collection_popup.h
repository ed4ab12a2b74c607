/*
 * Declares the views of the card collection and how they hang together. CollectionPopup owns the
 * overall progress and holds one CollectionButton per set. A button opens CardGroupPopup for its
 * set, and that popup turns its pages by going back through CollectionPopup to the neighbouring
 * button.
 */
#pragma once
#include "app/popups/in_game_popup_base.h"
#include "data/catalogue/reward_data.h"
#include "engine/ui/text.h"
#include "events/card_collection/card_views.h"

namespace talmo {

class BaseDotNotice;
class Box;
class ButtonUIBase;
class ChestIconRW;
class ClaimToastReward;
class CollectionPopup;
class EventGuide;
class Particles;
class RewardUI;
class Slider;
class TimeCountDownFormatDHM;

// One set among the nine.
class CollectionButton : public Component {
    COMPONENT(CollectionButton, Component);
    FIELD(Ref<GameObject>, progressObj);
    FIELD(Ref<GameObject>, doneObject);
    FIELD(Ref<Text>, txtTitle);
    FIELD(Ref<Text>, txtCard);
    FIELD(Ref<Slider>, fillProgress);
    FIELD(Ref<RewardUI>, rewardUI);
    FIELD(Ref<ClaimToastReward>, toastReward);
    FIELD(Ref<BaseDotNotice>, dotNotice);
    // Counts from 0 and must match the button's place in CollectionPopup::collectionButtons.
    FIELD(int, collectionId) = 0;

    void Init();  // pays its reward once the set is complete
    void ShowProgress();
    void ShowDotNotice();
    void ShowGroupCollection();
    OPERATION(ShowGroupCollection);

private:
    // Active from the payment until the toast starts. Init leaves the done mark alone during that
    // time.
    Tween toast_;
};

class CollectionPopup : public InGamePopupBase {
    COMPONENT(CollectionPopup, InGamePopupBase);
    static constexpr std::string_view File = "Collection Popup";
    FIELD(Ref<TimeCountDownFormatDHM>, timeCountDown);
    // Slots for the grand reward's items. Those beyond the configured rewards are hidden.
    FIELD(std::vector<Ref<RewardUI>>, grandPrice);
    FIELD(Ref<Slider>, progressCardCollect);
    FIELD(Ref<Text>, txtCardCollect);
    FIELD(std::vector<Ref<CollectionButton>>, collectionButtons);
    FIELD(Ref<GameObject>, collectionPanel);
    FIELD(Ref<EventGuide>, guide);
    FIELD(Ref<ChestIconRW>, chestIconRW);
    FIELD(Ref<Text>, starTmp);
    FIELD(Ref<Figure>, shopChest);
    FIELD(Ref<GameObject>, starShopFx);

    void OnShow() override;
    void OnClose() override;
    void ShowSample() override;
    // It may be called repeatedly: what was paid before is only drawn.
    void RefreshUI();  // pays what is due
    void checkShowNotice();
    void ShowGroupCollectionById(int group);
    void ShowShopCardPack();
    void ViewGrandReward();
    OPERATION(ShowShopCardPack);
    OPERATION(ViewGrandReward);

protected:
    void OnEnable() override;

private:
    void ShowGrandReward();
    void ShowProgress();  // also when cards come while it is open
    // Active while the paid grand reward waits for its popup. ShowGrandReward doesn't touch the
    // chest until then.
    Tween grand_;
};

// Init must follow OnShow, as it chooses the set, fills every view and marks the set as seen.
class CardGroupPopup : public InGamePopupBase {
    COMPONENT(CardGroupPopup, InGamePopupBase);
    FIELD(Ref<Text>, txtTitle);
    FIELD(Ref<Text>, txtGroupIndex);
    FIELD(Ref<Text>, txtCard);
    FIELD(Ref<Box>, popupImg);
    FIELD(std::vector<Ref<CardCollectionUI>>, cards);
    FIELD(Ref<ButtonUIBase>, prevBtn);
    FIELD(Ref<ButtonUIBase>, nextBtn);
    FIELD(Ref<Slider>, fillProgress);
    FIELD(Ref<RewardUI>, rewardUI);
    FIELD(Ref<GameObject>, doneObject);

    void Init(int group);
    void NextGroup() { TurnTo(currentGroupIndex + 1); }
    void PrevGroup() { TurnTo(currentGroupIndex - 1); }
    void ShowSample() override;
    OPERATION(NextGroup);
    OPERATION(PrevGroup);

protected:
    void OnEnable() override;

private:
    void TurnTo(int group);
    // A new edition changes the records under an open popup, so the same set is filled in again.
    void ShowAgain() { Init(currentGroupIndex); }
    int currentGroupIndex = 0;
};

}  // namespace talmo
