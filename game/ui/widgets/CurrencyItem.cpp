/*
 * Posts itself on one event per app when its add button is clicked, and sets the icon from its
 * resource type each time it is enabled. With the type None the icon keeps its sprite.
 */
#include "game/ui/widgets/CurrencyItem.h"

#include "engine/core/App.h"
#include "game/ui/lookups/ControllerSprite.h"

using namespace engine;

namespace game {
namespace {

const PerApp<Event<CurrencyItem&>> onAdd;

} // namespace

Event<CurrencyItem&>& CurrencyItem::OnAdd() {
    return *onAdd;
}

void CurrencyItem::OnCreated() {
    ButtonAdd->onClick.Add(this, &CurrencyItem::Add);
}

void CurrencyItem::OnEnabled() {
    if (Type != ResourceType::None) ImageIcon->sprite = ControllerSprite::GetResourceIcon(static_cast<int>(Type));
}

} // namespace game
