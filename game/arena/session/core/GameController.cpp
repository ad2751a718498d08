/*
 * Carries hits, heals and buffs from the event bus to the entities they name. The table in
 * `ForEachListener` ties an event to its handler, the handler changes the target, and on the
 * server it also has clients post the number for their text service. A death travels the other
 * way: the entity's `onUnitDie` becomes a `CharacterDie` post, which this class also hears. One
 * controller per app is kept as the instance, and it has to be set before other code can reach the
 * match.
 */
#include "game/arena/session/core/GameController.h"

#include "engine/core/Log.h"
#include "game/arena/entities/ArenaHero.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/world/bots/CharacterAISupporter.h"
#include "game/core/time/ExtensionTime.h"

using namespace engine;

namespace arena {

static const PerApp<Ref<AGameController>> liveController;
// Texts are truncated to whole numbers, so anything smaller would read "0".
constexpr float leastShownAmount = 1; // of damage or healing

AGameController* AGameController::Instance() {
    return liveController->Get();
}

void AGameController::OnCreated() {
    // Leaves before the listeners are added; otherwise two controllers would both apply the same
    // hit. An instance that is already going doesn't count, so the next match's controller can
    // take its place.
    if (*liveController && !(*liveController)->IsGoing()) return Destroy(&GetObject());
    *liveController = this;
    RegisterListeners();
}

void AGameController::SetGameEnd() {
    isEnd = true;
    Log::Info("set game end: {}", isEnd);
}

void DamageLogger::Log(ArenaEntity* source, ArenaEntity* target, float damage) {
    logs.push_back({source, target, damage, game::ExtensionTime::GetUtcNowTimestamp()});
}

std::vector<DamageLogData> DamageLogger::FilterLog(const std::function<bool(const DamageLogData&)>& fits) const {
    std::vector<DamageLogData> found;
    // Hits are appended as they land, so walking backwards gives the newest first: hits 1, 2, 3
    // come out as 3, 2, 1.
    std::copy_if(logs.rbegin(), logs.rend(), std::back_inserter(found), fits);
    return found;
}

// One table serves both adding and removing, so the two can't drift apart. The handlers are
// virtual, so a subclass's override is called without an entry of its own.
template <class Change>
void CoreGameplayGameController::ForEachListener(Change change) {
    using Self = CoreGameplayGameController;
    change(CoreGameplayEventID::CreatePowerUp, &Self::OnCreatePowerUp);
    change(CoreGameplayEventID::CharacterDie, &Self::OnCharacterDie);
    change(CoreGameplayEventID::EntityTakeDamage, &Self::OnEntityTakeDamage);
    change(CoreGameplayEventID::EntityTakeHeal, &Self::OnEntityTakeHeal);
    change(CoreGameplayEventID::EntityTakeBuff, &Self::OnEntityTakeBuff);
    change(CoreGameplayEventID::EntityBushVisionChange, &Self::OnEntityBushVisionChange);
}

void CoreGameplayGameController::RegisterListeners() {
    ForEachListener([this](CoreGameplayEventID id, auto handler) { Listen(id, this, handler); });
}

void CoreGameplayGameController::RemoveListeners() {
    ForEachListener([this](CoreGameplayEventID id, auto handler) { StopListening(id, this, handler); });
}

void CoreGameplayGameController::SetLocalHero(ArenaHero* hero) {
    localHero = hero;
    OnLocalHeroSet();
}

void CoreGameplayGameController::OnLocalHeroSet() {
    Post(CoreGameplayEventID::OnSetLocalHero, localHero);
}

void CoreGameplayGameController::CreateBotController(ArenaHero& hero, std::string_view characterId) {
    const ScriptableBotConfig* config = AContentProvider::Instance()->GetBotConfig(characterId);
    // A character id without a config leaves the hero without a bot.
    if (config) CharacterAISupporter::LetBotPlay(hero, *config);
}

void CoreGameplayGameController::AddEntityToManager(ArenaEntity& entity) {
    if (IArenaAttackableEntity* attackable = entity.AsAttackable())
        attackable->onUnitDie.Add(this, &CoreGameplayGameController::OnEntityDie);
}

void CoreGameplayGameController::OnEntityDie(ArenaEntity* suspect, ArenaEntity* victim) {
    Post(CoreGameplayEventID::CharacterDie, CharacterDieData{suspect, victim});
}

void CoreGameplayGameController::OnEntityTakeDamage(const TakeDamageData& data) {
    IArenaAttackableEntity* target = data.target ? data.target->AsAttackable() : nullptr;
    if (!target) return;
    // Comes before the miss check, so a miss with a damage of at least 1 still gets its text,
    // though it is neither logged nor applied.
    ShowDamageOnClients(data);
    if (data.isMissed || !target->CanTakeDamage()) return;
    // Logged before it is applied, so that a death caused by this hit finds it in the log.
    damageLogger.Log(data.from.Get(), data.target.Get(), data.damage);
    target->TakeDamage(data.from.Get(), data.damage, true);
}

void CoreGameplayGameController::ShowDamageOnClients(const TakeDamageData& data) {
    const IArenaAttackableEntity* target = data.target ? data.target->AsAttackable() : nullptr;
    if (!IsServer() || !target || !target->CanTakeDamage() || data.damage < leastShownAmount) return;
    ClientRpcShowTextDamage(data.target->Position(), data.damage, data.isCrit, data.isMissed, data.target);
}

void CoreGameplayGameController::OnEntityTakeHeal(const TakeHealData& data) {
    if (!data.target) return;
    // Limits the text alone: a heal of 0.5 still reaches the target below.
    if (IsServer() && data.healAmount >= leastShownAmount)
        ClientRpcShowTextHeal(data.target->Position(), data.healAmount, data.target);
    if (IArenaAttackableEntity* target = data.target->AsAttackable())
        target->TakeHeal(data.from.Get(), data.healAmount);
}

void CoreGameplayGameController::OnEntityTakeBuff(const TakeBuffData& data) {
    // The cast gives null for an empty target as well as for an entity that is no character.
    if (auto* target = dynamic_cast<ArenaCharacter*>(data.target.Get())) target->TakeBuff(data);
}

void CoreGameplayGameController::DoShowTextDamage(glm::vec3 position, float damage, bool isCrit, bool isMissed,
                                                  Ref<ArenaEntity> attachEntity) {
    Post(CoreGameplayEventID::TextServiceShowDamage,
         WorldEventDamageTextData{{position, std::to_string(Truncate(damage)), attachEntity}, isCrit, isMissed});
}

void CoreGameplayGameController::DoShowTextHeal(glm::vec3 position, float healAmount, Ref<ArenaEntity> attachEntity) {
    Post(CoreGameplayEventID::TextServiceShowHeal,
         WorldEventTextData{position, std::to_string(Truncate(healAmount)), attachEntity});
}

} // namespace arena
