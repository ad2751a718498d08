#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Text.h"
#include "game/backend/models/ArenaModels.h"
#include "game/ui/widgets/Countdown.h"

#include <optional>

namespace game {

/// Keeps the `Button` on its object disabled unless the player may enter the arena now.
class ArenaButton final : public engine::Component {
public:
    engine::Ref<engine::Text> textNewPlays; // the time until there are some, once today's are used up
    REFLECT(ArenaButton, textNewPlays)

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    /// Follows the answer to a fetch.
    engine::Task<> Follow(engine::Task<ArenaConfigData> fetch, engine::CancelToken replaced);

    void Use(std::optional<ArenaConfigData> config);

    std::optional<ArenaConfigData> data; // none until it is fetched, and for players who are kept out
    engine::CancelSource fetching;
    Countdown untilNewPlays{*this};
};

} // namespace game
