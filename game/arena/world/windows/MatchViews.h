#pragma once
#include "game/arena/world/windows/ActionPhaseHud.h"
#include "game/arena/world/windows/IntroPanels.h"
#include "game/arena/world/windows/MatchResultPanel.h"
#include "game/ui/views/UIWindow.h"

// The three windows of a match as views, which the shipped scene holds. Each comes on its `WindowSignal` and reads
// what the match controller has left with the `EventManager`.

namespace arena {

/// Copies a template below itself on clients. A match server loads the same scene, and shows no screens.
class ClientOnlyTemplate final : public engine::Component {
public:
    std::string path;
    REFLECT(ClientOnlyTemplate, path)

    void OnCreated() override;
};

/// The players, then what the bets pay if there are any, and for the last second the call to begin.
class ArenaStartGameWindow final : public game::UIWindow {
public:
    engine::Ref<StartGameUserInfos> userInfosPanel;
    engine::Ref<StartGameBettingRewardInfo> bettingRewardPanel;
    engine::Ref<engine::SceneObject> beginGamePanel;
    REFLECT_DERIVED(ArenaStartGameWindow, UIWindow, userInfosPanel, bettingRewardPanel, beginGamePanel)

    void OnShown() override;
    void OnHidden() override;

private:
    engine::Task<> PlayStages(engine::CancelToken hidden);
    /// Hides the other two, or all for none.
    void ShowStage(const engine::SceneObject* stage);

    engine::CancelSource showing;
};

class ArenaActionPhaseWindow final : public game::UIWindow {
public:
    engine::Ref<ActionPhaseHud> hud;
    REFLECT_DERIVED(ArenaActionPhaseWindow, UIWindow, hud)

    void OnShown() override;
    void OnHidden() override;

private:
    void Apply(const ArenaActionPhaseWindowData& data);
};

class ArenaEndGameWindow final : public game::UIWindow {
public:
    engine::Ref<MatchResultPanel> result;
    REFLECT_DERIVED(ArenaEndGameWindow, UIWindow, result)

    void OnShown() override;
};

} // namespace arena
