#include "data/config/orlek_main.h"

#include "data/config/config_request.h"
#include "data/config/orlek_config.h"
#include "foundation/sdk/f_action.h"
#include "foundation/sdk/f_generics.h"
#include "foundation/sdk/orlek_log.h"

namespace talmo {

namespace {

// The last step. Without a gateway there is nothing to wait for; a gateway that does not answer fails the start,
// so that the next login asks again.
class FConfigInit : public IFInit {
public:
    Task Init() override {
        if (ConfigRequest::Host().empty()) co_return;
        auto fetch = MakeAction<UnitAction<>>([] {
            if (!OrlekConfig::UpdateFromWeb()) throw FSdkException("The configuration could not be fetched");
        });
        fetch->Schedule();
        auto ended = [fetch] { return fetch->Done() || fetch->Exception(); };
        co_await Until(ended);
        if (auto failure = fetch->Exception()) std::rethrow_exception(failure);
    }
};
const bool registered = FGenerics::Register<IFInit, FConfigInit>(3);

Task Start() {
    ExecStates::sdkStart = ExecState::Processing;
    try {
        for (const auto& step : FGenerics::GetInstances<IFInit>()) co_await step->Init();
    } catch (const std::exception& error) {
        CoreLogger::Warning(error);
        ExecStates::sdkStart = ExecState::Failed;
        co_return;
    }
    ExecStates::sdkStart = ExecState::Succeed;
    OrlekMain::OnInitComplete.RaiseGuarded();
}

}  // namespace

void OrlekMain::Init() {
    if (ExecStates::CanStart(ExecStates::sdkStart)) FGameObj::Instance().StartTask(Start());
}

}  // namespace talmo
