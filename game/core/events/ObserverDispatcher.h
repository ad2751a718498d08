#pragma once
#include "engine/core/App.h"
#include "game/core/events/EventDispatcher.h"

#include <cstdint>

namespace game {

/// A bus of its own for each enumeration.
///
///     ObserverDispatcher<LobbyEventID>->PostEvent(LobbyEventID::GOTO_GAME_MODE);
template <class T>
inline const engine::PerApp<EventDispatcherT<T>> ObserverDispatcher;

/// What the screens of the lobby tell each other.
enum class LobbyEventID : std::int32_t { GOTO_GAME_MODE };
REFLECT_ENUM(LobbyEventID, GOTO_GAME_MODE)

} // namespace game
