#pragma once
// Popups by their class, from anywhere:
//
//     Popups::Get<GiftPopup>().OnShow();
//
// Its template is content/templates/Popups/GiftPopup.yaml. Where the file has another name, the class says so:
//
//     static constexpr std::string_view File = "Gift Popup";
//
// Each is made at its first use and kept for the scene. One that is downloaded is a key of its bundle, called like it.
#include "app/popups/popup_base.h"

namespace talmo {

class PopupsLoader : public Component {
    COMPONENT(PopupsLoader, Component);

    static PopupsLoader& Instance();  // the scene's own, or a new one
    static bool IsNull() { return !instance_; }

    // Null when there is none or it is of another class.
    template <class T> T* LoadPopup(std::string_view popupName) {
        return static_cast<T*>(Load(popupName, T::StaticType()));
    }
    PopupBase* Load(std::string_view popupName, const Type& type);

    void ReleasePopup(std::string_view popupName);
    void ReleasePopups(const std::vector<std::string>& popupNames);
    void ReleaseAllPopups();  // but those that aren't Destroyable

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    static inline Ref<PopupsLoader> instance_;
    Dict<Ref<PopupBase>> popups_;
};

namespace Popups {

PopupBase& Get(std::string_view file, const Type& type);  // throws a ContentError when there is none

// `file`: for a class that has several.
template <class T> T& Get(std::string_view file) { return static_cast<T&>(Get(file, T::StaticType())); }
template <class T> T& Get() {
    if constexpr (requires { T::File; }) return Get<T>(T::File);
    else return Get<T>(T::StaticType().name);
}

std::vector<PopupBase*> Open();           // the uppermost last
void ShowSample(const std::string& name);  // alone on a quiet ground, as a player may see it

}  // namespace Popups
}  // namespace talmo
