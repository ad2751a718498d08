#pragma once
#include "engine/core/SceneObject.h"
#include "game/meta/heroes/widgets/CostStrips.h"
#include "game/meta/heroes/widgets/HeroEquipmentItem.h"
#include "game/widgets/cells/RewardCells.h"

namespace game {

/// The tile of one reward ("Parts/RewardCell"). It shows one of five faces; an id without a row leaves its face blank.
class RewardCell final : public engine::Component {
public:
    engine::Ref<PartItemUpgradeMat> gameItem;
    engine::Ref<HeroEquipmentItem> equipItem;
    engine::Ref<engine::SceneObject> heroItem;
    engine::Ref<engine::Image> imghero;
    engine::Ref<ItemUIRewardBigHero> itemBigHero;
    engine::Ref<engine::SceneObject> trophy;
    engine::Ref<engine::Text> txtTrophy;
    engine::Ref<engine::SceneObject> goClaim; // lies over the small faces
    REFLECT(RewardCell, gameItem, equipItem, heroItem, imghero, itemBigHero, trophy, txtTrophy, goClaim)

    void InitGameItem(int id, double amount);
    void InitEquip(int id, int rarity);
    void InitHero(int heroId);
    void InitBigHero(int heroId);
    void SetTrophy(int count);

    void SetClaim(bool isClaim);
    /// Hides all faces.
    void ResetOb();

private:
    void ShowFace(engine::SceneObject& face);
};

} // namespace game
