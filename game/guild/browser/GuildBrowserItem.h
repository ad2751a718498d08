#pragma once
#include "engine/screens/RecyclingList.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/guild/hub/IGuildDatasource.h"
#include "game/widgets/cells/GuildBrowserItemTheme.h"
#include "game/widgets/cells/RankComponent.h"
#include "game/widgets/profile/AvatarComponent.h"

namespace game {

/// One guild of the browser's list, or the player's own below it.
class GuildBrowserItem final : public engine::ListCell {
public:
    engine::Ref<engine::SceneObject> loadingObject, highlightObject;
    engine::Ref<RankComponent> rankComponent;
    engine::Ref<AvatarComponent> avatarComponent;
    engine::Ref<engine::Text> textGuildName, textGuildLeader, textGuildLevel, textGuildMember, textGuildTrophies;
    engine::Color normalMemberGuildColor, fullMemberGuildColor;
    engine::Ref<engine::Button> buttonSelect;
    engine::Ref<GuildBrowserItemTheme> itemTheme;
    REFLECT_DERIVED(GuildBrowserItem, ListCell, loadingObject, highlightObject, rankComponent, avatarComponent,
                    textGuildName, textGuildLeader, textGuildLevel, textGuildMember, textGuildTrophies,
                    normalMemberGuildColor, fullMemberGuildColor, buttonSelect, itemTheme)

    engine::Event<> onSelect;

    /// Covers itself until the guild is known. One that can't be read stays covered.
    void ApplyData(engine::Task<GuildViewDataModel> guild);
    void ActiveHighlight(bool isSelected) { highlightObject->SetActive(isSelected); }

    void OnCreated() override;

private:
    engine::Task<> ShowWhenKnown(engine::Task<GuildViewDataModel> guild, engine::CancelToken replaced);
    void ShowGuild(const GuildViewDataModel& guild);

    engine::CancelSource loading;
};

} // namespace game
