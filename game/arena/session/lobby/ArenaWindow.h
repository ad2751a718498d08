#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/arena/session/lobby/ArenaSkillSheet.h"
#include "game/backend/models/ArenaModels.h"
#include "game/ui/views/UIWindow.h"
#include "game/ui/widgets/Countdown.h"

namespace arena {

/// The arena's door in the main menu: shows what a match costs and what the chosen hero can do there, starts the
/// search, and leads back into a running match.
class ArenaWindow final : public game::UIWindow {
public:
    engine::Ref<engine::Button> buttonFight;
    engine::Ref<engine::Button> btnBack;
    engine::Ref<engine::Toggle> toggleCompetitor; // may be left out
    engine::Ref<engine::Text> textFightEnergy;
    engine::Color normalTextColor;
    engine::Color redTextColor;          // when a match takes all the energy, or more
    engine::Ref<engine::Text> textPlays; // how many matches are left today, or when there are new ones
    engine::Ref<ArenaSkillSheet> skills;
    REFLECT_DERIVED(ArenaWindow, UIWindow, buttonFight, btnBack, toggleCompetitor, textFightEnergy, normalTextColor,
                    redTextColor, textPlays, skills)

    void OnCreated() override;
    void OnShown() override;
    void OnHidden() override;
    void OnFrame() override;

    /// Enters the room of the ticket as it was last fetched.
    static engine::Task<> ReconnectToMatch();

private:
    engine::Task<> CheckIsInMatch();
    engine::Task<> ApplyArenaConfig();
    void ShowPlaysLeft();
    void OnFightClicked();
    bool HasConfig() const { return data && data->config; }

    std::optional<game::ArenaConfigData> data; // none before it arrives
    game::Countdown untilNewPlays{*this};
};

} // namespace arena
