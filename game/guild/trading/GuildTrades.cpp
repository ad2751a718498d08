#include "game/guild/trading/GuildTrades.h"

#include "game/backend/core/Failures.h"
#include "game/guild/hub/WalletAction.h"

using engine::Task;

namespace game {
namespace {

void SetTrading(bool isBusy, bool isSigned) {
    guildTrades->isBusy = isBusy;
    guildTrades->isWaitingForWallet = isBusy && isSigned;
    guildTrades->onChanged.Post();
}

/// Until the end of the block, however that is reached.
struct Trading {
    explicit Trading(bool isSigned) { SetTrading(true, isSigned); }
    ~Trading() { SetTrading(false, false); }
};

Task<> CarryOutTrade(GuildTrade trade) {
    {
        const Trading trading(trade.isSigned);
        co_await trade.carryOut(guildTrades->waiting.Restart());
    }
    PostGuildUpdate(trade.action);
    if (trade.onDone) trade.onDone();
}

} // namespace

void GuildTrades::Start(GuildTrade trade) {
    if (isBusy) return;
    const std::string failureLine = trade.failureLine;
    engine::Start(Reported(CarryOutTrade(std::move(trade)), [failureLine](const std::exception& failure) {
        if (!failureLine.empty()) Logger::LogError(failureLine + failure.what());
        ExtensionException::ShowException(failure);
    }));
}

} // namespace game
