#pragma once
// Speech bubbles over the players of the week's board. Nobody else hears what the player says there, and what the others
// say is made up on the device.
#include <map>

#include "engine/motion/tween.h"
#include "engine/ui/text_field.h"

namespace talmo {

class SpawnPool;
struct PlayerLBDataNew;

class BubbleChatUI : public Component {
    COMPONENT(BubbleChatUI, Component);
    FIELD(Ref<Rect>, rect);            // grows and fades
    FIELD(Ref<Text>, text);
    FIELD(float, bubbleDuration) = 0.15f;

    void Point(bool toTheLeft);        // the words stay readable
    void OnShow(float secondsToHide, std::function<void()> done);
    void OnHide(std::function<void()> done);

protected:
    void OnDisable() override { bubbleSeq_.Kill(); }

private:
    Tween bubbleSeq_;
};

class BubbleChatController : public Component {
    COMPONENT(BubbleChatController, Component);
    FIELD(float, checkInterval) = 80;       // seconds; also the least between two lines of the same player
    FIELD(float, showProbability) = 0.3f;
    FIELD(int, zoneCount) = 3;              // columns of the screen; in the last one bubbles point to the left
    FIELD(Ref<BubbleChatUI>, bubbleTemplate);
    FIELD(Ref<SpawnPool>, pool);
    FIELD(Ref<TextField>, inputChat);
    FIELD(Ref<GameObject>, pins);           // holds the copy of the player's row that stands at the list's edge

    // His picture shows there now, in place of whoever's did.
    void RegisterChat(const PlayerLBDataNew& entry, GameObject& anchor);
    void ForgetLines();  // another board came
    void OnChat(const std::string& text);
    void OnDisableChat();
    void Write();
    OPERATION(OnDisableChat);
    OPERATION(Write);

    void ShowRandomBubble();
    int BubbleCount() const { return int(activeBubbles_.size()); }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Speaker {
        Ref<GameObject> anchor;
        int code = 0, rank = 0;
    };
    struct Bubble {
        Ref<BubbleChatUI> view;
        int rank = 0;
    };
    Task Chatter();
    const Speaker* FindSpeaker(int code) const;
    std::vector<const Speaker*> Candidates() const;
    bool MaySpeak(const Speaker& speaker) const;
    void Show(const Speaker& speaker, const std::string& text);
    void ShowNew(const Speaker& speaker, const std::string& text);
    void Hide(int code, std::function<void()> done = {});
    bool IsInLastZone(const GameObject& anchor) const;

    std::vector<Speaker> registeredChats_;
    std::map<int, Bubble> activeBubbles_;         // by player, as all of these
    std::map<int, double> lastBubbleShowTime_;
    std::map<int, std::string> cachedMessages_;
    double nextChat_ = 0;
};

}  // namespace talmo
