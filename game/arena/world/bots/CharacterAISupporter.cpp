/*
 * Joins a bot's hero, its script and a navigation agent. `LetBotPlay` sets them up; after that,
 * move orders are remembered and handed to the agent, while the character is told to show walking
 * or standing. Two brakes, `canMove` and `isStopped`, decide whether the agent may go, and stuns
 * and knock-backs work through the same stop and start as other callers.
 */
#include "game/arena/world/bots/CharacterAISupporter.h"

#include "engine/core/Log.h"
#include "engine/navigation/NavigationAgent.h"
#include "game/arena/entities/ArenaCharacter.h"
#include "game/arena/entities/ArenaHero.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/world/bots/BaseBotScript.h"

namespace arena {

void CharacterAISupporter::LetBotPlay(ArenaHero& hero, const ScriptableBotConfig& config) {
    auto& supporter = hero.GetObject().AddComponent<CharacterAISupporter>();
    supporter.InitializeBot(config);
    supporter.script = ServiceLocator::GetService<ArenaBotScriptCreator>()->CreateBotScript(config.behaviorPath);
    supporter.script->GetObject().SetName(hero.Name());
    // Comes after `InitializeBot`, so that the script meets a supporter that has its agent and
    // configuration.
    supporter.script->LinkHandler(supporter);
}

void CharacterAISupporter::OnDestroyed() {
    // The script sits on an object of its own, which wouldn't go with the hero's.
    if (script) engine::Destroy(&script->GetObject());
}

void CharacterAISupporter::OnCreated() {
    character = GetComponent<ArenaCharacter>();
    character->onUnitDie.Add(this, &CharacterAISupporter::OnCharacterDie);
    character->Stats().onStatsChanged.Add(this, &CharacterAISupporter::ApplySpeed);
}

void CharacterAISupporter::InitializeBot(const ScriptableBotConfig& config) {
    // Only the address is kept, so the configuration must outlive the supporter.
    botConfig = &config;
    agent = &GetObject().AddComponent<engine::NavigationAgent>();
    agent->radius = config.agentRadius;
    agent->stoppingDistance = config.agentRadius;
    agent->acceleration = 100;
    // Reads `character`, so `OnCreated` must have run by now.
    ApplySpeed();
}

void CharacterAISupporter::ApplySpeed() {
    // Stats may change before there is an agent; `InitializeBot` calls this again once it has made
    // one.
    if (!agent) return;
    agent->speed = character->Stats().GetStatTotal(CharacterStatType::MoveSpeed);
    agent->turnSpeed = 360;
}

bool CharacterAISupporter::IsFinishPath() const {
    return agent && agent->HasArrived();
}

bool CharacterAISupporter::IsPathPending() const {
    return agent && agent->IsPathPending();
}

void CharacterAISupporter::MoveToPosition(const glm::vec3& position) {
    // Kept even while the agent is braked: a position asked for during a stun is where
    // `StartMoving` heads afterwards.
    moveDestination = position;
    if (agent) agent->SetDestination(position);
    // Only for the walk's looks: a hero makes no steps towards a point by itself. Where the path ends short of a point
    // that can't be reached, it stands.
    IsFinishPath() ? character->StopMovement() : character->GoToPosition(position);
}

void CharacterAISupporter::StopMoving() {
    // Only the agent forgets; `moveDestination` stays for `StartMoving`.
    if (agent) agent->ForgetDestination();
    SetAIAgentIsStopped(true);
    SetAIAgentCanMove(false);
}

void CharacterAISupporter::StartMoving() {
    // If the hero still can't move when an effect ends, the brakes stay on until a later call.
    if (!agent || !character->CanMove()) return;
    SetAIAgentIsStopped(false);
    SetAIAgentCanMove(true);
    // A knock-back may have carried the hero off, so the agent is put where the hero stands before
    // it seeks a path.
    agent->Warp(character->Position());
    if (moveDestination) agent->SetDestination(*moveDestination);
}

void CharacterAISupporter::SetAIAgentCanMove(bool value) {
    canMove = value;
    ApplyBrakes();
}

void CharacterAISupporter::SetAIAgentIsStopped(bool value) {
    isStopped = value;
    ApplyBrakes();
}

void CharacterAISupporter::ApplyBrakes() {
    if (!agent) return;
    // One brake is enough to hold the agent; both must be off before it walks.
    agent->isStopped = isStopped || !canMove;
    if (agent->isStopped) agent->SetVelocity(glm::vec3(0));
}

void CharacterAISupporter::OnCharacterDie(ArenaEntity*, ArenaEntity* victim) {
    // The death of another must leave this agent running.
    if (victim != character.Get()) return;
    engine::Log::Info("our hero die");
    if (agent) agent->SetEnabled(false); // other bots would walk round the body, and push it
}

} // namespace arena
