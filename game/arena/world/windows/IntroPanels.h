#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/widgets/cells/RankComponent.h"

#include <span>

// What is shown before a match begins.

namespace arena {

struct ArenaStartGameWindowData;

struct MatchUserData {
    bool isRedTeam = false;
    std::string characterIconPath;
    std::string userName;
    std::string characterName;
    bool hasBetting = false;
};

/// The row of one player.
class MatchUserInfo final : public engine::Component {
public:
    engine::Ref<engine::Image> imageBackground;
    std::string redTeamBackground, blueTeamBackground; // boxes of the theme
    engine::Ref<engine::Image> imageCharacterIcon;
    engine::Ref<engine::Text> textUsername, textCharacterName;
    engine::Ref<engine::SceneObject> bettingSign;
    REFLECT(MatchUserInfo, imageBackground, redTeamBackground, blueTeamBackground, imageCharacterIcon, textUsername,
            textCharacterName, bettingSign)

    void SetData(const MatchUserData& user);
};

/// Who plays, the local player first and in blue, and a countdown.
class StartGameUserInfos final : public engine::Component {
public:
    engine::Ref<engine::Text> textStartCountDown;
    std::string countdownTextFormat = "Match starts in: {0}";
    std::vector<engine::Ref<MatchUserInfo>> matchUserInfos;
    bool showsOwnBotInRed = true; // the local player's row, when a bot has the seat
    REFLECT(StartGameUserInfos, textStartCountDown, countdownTextFormat, matchUserInfos, showsOwnBotInRed)

    void SetData(float remainCountdown, const ArenaStartGameWindowData& data);

    void OnFrame() override;

private:
    std::vector<MatchUserData> UsersOf(const ArenaStartGameWindowData& data) const;
    void SetCountdown(float seconds);

    float currentCountdownTime = 0;
};

/// What one rank wins of the bets.
class BettingRewardUIItem final : public engine::Component {
public:
    engine::Ref<engine::Text> textBettingAmount;
    engine::Ref<game::RankComponent> rankComponent;
    engine::Ref<engine::Image> imageBackground;
    engine::Color oddColor, evenColor;
    REFLECT(BettingRewardUIItem, textBettingAmount, rankComponent, imageBackground, oddColor, evenColor)

    void SetData(int top, float bettingAmount);
};

class StartGameBettingRewardInfo final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> itemHolder; // its first child is the model of all rows
    REFLECT(StartGameBettingRewardInfo, itemHolder)

    /// The winner's comes first.
    void ShowData(std::span<const float> rewards);
};

} // namespace arena
