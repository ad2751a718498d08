/*
 * Puts a hero into the match for each seat, ties it to its user's connection, and turns that
 * user's input into calls on it. Creation happens once, while the game initializes, and files the
 * hero in the entity manager under the user id. Joining, leaving and commands find it there later
 * through the user id of the connection. The hero therefore doesn't depend on the connection: a
 * player who leaves gives up ownership, and gets the same hero on coming back. Commands all pass
 * through `CommandedHero`, which decides whether they count at all.
 */
#include "game/arena/session/match/ArenaPvpGameplayController.h"
#include "engine/network/Network.h"
#include "game/arena/abilities/framework/ArenaSpell.h"
#include "game/arena/abilities/passives/HeroPassives.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/session/core/EntityManager.h"
#include "game/arena/session/match/PlayersScoreData.h"
#include "game/arena/world/powerups/PowerUpCreator.h"
#include "game/arena/world/powerups/PowerUpEntity.h"

#include <algorithm>
#include <fmt/format.h>

using namespace engine;

namespace arena {
namespace {

// The rarity serves as the level of the passives. It is clamped, so a rarity below 0 gives level 0
// and one above `highestLevel` gives `highestLevel`.
void GivePassives(ArenaHero& hero, const game::MatchPlayerHeroData& owned) {
    std::vector<std::string> spellIds;
    for (int number : owned.passive_skill_ids) spellIds.emplace_back(Const::NftPassiveIdConverter::Convert(number));
    hero.InitializeNftPassiveSpells(spellIds, std::clamp(owned.nft_rarity, 0, HeroPassiveSpell::highestLevel));
}

ArenaHero& CreatePlayerHero(const ArenaSolePlayerData& seat, const engine::Transform& spawnPoint) {
    const auto* data = AContentProvider::Instance()->GetCharacterData(seat.hero.ingame_id);
    const auto* weapon = AContentProvider::Instance()->GetEquipmentData(seat.weapon.ingame_id);
    if (!data || !weapon) {
        // Nothing between here and `StartGame` catches this, so one seat with an unknown hero or
        // weapon stops the setup of the whole match.
        throw std::invalid_argument(
            fmt::format("the arena lacks hero [{}] or weapon [{}]", seat.hero.ingame_id, seat.weapon.ingame_id));
    }
    auto& hero = ServiceLocator::GetService<ArenaEntityCreator>()->CreateCharacter<ArenaHero>(
        data->entityLogicController, spawnPoint.Position(), spawnPoint.Rotation());
    const CharacterBaseStatData stats = CreateOverrideStatData(seat, data->baseStatData);
    // A hero with an `nft_id` wears the default NFT skin; the seat's own `skinId` is then ignored.
    hero.InitializeHero(*weapon, *data, seat.hero.nft_id ? Const::DEFAULT_NFT_SKIN_ID : seat.skinId, &stats);
    GivePassives(hero, seat.hero);
    return hero;
}

// Spells have an owner of their own, so each must change hands along with the hero.
// `ConnectionId::None` as the owner takes them back.
void HandOver(ArenaHero& hero, ConnectionId owner) {
    network->GiveOwnership(hero, owner);
    for (AArenaSpell* spell : hero.GetAllSpells()) network->GiveOwnership(*spell, owner);
}

// The stick's y becomes the world's z, and the height stays 0: (0.6, 0.8) turns into (0.6, 0,
// 0.8).
glm::vec3 OnGround(glm::vec2 stick) {
    return {stick.x, 0, stick.y};
}

/// A tap leaves the aiming to the hero.
bool IsTap(glm::vec2 stick) {
    // There is no dead zone: a stick at (0.01, 0) already counts as aimed.
    return glm::dot(stick, stick) == 0;
}

} // namespace

// Starts from a copy of the record, so a stat that isn't set below keeps the record's value. Haste
// is clamped to 0.9, which keeps the divisor at 0.1 or more: a haste of 50 doubles the skill rate,
// and 90 or above makes it tenfold.
CharacterBaseStatData CreateOverrideStatData(const ArenaSolePlayerData& seat,
                                             const CharacterBaseStatData& recordStats) {
    const auto& [base, bonus] = seat.hero.stats;
    CharacterBaseStatData stats = recordStats;
    stats.HP = base.hp + bonus.hp;
    stats.ATK = base.attack + bonus.attack;
    stats.DEF = base.defend + bonus.defend;
    // Base and bonus are both in percent for these three rates: 20 and 5 make 0.25.
    stats.EvadeRate = (base.evade_rate + bonus.evade_rate) / 100;
    stats.CritRate = (base.crit_rate + bonus.crit_rate) / 100;
    stats.CritDmgRate = (base.crit_damage + bonus.crit_damage) / 100;
    stats.MoveSpeed = base.move_speed + bonus.move_speed;
    // The bonus is added and doesn't scale the base: 1.5 with a bonus of 20 gives 1.7.
    stats.AttackSpeed = base.attack_speed + bonus.attack_speed / 100; // only the bonus is a percentage
    stats.HpRegen = base.hp_regen + bonus.hp_regen;
    // The stat divides a skill's rest. Half of it saved is twice the rate.
    stats.HeroSkillCdRate /= 1 - std::clamp(seat.skillHaste / 100, 0.0f, 0.9f);
    stats.MaxBullet = 0;
    return stats;
}

// Creating

void ArenaPvpGameplayController::InitializeGameHeroes() {
    // Runs before the wait for players, so a user who never connects has a hero in the match too.
    for (const auto& [userId, seat] : gameplayData.players) CreateUserHero(userId, seat);
}

// The hero is filed twice: under its user id, where joins, commands and the count of the living
// look for it, and among the entities, which `StartPlayGame` activates and `OnFrame` refreshes.
void ArenaPvpGameplayController::CreateUserHero(int userId, const ArenaSolePlayerData& seat) {
    const engine::Transform& spawnPoint = mapController->GetSpawnPoint();
    ArenaHero& hero = CreatePlayerHero(seat, spawnPoint);
    if (seat.isBot) CreateBotController(hero, seat.hero.ingame_id);
    EntityManager().SetUserHero(userId, &hero);
    hero.Initialize(spawnPoint.Position(), spawnPoint.Rotation());
    hero.SetTeam(ArenaTeam::Free);
    hero.SetName(seat.name);
    AddEntityToManager(hero);
    Post(CoreGameplayEventID::EntityTakeBuff, TakeBuffData{&hero, &hero, Const::ARENA_REGEN_BUFF_ID});
}

void ArenaPvpGameplayController::OnCreatePowerUp(const CreatePowerUpEventData& data) {
    const auto* record = AContentProvider::Instance()->GetPowerUpEntityData(data.powerUpId);
    // An unknown power-up is skipped and the match goes on, whereas an unknown hero throws.
    if (!record) return;
    // `glm::quat` takes w first, so this is the identity rotation.
    auto& powerUp = ServiceLocator::GetService<PowerUpCreator>()->CreatePowerUpEntity(
        record->entityLogicController, data.position, glm::quat(1, 0, 0, 0));
    powerUp.InitializePowerUpEntity(*record);
    AddEntityToManager(powerUp);
}

// Coming and going

void ArenaPvpGameplayController::OnPlayerJoin(ArenaNetworkPlayer& player) {
    // `value()` throws if the connection has no user id, so a player must be authenticated before
    // it joins.
    const int userId = network->UserIdOf(player.Owner()).value();
    Post(GameTrackingEvent::PlayerConnect, userId);
    ArenaHero* hero = EntityManager().GetUserHero(userId);
    // Who comes after the end gets the final order instead of a hero to steer.
    if (HasEnded()) {
        if (hero) HandOver(*hero, ConnectionId::None);
        return SendResult(player.Owner());
    }
    player.Delegate = this;
    // A user without a seat has no hero, and gets no join message.
    if (!hero) return;
    HandOver(*hero, player.Owner());
    TargetRpcOnPlayerJoin(player.Owner(), &player, hero, gameplayData);
}

void ArenaPvpGameplayController::OnPlayerLeft(ArenaNetworkPlayer& player) {
    const int userId = network->UserIdOf(player.Owner()).value();
    Post(GameTrackingEvent::PlayerDisconnect, userId);
    if (ArenaHero* hero = EntityManager().GetUserHero(userId)) {
        // The hero stays filed under its user, which is how `OnPlayerJoin` can hand it back.
        network->GiveOwnership(*hero, ConnectionId::None);
        hero->LetGo();
    }
    player.Delegate = nullptr;
}

/// A hero that walks on by itself walks into the next bullet. The client repeats what is held.
void ArenaPvpGameplayController::StopUnheardHeroes() {
    constexpr double longestSilence = 1; // seconds
    for (const Ref<ArenaNetworkPlayer>& player : playerManager->GetCurrentPlayers()) {
        // Silence of exactly one second still passes.
        if (!player || network->SilenceOf(player->Owner()) <= longestSilence) continue;
        // Repeated each frame while the silence lasts. Nothing is remembered about it, so the next
        // command moves the hero again.
        if (ArenaHero* hero = EntityManager().GetUserHero(player->PlayerID)) hero->LetGo();
    }
}

// Commands

ArenaHero* ArenaPvpGameplayController::CommandedHero(ConnectionId connection) const {
    // The state stays `Playing` for the ten seconds after the decision, so the survivor can still
    // be steered then.
    if (!IsServer() || !network->IsAuthenticated(connection) || currentState != GameState::Playing) return nullptr;
    // The hero follows from the connection and not from the input, so a client can't name another
    // user's hero.
    const std::optional<int> userId = network->UserIdOf(connection);
    return userId ? EntityManager().GetUserHero(*userId) : nullptr;
}

void ArenaPvpGameplayController::CommandCharacterMove(const MoveInputData& input, ConnectionId connection) {
    ArenaHero* hero = CommandedHero(connection);
    if (!hero) return;
    input.isPressing ? hero->SetMoving(OnGround(input.inputDirection)) : hero->SetStopMoving();
}

void ArenaPvpGameplayController::CommandCharacterAttack(const AttackInputData& input, ConnectionId connection) {
    ArenaHero* hero = CommandedHero(connection);
    if (!hero) return;
    // Holding keeps the attack going in the given direction. A release ends that first and then
    // makes one attack; other statuses do nothing.
    if (input.status == AttackInputData::holding) {
        hero->SetAttacking(OnGround(input.inputDirection));
    } else if (input.status == AttackInputData::release) {
        hero->SetStopAttacking();
        hero->Attack(OnGround(input.inputDirection), IsTap(input.inputDirection));
    }
}

void ArenaPvpGameplayController::CommandCharacterCastSpell(const SpellInputData& input, ConnectionId connection) {
    if (ArenaHero* hero = CommandedHero(connection))
        hero->CastSpell(input.spellIndex, OnGround(input.inputDirection), IsTap(input.inputDirection));
}

void ArenaPvpGameplayController::CommandCharacterAimSpell(const SpellInputData& input, ConnectionId connection) {
    // Unlike a cast, aiming passes no tap flag: a centred stick simply gives a zero direction.
    if (ArenaHero* hero = CommandedHero(connection)) hero->AimSpell(input.spellIndex, OnGround(input.inputDirection));
}

} // namespace arena
