/*
 * Turns a type's encoded name into a readable one and can cut off its namespaces.
 */
#include "engine/core/TypeName.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace engine {

std::string FullTypeName(const std::type_info& type) {
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    // A failed demangling yields null, which std::string can't take.
    return status == 0 ? full.get() : type.name();
}

std::string TypeName(const std::type_info& type) {
    std::string name = FullTypeName(type);
    // A template's parameters have namespaces of their own, which stay.
    std::size_t end = std::min(name.find('<'), name.size());
    // "a::B<c::D>" is searched back from '<', giving "B<c::D>".
    std::size_t colon = name.rfind("::", end);
    return colon == std::string::npos ? name : name.substr(colon + 2);
}

} // namespace engine
