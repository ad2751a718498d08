#pragma once
#include "engine/screens/ItemList.h"
#include "engine/screens/PullToRefresh.h"
#include "engine/ui/Button.h"
#include "game/guild/hub/IGuildDatasource.h"
#include "game/ui/widgets/ItemRanking.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/AvatarComponent.h"

namespace game {

/// What the player holds of a guild: a seat, or fractions.
struct GuildSharesDataModel {
    std::string guildId; // the platform's
    std::string guildAddress;
    std::string guildName;
    std::string guildAvatar;
    int guildLevel = 0;
    int guildRank = 0;
    std::string guildLeader;
    double sharesQuantity = 1;
    double sharesPrice = 0; // ETH; of fractions what as many would cost now
    std::int64_t kovexPoint = 20;
};

struct GuildSharesContext {
    engine::Event<const GuildSharesDataModel&> onBuyClicked, onSellClicked;
};

/// A row of the holdings. It also shows the player's own seat, where its buttons mean something else.
class GuildShareItem final : public engine::ItemCell<GuildSharesDataModel, GuildSharesContext> {
public:
    engine::Ref<ItemRanking> ranking;
    engine::Ref<AvatarComponent> avatarComponent;
    engine::Ref<engine::Text> textGuildName, textGuildLeader, textGuildShareQuantity, textGuildSharePrices,
        textKovexPoint;
    std::string kovexPointFormat = "(+{0} Kovex Points)";
    engine::Ref<engine::Button> buttonSell, buttonBuy;
    REFLECT_DERIVED(GuildShareItem, ListCell, ranking, avatarComponent, textGuildName, textGuildLeader,
                    textGuildShareQuantity, textGuildSharePrices, textKovexPoint, kovexPointFormat, buttonSell,
                    buttonBuy)

    void Initialize() override;
    void UpdateContent(const GuildSharesDataModel& share) override;

private:
    GuildSharesDataModel shown;
};

class GuildShareBrowserScrollView final : public engine::ItemList<GuildSharesDataModel, GuildSharesContext> {
public:
    REFLECT_DERIVED(GuildShareBrowserScrollView, RecyclingList, cellPrefab, cellSize)
};

/// The profile's tab of the player's seat and fractions, where both are traded. After a trade the guild window brings
/// it up to date.
class GuildProfileMySharesTab final : public engine::Component {
public:
    std::vector<engine::Ref<engine::SceneObject>> myGuildInfoObjects; // shown with a seat, also one on sale
    engine::Ref<GuildShareItem> myGuildItem, mySellingSlotItem;
    engine::Ref<GuildShareBrowserScrollView> shareBrowserScrollView;
    engine::Ref<engine::PullToRefresh> pullToRefreshBehaviour;
    engine::Ref<ListState> state;
    engine::Ref<engine::SceneObject> walletWaits; // while the wallet has a trade to sign
    engine::Ref<engine::Button> buttonCancelWallet;
    REFLECT(GuildProfileMySharesTab, myGuildInfoObjects, myGuildItem, mySellingSlotItem, shareBrowserScrollView,
            pullToRefreshBehaviour, state, walletWaits, buttonCancelWallet)

    void OnCreated() override;
    void OnEnabled() override { ShowTrade(); }
    /// Brings both parts up to date.
    void Show();
    void Hide() { GetObject().SetActive(false); }

private:
    engine::Task<> ShowMyActionData(engine::CancelToken latest);
    void ShowSeat(const GuildShareItem* shown); // one of the two rows, or none
    void LoadMyGuildShareRecord();
    engine::Task<> LoadShares(engine::CancelToken latest);
    void ShowTrade();

    void OnSellSeat();
    void OnBurnSeat();
    void OnEditPrice();
    void OnCancelSale();

    SellSeatData sellingSlotData; // shown in `mySellingSlotItem`
    engine::CancelSource loadingSeat, loadingShares;
};

} // namespace game
