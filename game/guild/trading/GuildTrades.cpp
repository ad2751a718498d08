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

Task<> CarryOutTrade(GuildTrade trade) {
    SetTrading(true, trade.isSigned);
    try {
        co_await trade.carryOut(guildTrades->waiting.Restart());
    } catch (...) {
        SetTrading(false, false);
        throw;
    }
    SetTrading(false, false);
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
