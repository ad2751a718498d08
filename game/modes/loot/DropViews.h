#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/modes/loot/Dropables.h"

#include <glm/vec3.hpp>

namespace engine {
class Billboard;
}

namespace game {

class AttackableUnit;
class BaseDropControl;

/// A pickup: pops out of a dying monster, lies until it is claimed, then flies to the hero and vanishes.
class BaseDropView : public engine::Component {
public:
    void Init(BaseDropControl& control);
    virtual void SetAddtionData(const DropPayload& data) {}
    virtual void Drop(const glm::vec3& position);
    /// Credits what it carries and sets out. Nothing happens while there is no hero to fly to.
    void Claim();

    void OnFrame() override;

protected:
    virtual void Credit() {}
    virtual float ClaimDelay() const { return 0.75f; } // seconds of real time
    virtual void Arrive();
    /// None while the hero is being revived.
    AttackableUnit* Target() const;

    engine::Ref<BaseDropControl> Own;

private:
    bool isMove = false;
};

/// Only for the eye: its control credits the floor's coins.
class CoinDropView : public BaseDropView {
public:
    REFLECT(CoinDropView)
};

/// Claims itself, and heals the hero when it arrives.
class HeartDropView : public BaseDropView {
public:
    REFLECT(HeartDropView)

    void Drop(const glm::vec3& position) override;

protected:
    float ClaimDelay() const override { return 1.5f; }
    void Arrive() override;
};

/// A pickup that shows the icon of its row.
class IconDropView : public BaseDropView {
public:
    engine::Ref<engine::Billboard> icn;
    REFLECT(IconDropView, icn)

protected:
    engine::Task<> LoadIcon(std::string path);
};

class EquipDropView : public IconDropView {
public:
    REFLECT_DERIVED(EquipDropView, IconDropView)

    void SetAddtionData(const DropPayload& data) override;

protected:
    void Credit() override;

private:
    RewardEquipmentData piece;
};

class ItemDropView : public IconDropView {
public:
    REFLECT_DERIVED(ItemDropView, IconDropView)

    void SetAddtionData(const DropPayload& data) override;
    void Drop(const glm::vec3& position) override;

protected:
    void Credit() override;

private:
    RewardGameItemData stack;
};

} // namespace game
