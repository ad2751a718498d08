#pragma once
#include "game/guild/browser/GuildDetailBasicInfo.h"
#include "game/ui/widgets/Countdown.h"
#include "game/widgets/kit/ListState.h"

namespace game {

/// A guild of the browser with what changes too often to be kept with its row.
struct GuildBrowserDetailData {
    GuildViewDataModel guild;
    std::shared_ptr<GameServerGuildInfo> gameServerGuildInfo;
    std::optional<UserJoinGuildStatus> joinRequest; // the player's; none for who never asked
    FractionsPriceData sharePrice;                  // of one fraction
    double totalFractionSold = 0;
    SdkGuildHelper::GuildRole guildRole = SdkGuildHelper::GuildRole::Guest; // for whom it is shown

    double SeatPrice() const { return guild.sellSlotData ? guild.sellSlotData->price : guild.defaultSlotPrice; }
};

/// The chosen guild: what it is and pays, and the player's way into it. First the master has to accept a request, then
/// the player may buy a seat. Fractions are for everybody.
class GuildBrowserDetail final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> content;
    engine::Ref<ListState> state;
    engine::Ref<GuildDetailBasicInfo> detailBasicInfo;
    engine::Ref<engine::Text> textGuildMasterEarning, textSeatOwnerEarning, textFractionOwnerEarning, textSoldFractions;
    engine::Ref<engine::Button> buttonViewGuildMember, buttonBuySlot, buttonRequestJoin, buttonBuyGuildShare;
    engine::Ref<engine::Text> textBuySlotPrice, textRequestJoinSlotPrice, textBuySharePrice;
    // In place of the button for a request or a seat
    engine::Ref<engine::SceneObject> waitForApproveCover, requestRejectCover, guildFullCover;
    engine::Ref<engine::Text> textRejectEndDate, textCover;
    REFLECT(GuildBrowserDetail, content, state, detailBasicInfo, textGuildMasterEarning, textSeatOwnerEarning,
            textFractionOwnerEarning, textSoldFractions, buttonViewGuildMember, buttonBuySlot, buttonRequestJoin,
            buttonBuyGuildShare, textBuySlotPrice, textRequestJoinSlotPrice, textBuySharePrice, waitForApproveCover,
            requestRejectCover, guildFullCover, textRejectEndDate, textCover)

    /// What it shows has changed, or may have: the guild is to be read again.
    engine::Event<> onRefreshView;

    void SetDatasource(IGuildDatasource& source) { datasource = &source; }
    /// Shows the guild once it is read, in place of the one before.
    void SetData(engine::Task<GuildBrowserDetailData> guild);
    void Hide();
    /// Reads the guild again if the player's request to join was answered.
    engine::Task<> CatchUp();

    void OnCreated() override;

private:
    engine::Task<> ShowWhenRead(engine::Task<GuildBrowserDetailData> guild, engine::CancelToken replaced);
    void ShowGuild();
    void ShowWayIn();
    void ShowJoinRequest();
    void ShowRejection(std::int64_t seconds);

    engine::Task<> ViewMembers();
    engine::Task<> OfferSeat();
    void OfferFractions();

    IGuildDatasource* datasource = nullptr;
    GuildBrowserDetailData data;
    engine::CancelSource loading;
    Countdown rejection{*this};
};

} // namespace game
