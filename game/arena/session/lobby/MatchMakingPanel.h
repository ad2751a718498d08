#pragma once
#include "engine/core/Task.h"
#include "engine/screens/BackKey.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/views/UIWindow.h"

namespace game {
class ArenaViewModel;
struct ArenaMatchTicketData;
} // namespace game

namespace arena {

/// What the arena's window hands to the panel through the `EventManager`.
enum class ArenaAction : std::int32_t { FindMatch };
REFLECT_ENUM(ArenaAction, FindMatch)

struct FindMatchData {
    bool hasBetting = false;
};

/// Creates or finds the player's ticket, polls it until its room is ready, and loads the arena.
class MatchMakingPanel final : public game::UIWindow, public engine::IBackTaker {
public:
    engine::Ref<engine::Button> buttonExit;
    engine::Ref<engine::Text> textPlayerFound;
    engine::Ref<engine::Text> textEstimatedTime;
    std::string textPlayerFoundFormat = "Player found {0}/{1}";
    REFLECT_DERIVED(MatchMakingPanel, UIWindow, buttonExit, textPlayerFound, textEstimatedTime, textPlayerFoundFormat)

    void OnShown() override;
    void OnHidden() override;
    void OnFrame() override;
    /// The back key is the exit button, and does nothing while that is hidden.
    bool TakeBack() override;

private:
    using FailureHandler = void (MatchMakingPanel::*)(const std::exception&);

    engine::Task<> CheckAndCreateTicket();
    engine::Task<> StartFindMatch();
    engine::Task<> CreateTicket();
    engine::Task<> FetchTicket();
    engine::Task<> ConnectToMatch();
    engine::Task<> CheckRoom();
    void OnQuitMatchMaking();

    /// True when the step succeeded and the player has not left meanwhile. Only then is a failure handled, too.
    engine::Task<bool> Attempt(engine::Task<> step, FailureHandler onFailure);
    void OnSearchFailed(const std::exception& failure);
    void OnConnectingFailed(const std::exception& failure);

    bool IsSearching() const { return isFindingMatch && !isMatchFound && !hasError; }
    /// Once in a search, when there is no room for the match.
    void TellOfQueue(const game::ArenaMatchTicketData& match);
    void ShowPlayerCount(int found, int seats);
    void ShowSearchTime();

    bool isMatchFound = false;
    bool isFindingMatch = false;
    bool hasBetting = false;
    bool hasError = false;
    bool knowsOfQueue = false;
    std::int32_t findMatchTime = 0; // milliseconds
    float fetchMatchTime = 0;       // seconds until the next poll
    std::shared_ptr<game::ArenaViewModel> arenaViewModel;

    int visit = 0; // grows when the player leaves, so that late answers start nothing
    std::optional<engine::Task<std::int32_t>> createdTicket; // its id
    engine::Task<> leaving;
};

} // namespace arena
