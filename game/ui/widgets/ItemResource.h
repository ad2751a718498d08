#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/content/ResourceType.h"

namespace game {

struct DataItemReward;

/// An item with its rarity and how many of it there are.
class ItemResource : public engine::Component {
public:
    engine::Ref<engine::Image> imageIcon;
    engine::Ref<engine::Image> imageBackground;
    engine::Ref<engine::Text> textAmount;
    bool isShowAmount = true;
    REFLECT(ItemResource, imageIcon, imageBackground, textAmount, isShowAmount)

    void SetData(ResourceType type, int rarity = 0, int amount = 0);
    /// An item or a piece of equipment by its id in the content.
    void SetData(int itemId, int rarity, int amount = 0);
    void SetData(const DataItemReward& reward);

    void OnCreated() override;

private:
    void LoadIcon(int itemId);
    void ShowAmount(int rarity, int amount);
};

} // namespace game
