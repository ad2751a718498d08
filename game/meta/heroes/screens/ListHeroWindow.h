#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/content/RowTypes.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"
#include "game/widgets/kit/FilterChips.h"

namespace game {

class HeroInfoViewModel;

/// The card of a hero in the roster: one that the player owns, or one that is still locked.
class ItemUISlotHero final : public engine::Component {
public:
    engine::Ref<engine::Text> txtName, txtLevel, txtUnlockCondition;
    engine::Ref<engine::Image> imgIcon, imgRarity;
    engine::Ref<engine::SceneObject> starContainer, goNotify, goInUse, goLocked;
    engine::Ref<engine::Button> btnChoose;
    REFLECT(ItemUISlotHero, txtName, txtLevel, txtUnlockCondition, imgIcon, imgRarity, starContainer, goNotify, goInUse,
            goLocked, btnChoose)

    void LoadUnlockSlot(std::shared_ptr<HeroInfoViewModel> owned);
    void LoadLockSlot(const CharacterData& row);

    void OnCreated() override { btnChoose->onClick.Add(this, &ItemUISlotHero::OnClickChoose); }
    void OnDisabled() override {
        if (badge) badge->Disable();
    }

private:
    void Show(const CharacterData& row, int level, int rarity);
    void OnClickChoose();

    std::shared_ptr<HeroInfoViewModel> hero; // none: locked
    std::unique_ptr<HandleNotifyHero> badge;
};

struct ListHeroWindowProperties : BaseMenuWindowProperties {
    ListHeroWindowProperties() {
        HeaderBarWindowName = "Hero Selection";
        HideBackButton = true;
    }
};

/// The player's heroes, and those still to be won.
class ListHeroWindow final : public BaseMainMenuWindow<ListHeroWindowProperties> {
public:
    engine::Ref<engine::Text> txtTitle;
    engine::Ref<engine::SceneObject> posContainHeroUnlock, posContainHeroLock, objPartLockedHero;
    engine::Ref<FilterChips> sortChips; // rarity, level
    engine::Ref<engine::Button> btnBack;
    REFLECT_DERIVED(ListHeroWindow, WindowScreen, txtTitle, posContainHeroUnlock, posContainHeroLock, objPartLockedHero,
                    sortChips, btnBack)

    void AddListeners() override;
    void OnEnabled() override { UpdateUI(); }

private:
    void UpdateUI();
};

} // namespace game
