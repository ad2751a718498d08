/*
 * Combines yes-or-no modifiers into one value for each status on the server and sends the results
 * to clients. `Initialize` creates the entries; `Change` applies a modifier to one of them, posts
 * `onStatusesChanged` and sends the value, even if it came out the same. A client that starts asks
 * for all values and keeps them in `clientValues`, and `GetStatusValueAsync` lets a caller wait
 * for a record instead of reading too early.
 */
#include "game/arena/entities/components/CharacterStatuses.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"

#include <algorithm>

namespace arena {
namespace {

constexpr double firstRecordTimeout = 10; // seconds

} // namespace

void CharacterStatus::AddModifier(bool modifier) {
    modifiers.push_back(modifier);
    Resolve();
}

void CharacterStatus::RemoveModifier(bool modifier) {
    // Takes out one equal entry; which one doesn't matter, as the order has no effect on the
    // result. A status that was switched on twice and off once stays on.
    if (auto found = std::ranges::find(modifiers, modifier); found != modifiers.end()) modifiers.erase(found);
    Resolve();
}

void CharacterStatus::SetBaseValue(bool newValue, CharacterStatusLogic newLogic) {
    baseValue = newValue;
    logic = newLogic;
    Resolve();
}

void CharacterStatus::SetModifiers(std::vector<bool> newModifiers) {
    modifiers = std::move(newModifiers);
    Resolve();
}

// Starts from the base each time, so a removed modifier leaves no trace. With `And`, a true base
// and {true, false} give false; with `Or`, a false base and {false, true} give true.
void CharacterStatus::Resolve() {
    value = baseValue;
    for (bool modifier : modifiers) {
        switch (logic) {
        case CharacterStatusLogic::And: value = value && modifier; break;
        case CharacterStatusLogic::Or: value = value || modifier; break;
        case CharacterStatusLogic::Undefined: engine::Log::Info("There is no handler for {}", "Undefined"); break;
        }
    }
}

void CharacterStatusesController::Initialize() {
    using enum CharacterStatusType;
    serverValues.clear();
    // States are off until one modifier says true; a false modifier has no effect on them.
    for (CharacterStatusType state : {Died, Stun, Knockback, LockMovement, LockRotation})
        serverValues[state] = {false, CharacterStatusLogic::Or};
    // Abilities work the other way round: on until one modifier says false.
    for (CharacterStatusType ability :
         {CanBeStun, CanBeKnockBack, CanTakeDamage, CanTakeHeal, CanBeTargeted, CanCastSpell, CanTakeBuff})
        serverValues[ability] = {true, CharacterStatusLogic::And};
}

void CharacterStatusesController::AddStatusModifier(const CharacterStatusModifier& modifier) {
    Change(modifier, &CharacterStatus::AddModifier);
}

void CharacterStatusesController::RemoveStatusModifier(const CharacterStatusModifier& modifier) {
    Change(modifier, &CharacterStatus::RemoveModifier);
}

void CharacterStatusesController::AddStatusModifiers(std::span<const CharacterStatusModifier> modifiers) {
    for (const CharacterStatusModifier& modifier : modifiers) AddStatusModifier(modifier);
}

void CharacterStatusesController::RemoveStatusModifiers(std::span<const CharacterStatusModifier> modifiers) {
    for (const CharacterStatusModifier& modifier : modifiers) RemoveStatusModifier(modifier);
}

void CharacterStatusesController::Change(const CharacterStatusModifier& modifier,
                                         void (CharacterStatus::*change)(bool)) {
    const CharacterStatusType type = modifier.statusType;
    auto status = serverValues.find(type);
    if (status == serverValues.end()) return;

    (status->second.*change)(modifier.value);
    onStatusesChanged.Post();
    if (IsServer()) ClientRpcSyncData(CharacterStatusSyncData{{{static_cast<int>(type), GetStatusValue(type)}}});
}

bool CharacterStatusesController::GetStatusValue(CharacterStatusType status) const {
    if (auto own = serverValues.find(status); own != serverValues.end()) return own->second.GetValue();
    auto received = clientValues.find(status);
    // A status that hasn't arrived reads false, even one that starts as true on the server.
    return received != clientValues.end() && received->second;
}

engine::Task<bool> CharacterStatusesController::GetStatusValueAsync(CharacterStatusType status) {
    if (status == CharacterStatusType::Undefined) co_return false;
    // Asked at 42 s, the wait ends at the first frame from 52 s on, or earlier once a record has
    // cleared the flag. The answer is then whatever value is known.
    const double deadline = engine::Time::Now() + firstRecordTimeout;
    while (isWaitingForSyncData && engine::Time::Now() < deadline) co_await engine::NextFrame();
    co_return GetStatusValue(status);
}

CharacterStatusSyncData CharacterStatusesController::CreateStatusSyncData() const {
    CharacterStatusSyncData data;
    for (int id = 0; id <= static_cast<int>(CharacterStatusType::CanTakeBuff); ++id)
        data.syncValue[id] = GetStatusValue(static_cast<CharacterStatusType>(id));
    return data;
}

void CharacterStatusesController::OnClientStarted() {
    // Raised before the request, so that a quick answer can't clear it first and leave callers
    // waiting until the timeout.
    isWaitingForSyncData = true;
    ServerRpcRequestSyncData(LocalConnection());
}

void CharacterStatusesController::ServerSyncData(engine::ConnectionId connection) {
    TargetRpcSyncData(connection, CreateStatusSyncData());
}

void CharacterStatusesController::DoSyncData(std::optional<CharacterStatusSyncData> data) {
    // An empty record leaves the flag raised, so the wait goes on.
    if (!data) return;
    for (const auto& [id, value] : data->syncValue) clientValues[static_cast<CharacterStatusType>(id)] = value;
    isWaitingForSyncData = false;
}

} // namespace arena
