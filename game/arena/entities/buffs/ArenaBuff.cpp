/*
 * Runs one buff on its target, from activation through stacks and ticks to its end. LoadBuffData
 * creates the effects, and Active starts the time that Refresh counts on the server. Each change
 * is passed to the effects through Trigger, while events and RPCs tell listeners and clients. The
 * Do methods and ApplySyncData only store state and post events, without triggering effects. End
 * marks the buff as over; taking it out of the network is left to Remove.
 */
#include "game/arena/entities/buffs/ArenaBuff.h"

#include "engine/core/Loop.h"
#include "engine/network/Network.h"
#include "game/arena/core/Milliseconds.h"
#include "game/arena/entities/ArenaCharacter.h"
#include "game/arena/entities/content/BuffRecord.h"
#include "game/arena/entities/content/ContentProvider.h"

#include <algorithm>

namespace arena {
namespace {

constexpr int noTimeLimit = ScriptableBaseBuffData::noTimeLimit;

} // namespace

ArenaCharacter* ArenaBuff::TargetCharacter() const {
    return target ? engine::ComponentCast<ArenaCharacter>(*target) : nullptr;
}

void ArenaBuff::SetBuffData(const ScriptableBaseBuffData& data) {
    // Only the address is kept, so the record must outlive the buff.
    buffData = &data;
    GetObject().SetName(data.buffName);
}

void ArenaBuff::LoadBuffData(const ScriptableBaseBuffData& data) {
    SetBuffData(data);
    // Cleared first, so that loading again does not double the effects.
    buffEffects.clear();
    for (const engine::Ref<ABuffEffectCreator>& creator : data.effectCreator) {
        if (creator) buffEffects.emplace_back(creator->CreateEffect())->EndWith(*this);
    }
}

void ArenaBuff::SetSource(ArenaEntity* entity) {
    source = entity;
    if (IsServer()) ClientRpcSetSource(source);
}

void ArenaBuff::Active(int duration, ExtraData additional) {
    additionalTakeBuffData = additional;
    // All state is set before the trigger, so effects already find one stack and fresh counters.
    isEnd = false;
    isActivated = true;
    initDuration = duration;
    currentDuration = 0;
    currentTickTime = 0;
    stackCount = 1;
    Trigger(BuffMoment::OnAdd);
    onBuffActive.Post(*this);
    if (IsServer()) ClientRpcActive(initDuration);
}

void ArenaBuff::AddStack(ExtraData additional) {
    // A limit below 1 counts as 1: a count that fell would leave the modifiers of the lost stacks behind.
    if (stackCount >= buffData->maxStackCount && !buffData->unlimitedStackCount) return;
    // Reached only if a stack is really added. With a limit of 3, a call at count 3 has returned
    // above and does not renew the time either.
    ResetDuration();
    additionalTakeBuffData = additional;
    ++stackCount;
    Trigger(BuffMoment::OnStack);
    onBuffStack.Post(*this);
    if (IsServer()) ClientRpcAddStack(stackCount);
}

// Starts over with one stack but, unlike Active, keeps the duration and the running tick count,
// and posts no event.
void ArenaBuff::ResetBuff(ExtraData additional) {
    additionalTakeBuffData = additional;
    isEnd = false;
    isActivated = true;
    currentDuration = 0;
    stackCount = 1;
    Trigger(BuffMoment::Reset);
}

void ArenaBuff::ResetDuration() {
    // Goes by the duration in the record, not by the one given to Active.
    if (buffData->duration != noTimeLimit) currentDuration = 0;
}

void ArenaBuff::End() {
    if (isEnd) return;
    // Sets `isEnd` before the effects hear of the end, so an effect that calls End again returns
    // at once.
    DoEnd();
    Trigger(BuffMoment::OnEnd);
    if (IsServer()) ClientRpcEnd();
}

void ArenaBuff::Remove() {
    engine::network->Despawn(*this);
}

void ArenaBuff::Trigger(BuffMoment moment) {
    // Effects must not reload the buff from here: changing the list would break this loop.
    for (const std::unique_ptr<IArenaBuffEffect>& effect : buffEffects) effect->OnTrigger(moment, *this);
}

void ArenaBuff::Refresh(float delta) {
    if (!IsServer() || isEnd || !isActivated) return;
    if (initDuration != noTimeLimit) {
        // The comparison below needs the count to stop exactly at the limit.
        currentDuration = CountUp(currentDuration, delta, initDuration);
        if (currentDuration == initDuration) End();
    }
    // The frame that ends the buff still has its tick and its push.
    if (buffData->tick != 0) {
        currentTickTime = CountUp(currentTickTime, delta, buffData->tick);
        if (currentTickTime == buffData->tick) {
            // Reset before the trigger; a frame gives at most one tick, however long it is.
            currentTickTime = 0;
            Trigger(BuffMoment::OnTick);
        }
    }
    Trigger(BuffMoment::OnRefresh);
}

void ArenaBuff::OnClientStarted() {
    // A client that already has its record asks for nothing.
    if (!buffData) ServerRpcRequestSync(LocalConnection());
}

// Waits frame by frame until record and target are both set, as the data sent needs the record's
// ID. The source may still be empty.
engine::Task<> ArenaBuff::ServerSyncData(engine::ConnectionId connection) {
    while (!buffData || !target) co_await engine::NextFrame();
    TargetRpcSyncData(connection, DefaultBuffSyncData{.buffID = buffData->ID(),
                                                      .source = source,
                                                      .target = target,
                                                      .initDuration = initDuration,
                                                      .stackCount = stackCount,
                                                      .isEnd = isEnd,
                                                      .isActivated = isActivated});
}

void ArenaBuff::ApplySyncData(std::optional<DefaultBuffSyncData> data) {
    if (!data) return;
    source = data->source;
    target = data->target;
    initDuration = data->initDuration;
    stackCount = data->stackCount;
    isEnd = data->isEnd;
    isActivated = data->isActivated;
    // An unknown ID leaves the record as it was. SetBuffData is enough here, since it sets record
    // and name without creating effects.
    if (const auto* record = AContentProvider::Instance()->GetBuffData(data->buffID)) SetBuffData(*record);
}

void ArenaBuff::DoAddStack(int newStackCount) {
    // Takes over the total instead of adding one, so the count matches the sender's even after a
    // missed update.
    stackCount = newStackCount;
    onBuffStack.Post(*this);
}

void ArenaBuff::DoEnd() {
    isEnd = true;
    onBuffEnd.Post(*this);
}

void ArenaBuff::DoActive(int duration) {
    isEnd = false;
    isActivated = true;
    initDuration = duration;
    onBuffActive.Post(*this);
}

} // namespace arena
