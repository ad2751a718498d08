#pragma once
#include "engine/core/Task.h"
#include "game/backend/core/Refresher.h"
#include "game/guild/activities/GuildQuestWindowProperties.h"
#include "game/meta/menu/quests/QuestRecordItem.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/widgets/kit/ListState.h"

namespace game {

struct MenuRequest;

/// Today's quests of the player's guild, in the server's order. Each button leads to where the quest is done, or claims
/// its reward.
class GuildQuestWindow final : public BaseMainMenuWindow<GuildQuestWindowProperties> {
public:
    engine::Ref<QuestScrollView> questScrollView;
    engine::Ref<ListState> state;
    REFLECT_DERIVED(GuildQuestWindow, WindowScreen, questScrollView, state)

    /// Without a record it shows today's quests of the player's guild.
    static engine::Task<> Open(MenuRequest request);

    void OnQuestItemAction(int index);

    void AddListeners() override;
    void OnSetProperties(GuildQuestWindowProperties& props) override;

private:
    engine::Task<> FetchQuests();
    engine::Task<> DoQuest(QuestRecordData quest);
    void MarkAsClaimed(const std::string& questId);

    engine::Task<> acting; // on the button that was tapped last
    Refresher refresher{*this, [this] { return FetchQuests(); }, Refresher::OnFailure::Log};
};

} // namespace game
