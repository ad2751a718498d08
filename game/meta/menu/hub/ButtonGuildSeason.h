#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/backend/core/Refresher.h"
#include "game/ui/widgets/ItemTimeLeft.h"

namespace game {

struct GuildSeasonDataModel;

/// The lobby's way to the guilds' season: locked before it, and to its results afterwards.
class ButtonGuildSeason final : public engine::Component {
public:
    engine::Ref<engine::Button> btnClick;
    engine::Ref<engine::Text> txtGuildSeason;
    engine::Ref<engine::SceneObject> objHolderNormal;    // holds the timer's text
    engine::Ref<ItemTimeLeft> timer;                     // "Open in" or "End in", and the time
    engine::Ref<engine::SceneObject> objHolderEndSeason; // in its place once the season is over
    engine::Ref<engine::SceneObject> objLock;
    REFLECT(ButtonGuildSeason, btnClick, txtGuildSeason, objHolderNormal, timer, objHolderEndSeason, objLock)

    void CheckSeason(const GuildSeasonDataModel& season);
    /// Locked, and without a time.
    void ClearSeason();

    void OnCreated() override { btnClick->onClick.Add(this, &ButtonGuildSeason::OpenSeason); }

private:
    static engine::Task<> FetchSeasons();
    void ShowState(bool isOn, bool isEnded);
    void OpenSeason();

    bool _isEndSeason = false;
    Refresher refresher{*this, FetchSeasons, Refresher::OnFailure::Log};
};

} // namespace game
