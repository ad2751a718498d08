#pragma once
#include "engine/screens/ItemList.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/guild/hub/IGuildDatasource.h"
#include "game/widgets/profile/AvatarComponent.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace game {

/// What the rows of a member list share.
struct GuildMemberContext {
    bool isGuildMaster = false; // the player leads this guild, and sees who may be kicked
    std::function<void(const GuildMemberViewData&)> onKickUser, onPromoteMaster;
};

/// One member of a guild. Its button opens the member's card.
class GuildMemberItem final : public engine::ItemCell<GuildMemberViewData, GuildMemberContext> {
public:
    engine::Ref<AvatarComponent> imageMemberAvatar;
    engine::Ref<engine::Text> textMemberName, textMemberStatus, textMemberRole, textMemberTrophies;
    engine::Ref<engine::SceneObject> crown;
    engine::Color bannedTextColor, normalTextColor, guildMasterColor, onlineColor;
    engine::Ref<engine::SceneObject> optionAnchorHolder; // where the card opens
    bool isShowInfoRightSide = true;                     // the card's arrow points to the right
    engine::Ref<engine::Button> objBtnOption;            // not on the player's own row
    REFLECT_DERIVED(GuildMemberItem, ListCell, imageMemberAvatar, textMemberName, textMemberStatus, textMemberRole,
                    textMemberTrophies, crown, bannedTextColor, normalTextColor, guildMasterColor, onlineColor,
                    optionAnchorHolder, isShowInfoRightSide, objBtnOption)

    void Initialize() override;
    void UpdateContent(const GuildMemberViewData& shown) override;

private:
    engine::Task<> LoadKickInfo();
    void OnClickShowUserProfile();

    GuildMemberViewData member;
    std::shared_ptr<GuildMemberInfo> memberInfo; // known only to the master
};

class GuildMemberBrowserScrollView final : public engine::ItemList<GuildMemberViewData, GuildMemberContext> {
public:
    REFLECT_DERIVED(GuildMemberBrowserScrollView, RecyclingList, cellPrefab, cellSize)

    /// The master first, then who is online.
    void RefreshView(std::vector<GuildMemberViewData> members);
};

} // namespace game
