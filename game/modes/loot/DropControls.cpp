#include "game/modes/loot/DropControls.h"

#include "engine/assets/Instantiate.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/ContentManager.h"
#include "game/core/events/APIEventManager.h"
#include "game/modes/loot/DropViews.h"
#include "game/modes/loot/LootSystem.h"

using namespace engine;

namespace game {

BaseDropControl::BaseDropControl(std::shared_ptr<ILevelDropable> data, Ref<BaseDropView> view, AttackableUnit* target)
    : data(std::move(data)), view(std::move(view)), target(target) {
    // The droppable may be shared, and outlive this control.
    this->data->OnDrop = [self = Ref(this)](int count, const DropPayload& payload) {
        if (self) self->MakePickups(count, payload);
    };
    APIEventManager::Dispatcher().RegisterListener(EventID::HeroRevived, this, &BaseDropControl::OnHeroRevived);
}

AttackableUnit* BaseDropControl::Target() const {
    return target.Get();
}

void BaseDropControl::OnHeroRevived(AttackableUnit* hero) {
    if (!hero) throw std::invalid_argument("REVIVE HERO OBJECT NULL");
    target = hero;
}

void BaseDropControl::Drop(const glm::vec3& position) {
    dropPos = position;
    data->Drop();
}

void BaseDropControl::MakePickups(int count, const DropPayload& payload) {
    for (int made = 0; made < count; ++made) {
        BaseDropView& pickup = Instantiate(*view);
        pickup.Init(*this);
        pickup.SetAddtionData(payload);
        pickup.Drop(dropPos);
        objSpawneds.emplace_back(&pickup);
    }
}

void BaseDropControl::Claim() {
    for (const Ref<BaseDropView>& pickup : objSpawneds) pickup->Claim();
}

void BaseDropControl::Reset() {
    for (const Ref<BaseDropView>& pickup : std::exchange(objSpawneds, {})) {
        if (!pickup) continue;
        pickup->GetObject().SetActive(false);
        Destroy(&pickup->GetObject());
    }
}

void CoinDropControl::Claim() {
    BaseDropControl::Claim();
    APIEventManager::Dispatcher().PostEvent(EventID::UserInventoryItemUpdate);
    AddTotal(coins.TotalCoin);
    APIEventManager::Dispatcher().PostEvent(EventID::UpdateUICoinCollected);
}

void CoinDropControl::AddTotal(int amount) {
    total += amount;
    if (LootSystem* loot = LootSystem::OfRun()) {
        loot->SetCollectGameItem({ContentManager::Instance()->GetGameItem(LootSystem::coinId), amount});
    }
}

} // namespace game
