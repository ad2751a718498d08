#include "game/combat/core/buffs/BuffGroups.h"

#include "engine/core/Log.h"

namespace game {

void GroupStackBuff::DecreaseGroupStack(int amount) {
    GroupStackCount -= amount;
    if (GroupStackCount >= 0) return;
    // A new buff takes its first stack before it joins the group, and gives that stack back too.
    engine::Log::Debug("Something wrong ... group stack is less than 0");
    GroupStackCount = 0;
}

void GroupCooldownBuff::Restart() {
    if (IsAlreadyCooldown()) TimeRemaining = 0;
}

void GroupCooldownBuff::OnUpdate(float deltaTime) {
    TimeRemaining += deltaTime * 1000;
}

} // namespace game
