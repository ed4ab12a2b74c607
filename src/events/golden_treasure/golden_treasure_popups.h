/*
 * Declares the golden treasure's widgets and popups that show the edition without playing its
 * points: the item's picture, the lock, the ladder and the guide. They hold references to their
 * parts but no event state, which they read from the controller when enabled or shown.
 */
#pragma once
#include "app/popups/in_game_popup_base.h"
#include "engine/ui/text.h"

namespace talmo {

class Figure;
class GoldenTreasureProgress;
class Milestones;
class TimeCountDownFormatDHM;

// A picture of what this edition collects.
class GoldenTreasureItemNeededImage : public Component {
    COMPONENT(GoldenTreasureItemNeededImage, Component);

protected:
    void OnEnable() override;
};

// On the bar before its level.
class GoldenTreasureLock : public Component {
    COMPONENT(GoldenTreasureLock, Component);
    FIELD(Ref<Text>, lockTmp);

protected:
    void OnEnable() override;
};

// All milestones of the edition.
class GoldenTreasurePopup : public InGamePopupBase {
    COMPONENT(GoldenTreasurePopup, InGamePopupBase);
    static constexpr std::string_view File = "GoldenTreasure Popup";
    FIELD(Ref<TimeCountDownFormatDHM>, countdown);
    FIELD(Ref<GoldenTreasureProgress>, progressController);
    FIELD(Ref<Milestones>, ladder);
    // OnShow plays its animations by name, so the figure needs both "open" and "idle_open".
    FIELD(Ref<Figure>, bannerAnim);

    void OnShow() override;
    void ShowSample() override;
    void OpenGuide();
    OPERATION(OpenGuide);

protected:
    void OnEnable() override;

private:
    void Refresh();
};

// Its text carries the edition's item as an inline picture, so it is put together anew at each
// OnShow.
class GoldenTreasureGuide : public InGamePopupBase {
    COMPONENT(GoldenTreasureGuide, InGamePopupBase);
    static constexpr std::string_view File = "GoldenTreasureGuide Popup";
    FIELD(Ref<Text>, detailTmp);

    void OnShow() override;
    void ShowSample() override;
    void PlayOnClick();
    OPERATION(PlayOnClick);
};

}  // namespace talmo
