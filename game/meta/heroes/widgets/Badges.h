#pragma once
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"
#include "game/content/EquipmentType.h"
#include "game/meta/heroes/widgets/NotifyHeroIcon.h"

#include <memory>

namespace game {

class HeroInfoViewModel;
struct EquipmentDataModel;

/// When red dots show. They ask only what the session knows already.
class BadgeRules {
public:
    static bool IsEquipmentUnlocked();
    /// Never while it is leased or rented.
    static bool CanImproveHero(const HeroInfoViewModel& hero);
    static bool CanImproveAnyHero();
    static bool CanLevelUp(const EquipmentDataModel* item);
    /// The selected hero could fill a slot, or wear something better.
    static bool HasBetterGear();
};

/// Keeps the dot of one hero up to date between `Enable` and `Disable`, or its own end.
class HandleNotifyHero final : public engine::Destroyable {
public:
    HandleNotifyHero(std::shared_ptr<const HeroInfoViewModel> hero, engine::Ref<engine::SceneObject> goNotify)
        : hero(std::move(hero)), goNotify(std::move(goNotify)) {}

    void Enable();
    void Disable();
    bool isNotify() const { return BadgeRules::CanImproveHero(*hero); }

private:
    void Refresh() {
        if (goNotify) goNotify->SetActive(isNotify());
    }

    std::shared_ptr<const HeroInfoViewModel> hero; // a player may own several tokens of one character
    engine::Ref<engine::SceneObject> goNotify;
};

/// The dot of a slot or a card, which refreshes it.
struct HandleEquipNotify {
    std::shared_ptr<EquipmentDataModel> CurSavedData;
    engine::Ref<engine::SceneObject> goNotify;
    bool isEmpty = false; // the rule of slots; otherwise that of cards: nothing better is worn
    EquipmentType equipType{};

    bool isNotify() const;
    void Refresh() const {
        if (goNotify) goNotify->SetActive(isNotify());
    }
};

/// A red dot while any hero can be improved.
class NotifySelectBtn final : public NotifyHeroIcon {
public:
    REFLECT_DERIVED(NotifySelectBtn, NotifyHeroIcon)

protected:
    bool isNotify() const override { return BadgeRules::CanImproveAnyHero(); }
};

/// A red dot while the selected hero could wear more or better equipment.
class NotifyEquip final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> goNotify;
    REFLECT(NotifyEquip, goNotify)

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Refresh() { goNotify->SetActive(BadgeRules::HasBetterGear() && BadgeRules::IsEquipmentUnlocked()); }
};

} // namespace game
