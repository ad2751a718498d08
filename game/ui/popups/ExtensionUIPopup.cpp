#include "game/ui/popups/ExtensionUIPopup.h"

#include "engine/core/SceneObject.h"
#include "engine/screens/Popup.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Screen.h"

using namespace engine;

namespace game {
namespace {

constexpr float settlingSeconds = 1;
constexpr int highestOrder = 999;

} // namespace

void ExtensionUIPopup::SetPopupOverrideSorting(Popup& popup) {
    CallAfter(popup, settlingSeconds,
              [&popup] { popup.GetObject().GetOrAddComponent<Screen>().sortingOrder = highestOrder; });
}

} // namespace game
