#pragma once
#include <string>
#include <typeinfo>

namespace engine {

/// The plain name of a class, without its namespaces: for log lines and objects named after their component.
std::string TypeName(const std::type_info& type);
/// The name of a class with its namespaces.
std::string FullTypeName(const std::type_info& type);
template <class T>
std::string TypeName() {
    return TypeName(typeid(T));
}

} // namespace engine
