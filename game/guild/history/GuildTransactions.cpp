/*
 * Turns raw guild history records into text for the history lists. TransactionOf flattens a record
 * into a common row, and GuildHistorySentence and GetQuantityText work from such a row. The
 * sentence path first settles the types that need further lookups, then tries PlainText, and ends
 * in a generic sentence when that gives nothing. Metadata may be missing from a row, so both
 * readers put an empty default in its place before they touch its fields.
 */
#include "game/guild/history/GuildTransactions.h"

#include "engine/data/Json.h"
#include "engine/draw/TextLayout.h"
#include "game/backend/models/GuildModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/GameItem.h"
#include "game/core/DecimalText.h"
#include "game/core/GameItemIDHelper.h"
#include "game/core/Logger.h"
#include "game/core/MathHelper.h"
#include "game/sdk/SdkGuildHelper.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

using Content = GuildHistoryContent;

// An id with no item in the content comes back as it is, so the text still names something.
std::string ItemNameOf(const std::string& id) {
    const GameItem* item = ContentManager::Instance()->GetGameItem(GameItemIDHelper::ConvertFromString(id));
    return item ? item->Name : id;
}

/// Who did it: by the name in the game, else by the address.
Task<std::string> ActorOf(std::shared_ptr<QuorrentTechUser> user) {
    // The shared pointer is taken by value, so the user stays alive in the coroutine while the
    // search is awaited.
    if (!user) co_return "Unknown users";
    const auto found = co_await SdkGuildHelper::SearchUserDatas({user->userId});
    if (!found.empty()) co_return SdkGuildHelper::GetUserName(found.front());
    co_return user->address.empty() ? "Unknown users" : SdkGuildHelper::TruncateAddressString(user->address);
}

/// The old and the new master of a guild.
Task<std::string> HandoverText(std::shared_ptr<GuildHistoryOwner> from, std::shared_ptr<GuildHistoryOwner> to) {
    // Both masters are asked for in one search. Neither pointer is checked here: the caller must
    // have made sure that both are set.
    const auto found = co_await SdkGuildHelper::SearchUserDatas({from->userId, to->userId});
    auto nameOf = [&](const GuildHistoryOwner& master) {
        // Matched by id and not by position, so an account that wasn't found can't give its place
        // to the other master. The one not found is shown by the full address.
        const auto user = std::ranges::find(found, master.userId, &SearchedUserData::kovex_id);
        return user == found.end() ? master.address : SdkGuildHelper::GetUserName(*user);
    };
    co_return Content::GetChangeGuildOwnerContent(nameOf(*from), nameOf(*to));
}

std::string EditText(const GuildHistoryMetadata& meta) {
    // A former guild with an empty id counts as not recorded. Both states are needed, because the
    // text is made from the difference between them.
    const bool isKnown = meta.prevGuild && !meta.prevGuild->_id.empty() && meta.updatedGuild;
    if (!isKnown) return "Guild info has been updated";
    return Content::GetEditGuildContent(Content::Edit::Between(*meta.prevGuild, *meta.updatedGuild));
}

/// Rows whose sentence needs nothing but the row; empty for other types.
std::string PlainText(const std::string& name, const TransactionHistoryModel& row, const GuildHistoryMetadata& meta) {
    const std::string& type = row.type;
    if (type == Content::UPDATE_GUILD) return EditText(meta);
    if (type == Content::UPDATE_PRICE_SLOT) return Content::GetEditSellingSlotPrice(name, row.price);
    if (type == Content::SELL_SLOT) return Content::GetSellSlotContent(name, row.price);
    if (type == Content::BUY_SLOT) return Content::GetBuySlotContent(name, row.price);
    if (type == Content::SELL_SHARE) return Content::GetSellShareContent(name, row.amount, row.price);
    if (type == Content::BUY_SHARE) return Content::GetBuyShareContent(name, row.amount, row.price);
    if (type == Content::USER_DEAL_DAMAGE_BOSS)
        return Content::GetUserDealBossDamageContent(name, meta.damage, meta.boss_name);
    if (type == Content::USER_COMPLETE_QUEST) return Content::GetUserCompleteQuest(name, meta.quest_name);
    if (type == Content::USER_EARN_TROPHIES)
        return Content::GetUserTrophiesEarned(name, meta.earned_trophies, meta.event_name);
    if (type == Content::USER_KILL_BOSS) return Content::GetUserKillBossContent(name, meta.boss_name);
    // A donation's amount is in the metadata, not in the row's own amount.
    if (type == Content::DONATE) return Content::GetDonateContent(name, meta.amount, ItemNameOf(meta.item_id));
    if (type == Content::BURN_SLOT) return Content::GetBurnSlotContent(name);
    if (type == Content::KICK_MEMBER) return Content::GetKickContent(name);
    if (type == Content::JOIN_REQUEST_APPROVE) return Content::GetApproveContent(name);
    if (type == Content::CANCEL_SELL_SLOT) return Content::GetCancelSellSlotContent(name);
    if (type == Content::GUILD_OWNER_CLAIM_EVENT_GUILD_TROPHY)
        return Content::GetOwnerClaimGuildTrophy(meta.rank, meta.earned_trophies, meta.event_name);
    // The empty text is a signal: GuildHistorySentence then writes its generic sentence. A new
    // type without a branch above ends up there too.
    return "";
}

