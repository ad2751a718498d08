#pragma once
#include "game/hud/results/GameResultWindow.h"
#include "game/widgets/cells/RankComponent.h"

namespace game {

/// The end of a tower's floor, with the way to the next one.
class AdventureGameResultWindow final
    : public engine::TypedScreen<GameResultWindow, AdventureGameResultWindowProperties> {
public:
    engine::Ref<engine::Button> buttonNext;
    engine::Ref<engine::Text> textRetryButton;
    std::string playAgainText, retryText;
    REFLECT_DERIVED(AdventureGameResultWindow, GameResultWindow, buttonNext, textRetryButton, playAgainText, retryText)

    UINameType ScreenId() const override { return UINameType::AdventureGameResultWindow; }
    void AddListeners() override;
    void OnPropertiesSet() override;
};

/// The end of a timed challenge, with the player's place in it.
class AdventureV2GameResultWindow final : public GameResultWindow {
public:
    engine::Ref<RankComponent> rankComponent;
    engine::Ref<engine::Text> txtChallenge;
    REFLECT_DERIVED(AdventureV2GameResultWindow, GameResultWindow, rankComponent, txtChallenge)

    UINameType ScreenId() const override { return UINameType::AdventureGameResultWindow; }
    void OnPropertiesSet() override;
};

/// Base of the results that show who has played, and whose one button leads to the main menu.
class HeroResultWindow : public GameResultWindow {
public:
    engine::Ref<engine::Button> btnOk;
    engine::Ref<engine::Image> icnAvatar;
    engine::Ref<engine::Text> txtCharname;
    REFLECT_DERIVED(HeroResultWindow, GameResultWindow, btnOk, icnAvatar, txtCharname)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void OkClicked();
};

/// The end of a fight against a guild boss or the world boss.
class BossGuildGameResultWindow final : public HeroResultWindow {
public:
    engine::Ref<engine::Text> txtDamageDealt;
    REFLECT_DERIVED(BossGuildGameResultWindow, HeroResultWindow, txtDamageDealt)

    void OnPropertiesSet() override;
};

/// The end of a race or a survival run, with the player's place as it was last fetched.
class RacingEventGameResultWindow final : public HeroResultWindow {
public:
    engine::Ref<engine::Text> txtTime, txtResult;
    engine::Ref<engine::Text> txtRank; // these two may be left out
    engine::Ref<engine::Image> icnRank;
    std::vector<std::string> sprRanks; // the first place's first
    REFLECT_DERIVED(RacingEventGameResultWindow, HeroResultWindow, txtTime, txtResult, txtRank, icnRank, sprRanks)

    static constexpr const char* strWinBattle = "Completion time was recorded!";
    static constexpr const char* strLoseBattle = "A little bit unlucky!";

    UINameType ScreenId() const override { return UINameType::RacingEventGameResultWindow; }
    void OnPropertiesSet() override;

private:
    engine::Task<> FollowRank(std::optional<engine::Task<int>> rank);
    /// 0 is none.
    void ShowRank(int rank);
};

} // namespace game
