#include "game/core/events/EventPayload.h"

#include "engine/core/TypeName.h"

#include <fmt/format.h>

namespace game {

void* EventPayload::Find(const std::type_info& wanted, bool changesIt) const {
    if (!object) return nullptr;
    if (changesIt && isReadOnly) FailAs(wanted);
    if (*type == wanted) return object;
    // A dynamic_cast needs one of the types when it is compiled; a catch clause finds bases without.
    void* seen = object;
    if (!wanted.__do_catch(type, &seen, 1)) FailAs(wanted);
    return seen;
}

void EventPayload::FailAs(const std::type_info& wanted) const {
    std::string_view eventName = events ? engine::EnumName(*events, event) : "an event";
    std::string posted = object ? engine::FullTypeName(*type) : "nothing";
    throw WrongPayload(fmt::format("{}: a listener wants {}, posted was {}{}", eventName, engine::FullTypeName(wanted),
                                   isReadOnly && object ? "read-only " : "", posted));
}

void EventListeners::Post(const EventPayload& payload) {
    listeners.Walk([&](const Listener& listener) { reinterpret_cast<Call>(listener.call)(listener, payload); });
}

} // namespace game
