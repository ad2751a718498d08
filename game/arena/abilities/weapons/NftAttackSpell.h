/*
 * Adds a stack to whichever attack is passed as the base class. Weapons restart the timer and add
 * stacks when hits land, and Refresh counts the time down until the stack lapses. The setters
 * store a number, post onStackChanged and, on the server, send both numbers to the observers,
 * whose handler stores them without sending again. The owner's modifiers change in AddStack and
 * ResetStack alone, so calling SetCurrentStack directly moves the gauge but not the stats.
 */
#pragma once
#include "game/arena/abilities/framework/NormalAttackSpell.h"
#include "game/arena/abilities/weapons/INftNormalAttackSpell.h"
#include "game/arena/core/Milliseconds.h"

namespace arena {

/// Gives an attack the stack of the blockchain weapons. Hits build it, each stack adds the same modifiers to the owner,
/// and all of it lapses after a while without a hit. The weapon says what a full stack does.
template <class Attack, class Record>
class NftAttackSpell : public Attack, public INftNormalAttackSpell {
public:
    int CurrentStack() const override { return currentStack; }
    int MaxStack() const override { return maxStack; }
    int CurrentStackTime() const override { return currentStackTime; }

    void SetCurrentStack(int value) override {
        StoreCurrentStack(std::min(value, maxStack));
        if (this->IsServer()) ClientRpcSyncStack(currentStack, maxStack);
    }

    void SetMaxStack(int value) override {
        StoreMaxStack(value);
        if (this->IsServer()) ClientRpcSyncStack(currentStack, maxStack);
    }

    void LoadSpellData(const ScriptableBaseSpellData& data) override {
        Attack::LoadSpellData(data);
        SetMaxStack(Data().maxStacks);
    }

    void Refresh(float delta) override {
        Attack::Refresh(delta);
        // An empty stack has nothing to lapse. This also keeps the timeout from firing again once
        // ResetStack has brought the count to 0.
        if (currentStack < 1) return;
        currentStackTime = CountDown(currentStackTime, delta);
        if (currentStackTime == 0) OnStackTimeOut();
    }

protected:
    using Modifiers = std::vector<CharacterStatModifier>;

    const Record& Data() const { return this->template DataAs<Record>(); }
    virtual Modifiers ModifiersPerStack() const = 0;

    bool IsStackFull() const { return currentStack == maxStack; }
    // To be called before the first stack is added, since a stack whose time is still 0 would
    // lapse at the next Refresh.
    void RestartStackTimer() { currentStackTime = Data().stackResetDuration; }
    virtual void OnStackTimeOut() { ResetStack(); }

    /// Does nothing when the stack is full.
    void AddStack() {
        if (currentStack >= maxStack) return;
        this->spellOwner->AddStatModifiers(ModifiersPerStack());
        SetCurrentStack(currentStack + 1);
    }

    void ResetStack() {
        // Takes back one set for each AddStack, so three stacks need three removals.
        // ModifiersPerStack must return the same values as when they were added, and the count may
        // be cleared only after the loop.
        for (int stack = 0; stack < currentStack; ++stack) this->spellOwner->RemoveStatModifiers(ModifiersPerStack());
        SetCurrentStack(0);
    }

    /// A special animation doesn't use up a turn of the ordinary swings.
    void PlayCastAnimation() override {
        // Decided at compile time: a record without this member just plays the ordinary
        // animations.
        if constexpr (requires { &Record::specialHitAnimation; }) {
            if (IsStackFull()) return this->PlayAnimation(Data().specialHitAnimation);
        }
        Attack::PlayCastAnimation();
    }

    void ServerSyncData(engine::ConnectionId connection) override {
        Attack::ServerSyncData(connection);
        TargetRpcSyncStack(connection, currentStack, maxStack);
    }

    void ApplySyncSpellData(const BaseArenaSpellSyncData& data) override {
        Attack::ApplySyncSpellData(data);
        // The record may be absent here, and Data() needs one.
        if (this->spellData) SetMaxStack(Data().maxStacks);
    }

private:
    void StoreCurrentStack(int value) { onStackChanged.Post(currentStack = value, maxStack); }
    void StoreMaxStack(int value) { onStackChanged.Post(currentStack, maxStack = value); }

    void DoSyncStack(int current, int most) {
        StoreCurrentStack(current);
        StoreMaxStack(most);
    }

    void DoJoinStack(int current, int most) {
        // The maximum goes first because SetCurrentStack caps to it: with maxStack still at 0, a
        // stack of 3 would be stored as 0.
        SetMaxStack(most);
        SetCurrentStack(current);
    }

    int currentStack = 0;
    int maxStack = 0;
    int currentStackTime = 0;

    engine::ToObservers<&NftAttackSpell::DoSyncStack> ClientRpcSyncStack{this};
    engine::ToOne<&NftAttackSpell::DoJoinStack> TargetRpcSyncStack{this};
};

} // namespace arena
