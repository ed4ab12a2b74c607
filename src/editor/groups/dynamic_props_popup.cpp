/*
 * Edits the dynamic properties of one group by way of a cached copy. Show fills the cache from the
 * group, or with defaults, and opens the panel whose index is the group's kind. Each edit is
 * copied from the panel's fields into the cache, and the group itself changes only in Save.
 * TextsOf sets the order of the strings, which the inputs of each panel must follow.
 */
#include "editor/groups/dynamic_props_popup.h"

#include <typeinfo>

#include "app/downloads/resource_manager.h"
#include "editor/document/create_map_data.h"
#include "engine/core/log.h"
#include "level/groups/item_group_data.h"

namespace talmo {

DESCRIBE(DynamicPropsPanel)
DESCRIBE(DynamicPropsPopup)

namespace {

// The pointers lead into `props` and hold as long as it does. A kind not listed here gives no
// texts, so its panel would neither show nor store anything.
std::vector<std::string*> TextsOf(DynamicPropsBase& props) {
    if (auto* show = dynamic_cast<DynamicProps_WillShow*>(&props)) return {&show->id};
    if (auto* hide = dynamic_cast<DynamicProps_WillHide*>(&props)) return {&hide->id};
    if (auto* swap = dynamic_cast<DynamicProps_SwapPos*>(&props)) return {&swap->id, &swap->tguid};
    if (auto* turn = dynamic_cast<DynamicProps_Transformer*>(&props)) return {&turn->id, &turn->tid, &turn->ftid};
    return {};
}

}  // namespace

void DynamicPropsPanel::Show(DynamicPropsBase& props) {
    auto texts = TextsOf(props);
    for (std::size_t i = 0; i < inputs.size() && i < texts.size(); ++i) inputs[i]->SetSilently(*texts[i]);
    ShowIcons();
}

void DynamicPropsPanel::CopyTo(DynamicPropsBase& props) {
    auto texts = TextsOf(props);
    for (std::size_t i = 0; i < inputs.size() && i < texts.size(); ++i) *texts[i] = inputs[i]->text;
    ShowIcons();
}

void DynamicPropsPanel::ShowIcons() {
    // Icon i belongs to input i, so inputs without an icon must come last.
    for (std::size_t i = 0; i < icons.size() && i < inputs.size(); ++i) {
        if (!icons[i]) continue;
        icons[i]->sprite = inputs[i]->text.empty() ? Sprite() : ResourceManager::ItemIcon(inputs[i]->text);
        icons[i]->SetEnabled(!inputs[i]->text.empty());
    }
}

void DynamicPropsPopup::OnStart() {
    saveButton->onClick.Add(this, &DynamicPropsPopup::OnSaveClick);
}

void DynamicPropsPopup::Show(std::shared_ptr<ItemGroupDataBase> group) {
    group_ = std::move(group);
    DynamicObjectType kind;
    if (!group_ || !DynamicConfigService::TryGetDynamicObjectType(group_->id, kind) || kind == DynamicObjectType::None)
        return;
    for (auto& panel : panels) panel->Owner().SetActive(false);
    // An empty object gives a record with default values, of the type that belongs to this id.
    if (auto props = DynamicPropsBase::Read(group_->id, "{}")) {
        const auto& current = group_->DynamicProps();
        // The group's own properties are used only if they have exactly that type; otherwise the
        // defaults stay. The clone keeps unsaved edits away from the group.
        if (current && typeid(*current) == typeid(*props)) props = current->Clone();
        cachingProps_ = std::move(props);
        auto& panel = panels.at(std::size_t(kind));
        panel->Owner().SetActive(true);
        panel->Show(*cachingProps_);
    }
    title->text = NameOf(kind);
    Owner().SetActive(true);
}

void DynamicPropsPopup::Hide() { Owner().SetActive(false); }

void DynamicPropsPopup::Save() {
    if (!group_ || !cachingProps_) return;
    // Cloned again, so that edits made after saving don't reach the group through a shared record.
    group_->SetDynamicProps(cachingProps_->Clone());
    CreateMapData::Instance().Touch();
    Log::Error(cachingProps_->ToJson());
}

void DynamicPropsPopup::OnSaveClick() {
    Save();
    Hide();
}

template <class Props>
void DynamicPropsPopup::TakeEdit(DynamicObjectType kind) {
    // The cache may be empty or of another kind. CopyTo needs a record of this panel's kind, so a
    // new one takes its place.
    if (!std::dynamic_pointer_cast<Props>(cachingProps_)) cachingProps_ = std::make_shared<Props>();
    panels.at(std::size_t(kind))->CopyTo(*cachingProps_);
}

// In these four, the record type and the kind must belong together, since the kind picks the panel
// whose fields are copied.
void DynamicPropsPopup::OnWillShowEdited() { TakeEdit<DynamicProps_WillShow>(DynamicObjectType::WillShow); }
void DynamicPropsPopup::OnWillHideEdited() { TakeEdit<DynamicProps_WillHide>(DynamicObjectType::WillHide); }
void DynamicPropsPopup::OnSwapPosEdited() { TakeEdit<DynamicProps_SwapPos>(DynamicObjectType::SwapPos); }
void DynamicPropsPopup::OnTransformerEdited() { TakeEdit<DynamicProps_Transformer>(DynamicObjectType::Transformer); }

}  // namespace talmo
