#pragma once
#include "engine/ui/InputField.h"
#include "game/guild/office/GuildDonateWindowProperties.h"
#include "game/ui/tabs/TabBar.h"

namespace game {

/// Asks how many gems or coins a member gives for trophies. Who opens it makes the donation.
class GuildDonateWindow final : public engine::WindowController<GuildDonateWindowProperties> {
public:
    enum class TabName { Gem, Gold };

    engine::Ref<engine::Text> textTitle, textDonateAmountTicket, textTrophies;
    engine::Ref<engine::SceneObject> gemIcon, coinIcon, donateLimitObject;
    engine::Ref<TabBar> tabBar;
    engine::Ref<engine::InputField> textCurrentDonateAmount;
    engine::Ref<engine::Button> buttonMinus, buttonPlus, buttonBackward, buttonForward, buttonDonate, btnClose;
    REFLECT_DERIVED(GuildDonateWindow, WindowScreen, textTitle, textDonateAmountTicket, textTrophies, gemIcon, coinIcon,
                    donateLimitObject, tabBar, textCurrentDonateAmount, buttonMinus, buttonPlus, buttonBackward,
                    buttonForward, buttonDonate, btnClose)

    void AddListeners() override;
    void OnPropertiesSet() override;
    void OnFrame() override;

private:
    void OnTabSelect(int index);
    void OnSetDonateAmount(int amount);
    void OnTextAmountEdited(const std::string& text);
    void OnDonateClicked();

    // The plus and minus buttons: a tap is one step, holding repeats ever faster.
    void StepOnTap(int sign);
    void AddDonateAmount(int sign);

    bool IsGemTab() const { return currentTab == TabName::Gem; }
    int PriceOfTrophy() const;
    int MaxDonateAmount() const;

    TabName currentTab = TabName::Gem;
    int currentDonateAmount = 0;
    int heldSign = 0; // of the button that is pressed
    float heldTime = 0;
    float nextStepTime = 0;
    int repeats = 0;
};

} // namespace game
