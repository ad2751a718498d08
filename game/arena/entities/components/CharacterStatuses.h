#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/data/OrderedMap.h"
#include "engine/data/Reflect.h"
#include "engine/network/NetworkComponent.h"

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <vector>

namespace arena {

enum class CharacterStatusType {
    Undefined,
    Died,
    Stun,
    CanBeStun,
    Knockback,
    CanBeKnockBack,
    CanTakeDamage,
    LockMovement,
    LockRotation,
    CanTakeHeal,
    CanBeTargeted,
    CanCastSpell,
    CanTakeBuff,
};
REFLECT_ENUM(CharacterStatusType, Undefined, Died, Stun, CanBeStun, Knockback, CanBeKnockBack, CanTakeDamage,
             LockMovement, LockRotation, CanTakeHeal, CanBeTargeted, CanCastSpell, CanTakeBuff)

enum class CharacterStatusLogic : std::uint8_t { Undefined, And, Or };

/// One vote on a status. Whoever adds a modifier keeps it and later removes an equal one.
struct CharacterStatusModifier {
    CharacterStatusType statusType{};
    bool value = false;
    REFLECT(CharacterStatusModifier, statusType, value)
};

namespace Const {
inline constexpr CharacterStatusModifier LOCK_MOVEMENT_STATUS{CharacterStatusType::LockMovement, true};
inline constexpr CharacterStatusModifier LOCK_ROTATION_STATUS{CharacterStatusType::LockRotation, true};
inline constexpr CharacterStatusModifier STUN_STATUS{CharacterStatusType::Stun, true};
} // namespace Const

/// One status on the server: a base value that its modifiers are combined with.
class CharacterStatus {
public:
    CharacterStatus() = default;
    CharacterStatus(bool baseValue, CharacterStatusLogic logic) { SetBaseValue(baseValue, logic); }

    bool BaseValue() const { return baseValue; }
    CharacterStatusLogic Logic() const { return logic; }
    const std::vector<bool>& Modifiers() const { return modifiers; }
    bool GetValue() const { return value; }

    void AddModifier(bool modifier);
    /// Removes the first equal modifier, if there is one.
    void RemoveModifier(bool modifier);
    void SetBaseValue(bool newValue, CharacterStatusLogic newLogic);
    void SetModifiers(std::vector<bool> newModifiers);

private:
    void Resolve();

    bool baseValue = false;
    CharacterStatusLogic logic{};
    bool value = false;
    std::vector<bool> modifiers;
};

struct CharacterStatusSyncData {
    engine::OrderedMap<int, bool> syncValue; // values by `CharacterStatusType`
    REFLECT(CharacterStatusSyncData, syncValue)
};

/// A character's twelve yes/no statuses. The server resolves them; clients keep the values that it sends.
class CharacterStatusesController : public engine::NetworkComponent {
public:
    REFLECT(CharacterStatusesController)

    engine::Event<> onStatusesChanged; // on the server, with every modifier that comes or goes

    /// Starts anew without any modifier. Clients are not told.
    void Initialize();

    void AddStatusModifier(const CharacterStatusModifier& modifier);
    void RemoveStatusModifier(const CharacterStatusModifier& modifier);
    void AddStatusModifiers(std::span<const CharacterStatusModifier> modifiers);
    void RemoveStatusModifiers(std::span<const CharacterStatusModifier> modifiers);

    /// False on a client until the status has arrived.
    bool GetStatusValue(CharacterStatusType status) const;
    /// On a client it waits for the first record, for at most 10 s.
    engine::Task<bool> GetStatusValueAsync(CharacterStatusType status);

    CharacterStatusSyncData CreateStatusSyncData() const;

    void OnClientStarted() override;

private:
    void Change(const CharacterStatusModifier& modifier, void (CharacterStatus::*change)(bool));
    void ServerSyncData(engine::ConnectionId connection);
    void DoSyncData(std::optional<CharacterStatusSyncData> data);

    engine::ToServer<&CharacterStatusesController::ServerSyncData, engine::AnyClient> ServerRpcRequestSyncData{this};
    engine::ToOne<&CharacterStatusesController::DoSyncData> TargetRpcSyncData{this};
    engine::ToObservers<&CharacterStatusesController::DoSyncData> ClientRpcSyncData{this};

    std::map<CharacterStatusType, CharacterStatus> serverValues;
    std::map<CharacterStatusType, bool> clientValues;
    bool isWaitingForSyncData = false;
};

} // namespace arena
