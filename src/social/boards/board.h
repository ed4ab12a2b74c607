#pragma once
// What the boards of the rankings' page share: their tabs, and lists that are asked for when they are first shown.
#include <map>

#include "engine/ui/controls.h"
#include "net/boards/board_messages.h"
#include "net/boards/leaderboard_event_manager.h"
#include "social/boards/leaderboard_controller.h"

namespace talmo {

// Says that it was chosen; SelectToggle does so also where it is on already.
class LBToggle : public Toggle {
    COMPONENT(LBToggle, Toggle);
    void SelectToggle();

protected:
    void OnCreate() override;
    virtual void Tell() const {}
};

class LBNameToggle : public LBToggle {
    COMPONENT(LBNameToggle, LBToggle);
    FIELD(LeaderboardName, lbName) = LeaderboardName::Ranking;

protected:
    void Tell() const override { LeaderBoardEventManager::Instance().SelectLeaderBoardName(lbName); }
};

class LBTypeToggle : public LBToggle {
    COMPONENT(LBTypeToggle, LBToggle);
    FIELD(LeaderboardType, lbType) = LeaderboardType::Player;

protected:
    void Tell() const override { LeaderBoardEventManager::Instance().SelectLeaderBoardType(lbType); }
};

class Board : public Component {
    COMPONENT(Board, Component);
    FIELD(Ref<LBTypeToggle>, defaultType);  // its tab when the page opens

    virtual void Open();                 // the player chose it
    virtual void SendCS() {}             // shows the chosen tab, or asks for what it shows
    virtual bool IsWaiting() const { return false; }
    virtual void OnControllerDisable();  // the page closes: all is asked for anew

protected:
    void OnCreate() override;
    void OnEnable() override;
    virtual void OnSelectLeaderboardType(LeaderboardType type);

    Ref<LeaderboardController> controller;  // of the page
    LeaderboardType lbType = LeaderboardType::Player;
    bool setDefault = true;
};

// Data is the server's answer, one a tab.
template <class Data>
class KeptListsBoard : public Board {
public:
    void SendCS() override {
        const auto kept = lists_.find(lbType);
        controller->EnableLoading(kept == lists_.end() && showsLoading);
        if (kept != lists_.end()) return InitData(kept->second);
        CSGetNewLBDataCompress request;
        request.leaderboardName = int(controller->lbName);
        request.leaderboardType = int(lbType);
        request.Send();
    }
    bool IsWaiting() const override { return !lists_.contains(lbType); }
    void OnControllerDisable() override {
        Board::OnControllerDisable();
        lists_.clear();
    }

protected:
    virtual void InitData(const Data& list) = 0;
    void OnGetList(const Data& list) {  // one of another board or tab comes too late
        if (list.leaderboardName != int(controller->lbName) || list.leaderboardType != int(lbType)) return;
        controller->EnableLoading(false);
        InitData(lists_[lbType] = list);
    }
    void Forget() { lists_.clear(); }

    bool showsLoading = true;

private:
    std::map<LeaderboardType, Data> lists_;
};

}  // namespace talmo
