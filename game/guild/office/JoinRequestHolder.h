#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ItemList.h"
#include "engine/screens/PullToRefresh.h"
#include "engine/ui/Button.h"
#include "game/backend/models/GuildModels.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/AvatarComponent.h"

namespace game {

struct JoinRequestContext {
    engine::Event<const GuildUserJoinRequestData&> OnApproveRequest, OnRejectRequest;
};

/// Somebody who wants to join the guild.
class JoinRequestMemberItem final : public engine::ItemCell<GuildUserJoinRequestData, JoinRequestContext> {
public:
    engine::Ref<AvatarComponent> avatarComponent;
    engine::Ref<engine::Text> textUsername, textKovexId, textCreateOn;
    std::string kovexIdFormat = "Kovex ID: {0}";
    std::string createOnFormat = "Created on {0}";
    engine::Ref<engine::Button> buttonCopy, buttonReject, buttonApprove;
    REFLECT_DERIVED(JoinRequestMemberItem, ListCell, avatarComponent, textUsername, textKovexId, textCreateOn,
                    kovexIdFormat, createOnFormat, buttonCopy, buttonReject, buttonApprove)

    void Initialize() override;
    void UpdateContent(const GuildUserJoinRequestData& shown) override;

private:
    void OnCopyClicked() const;

    GuildUserJoinRequestData request;
};

class GuildOfficeJoinRequestBrowserScrollView final
    : public engine::ItemList<GuildUserJoinRequestData, JoinRequestContext> {
public:
    REFLECT_DERIVED(GuildOfficeJoinRequestBrowserScrollView, RecyclingList, cellPrefab, cellSize)
};

/// The office's tab of requests to join, which only the guild's master has. A pull at the beginning of the list loads
/// it anew, one at its end loads more.
class JoinRequestHolder final : public engine::Component {
public:
    engine::Ref<GuildOfficeJoinRequestBrowserScrollView> joinRequestScrollView;
    engine::Ref<engine::PullToRefresh> pullToRefreshBehaviour;
    engine::Ref<engine::SceneObject> joinRequestNotification; // shown while somebody waits for an answer
    engine::Ref<ListState> noJoinRequestNotification;
    REFLECT(JoinRequestHolder, joinRequestScrollView, pullToRefreshBehaviour, joinRequestNotification,
            noJoinRequestNotification)

    static constexpr int pageSize = 100;

    /// Shows what is known, and loads it anew.
    void Show();
    void Hide() { GetObject().SetActive(false); }
    engine::Task<> ReloadRequestData();
    /// Shows the requests that have come or gone since, if there are any.
    engine::Task<> CatchUp();
    /// After an answer. The requests behind it move up on the server's pages.
    engine::Task<> Remove(int userId);

    void OnCreated() override;

private:
    void OnPullRefresh(float sign);
    engine::Task<> LoadMoreRequests();
    void ShowRequests();
    void OnAnswer(const GuildUserJoinRequestData& request, bool isApproved);

    std::string guildId; // whose requests these are
    std::vector<GuildUserJoinRequestData> joinRequests;
    int total = 0;                // at the server
    engine::CancelSource loading; // a reload or an answer makes void what was asked before
    engine::Task<bool> pull;      // further ones are ignored meanwhile
};

} // namespace game
