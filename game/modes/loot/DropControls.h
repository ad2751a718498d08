#pragma once
#include "engine/core/Watched.h"
#include "game/modes/loot/Dropables.h"

#include <glm/vec3.hpp>
#include <memory>
#include <vector>

namespace game {

class AttackableUnit;
class BaseDropView;

/// Turns what one droppable announces into pickups, for one floor, and knows the hero that they fly to.
class BaseDropControl : public engine::Watched {
public:
    /// Pickups are copies of `view`.
    BaseDropControl(std::shared_ptr<ILevelDropable> data, engine::Ref<BaseDropView> view, AttackableUnit* target);

    const ILevelDropable& Data() const { return *data; }
    AttackableUnit* Target() const;

    /// A monster has died here.
    void Drop(const glm::vec3& position);
    virtual void Claim();
    /// Destroys its pickups.
    void Reset();

private:
    void MakePickups(int count, const DropPayload& payload);
    void OnHeroRevived(AttackableUnit* hero);

    std::shared_ptr<ILevelDropable> data;
    engine::Ref<BaseDropView> view;
    engine::Ref<AttackableUnit> target;
    std::vector<engine::Ref<BaseDropView>> objSpawneds;
    glm::vec3 dropPos{0};
};

/// Credits the floor's coins in one sum at the claim, however many pickups have fallen.
class CoinDropControl : public BaseDropControl {
public:
    CoinDropControl(const std::shared_ptr<ICoinDropable>& coins, engine::Ref<BaseDropView> view, AttackableUnit* target)
        : BaseDropControl(coins, std::move(view), target), coins(*coins) {}

    void Claim() override;
    int GetTotal() const { return total; }
    void SetTotal(int value) { total = value; }
    /// Also adds them to what the run has collected.
    void AddTotal(int amount);

private:
    const ICoinDropable& coins;
    int total = 0;
};

// The other kinds differ only in their droppables and views.
using HeartDropControl = BaseDropControl;
using EquipDropControl = BaseDropControl;
using ItemDropControl = BaseDropControl;

} // namespace game
