/*
 * Holds one record per configuration type and replaces them all when a fetch succeeds. A slot
 * registers itself at its first use and builds its record on demand from the repository's values.
 * TakeOver() saves an answer, empties the slots so that the next read rebuilds, and then tells the
 * listeners. Where both locks are needed, `changing` is taken before `building`; the reverse order
 * could deadlock.
 */
#include "data/config/orlek_config.h"

#include <mutex>

#include "data/config/config_request.h"
#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/run_options.h"
#include "engine/core/threads.h"

namespace talmo {

namespace {

// Guards the change from one configuration to the next; its listeners may ask for the A/B text.
std::recursive_mutex changing;
std::string abText;
std::atomic<ExecState> updateFromNet = ExecState::NotStarted;
std::atomic<bool> getConfigSuccess = false;

// Guards the slot list, the kept records and each build. It is not recursive, so constructing a
// record must not ask for another configuration record.
std::mutex building;

template <class Slot>
std::vector<Slot*>& Slots() {
    static std::vector<Slot*> slots;
    return slots;
}

// Replaced records stay: a reader on another thread may still be at one.
const void* Keep(std::shared_ptr<void> record) {
    static std::vector<std::shared_ptr<void>>& records = *new std::vector<std::shared_ptr<void>>;
    return records.emplace_back(std::move(record)).get();
}

std::shared_ptr<void> Make(const Type& type) {
    void* record = ::operator new(type.size);
    type.construct(record);
    return {record, [&type](void* made) {
                type.destroy(made);
                ::operator delete(made);
            }};
}

}  // namespace

OrlekConfig::Slot::Slot(const Type& type) : type_(type) {
    std::lock_guard lock(building);
    Slots<Slot>().push_back(this);
}

const void* OrlekConfig::Slot::Build() {
    std::lock_guard lock(building);
    // A thread that waited at the lock finds the record the first one built.
    if (const void* record = record_.load()) return record;
    Value::Map values = FConfigRepo::Current()->configs;
    for (const auto& [key, value] : Run::Options().values) values[key] = value;  // this run's own choice
    std::shared_ptr<void> record = Make(type_);
    if (JsonError error = Json::FromValue(type_, record.get(), Value(std::move(values)), {})) {
        Log::Error("The configuration does not fit " + type_.name + ": " + error.Text());
        // The failed read may have filled some fields already; a fresh record gives pure defaults
        // instead of a mixture.
        record = Make(type_);
    }
    // The release pairs with the acquire in Get(): whoever sees the pointer also sees the finished
    // fields.
    record_.store(Keep(std::move(record)), std::memory_order_release);
    return record_.load();
}

bool OrlekConfig::GetConfigSuccess() { return getConfigSuccess; }
ExecState OrlekConfig::UpdateFromNet() { return updateFromNet; }
std::string OrlekConfig::RunningAbTesting() { return FConfigRepo::Current()->runningAbTesting; }

std::string OrlekConfig::AbTestingString() {
    std::lock_guard lock(changing);
    if (abText.empty()) {
        for (const auto& [key, value] : FConfigRepo::Current()->TestingConfigs())
            abText += (abText.empty() ? "" : "_") + key + ':' + value.AsText();
    }
    return abText;
}

ConcurrentSignal<>& OrlekConfig::OnGetDataSuccess() {
    static ConcurrentSignal<>& event = *new ConcurrentSignal<>;
    return event;
}
ConcurrentSignal<>& OrlekConfig::OnUpdateFromNet() {
    static ConcurrentSignal<>& event = *new ConcurrentSignal<>;
    return event;
}

bool OrlekConfig::UpdateFromWeb() {
    updateFromNet = ExecState::Processing;
    ConfigResponse response;
    try {
        response = ConfigRequest().Connect();
    } catch (const std::exception&) {
        return false;  // offline is nothing to report: the last configuration stands
    }
    try {
        TakeOver(std::move(response));
    } catch (const std::exception& error) {
        Log::Error(std::string("The new configuration could not be taken over: ") + error.what());
        updateFromNet = ExecState::Failed;
        return false;
    }
    return true;
}

void OrlekConfig::TakeOver(ConfigResponse response) {
    {
        std::lock_guard lock(changing);
        abText.clear();
        updateFromNet = ExecState::Succeed;
        FConfigRepo::Save(std::move(response));
        {
            // Emptied only after Save(): a build in between would keep the old values. Taking the
            // lock also waits for a build in progress, whose record is then dropped too.
            std::lock_guard buildLock(building);
            for (Slot* slot : Slots<Slot>()) slot->record_ = nullptr;
        }
        // Set before the event, so that listeners already see the success.
        getConfigSuccess = true;
        try {
            OnGetDataSuccess().Raise();
        } catch (const std::exception& error) {
            // The configuration is saved by now, so a failing listener does not make the fetch a
            // failure.
            Log::Error(std::string("A listener failed at the new configuration: ") + error.what());
        }
    }
    MainThread::Post([] { OnUpdateFromNet().Raise(); });
}

}  // namespace talmo
