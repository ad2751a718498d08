#pragma once
#include "game/backend/clients/Api.h"
#include "game/core/ModelApiEvent.h"

#include <cstdint>
#include <optional>
#include <string>

namespace game {

/// When the airdrop event runs, and whether the player takes part.
struct ModelApiAirdropConfig : ModelApiEvent {
    std::int32_t id = 0;
    std::string event_type;
    std::string event_id;
    std::string description;
    bool is_join = false;
    REFLECT_DERIVED(ModelApiAirdropConfig, ModelApiEvent, id, event_type, event_id, description, is_join)

    /// Whether the lobby has a place for it now.
    bool IsShown() const {
        const std::int64_t now = ServiceTime::CurrentUnixTime();
        return show_time_start <= now && now <= show_time_end;
    }
};

/// What the screens of the event share.
struct ModelApiAirdrop {
    std::optional<ModelApiAirdropConfig> Config; // as the lobby last fetched it
};

/// The client of the airdrop event.
class ApiAirdrop : public Api<ModelApiAirdrop> {
public:
    engine::Task<ModelApiAirdropConfig> GetConfig() const {
        return Get<ModelApiAirdropConfig>("v1/airdrop-event/config", "data");
    }
};

} // namespace game
