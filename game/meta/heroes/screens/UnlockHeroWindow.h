#pragma once
#include "engine/assets/Variables.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"
#include "game/ui/panels/UIPanel.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"
#include "game/widgets/kit/PriceButton.h"

namespace game {

class HeroShopUnlockConfig;
class HeroUnlockConfig;
struct ShopBundleDataModel;

/// How that hero is won just now: in its special way while that is open, else in the shop. None when there is no way.
const HeroUnlockConfig* GetUnlockConfig(const CharacterData& hero);

class IntGameEvent : public engine::EventAsset<std::int32_t> {
public:
    REFLECT(IntGameEvent)
};

struct UnlockHeroWindowProperties : BaseMenuWindowProperties {
    UnlockHeroWindowProperties();
    static void BackClick();

    const game::CharacterData* CharacterData = nullptr; // shown first; none: the first of the gallery
};

/// The gallery: the heroes that the player doesn't own, one at a time, and how each is won or bought.
class UnlockHeroWindow final : public BaseMainMenuWindow<UnlockHeroWindowProperties> {
public:
    engine::Ref<engine::Button> btnBack, btnUnlock, btnPrevious, btnNext;
    engine::Ref<engine::SceneObject> goBuyContainer; // its first child is the pattern of the buy buttons
    engine::Ref<engine::Text> txtUnlockCondition;
    engine::Ref<SheetUIContainer> sheetContainer;
    std::vector<engine::Ref<engine::Toggle>> listToggleTab; // in the order of `Tab`
    engine::Ref<CharVisualComponent> charVisual;
    engine::Ref<IntGameEvent> idCharacterEvent; // raised with `idCharacter` when the window is hidden
    engine::Ref<engine::IntVariable> idCharacter;
    REFLECT_DERIVED(UnlockHeroWindow, WindowScreen, btnBack, btnUnlock, btnPrevious, btnNext, goBuyContainer,
                    txtUnlockCondition, sheetContainer, listToggleTab, charVisual, idCharacterEvent, idCharacter)

    void AddListeners() override;
    void OnSetProperties(UnlockHeroWindowProperties& props) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    enum Tab { infoTab, skillsTab };

    void ShowGallery(const CharacterData* first);
    void Init();
    void SetButton();
    void ShowPrices(const HeroShopUnlockConfig& sale);
    void OnChangeTab(int tab);
    engine::Task<> TurnPage(int step);
    void UnlockClick();
    void OnBuyClicked(const std::string& bundleId);
    engine::Task<> Buy(std::shared_ptr<ShopBundleDataModel> bundle);
    engine::Task<> CompleteBuy();

    const CharacterData* charData = nullptr; // on show
    std::vector<const CharacterData*> charNotUnlocks;
    bool clicked = false; // a page was just turned
    engine::CancelSource paging;
};

} // namespace game
