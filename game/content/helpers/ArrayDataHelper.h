#pragma once
#include <glm/vec3.hpp>
#include <span>

namespace game {

class ArrayDataHelper {
public:
    /// The first three numbers of a row's list; missing ones are 0.
    static glm::vec3 GetVector3(std::span<const float> numbers) {
        glm::vec3 vector(0);
        for (int i = 0; i < 3 && i < static_cast<int>(numbers.size()); i++) vector[i] = numbers[i];
        return vector;
    }
};

} // namespace game
