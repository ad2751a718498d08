#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/widgets/ItemTimeLeft.h"

namespace game {

struct GuildSeasonDataModel;

/// The lobby's way to the guilds' season: locked before it, and to its results afterwards.
class ButtonGuildSeason final : public engine::Component {
public:
    engine::Ref<engine::Button> btnClick;
    engine::Ref<engine::Text> txtGuildSeason;
    engine::Ref<engine::SceneObject> objHolderNormal; // what the two below stand in
    engine::Ref<engine::Text> txtStatus;
    engine::Ref<ItemTimeLeft> timer;
    engine::Ref<engine::SceneObject> objHolderEndSeason; // in its place once the season is over
    engine::Ref<engine::SceneObject> objLock;
    REFLECT(ButtonGuildSeason, btnClick, txtGuildSeason, objHolderNormal, txtStatus, timer, objHolderEndSeason, objLock)

    void CheckSeason(const GuildSeasonDataModel& season);

    void OnCreated() override { btnClick->onClick.Add(this, &ButtonGuildSeason::OpenSeason); }

private:
    void OpenSeason();
    bool _isEndSeason = false;
};

} // namespace game
