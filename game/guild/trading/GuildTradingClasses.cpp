#include "engine/assets/Classes.h"
#include "game/guild/trading/GuildSellBuyFractionWindow.h"
#include "game/guild/trading/GuildUserProfile.h"
#include "game/guild/trading/SeatTradeWindows.h"

namespace game {

void AddGuildTradingClasses(engine::Classes& classes) {
    classes.Add<GuildBuySeatWindow>();
    classes.Add<GuildProfileMySharesTab>();
    classes.Add<GuildSellBuyFractionWindow>();
    classes.Add<GuildShareBrowserScrollView>();
    classes.Add<GuildShareItem>();
    classes.Add<GuildUserProfile>();
    classes.Add<GuildUserProfileDetail>();
    classes.Add<SellSlotGuildWindow>();
    classes.Add<TradedGuildCard>();
}

} // namespace game
