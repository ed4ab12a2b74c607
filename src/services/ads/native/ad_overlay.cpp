/*
 * Covers the screen with one object, created at the first Show and kept across scenes, and holds
 * one Standstill until Hide; calls don't nest, so one Hide undoes several Shows.
 */
#include "services/ads/native/ad_overlay.h"

#include <optional>

#include "engine/core/templates.h"
#include "services/ads/standstill.h"

namespace talmo::ZorinAdOverlay {
namespace {

Ref<GameObject> overlay;
std::optional<Standstill> standstill;

}  // namespace

void Show() {
    if (!overlay) {
        overlay = Templates::Create("ads/overlay");
        KeepAcrossScenes(*overlay);
    }
    overlay->SetActive(true);
    if (!standstill) standstill.emplace();
}

void Hide() {
    if (overlay) overlay->SetActive(false);
    standstill.reset();
}

bool IsShown() { return overlay && overlay->IsActive(); }

}  // namespace talmo::ZorinAdOverlay
