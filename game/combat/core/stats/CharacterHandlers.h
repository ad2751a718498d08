#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/stats/CharacterStatus.h"

namespace game {

// A unit reaches its stats, status and buffs through three components on its object. Its template chooses one variant
// of each; ours carry the `…HandlerComponent` ones.

class ACharacterStatHandler : public engine::Component {
public:
    virtual CharacterStats& GetCharacterStats() = 0;
};

/// Each grant of a shield refills it to the sum of all grants.
class ClassicCharacterStatHandler : public ACharacterStatHandler {
public:
    REFLECT(ClassicCharacterStatHandler)

    CharacterStats& GetCharacterStats() override { return stats; }

private:
    CharacterStats stats;
};

/// Each grant of a shield adds to what is left of it.
class CharacterStatHandlerComponent : public ACharacterStatHandler {
public:
    REFLECT(CharacterStatHandlerComponent)

    CharacterStats& GetCharacterStats() override { return stats; }

private:
    struct AddingShields : CharacterStats {
        void AddHpVirtualByValue(float value) override;
    };
    AddingShields stats;
};

/// The two variants differ in name only.
class ACharacterStatusHandler : public engine::Component {
public:
    CharacterStatus& GetCharacterStatus() { return status; }
    void InitializeStatus() { status.Clear(); }

private:
    CharacterStatus status;
};

class ClassicCharacterStatusHandler : public ACharacterStatusHandler {
public:
    REFLECT(ClassicCharacterStatusHandler)
};

class CharacterStatusHandlerComponent : public ACharacterStatusHandler {
public:
    REFLECT(CharacterStatusHandlerComponent)
};

class ACharacterBuffHandler : public engine::Component {
public:
    bool Active = false; // from `InitializeCharacterBuffs` to `Clear`

    /// May be null while the handler is not active.
    virtual CharacterBuffs* GetCharacterBuff() = 0;
    /// Begins with no buffs; those that are left are dropped without ending.
    virtual void InitializeCharacterBuffs() = 0;
    /// Ends all buffs. Calling it again does nothing.
    virtual void Clear() = 0;
};

/// Has no buff set after `Clear`.
class ClassicCharacterBuffHandler : public ACharacterBuffHandler {
public:
    REFLECT(ClassicCharacterBuffHandler)

    CharacterBuffs* GetCharacterBuff() override { return isCleared ? nullptr : &characterBuff; }
    void InitializeCharacterBuffs() override;
    void Clear() override;

private:
    CharacterBuffs characterBuff; // never freed, since one of its buffs may be what clears it
    bool isCleared = false;
};

/// Keeps its buff set after `Clear`: buffs can be added, but their time stands still.
class CharacterBuffHandlerComponent : public ACharacterBuffHandler {
public:
    REFLECT(CharacterBuffHandlerComponent)

    CharacterBuffs* GetCharacterBuff() override { return &buffs; }
    void InitializeCharacterBuffs() override;
    void Clear() override;

private:
    struct WhileActive : CharacterBuffs {
        explicit WhileActive(const bool& active) : active(active) {}
        bool IsRunning() const override { return active; }
        bool NotifiesNewcomers() const override { return false; }

        const bool& active;
    };
    WhileActive buffs{Active};
};

} // namespace game
