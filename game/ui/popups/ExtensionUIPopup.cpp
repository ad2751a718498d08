#include "game/ui/popups/ExtensionUIPopup.h"

#include "engine/screens/Popup.h"
#include "engine/tween/Tween.h"

using namespace engine;

namespace game {
namespace {

constexpr float settlingSeconds = 1;
constexpr int highestOrder = 999;

} // namespace

void ExtensionUIPopup::SetPopupOverrideSorting(Popup& popup) {
    CallAfter(popup, settlingSeconds, [&popup] { popup.SetSortingOrder(highestOrder); });
}

} // namespace game
