/*
 * Builds and throws the error, naming the type, for a `GetService` call that finds no entry.
 */
#include "game/arena/core/ServiceLocator.h"

#include "engine/core/TypeName.h"

#include <fmt/format.h>
#include <stdexcept>

namespace arena {

void ServiceLocator::FailUnregistered(const std::type_info& type) {
    throw std::invalid_argument(fmt::format("Type '{}' has not been registered.", engine::TypeName(type)));
}

} // namespace arena
