#include "game/account/login/LinkHandlerForText.h"

#include "engine/core/SceneObject.h"
#include "engine/device/Device.h"
#include "engine/ui/Text.h"

namespace game {

void LinkHandlerForText::OnPointerClick(const engine::Pointer& pointer) {
    int index = GetComponent<engine::Text>()->LinkAt(pointer.position);
    if (index >= 0 && index < std::ssize(links)) engine::device->OpenUrl(links[index].link);
}

} // namespace game
