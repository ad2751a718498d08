#include "game/combat/core/buffs/CharacterBuffs.h"

#include "engine/core/Log.h"
#include "game/content/ContentManager.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

/// The group with that id, made on first use. None for an id below 0.
template <class Group>
std::shared_ptr<Group> GroupWithId(std::vector<std::shared_ptr<Group>>& groups, int Group::* idField, int id,
                                   int limit) {
    if (id < 0) return nullptr;
    auto found = std::ranges::find(groups, id, [&](const auto& group) { return (*group).*idField; });
    return found != groups.end() ? *found : groups.emplace_back(std::make_shared<Group>(id, limit));
}

} // namespace

/// Visits the buffs that are there when the walk begins. The list only grows or empties, so no copy is needed.
template <class Visit>
void CharacterBuffs::ForEachPresent(Visit visit) {
    for (std::size_t i = 0, count = Buffs.size(); i < count && i < Buffs.size(); ++i) {
        std::shared_ptr<Buff> buff = Buffs[i]; // its effects may empty the list
        visit(*buff);
    }
}

void CharacterBuffs::AddBuff(int buffId, AttackableUnit* from, AttackableUnit& target, Spell* /*spell*/,
                             bool isEventBuff, std::optional<float> overrideDuration) {
    const BuffData* data = ContentManager::Instance()->GetBuffData(buffId);
    if (!data) return;
    auto stackGroup =
        GroupWithId(GroupStackBuffs, &GroupStackBuff::GroupStackID, data->StackGroupId, data->StackGroupLevelMax);
    if (stackGroup && stackGroup->IsMaxStack()) return Log::Debug("Group {} get max stack", stackGroup->GroupStackID);
    auto cooldownGroup = GroupWithId(GroupCooldownBuffs, &GroupCooldownBuff::GroupCooldownID, data->GroupCooldownId,
                                     data->GroupCooldownTime);
    auto create = [&] {
        auto buff = BuffCreator::CreateBuff(data, from, target, isEventBuff, overrideDuration);
        buff->InitializeGroup(stackGroup, cooldownGroup);
        Buffs.push_back(std::move(buff));
    };

    std::shared_ptr<Buff> existing = GetBuffWithID(buffId);
    if (!existing) return create();

    bool isHeld = existing->HasSource(from);
    BuffStackType stacking = isHeld ? data->StackTypeSameSource : data->StackTypeDiffSource;
    std::string_view source = isHeld ? "same" : "dif";
    if (stacking == BuffStackType::UnStackable && !existing->StackSource.empty()) {
        Log::Debug("Add buff fail Unstackable from {} source", source);
    } else if (stacking == BuffStackType::Independent) {
        create();
        Log::Debug("Add independent buff from {} source", source);
    } else if (existing->IsEnded()) {
        existing->ReAdd(from, target, overrideDuration);
    } else {
        existing->TryAddStack(from);
    }
}

void CharacterBuffs::EndBuff(int buffId) {
    ForEachPresent([&](Buff& buff) {
        if (buff.GetBuffID() == buffId) buff.ForceEnd();
    });
}

void CharacterBuffs::ClearAllBuffs() {
    ForEachPresent([](Buff& buff) { buff.ForceEnd(); });
    DropAllBuffs();
}

void CharacterBuffs::DropAllBuffs() {
    Buffs.clear();
    GroupCooldownBuffs.clear();
    GroupStackBuffs.clear();
}

bool CharacterBuffs::HasBuff(const Buff& buff) const {
    return std::ranges::any_of(Buffs, [&](const auto& held) { return held.get() == &buff; });
}

std::shared_ptr<Buff> CharacterBuffs::GetBuffWithID(int buffId) const {
    auto found = std::ranges::find(Buffs, buffId, &Buff::GetBuffID);
    return found == Buffs.end() ? nullptr : *found;
}

void CharacterBuffs::ProcessEvents(BuffEventType event, const ProcessBuffEventTriggerData* triggerData) {
    // Buffs that are granted on the way hear of the event too.
    for (std::size_t i = 0; i < Buffs.size(); ++i) {
        std::shared_ptr<Buff> buff = Buffs[i];
        buff->ProcessEvent(event, triggerData);
    }
}

void CharacterBuffs::OnUpdate(float deltaTime) {
    if (!IsRunning()) return;
    ForEachPresent([&](Buff& buff) {
        if (!buff.IsEventBuff) buff.OnUpdate(deltaTime);
    });
    for (const auto& group : GroupCooldownBuffs) group->OnUpdate(deltaTime);
}

void CharacterBuffs::UpdateEventBuffs(float deltaTime) {
    if (!IsRunning()) return;
    ForEachPresent([&](Buff& buff) {
        if (buff.IsEventBuff) buff.OnUpdate(deltaTime);
    });
}

} // namespace game
