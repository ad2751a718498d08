#pragma once
#include "engine/ui/Button.h"
#include "game/arena/session/input/InputFilters.h"
#include "game/arena/world/hud/HudWidgets.h"
#include "game/arena/world/hud/KillLog.h"
#include "game/arena/world/widgets/MatchWidgets.h"

namespace arena {

class ArenaHero;
class IArenaAttackableEntity;
struct ArenaActionPhaseWindowData;

/// What lies over a running match: who is left, the kill feed, the touch controls, and a spectator's banner and way
/// to the result. Its window says when it listens to the match.
class ActionPhaseHud final : public engine::Component {
public:
    engine::Ref<engine::Text> textZumboAlive;
    std::string zumboAliveFormat = "Zumbo alive: {0}";
    engine::Ref<TakeDamageScreenVfx> takeDamageScreenVfx;
    engine::Ref<KillLogPanel> killLogPanel;
    engine::Ref<LocalUIVirtualInputFilter> virtualInputFilter;
    engine::Ref<InspectorModePanel> inspectorModePanel;
    engine::Ref<SpectatorCountComponent> spectatorCountComponent;
    engine::Ref<engine::Button> buttonResult;
    bool logsCount = false;
    REFLECT(ActionPhaseHud, textZumboAlive, zumboAliveFormat, takeDamageScreenVfx, killLogPanel, virtualInputFilter,
            inspectorModePanel, spectatorCountComponent, buttonResult, logsCount)

    /// Shows the count, and takes control of the hero if the data names one.
    void Apply(const ArenaActionPhaseWindowData& data);
    /// Shows the controls, and hides what belongs to watching and being watched.
    void ShowAsPlayer();

    void StartListening();
    void StopListening();

private:
    void ShowCount(int zumboAlive);
    void OnHeroTakeDamage(IArenaAttackableEntity& hero, float damage) { takeDamageScreenVfx->Trigger(); }
    void OnKill(const ShowKillLogData& kill) { killLogPanel->ShowKillLog(kill); }
    void OnHideController() { virtualInputFilter->Active(false); }
    void OnShowInspectorMode(const std::string& watchedName);
    void OnSpectatorCount(int count);
    void OnResultClicked();

    engine::Ref<ArenaHero> controllingHero;
    bool isInSpectatorMode = false; // nothing ends it
};

} // namespace arena
