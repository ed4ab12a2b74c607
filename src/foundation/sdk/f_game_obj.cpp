/*
 * Turns the engine's pause, focus and quit callbacks into one pair of stop and continue signals,
 * and passes on the frame event. A single flag filters the callbacks, so a pause followed by a
 * loss of focus is announced once. A stop reaches the event's listeners before the services; a
 * continue reaches the services first, so the main thread's id is renewed before the listeners
 * run.
 */
#include "foundation/sdk/f_game_obj.h"

#include "foundation/sdk/f_generics.h"

namespace talmo {

DESCRIBE(FGameObj)
namespace {

constexpr const char* kHostName = "Orlek";

template <class Service>
void TellAll(std::optional<std::vector<std::shared_ptr<Service>>>& services, void (Service::*tell)()) {
    // The instances are made at the first tell and kept, so a service registered after that is not
    // told.
    if (!services) services = FGenerics::GetInstances<Service>();
    for (auto& service : *services) Guarded("A service", [&] { (service.get()->*tell)(); });
}

}  // namespace

FGameObj& FGameObj::Instance() {
    if (!instance_) {
        GameObject* host = FindByPath(kHostName, true);
        if (!host) host = GameObject::Create(kHostName);
        instance_ = host->GetOrAddComponent<FGameObj>();
    }
    return *instance_;
}

Component* FGameObj::AddIfNotExist(const Type& type) {
    GameObject& host = Instance().Owner();
    for (Component* component : host.Components())
        if (component->GetType().Is(type)) return component;
    return host.AddComponent(type);
}

void FGameObj::OnCreate() {
    ApplicationRunning = true;
    KeepAcrossScenes(Owner());
}

void FGameObj::OnUpdate() { OnUpdateEvent.RaiseGuarded(); }
void FGameObj::OnAppPause(bool paused) { paused ? CheckStop() : CheckContinue(); }
void FGameObj::OnAppFocus(bool focused) { focused ? CheckContinue() : CheckStop(); }
void FGameObj::OnAppQuit() {
    // Cleared before CheckStop, so that stop listeners can already see that the app is ending.
    ApplicationRunning = false;
    CheckStop();
}

void FGameObj::CheckStop() {
    if (gameStop_) return;
    gameStop_ = true;
    OnGameStop.RaiseGuarded();
    TellAll(terminals_, &ITerminalService::OnPostStop);
}

void FGameObj::CheckContinue() {
    if (!gameStop_) return;
    gameStop_ = false;
    TellAll(pioneers_, &IPioneerService::OnPreContinue);
    OnGameContinue.RaiseGuarded();
}

}  // namespace talmo
