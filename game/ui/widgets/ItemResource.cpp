/*
 * Fills an icon, a background by rarity and an amount from a resource type, an item id or a
 * reward. A reward's id is text, so it is parsed first and then takes the same way as an item id,
 * whose icon path comes from the content.
 */
#include "game/ui/widgets/ItemResource.h"

#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Numbers.h"
#include "game/backend/models/AccountModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/core/GameItemIDHelper.h"
#include "game/ui/lookups/ControllerSprite.h"

namespace game {

void ItemResource::OnCreated() {
    // Decided once on creation; ShowAmount writes the number even while its text is hidden.
    textAmount->GetObject().SetActive(isShowAmount);
}

void ItemResource::SetData(ResourceType type, int rarity, int amount) {
    imageIcon->sprite = ControllerSprite::GetResourceIcon(static_cast<int>(type));
    ShowAmount(rarity, amount);
}

void ItemResource::SetData(int itemId, int rarity, int amount) {
    LoadIcon(itemId);
    ShowAmount(rarity, amount);
}

void ItemResource::SetData(const DataItemReward& reward) {
    std::optional<int> id = engine::ParseNumber<int>(reward.id);
    // Returns before anything is set, so the former icon, background and amount stay.
    if (!id) return engine::Log::Error("Ko the parse data {}: the reward's id is no number", reward.id);
    SetData(*id, reward.rarity, reward.value);
}

void ItemResource::LoadIcon(int itemId) {
    const auto& content = ContentManager::Instance();
    // Without content, or without a row for the id, the icon keeps its sprite, while the caller
    // still goes on to set background and amount.
    if (!content) return;
    if (GameItemIDHelper::IsEquipmentId(itemId)) {
        if (const EquipmentData* row = content->GetEquipmentData(itemId)) imageIcon->sprite = row->IconPath;
    } else {
        if (const GameItem* row = content->GetGameItem(itemId)) imageIcon->sprite = row->IconPath;
    }
}

void ItemResource::ShowAmount(int rarity, int amount) {
    imageBackground->sprite = ControllerSprite::GetItemResourceBg(rarity);
    textAmount->SetNumber(amount);
}

} // namespace game
