#include "game/modes/loot/ForestDealer.h"

#include "engine/core/Log.h"
#include "game/combat/core/units/ChampionCharacter.h"
#include "game/core/GameHelper.h"
#include "game/core/events/APIEventManager.h"
#include "game/modes/loot/LootSystem.h"

namespace game {

const DealerItem* ForestDealder::GetDealer() const {
    const int index =
        Planned ? static_cast<int>(Planned - Data->DealerItems.data()) : GameHelper::ChooseRandom(Data->Weights());
    engine::Log::Info("random id {}", index);
    if (index < 0) return nullptr;
    OnGetDealer.Post(Data->DealerItems[index]);
    return &Data->DealerItems[index];
}

void ForesetDealerView::OnCreated() {
    APIEventManager::Dispatcher().RegisterListener(EventID::OnSpinFinished, this, &ForesetDealerView::OnSpinFinish);
}

void ForesetDealerView::Active(bool isActive) {
    GetObject().SetActive(isActive);
    opening = false;
}

void ForesetDealerView::TriggerEnterWith(CollisionDetector& other) {
    LootSystem* loot = LootSystem::OfRun();
    if (!loot || opening || !dynamic_cast<ChampionCharacter*>(other.GetGameObject())) return;
    opening = true;
    loot->OpenForestDealerSpinWheel();
}

} // namespace game
