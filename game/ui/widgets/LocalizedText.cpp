/*
 * Looks up the key once, on creation, so a later change of `key` leaves the text as it is.
 */
#include "game/ui/widgets/LocalizedText.h"

#include "engine/ui/Text.h"
#include "game/ui/lookups/Localization.h"

namespace game {

void LocalizedText::OnCreated() {
    GetComponent<engine::Text>()->text = Localization::Get(key);
}

} // namespace game
