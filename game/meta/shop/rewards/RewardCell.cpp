#include "game/meta/shop/rewards/RewardCell.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/ui/lookups/ControllerSprite.h"

namespace game {

void RewardCell::InitGameItem(int id, double amount) {
    ShowFace(gameItem->GetObject());
    const GameItem* item = ContentManager::Instance()->GetGameItem(id);
    gameItem->imgIcon->GetObject().SetActive(item != nullptr);
    gameItem->txtAmount->GetObject().SetActive(item != nullptr);
    if (item) gameItem->Init(*item, amount);
}

void RewardCell::InitEquip(int id, int rarity) {
    ShowFace(equipItem->GetObject());
    equipItem->InitForReward(id, rarity);
    equipItem->imgIcon->GetObject().SetActive(equipItem->Data != nullptr);
}

void RewardCell::InitHero(int heroId) {
    ShowFace(*heroItem);
    const CharacterData* hero = ContentManager::Instance()->GetCharacterData(heroId);
    imghero->GetObject().SetActive(hero != nullptr);
    if (hero) imghero->sprite = ControllerSprite::Get(hero->GetAvatarName(false));
}

void RewardCell::InitBigHero(int heroId) {
    ShowFace(itemBigHero->GetObject());
    const CharacterData* hero = ContentManager::Instance()->GetCharacterData(heroId);
    itemBigHero->imgAvatar->GetObject().SetActive(hero != nullptr);
    itemBigHero->txtCharName->text = "";
    if (hero) itemBigHero->LoadData(*hero);
}

void RewardCell::SetTrophy(int count) {
    ShowFace(*trophy);
    txtTrophy->text = std::to_string(count);
}

void RewardCell::SetClaim(bool isClaim) {
    const bool isBig = itemBigHero->GetObject().IsActiveSelf();
    if (isBig) itemBigHero->SetClaimed(isClaim);
    goClaim->SetActive(isClaim && !isBig);
}

void RewardCell::ResetOb() {
    for (engine::SceneObject* face :
         {&gameItem->GetObject(), &equipItem->GetObject(), heroItem.Get(), &itemBigHero->GetObject(), trophy.Get()}) {
        face->SetActive(false);
    }
}

void RewardCell::ShowFace(engine::SceneObject& face) {
    GetObject().SetActive(true);
    ResetOb();
    face.SetActive(true);
}

} // namespace game
