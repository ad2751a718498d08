#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ItemList.h"
#include "game/guild/hub/GuildTabPanel.h"
#include "game/sdk/GuildHistoryContent.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/AvatarComponent.h"

namespace game {

enum class HistoryStatus { Success, Waiting, Failed };

/// One thing that the player did in a guild.
struct GuildUserHistoryItemModel {
    TransactionHistoryModel historyModel;
    std::string guildAvatar, guildName;
    int guildLevel = 0;
    engine::DateTime historyDate;
    HistoryStatus historyStatus = HistoryStatus::Success;
};

class GuildUserHistoryViewItem final : public engine::ItemCell<GuildUserHistoryItemModel> {
public:
    engine::Ref<AvatarComponent> avatarComponent;
    engine::Ref<engine::Text> textAction, textGuildName, textQuantity, textStatus, textHistoryTime;
    engine::Ref<engine::Image> imageStatusIcon;
    std::vector<std::string> statusIcons; // sprites, in the order of `HistoryStatus`
    std::vector<engine::Color> statusColors;
    REFLECT(GuildUserHistoryViewItem, avatarComponent, textAction, textGuildName, textQuantity, textStatus,
            textHistoryTime, imageStatusIcon, statusIcons, statusColors)

    void UpdateContent(const GuildUserHistoryItemModel& entry) override;

private:
    void ShowStatus(HistoryStatus status);
};

class GuildUserHistoryScrollView final : public engine::ItemList<GuildUserHistoryItemModel> {
public:
    REFLECT_DERIVED(GuildUserHistoryScrollView, RecyclingList, cellPrefab, cellSize)
};

/// The profile's tab of the player's own trades and deeds in guilds, the latest hundred.
class GuildUserHistoryTab final : public GuildTabPanel {
public:
    engine::Ref<GuildUserHistoryScrollView> historyScrollView;
    engine::Ref<ListState> state;
    REFLECT_DERIVED(GuildUserHistoryTab, GuildTabPanel, historyScrollView, state)

    void Show() override;
    /// The former rows stay until the new ones are there.
    void LoadHistoryData();

    void OnCreated() override;

private:
    engine::Task<> LoadUserHistoryData(engine::CancelToken cancel);

    engine::CancelSource loads; // the last one counts
};

} // namespace game
