#pragma once
#include <glm/geometric.hpp>

namespace engine {

/// The vector with length 1, or the zero vector when its length is at most 1e-5. `glm::normalize` gives NaN there.
template <glm::length_t N>
glm::vec<N, float> Normalized(const glm::vec<N, float>& vector) {
    float length = glm::length(vector);
    return length > 1e-5f ? vector / length : glm::vec<N, float>(0);
}

template <glm::length_t N>
glm::vec<N, float> ClampLength(const glm::vec<N, float>& vector, float maxLength) {
    float length = glm::length(vector);
    return length > maxLength && length > 0 ? vector * (maxLength / length) : vector;
}

/// Moves a number or a point towards `to` by at most `maxStep`, without overshooting.
template <class T>
T MoveTowards(const T& from, const T& to, float maxStep) {
    float distance = glm::distance(from, to);
    return distance <= maxStep || distance == 0 ? to : from + (to - from) * (maxStep / distance);
}

} // namespace engine
