#pragma once
#include "game/backend/models/DungeonModels.h"
#include "game/hud/BattleWindowProperties.h"
#include "game/modes/campaign/CampaignGameController.h"

namespace game {

/// Base of the modes that play one floor and begin it with picks of power-ups, whose offers can be drawn anew for gems
/// or ads. They gain no run experience. As it stands here it serves bosses and survival; towers change the steps below.
class StarterPicksController : public CampaignGameController {
public:
    static constexpr int START_BUFF_COUNT = 3;

    REFLECT_DERIVED(StarterPicksController, CampaignGameController)

    void ChangeState(GameStates nextState) override;
    /// Without the experience bar, and with the rerolls of `FindRerollConfig`.
    void OpenBuffSelectionWindow(BuffOffer offer) override;

protected:
    void InitializeDungeonBuffPool() override;
    engine::Task<> InitializeFloor() override;

    /// The state of the picks.
    virtual GameStates StarterState() const { return GameStates::SelectStarterBuff; }
    virtual int StarterPicks() const { return START_BUFF_COUNT; }
    virtual void ChangeStateToSelectStarterBuff();
    virtual void ShowStarterPowerUpSelection();
    /// What the next reroll must not offer: the offer before it, unless that was a reroll itself.
    virtual std::vector<int> TakeExcludedBuffs() { return std::exchange(showedBuff, {}); }
    /// None: no rerolls.
    virtual engine::Task<std::optional<RerollConfigModel>> FindRerollConfig();

private:
    engine::Task<> OpenWithRerolls(BuffOffer offer);
    void Offer(BuffOffer offer);
    void OnSlotStarterPowerUpSelected(const DungeonBuffConfig& buff);
    void OnRequestWatchAdReroll();
    void OnRerollBuff();

    int starterBuffCount = 0; // picks still to make
    std::vector<int> showedBuff;
    BuffOffer lastOffer;
};

} // namespace game
