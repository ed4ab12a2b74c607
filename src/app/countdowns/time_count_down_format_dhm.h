#pragma once
// What is left of an event or an offer: "2d 5h", "5h 7m", "07:09", and at last "Finished".
//
//     countdown->StartCountDown(seconds, [this] { Close(); });
#include "engine/ui/text.h"

namespace talmo {

class TimeCountDownFormatDHM : public Component {
    COMPONENT(TimeCountDownFormatDHM, Component);
    FIELD(Ref<Text>, txtTime);
    FIELD(std::vector<Ref<Text>>, txtTimeOther);  // say the same
    FIELD(Ref<Image>, imgTag);                    // its picture tells how long it is still
    FIELD(Sprite, spHour);
    FIELD(Sprite, spDay);                         // a day or more
    FIELD(Sprite, sp10Days);

    // Counts in real time, and only while the object shows: whoever started it hidden calls Continue later.
    void StartCountDown(std::int64_t totalSeconds, std::function<void()> onComplete = {}, std::string prefixText = {});
    // What is over already calls nothing: whoever looks again at the end would do so for ever.
    void CountDownWhileLeft(std::int64_t totalSeconds, std::function<void()> onComplete);
    void Stop() { counting_.Stop(); }
    void Continue();
    void SetText(const Words& words);
    std::int64_t& TimeCountDown() { return timeCountDown_; }

    static std::string ConvertSecondsToTime(std::int64_t seconds);

protected:
    void OnAppPause(bool paused) override;

private:
    Task Count();
    void Finish();
    void ShowTag();

    std::int64_t timeCountDown_ = -1;
    std::string prefix_;
    std::function<void()> onCompleteAction_;
    TaskHandle counting_;
    std::optional<std::int64_t> pausedAt_;  // while it was counting, by the device's clock
};

}  // namespace talmo
