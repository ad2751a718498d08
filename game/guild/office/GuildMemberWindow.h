#pragma once
#include "game/guild/office/GuildMemberItem.h"
#include "game/guild/office/GuildMemberWindowProperties.h"
#include "game/widgets/kit/ListState.h"

namespace game {

/// The members of any guild. Nobody can be kicked from here.
class GuildMemberWindow final : public engine::WindowController<GuildMemberWindowProperties> {
public:
    engine::Ref<GuildMemberBrowserScrollView> guildMemberBrowserScrollView;
    engine::Ref<ListState> state;
    engine::Ref<engine::Button> buttonClose;
    REFLECT_DERIVED(GuildMemberWindow, WindowScreen, guildMemberBrowserScrollView, state, buttonClose)

    void AddListeners() override { buttonClose->onClick.Add(this, &GuildMemberWindow::UI_Close); }
    void OnPropertiesSet() override;
};

} // namespace game
