#pragma once
#include "engine/core/Event.h"
#include "game/core/Singleton.h"

#include <map>
#include <string>

namespace game {

/// The query of a link that opens the game.
using DeepLinkParameters = std::map<std::string, std::string>;

/// Tells of every link that opens the game, first of the one that started it. Lives as long as the game.
class DeepLinkInstance final : public helper::PersistentSingleton<DeepLinkInstance> {
public:
    static inline const engine::PerApp<engine::Event<const DeepLinkParameters&>> OnAttributionDeepLinkCallback;

    void OnCreated() override;

private:
    void OnDeepLinkActivated(const std::string& link);
};

} // namespace game
