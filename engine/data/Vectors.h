#pragma once
#include "engine/data/Reflect.h"
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

namespace engine {

namespace detail {
void ReadVector(JsonReader& reader, const Type& element, void* first, int count);
void WriteVector(JsonWriter& writer, const Type& element, const void* first, int count);
} // namespace detail

/// Vectors as fields: written as {"x":1.0,"y":2.0}, also read from the list [1, 2]. Null is the zero vector.
template <glm::length_t N, class T, glm::qualifier Q>
struct FieldConverter<glm::vec<N, T, Q>> {
    static void Read(JsonReader& reader, glm::vec<N, T, Q>& value) {
        detail::ReadVector(reader, TypeOf<T>(), &value.x, N);
    }
    static void Write(JsonWriter& writer, const glm::vec<N, T, Q>& value) {
        detail::WriteVector(writer, TypeOf<T>(), &value.x, N);
    }
};

} // namespace engine
