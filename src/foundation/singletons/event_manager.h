#pragma once
// The game's event hub: changes of what the player owns, and answers of the server, on their way to screens
// that their senders don't know. A view adds its method when it is enabled and removes it when disabled;
// in teardown it asks IsNull() first. What concerns one live event stays in that event's folder.
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "foundation/singletons/singleton.h"
#include "foundation/threads/concurrent_signal.h"

namespace talmo {

struct LivesData;
struct SCGetFreeLivesData;
struct ScUserBasicInfo;

class EventManager : public SingletonDontDestroy<EventManager> {
    COMPONENT(EventManager, SingletonDontDestroy<EventManager>);

    // code, avatar, avatarUrl, frame, frameExpiration
    Signal<int, int, const std::string&, int, std::int64_t> ChangeAvatarAndFrame;
    Signal<> ChangeNameAction;
    Signal<int> UpdateCurrency;    // the new coin balance
    Signal<int> UpdateStarsEvent;  // the stars left to spend
    Signal<> OnDisconnect;
    Signal<const LivesData&> UpdateLivesAction;
    Signal<int> UpdateTotalFreeLivesAction;
    Signal<const ::talmo::SCGetFreeLivesData&> GetFreeLivesData;
    ConcurrentSignal<> OnChangeMyFrameEvent;
    Signal<const ScUserBasicInfo&> GetUserBasicInfo;
    Signal<int> TUT_Action;  // a tutorial's trigger, 0 to 7
    Signal<int> LoadDoneNewLevelAction;

    void OnChangeAvatarAndFrame(int code, int avatar, const std::string& avatarUrl, int frame,
                                std::int64_t frameExpiration) {
        ChangeAvatarAndFrame(code, avatar, avatarUrl, frame, frameExpiration);
    }
    void OnChangeName() { ChangeNameAction(); }
    void UpdateCoin(int value) { UpdateCurrency(value); }
    void UpdateStars(int star) { UpdateStarsEvent(star); }
    void OnChannelDisconnect() { OnDisconnect(); }
    void UpdateLives(const LivesData& data) { UpdateLivesAction(data); }
    void UpdateTotalFreeLives(int value) { UpdateTotalFreeLivesAction(value); }
    void SCGetFreeLivesData(const ::talmo::SCGetFreeLivesData& data) { GetFreeLivesData(data); }
    void OnChangeMyFrame() { OnChangeMyFrameEvent.Raise(); }
    void OnGetUserBasicInfo(const ScUserBasicInfo& info) { GetUserBasicInfo(info); }
    void OnTUT(int tutEventIndex) { TUT_Action(tutEventIndex); }
    void LoadDoneNewLevel(int level) { LoadDoneNewLevelAction(level); }
};

}  // namespace talmo
