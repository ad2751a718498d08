#pragma once
#include "game/core/events/ObserverDispatcher.h"
#include "game/ui/views/BaseFetchPanel.h"

namespace game {

/// Base of the tabs of `EventOverviewPopup`.
class EventOverviewBasePanel : public BaseFetchPanel {
public:
    REFLECT_DERIVED(EventOverviewBasePanel, BaseFetchPanel)
};

/// How the lobby's screens reach each other. `GOTO_GAME_MODE` closes the event overview.
class SpecialExtensionObserver {
public:
    template <class Id, class Listener, class Callback>
    static void RegisterEvent(Listener* listener, Id id, Callback callback) {
        ObserverDispatcher<Id>->RegisterListener(id, listener, callback);
    }
    template <class Id, class Listener, class Callback>
    static void RemoveListener(Listener* listener, Id id, Callback callback) {
        ObserverDispatcher<Id>->RemoveListener(id, listener, callback);
    }
    template <class... Parameter>
    static void PostLobbyEvent(LobbyEventID id, Parameter... parameter) {
        ObserverDispatcher<LobbyEventID>->PostEvent(id, std::move(parameter)...);
    }
};

} // namespace game
