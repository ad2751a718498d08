#include "localserver/Call.h"

#include "engine/data/Numbers.h"

namespace localserver {

std::int32_t Call::Number(std::size_t place) const {
    if (auto number = engine::ParseNumber<std::int32_t>(places.at(place))) return *number;
    throw Refusal("There is no such thing", 404);
}

std::int32_t Call::Query(std::string_view name, std::int32_t otherwise) const {
    return engine::ParseNumber<std::int32_t>(request.Query(name)).value_or(otherwise);
}

} // namespace localserver
