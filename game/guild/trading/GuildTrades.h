#pragma once
#include "engine/core/App.h"
#include "engine/core/Cancel.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"

#include <functional>
#include <string>

namespace game {

/// What the player does with a seat or with fractions.
struct GuildTrade {
    const char* action;      // of `UpdateGuildEventData`; posted once it is done
    std::string failureLine; // begins the log line of a failure; may be empty
    std::function<engine::Task<>(engine::CancelToken)> carryOut;
    bool isSigned = false; // by the player's wallet, which takes as long as it likes
    std::function<void()> onDone = {};
};

/// The trade that is under way: one at a time, whatever the player closes meanwhile.
struct GuildTrades {
    engine::Event<> onChanged;
    bool isBusy = false;
    bool isWaitingForWallet = false;
    engine::CancelSource waiting; // for the wallet; cancelling it ends the trade quietly

    /// Does nothing while another one is under way. A failure is shown.
    void Start(GuildTrade trade);
};
inline const engine::PerApp<GuildTrades> guildTrades;

} // namespace game
