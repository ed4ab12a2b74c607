#pragma once
// Makes popups from the templates in content/templates/Popups, each at its first use, and keeps them for the scene.
//
//     if (auto* popup = PopupsLoader::Instance().FreeLivesPopup()) popup->OnShow();
//
// A new popup is one line at the end of the class.
#include "engine/core/component.h"

namespace talmo {

class PopupBase;

class PopupsLoader : public Component {
    COMPONENT(PopupsLoader, Component);

    static PopupsLoader& Instance();  // the scene's own, or a new one
    static bool IsNull() { return !instance_; }

    // Null when there is none or it is of another class.
    template <class T> T* LoadPopup(std::string_view popupName) {
        return reinterpret_cast<T*>(Load(popupName, detail::ClassByName<T>()));  // Object is the first base
    }

    void ReleasePopup(std::string_view popupName);
    void ReleasePopups(const std::vector<std::string>& popupNames);
    void ReleaseAllPopups();  // but those that aren't Destroyable

#define POPUP(Getter, Class, Name) class Class* Getter() { return LoadPopup<class Class>(Name); }
    POPUP(FreeLivesPopup, FreeLivesPopup, "FreeLivesPopup")
    POPUP(FbResultPopup, FbResultPopup, "FbResultPopup")
#undef POPUP

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    Object* Load(std::string_view popupName, const Type& type);

    static inline Ref<PopupsLoader> instance_;
    Dict<Ref<PopupBase>> popups_;
};

}  // namespace talmo
