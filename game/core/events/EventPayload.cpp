/*
 * Finds the base class that a listener wants within a posted object, words the error when there is
 * none, and calls the listeners of an event.
 */
#include "game/core/events/EventPayload.h"

#include "engine/core/TypeName.h"

#include <fmt/format.h>
#include <map>
#include <typeindex>

namespace game {

void* EventPayload::FindBase(const std::type_info& wanted, Catch catchAs) const {
    // Throwing is slow, so each conversion is tried once and remembered as an offset.
    static thread_local std::map<std::pair<std::type_index, std::type_index>, std::ptrdiff_t> offsets;
    auto known = offsets.find({*type, wanted});
    if (known == offsets.end()) {
        void* base = catchAs(throwPointer, asPosted);
        if (!base) FailAs(wanted);
        // Counted from the start of the whole object, so it fits others of the same dynamic type:
        // a base 16 bytes in is found at `object` + 16. A failed conversion is not remembered,
        // because `FailAs` throws first.
        known = offsets.try_emplace({*type, wanted}, static_cast<char*>(base) - static_cast<char*>(object)).first;
    }
    return static_cast<char*>(object) + known->second;
}

void EventPayload::FailAs(const std::type_info& wanted) const {
    std::string_view eventName = events ? engine::EnumName(*events, event) : "an event";
    std::string posted = object ? engine::FullTypeName(*type) : "nothing";
    throw WrongPayload(fmt::format("{}: a listener wants {}, posted was {}{}", eventName, engine::FullTypeName(wanted),
                                   isReadOnly && object ? "read-only " : "", posted));
}

void EventListeners::Post(const EventPayload& payload) {
    // `Make` stored the function under another pointer type; it must be cast back to `Call` before
    // the call.
    listeners.Walk([&](const Listener& listener) { reinterpret_cast<Call>(listener.call)(listener, payload); });
}

} // namespace game
