/*
 * Turns posted presentation events into effect and sound handlers. A visual event is either
 * handled where it was posted or sent by the server to the clients, depending on the row's
 * useNetwork. Sounds go from the server to the clients, which create the handlers. Events carry
 * ids, and the receiver looks the row up in its own content; an empty or unknown id ends the work
 * silently.
 */
#include "game/arena/world/effects/EventServices.h"

#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/entities/content/PresentationRecords.h"
#include "game/arena/world/effects/DefaultSfxHandler.h"
#include "game/arena/world/effects/IArenaVfxHandler.h"
#include "game/core/time/ExtensionTime.h"

namespace arena {

void CoreGameplayEventVfxService::OnCreated() {
    Listen(CoreGameplayEventID::ShowGameVfx, this, &CoreGameplayEventVfxService::OnShowGameVfx);
}

void CoreGameplayEventVfxService::OnShowGameVfx(const ShowVfxData& data) {
    if (data.vfxId.empty()) return;
    const auto* row = AContentProvider::Instance()->GetVfxData(data.vfxId);
    if (!row) return;

    if (row->useNetwork) {
        // A client that posts a networked row gets nothing, as the spawn belongs to the server.
        if (IsServer()) DoShowVfx(data, *row);
    } else if (IsServer()) {
        ClientRpcShowVfxData(data, game::ExtensionTime::GetUtcNowTimestamp());
    } else {
        DoShowVfx(data, *row);
    }
}

void CoreGameplayEventVfxService::ReceiveVfx(std::optional<ShowVfxData> data, std::int64_t) {
    // On a client this takes the last branch of OnShowGameVfx, just as if the event had been
    // posted there. The time is not used.
    if (data) OnShowGameVfx(*data);
}

void CoreGameplayEventVfxService::DoShowVfx(const ShowVfxData& data, const ScriptableBaseVfxData& row) {
    IArenaVfxHandler* handler = ServiceLocator::GetService<ArenaVfxCreator>()->CreateVfxHandle(
        row.controllerPath, row.useNetwork, data.position, data.rotation);
    if (!handler) return;
    // The row must be set before Show, which reads the bone name from it. The callback runs in
    // between, so the poster holds the handler before it is shown and may already hide it.
    handler->InitializeVfx(row);
    if (data.createdVfxHandler) data.createdVfxHandler(*handler);
    handler->Show(data.attachTarget.Get());
}

void CoreGameplayEventSfxService::OnCreated() {
    Listen(CoreGameplayEventID::PlayGameSfx, this, &CoreGameplayEventSfxService::OnPlayGameSfx);
}

void CoreGameplayEventSfxService::OnPlayGameSfx(const PlaySfxData& data) {
    // A post on a client is dropped here.
    if (IsServer() && !data.sfxId.empty()) ClientRpcPlayGameSfx(data);
}

void CoreGameplayEventSfxService::DoPlaySfx(std::optional<PlaySfxData> data) {
    if (!data || data->sfxId.empty()) return;
    const auto* row = AContentProvider::Instance()->GetSfxData(data->sfxId);
    if (!row) return;
    DefaultSfxHandler* handler =
        ServiceLocator::GetService<ArenaSfxCreator>()->CreateSfxHandler(row->controller, data->position);
    if (!handler) return;
    // Runs before Play, which is what sets the handler's row and lifetime.
    if (data->createdSfxHandler) data->createdSfxHandler(*handler);
    handler->Play(*row, data->attachTarget.Get());
}

} // namespace arena
