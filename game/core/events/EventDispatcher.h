#pragma once
#include "game/core/events/EventPayload.h"

#include <string>
#include <unordered_map>

namespace game {

/// A bus of events named by an enumeration. A post calls, at once and in the order of registration, those who were
/// registered when it began and still are. Dereferencing an empty `Ref` ends only that listener; any other
/// exception ends the post and reaches the poster.
///
///     bus.RegisterListener(EventID::OpenWindow, this, &MainMenu::OnOpenWindow);
///     bus.PostEvent(EventID::OpenWindow, OpenWindowEventData{UINameType::ShopWindow});
///
///     void MainMenu::OnOpenWindow(const OpenWindowEventData& data);
///
/// Units and other engine objects are posted by pointer or `Ref`, records that listeners may change by
/// `std::shared_ptr`, everything else as a copied value. A listener takes no parameter, or what was posted, as a
/// reference (`const` for values), pointer, `Ref` or `std::shared_ptr`, also of an interface that it implements;
/// anything else is a `WrongPayload`. A handler that returns a task is started. Listeners that are gone are not called.
template <class T>
class EventDispatcherT {
public:
    /// The same pair may be registered several times, and is then called as often.
    template <class O, class Method>
    void RegisterListener(T id, O* object, Method method) {
        events[id].Add(object, method);
    }
    /// Takes out the last equal registration, if there is one.
    template <class O, class Method>
    void RemoveListener(T id, O* object, Method method) {
        auto found = events.find(id);
        if (found != events.end()) found->second.RemoveLast(object, method);
    }

    void PostEvent(T id) { Post(id, EventPayload()); }
    void PostEvent(T id, const char* text) { PostEvent(id, std::string(text)); }
    template <class P>
    void PostEvent(T id, P payload) {
        Post(id, EventPayload(payload));
    }

private:
    void Post(T id, EventPayload payload) {
        auto found = events.find(id);
        if (found == events.end()) return;
        payload.SetEvent(id);
        found->second.Post(payload);
    }

    std::unordered_map<T, EventListeners> events;
};

} // namespace game
