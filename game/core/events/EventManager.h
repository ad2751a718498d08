/*
 * Delivers events through one table, keyed by enumeration and value, whose entries hold both the
 * listeners and the last payload. Emitting stores the payload and then calls the listeners;
 * `GetData` reads the same entry later, even if nobody listened. A stored payload shares ownership
 * of its record, which therefore lasts at least until the next emission of that event.
 */
#pragma once
#include "engine/core/App.h"
#include "engine/core/TypeName.h"
#include "game/core/events/EventPayload.h"

#include <map>
#include <memory>
#include <string>
#include <utility>

namespace game {

/// A bus for the values of any enumeration that keeps the last data of each event, so that a window opened later can
/// read what it was opened for.
///
///     EventManager::EmitEvent(LoadingAction::Show, LoadingWindowData{.isArenaLoading = true});
///     auto data = EventManager::GetData<LoadingWindowData>(LoadingAction::Show);
class EventManager {
public:
    template <class E, class O, class Method>
    static void StartListening(E eventName, O* object, Method method) {
        EntryOf(eventName).listeners.Add(object, method);
    }
    template <class E, class O, class Method>
    static void StopListening(E eventName, O* object, Method method) {
        EntryOf(eventName).listeners.RemoveLast(object, method);
    }

    template <class E>
    static void EmitEvent(E eventName) {
        // This also empties what was kept, so `GetData` then gives a fresh T.
        Emit(eventName, EventPayload());
    }
    template <class E, class T>
    static void EmitEvent(E eventName, std::shared_ptr<T> record) {
        Emit(eventName, EventPayload(record));
    }
    template <class E, class T>
    static void EmitEvent(E eventName, T value) {
        static_assert(!isPayloadHandle<T>, "the object may be gone when the data is read");
        // Const, so a listener cannot take it by a changeable reference; a record emitted as
        // `std::shared_ptr` to a non-const type can be changed.
        Emit(eventName, EventPayload(std::make_shared<const T>(std::move(value))));
    }

    template <class E, class... T>
    static void EmitEventWithSignal(E eventName, T... data) {
        EmitEvent(eventName, std::move(data)...);
    }

    /// A fresh T when nothing was emitted.
    template <class T, class E>
    static T GetData(E eventName) {
        const EventPayload& data = EntryOf(eventName).data;
        return data.IsEmpty() ? T() : T(data.As<T>());
    }

    /// "LoadingActionShow" for `LoadingAction::Show`.
    template <class E>
    static std::string GetName(E eventName) {
        return engine::TypeName<E>().append(engine::EnumName(eventName));
    }

private:
    struct Entry {
        EventPayload data;
        EventListeners listeners;
    };
    template <class E>
    static Entry& EntryOf(E eventName) {
        // Makes a missing entry, also for a mere read or removal. The type in the key keeps equal
        // numbers of two enumerations apart.
        return (*entries)[{&engine::TypeOf<E>(), static_cast<std::int64_t>(eventName)}];
    }
    template <class E>
    static void Emit(E eventName, EventPayload data) {
        data.SetEvent(eventName);
        Entry& entry = EntryOf(eventName);
        // Stored before the listeners run, so that one calling `GetData` finds the new data.
        entry.data = data;
        // Posts the local copy, which keeps the record alive if a listener emits the same event
        // again and replaces `entry.data`.
        entry.listeners.Post(data);
    }

    using Entries = std::map<std::pair<const engine::Type*, std::int64_t>, Entry>;
    inline static const engine::PerApp<Entries> entries;
};

} // namespace game
