/*
 * Fetches what the donation and boss windows need and then opens them. For a donation it refreshes
 * the profile, loads the guild and its configuration, and turns them into terms for each currency.
 * Those terms travel inside the window's callbacks, so a confirmed amount is sent and rewarded by
 * what was known when the offer was made. Errors while an offer is prepared reach the caller,
 * whereas those of the donation itself are shown from the callback.
 */
#include "game/guild/office/GuildEntries.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/content/ResourceType.h"
#include "game/core/UINameType.h"
#include "game/guild/activities/GuildBossWindowProperties.h"
#include "game/guild/office/GuildDonateWindowProperties.h"
#include "game/meta/shop/rewards/TrophyRewardPopup.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/GuildViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/Localization.h"

#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace game {
namespace {

/// What a donation in one currency earns, as things stood when its window opened.
struct DonationTerms {
    std::string guildId; // the platform's
    std::string itemId;
    // Donate divides by this, so it must not be 0; termsOf takes over only positive quantities
    // from the configuration.
    int priceOfTrophy = 0;
    int donatedToday = 0, dailyLimit = 0; // trophies
    std::function<void()> onRewardSeen;
};

/// Takes the platform's id, which is empty without a guild.
Task<std::shared_ptr<GameServerGuildInfo>> FetchGuild(std::string guildId) {
    std::shared_ptr<GameServerGuildInfo> guild;
    if (!guildId.empty()) guild = co_await APIManager::Data().GuildViewModel->GetGuildInfo(guildId);
    // Covers both an empty id and a request that brought no guild, so callers can use the result
    // without a null check.
    if (!guild) throw std::runtime_error(Localization::Get(TextId::Guild_NoGuildWarning));
    co_return guild;
}

Task<> Donate(DonationTerms terms, int amount) {
    {
        // The inner scope takes the loading screen away before the reward popup opens.
        ApiLoading loading;
        const auto session = APIManager::Instance().data;
        co_await session->GuildViewModel->DonateGuild(terms.guildId, terms.itemId, amount);
        // The donation is already made here, so a failed refresh is only logged and doesn't keep
        // the reward from being shown.
        co_await Logged(session->VmMyInfo->FetchMyInfo());
    }
    // Rounded down: 25 at a price of 10 earns 2. An amount below the price earns none, so there is
    // no popup and onRewardSeen doesn't run.
    const int trophies = amount / terms.priceOfTrophy;
    if (trophies == 0) co_return;
    auto properties = std::make_shared<TrophyRewardPopupProperties>();
    // The day's total, not just this gift: 20 from before and 2 now show as 22.
    properties->trophy = terms.donatedToday + trophies;
    properties->limit = terms.dailyLimit;
    properties->OnClose = terms.onRewardSeen;
    SpecialExtensionUI::ShowAfWindow(UINameType::TrophyRewardPopup, properties);
}

Task<std::shared_ptr<GuildDonateWindowProperties>> FetchDonationOffer(std::function<void()> onRewardSeen) {
    ApiLoading loading;
    const auto session = APIManager::Instance().data;
    const std::string guildId = SdkGuildHelper::GetMyGuildId();
    // Has to come before donatedToday is read below, which would otherwise be taken from an older
    // profile.
    co_await session->VmMyInfo->FetchMyInfo();
    const auto guild = co_await FetchGuild(guildId);
    const auto config = co_await session->GuildViewModel->GetGuildGameConfig(guildId);

    const auto level = std::ranges::find(config->level_up_config, guild->level, &LevelUpConfig::level);
    // Without an entry for exactly this level there is no daily limit to offer, and the iterator
    // must not be dereferenced.
    if (level == config->level_up_config.end()) throw std::runtime_error("The guild's level takes no donations");
    // A profile without a membership counts as nothing donated today.
    const auto membership = session->VmMyInfo->MyInfo()->user_guild_profile;
    const int donatedToday = membership ? membership->extra_data.donate.trophy_amount : 0;

    auto termsOf = [&](ResourceType item, int usualPrice) {
        const std::string itemId = std::to_string(static_cast<int>(item));
        DonationTerms terms{.guildId = guildId,
                            .itemId = itemId,
                            .priceOfTrophy = usualPrice,
                            .donatedToday = donatedToday,
                            .dailyLimit = level->max_trophies_user_donate,
                            .onRewardSeen = onRewardSeen};
        for (const DonateConfig& entry : config->donate_config) {
            // The usual price holds unless the configuration has a positive quantity for the item:
            // gems cost 10, or 20 if an entry says so. Of several matching entries the last one
            // wins.
            if (entry.item_id == itemId && entry.quantity > 0) terms.priceOfTrophy = entry.quantity;
        }
        return terms;
    };
    const DonationTerms gems = termsOf(ResourceType::Diamond, 10), coins = termsOf(ResourceType::Gold, 100);

    auto offer = std::make_shared<GuildDonateWindowProperties>();
    offer->minimumGemRequired = gems.priceOfTrophy;
    offer->minimumCoinRequired = coins.priceOfTrophy;
    // The terms are captured by value, because the callback runs after this coroutine and its
    // locals are gone.
    offer->onGemDonate = [gems](int amount) { Start(Shown(Donate(gems, amount))); };
    offer->onGoldDonate = [coins](int amount) { Start(Shown(Donate(coins, amount))); };
    offer->maximumTrophies = level->max_trophies_user_donate;
    offer->donatedTrophies = donatedToday;
    offer->canDonate = donatedToday < level->max_trophies_user_donate;
    co_return offer;
}

} // namespace

Task<> OpenGuildDonation(int selectedTab, std::function<void()> onRewardSeen) {
    // The loading screen belongs to the awaited coroutine, so it is gone by the time the popup
    // opens. A failure leaves here as an exception, and no window opens.
    const auto offer = co_await FetchDonationOffer(std::move(onRewardSeen));
    offer->selectedTab = selectedTab;
    SpecialExtensionUI::ShowAfPopup(UINameType::GuildDonateWindow, offer);
}

Task<> OpenGuildBosses() {
    std::shared_ptr<GuildBossWindowProperties> properties;
    {
        // Scoped so that the loading screen ends before the window is shown, and also if the fetch
        // throws.
        ApiLoading loading;
        properties = co_await GuildBossWindowProperties::Fetch();
    }
    SpecialExtensionUI::ShowAfWindow(UINameType::GuildBossWindow, properties);
}

} // namespace game
