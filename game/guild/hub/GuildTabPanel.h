#pragma once
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "game/guild/hub/IGuildDatasource.h"

namespace game {

/// One tab of the guild window.
class GuildTabPanel : public engine::Component {
public:
    REFLECT(GuildTabPanel)

    /// The window, before anything is shown. It lives as long as its panels.
    virtual void SetDatasource(IGuildDatasource& source) { datasource = &source; }
    /// Opens it up to date, as if for the first time.
    virtual void Show() { GetObject().SetActive(true); }
    /// Others have changed something: reads it anew, but leaves the player at the same place.
    virtual void Reload() { Show(); }
    virtual void Hide() { GetObject().SetActive(false); }
    /// Asks what others have done meanwhile, and shows it if it is news. Called now and then while it is in sight.
    virtual engine::Task<> CatchUp() { co_return; }

protected:
    IGuildDatasource& Datasource() const { return *datasource; }

private:
    IGuildDatasource* datasource = nullptr;
};

} // namespace game
