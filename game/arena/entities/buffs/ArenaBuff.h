#pragma once
#include "game/arena/entities/ArenaEntity.h"
#include "game/arena/entities/buffs/BuffEffect.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace arena {

class ArenaCharacter;
class ScriptableBaseBuffData;

struct DefaultBuffSyncData {
    std::string buffID;
    engine::Ref<ArenaEntity> source;
    engine::Ref<ArenaEntity> target;
    int initDuration = 0;
    int stackCount = 0;
    bool isEnd = false;
    bool isActivated = false;
    REFLECT(DefaultBuffSyncData, buffID, source, target, initDuration, stackCount, isEnd, isActivated)
};

/// A timed effect of a source on a character, as a networked object of its own. The server counts its milliseconds
/// and tells its effects what happens; a client mirrors its state and has no effects.
class ArenaBuff : public engine::NetworkComponent {
public:
    /// What a request hands to the effects: the direction of a push.
    using ExtraData = std::optional<glm::vec3>;
    REFLECT(ArenaBuff)

    engine::Event<ArenaBuff&> onBuffEnd;
    engine::Event<ArenaBuff&> onBuffActive;
    engine::Event<ArenaBuff&> onBuffStack;

    /// None on a client until its record has come.
    const ScriptableBaseBuffData* BuffData() const { return buffData; }
    ArenaEntity* Source() const { return source.Get(); }
    ArenaEntity* Target() const { return target.Get(); }
    /// None when the target is no character.
    ArenaCharacter* TargetCharacter() const;
    const ExtraData& AdditionalTakeBuffData() const { return additionalTakeBuffData; }
    const std::vector<std::unique_ptr<IArenaBuffEffect>>& BuffEffects() const { return buffEffects; }
    /// -1 for no limit.
    int InitDuration() const { return initDuration; }
    /// The time that has passed.
    int CurrentDuration() const { return currentDuration; }
    int CurrentTickTime() const { return currentTickTime; }
    int StackCount() const { return stackCount; }
    bool IsActivated() const { return isActivated; }
    bool IsEnd() const { return isEnd; }

    void LoadBuffData(const ScriptableBaseBuffData& data);
    void SetSource(ArenaEntity* entity);
    void SetTarget(ArenaEntity* entity) { target = entity; }
    void Active(int duration, ExtraData additional);
    /// At the highest count nothing happens, and the timer goes on.
    void AddStack(ExtraData additional);
    void ResetBuff(ExtraData additional);
    void ResetDuration();
    /// The buff stays until its handler removes it. It ends only once.
    void End();
    /// Despawns it.
    void Remove();
    void Trigger(BuffMoment moment);
    void Refresh(float delta);

    void OnClientStarted() override;

private:
    void SetBuffData(const ScriptableBaseBuffData& data);
    engine::Task<> ServerSyncData(engine::ConnectionId connection);
    void ApplySyncData(std::optional<DefaultBuffSyncData> data);
    void DoAddStack(int newStackCount);
    void DoEnd();
    void DoSetSource(engine::Ref<ArenaEntity> entity) { source = std::move(entity); }
    void DoActive(int duration);

    engine::ToServer<&ArenaBuff::ServerSyncData, engine::AnyClient> ServerRpcRequestSync{this};
    engine::ToOne<&ArenaBuff::ApplySyncData> TargetRpcSyncData{this};
    engine::ToObservers<&ArenaBuff::DoAddStack> ClientRpcAddStack{this};
    engine::ToObservers<&ArenaBuff::DoEnd> ClientRpcEnd{this};
    engine::ToObservers<&ArenaBuff::DoSetSource> ClientRpcSetSource{this};
    engine::ToObservers<&ArenaBuff::DoActive> ClientRpcActive{this};
    engine::Synced<int> currentDuration{this};

    const ScriptableBaseBuffData* buffData = nullptr;
    engine::Ref<ArenaEntity> source;
    engine::Ref<ArenaEntity> target;
    ExtraData additionalTakeBuffData;
    std::vector<std::unique_ptr<IArenaBuffEffect>> buffEffects;
    int initDuration = 0;
    int currentTickTime = 0;
    int stackCount = 0;
    bool isEnd = false;
    bool isActivated = false;
};

} // namespace arena
