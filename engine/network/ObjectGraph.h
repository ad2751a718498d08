#pragma once
#include "engine/data/Reflect.h"

#include <span>

/// A record with all that it holds, as one stream in the NRBF format, which names its classes and their members.
///
///     bool, int32, float   a primitive member
///     text                 a string
///     record               an object of a listed class
///     list of primitives   an array of them
///     map                  an array of objects: key, value, key, value
///     `std::optional`      null, or its value; a primitive then carries its type
namespace engine {

/// What the stream calls a record.
struct GraphClass {
    const Type& type;
    std::string_view name;
    std::string_view library;
};

/// The first of the classes is that of the root.
std::string WriteObjectGraph(std::span<const GraphClass> classes, const void* root);
/// Builds only these classes, each where a field has it. Throws `BadMessage`.
void ReadObjectGraph(std::span<const GraphClass> classes, std::string_view stream, void* root);

} // namespace engine
