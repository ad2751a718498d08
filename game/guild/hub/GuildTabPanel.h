#pragma once
#include "engine/core/SceneObject.h"
#include "game/guild/hub/IGuildDatasource.h"

namespace game {

/// One tab of the guild window. Every `Show` brings it up to date.
class GuildTabPanel : public engine::Component {
public:
    REFLECT(GuildTabPanel)

    /// The window, before anything is shown. It lives as long as its panels.
    virtual void SetDatasource(IGuildDatasource& source) { datasource = &source; }
    virtual void Show() { GetObject().SetActive(true); }
    virtual void Hide() { GetObject().SetActive(false); }

protected:
    IGuildDatasource& Datasource() const { return *datasource; }

private:
    IGuildDatasource* datasource = nullptr;
};

} // namespace game
