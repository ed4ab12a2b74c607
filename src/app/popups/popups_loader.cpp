/*
 * Finds popups by name, makes each when it is first asked for and keeps it for the next time.
 * Popups::Get goes through Load, which answers from popups_ or copies a template; the release
 * methods destroy the copies and forget them. Popups::Open looks through the components instead
 * and sorts the showing popups for the script value "popups".
 */
#include "app/popups/popups_loader.h"

#include "engine/core/assets.h"
#include "engine/core/templates.h"
#include "engine/script/state.h"
#include "foundation/text/c_log.h"
#include "gameplay/run/run_neighbours.h"

namespace talmo {

DESCRIBE(PopupsLoader)

static const Fill releasePopups(LevelExtras::releasePopups, [] { PopupsLoader::Instance().ReleaseAllPopups(); });

// Takes a loader that exists already and creates one from its template if there is none; instance_
// then holds it until it is destroyed.
PopupsLoader& PopupsLoader::Instance() {
    if (!instance_) instance_ = FindFirst<PopupsLoader>(true);
    if (!instance_) instance_ = Templates::Create<PopupsLoader>("app/popups");
    return *instance_;
}

void PopupsLoader::OnCreate() {
    // A second loader removes itself, so that there is one popups_ for the whole game.
    if (!instance_) instance_ = this;
    else if (instance_ != this) Destroy(this);
}

void PopupsLoader::OnDestroy() {
    // A surplus loader on its way out must not clear the pointer to the real one.
    if (instance_ == this) instance_ = nullptr;
}

PopupBase* PopupsLoader::Load(std::string_view popupName, const Type& type) {
    // A cached popup of another class gives null instead of being loaded again; an entry whose
    // popup is gone counts as missing.
    if (const auto* cached = popups_.Find(popupName); cached && *cached)
        return (*cached)->GetType().Is(type) ? cached->Get() : nullptr;
    const std::string name(popupName), file = "Popups/" + name;
    // A template under "Popups/" goes before whatever Assets has by that name.
    GameObject* original = Templates::Exists(file) ? &Templates::Get(file) : Assets::LoadTemplate(name);
    PopupBase* popup = original ? original->GetComponent<PopupBase>() : nullptr;
    if (!popup || !popup->GetType().Is(type)) {
        Log::Error("Cannot load popup <color=#d9ff00>" + name + "</color>");
        return nullptr;
    }
    // The copy starts hidden: its hooks run when it is first shown.
    const bool wasActive = original->IsActiveSelf();
    original->SetActive(false);
    popup = Instantiate(*popup, &Owner());
    // The original serves for later copies too, so it gets its own state back.
    original->SetActive(wasActive);
    popup->Owner().name = name;  // a downloaded one comes from a file with another name
    popups_[popupName] = popup;
    Log::Info("<color=orange>[PopupsLoader]</color> Loaded " + type.name + " \"" + name + "\" success!");
    return popup;
}

void PopupsLoader::ReleasePopup(std::string_view popupName) {
    const auto* popup = popups_.Find(popupName);
    if (!popup) return;
    if (*popup) Destroy(&(*popup)->Owner());
    popups_.Remove(popupName);
}

void PopupsLoader::ReleasePopups(const std::vector<std::string>& popupNames) {
    for (const std::string& name : popupNames) ReleasePopup(name);
}

void PopupsLoader::ReleaseAllPopups() {
    // Goes through a copy, because ReleasePopup removes entries from popups_ during the loop. A
    // popup that isn't Destroyable stays; an entry whose popup is gone is dropped.
    for (const auto& [name, popup] : Dict<Ref<PopupBase>>(popups_))
        if (!popup || popup->Destroyable()) ReleasePopup(name);
}

// Load reports a failure with null; here it becomes an exception, so callers can use the result
// without a test.
PopupBase& Popups::Get(std::string_view file, const Type& type) {
    if (PopupBase* popup = PopupsLoader::Instance().Load(file, type)) return *popup;
    throw ContentError("there is no popup '" + std::string(file) + "' of the class " + type.name);
}

std::vector<PopupBase*> Popups::Open() {
    std::vector<PopupBase*> open;
    for (Component* component : FindAll(PopupBase::StaticType(), false)) {
        auto* popup = static_cast<PopupBase*>(component);
        if (popup->IsShowing()) open.push_back(popup);
    }
    // Lowest first, by the order that Open gave the canvas; a popup without a canvas counts as 0.
    std::ranges::sort(open, {}, [](PopupBase* popup) { return popup->canvas ? popup->canvas->order : 0; });
    return open;
}

void Popups::ShowSample(const std::string& name) {
    Templates::Create("app/popup_ground");
    Assets::SetDownloaded(name, true);
    Get<PopupBase>(name).ShowSample();
}

// Their names, with the uppermost last, or "none".
static const StateValue openPopups("popups", [] {
    std::string names;
    for (PopupBase* popup : Popups::Open()) {
        const std::string& name = popup->Owner().name;
        // "Profile Popup(Clone)" becomes "Profile Popup"; without that ending find returns npos
        // and the whole name is taken.
        names += (names.empty() ? "" : ", ") + name.substr(0, name.find("(Clone)"));
    }
    return Value(names.empty() ? "none" : names);
});

}  // namespace talmo