// The plural hangs on the number, not on the formatted text: 3 gives "3 Fractions", while 1 and
// anything below it stay singular.
std::string Counted(const std::string& amount, std::string_view thing, double value) {
    return fmt::format("{} {}{}", amount, thing, value > 1 ? "s" : "");
}

} // namespace

TransactionHistoryModel TransactionOf(const BaseHistory& record) {
    TransactionHistoryModel row{.type = record.type, .amount = record.amount, .price = record.price};
    try {
        // Metadata that is no object, or that fails to convert, leaves the pointer null, and the
        // row is kept with its type, amount and price.
        if (record.metadata.IsObject()) row.metaData = record.metadata.To<std::shared_ptr<GuildHistoryMetadata>>();
    } catch (const JsonError& failure) {
        Logger::LogException(failure); // one odd row must not break a whole list
    }
    // "game-event" is only a wrapper, and the real deed is the metadata's action. Without metadata
    // the type stays "game-event".
    if (record.type == "game-event" && row.metaData) row.type = row.metaData->action;
    return row;
}

Task<std::string> GuildHistorySentence(GuildHistory record) {
    const TransactionHistoryModel row = TransactionOf(record);
    const GuildHistoryMetadata meta = row.metaData ? *row.metaData : GuildHistoryMetadata{};
    // Settled before ActorOf, since this sentence names the two masters and not the actor. With
    // either master missing, the row goes on down the common path.
    if (row.type == Content::CHANGE_GUILD_OWNER && meta.oldOwner && meta.newOwner) {
        co_return co_await HandoverText(meta.oldOwner, meta.newOwner);
    }
    const std::string name = co_await ActorOf(record.user);
    if (row.type == Content::CREATE_GUILD) {
        // The server's present name comes first, and the name in the record serves when the guild
        // can't be had.
        const auto guild = co_await SdkGuildHelper::GetGameServerGuildInfo(record.guild);
        co_return Content::GetGuildCreateContent(guild ? guild->name : meta.name, name);
    }
    const std::string text = PlainText(name, row, meta);
    if (!text.empty()) co_return text;
    // The name and the type go in as raw text, so they are escaped to keep them from being read as
    // tags.
    co_return EscapeMarkup(name + " did something in guild with action " + row.type);
}

std::string GetQuantityText(const TransactionHistoryModel& transaction) {
    const GuildHistoryMetadata meta = transaction.metaData ? *transaction.metaData : GuildHistoryMetadata{};
    const std::string& type = transaction.type;
    const auto amount = static_cast<double>(transaction.amount);
    if (type == Content::DONATE) return Content::GetItemCount(meta.amount, ItemNameOf(meta.item_id));
    if (type == Content::SELL_SHARE || type == Content::BUY_SHARE)
        return Counted(DecimalText(amount), "Fraction", amount);
    if (type == Content::USER_DEAL_DAMAGE_BOSS)
        return Counted(MathHelper::ConvertNumberToText(meta.damage), "Damage", meta.damage);
    // For a founding the quantity column holds the guild's name instead of a number.
    if (type == Content::CREATE_GUILD) return meta.name;
    // Trophies are counted in the metadata, the rest in the row. Zero means that the deed has no
    // number, so the column stays empty; share and damage rows have returned before this and show
    // a count even at zero.
    const double count = type == Content::USER_EARN_TROPHIES ? meta.earned_trophies : amount;
    return count == 0 ? "" : DecimalText(count);
}

} // namespace game
