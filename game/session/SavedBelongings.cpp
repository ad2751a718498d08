#include "game/session/SavedBelongings.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/EquipmentData.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"

namespace game {

EquipmentSaveData& EquipInventorySavedData::AddEquipment(int id, int rarityChange) {
    const EquipmentData* row = ContentManager::Instance()->GetEquipmentData(id);
    const int rarity = rarityChange == 1 && row ? static_cast<int>(row->Rarity) : rarityChange;
    saveEquips.push_back({.KeySave = fmt::format("{}_{}", id, count++), .Id = id, .Level = 1, .RarityId = rarity});
    return saveEquips.back();
}

int CharacterSavedServerData::Level() const {
    const auto record = Record();
    return record ? record->level : 1;
}

int CharacterSavedServerData::RarityID() const {
    const auto record = Record();
    return record ? record->rarity : 1;
}

std::shared_ptr<HeroDataModel> CharacterSavedServerData::Record() const {
    for (const auto& [id, hero] : APIManager::Data().VmListHero->DictCachedHero()) {
        if (hero->HeroData && hero->HeroData->id == key) return hero->HeroData;
    }
    return nullptr;
}

} // namespace game
