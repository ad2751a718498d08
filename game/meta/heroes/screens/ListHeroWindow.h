#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Text.h"
#include "game/content/RowTypes.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"

#include <optional>

namespace game {

/// The champions on show that the roster doesn't hold, in the order of their table.
std::vector<const CharacterData*> HeroesNotOwned();

struct ListHeroWindowProperties : BaseMenuWindowProperties {
    ListHeroWindowProperties() {
        HeaderBarWindowName = "Hero Selection";
        HideBackButton = true;
        OnBackAction = [] {};
    }
};

/// The player's heroes, and those still to be won.
class ListHeroWindow final : public BaseMainMenuWindow<ListHeroWindowProperties> {
public:
    engine::Ref<engine::Text> txtTitle;
    engine::Ref<engine::SceneObject> posContainHeroUnlock, posContainNftHero, posContainHeroLock;
    engine::Ref<engine::SceneObject> objPartNft, objPartLockedHero;
    engine::Ref<engine::Dropdown> dropDownSort; // in the order of `Order`
    engine::Ref<engine::Button> btnSort, btnBack;
    REFLECT_DERIVED(ListHeroWindow, WindowScreen, txtTitle, posContainHeroUnlock, posContainNftHero, posContainHeroLock,
                    objPartNft, objPartLockedHero, dropDownSort, btnSort, btnBack)

    void AddListeners() override;
    void OnSetProperties(ListHeroWindowProperties&) override;
    void OnEnabled() override { UpdateUI(); }

private:
    enum Order { byRarity, byLevel };

    void UpdateUI();
    void SortClicked();
    void OnClickBack();

    std::optional<Order> order; // until the next opening; none: that of the roster
    bool isLeaving = false;
};

} // namespace game
