/*
 * Puts the game's network code to work without a network. `WrittenLink` builds a session on a
 * `Notebook`, makes it the active one and logs in. From then on what the game sends ends up in the
 * notebook, where a test finds it by event name and answers it by its `_id`. No frame has to run
 * for an answer to arrive, because it is handled inside the call.
 */
#pragma once
// A link without a server: it writes down what the game sends, and the test answers.
#include <gtest/gtest.h>

#include "data/save/data_manager.h"
#include "engine/core/http.h"
#include "engine/core/json.h"
#include "net/account/login.h"
#include "net/link/net_monobehavior.h"
#include "net/link/session.h"

namespace talmo {

class Notebook : public FChannel {
public:
    void Start() override {}
    void Reconnect() override { log.push_back("reconnect"); }
    void Disconnect() override { log.push_back("disconnect"); }
    bool IsOpen() const override { return true; }
    void SendMessage(const FMessage& message) override {
        log.emplace_back(message.GetEvent());
        Value body;
        // `Parse` returns true for an error, so a body that isn't valid JSON fails the test that
        // sent it.
        EXPECT_FALSE(Json::Parse(message.Body(), body));
        bodies.push_back(body);
    }
    std::vector<std::string> log;
    std::vector<Value> bodies;
};

// The game is connected and logged in, to a notebook.
class WrittenLink {
public:
    WrittenLink() {
        Device::SetOnline(true);
        // This comes before the component exists, or it would set out for a real server.
        NetMonobehavior::connectsByItself = false;
        DataManager::Instance();
        GameObject::Create("Net")->AddComponent<NetMonobehavior>();
        session_ = FSession::Create(channel_);
        NetMonobehavior::session = session_;
        SocketClient::SetActiveSession(session_);
        LogIn();
    }
    // These settings are static and outlive the object, so the next test would inherit whatever
    // isn't put back. The session is ended while it is still in its place.
    ~WrittenLink() {
        NetMonobehavior::ActiveSession(false);
        NetMonobehavior::session = nullptr;
        SocketClient::SetActiveSession(nullptr);
        NetMonobehavior::connectsByItself = true;
        Device::SetOnline(std::nullopt);
    }
    void Lose() { NetMonobehavior::ActiveSession(false); }
    void LogIn() {
        NetMonobehavior::ActiveSession(true);
        ScLogin accepted;
        accepted.OnData();
    }
    std::vector<Value> Sent(const std::string& event) const {
        std::vector<Value> sent;
        for (std::size_t i = 0; i < channel_->log.size(); ++i)
            if (channel_->log[i] == event) sent.push_back(channel_->bodies[i]);
        return sent;
    }
    // To the last request of that kind.
    void Answer(const std::string& event, bool success = true) {
        const std::vector<Value> sent = Sent(event);
        // Stops here if nothing was sent, because `back()` of an empty vector is undefined.
        ASSERT_FALSE(sent.empty()) << event;
        CSSCResponse(sent.back()["_id"].Text(), success, "", "").OnData();
    }

private:
    std::shared_ptr<Notebook> channel_ = std::make_shared<Notebook>();
    std::shared_ptr<FSession> session_;
};

}  // namespace talmo
