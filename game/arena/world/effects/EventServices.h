#pragma once
#include "engine/network/NetworkComponent.h"
#include "game/arena/core/PresentationEvents.h"

namespace arena {

class ScriptableBaseVfxData;

/// Shows what is posted as `ShowGameVfx`. The server spawns a networked row itself, and has each client make a copy of
/// any other. A client shows the rows that are not networked, to its own player alone.
class CoreGameplayEventVfxService : public engine::NetworkComponent {
public:
    REFLECT(CoreGameplayEventVfxService)

    void OnCreated() override;

private:
    void OnShowGameVfx(const ShowVfxData& data);
    void ReceiveVfx(std::optional<ShowVfxData> data, std::int64_t serverTime);
    static void DoShowVfx(const ShowVfxData& data, const ScriptableBaseVfxData& row);

    engine::ToObservers<&CoreGameplayEventVfxService::ReceiveVfx> ClientRpcShowVfxData{this};
};

/// Has every client play what the server posts as `PlayGameSfx`.
class CoreGameplayEventSfxService : public engine::NetworkComponent {
public:
    REFLECT(CoreGameplayEventSfxService)

    void OnCreated() override;

private:
    void OnPlayGameSfx(const PlaySfxData& data);
    void DoPlaySfx(std::optional<PlaySfxData> data);

    engine::ToObservers<&CoreGameplayEventSfxService::DoPlaySfx> ClientRpcPlayGameSfx{this};
};

} // namespace arena
