#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

namespace engine {

/// The root of everything that is drawn: objects with a `UiRect` below it are laid out, shown and hear the player.
/// It is 1080 units wide and at least 1920 high, higher on long phones. Within another screen it only changes the
/// order.
class Screen final : public Component {
public:
    enum class Place : std::uint8_t {
        Window, // covers the window
        World,  // stands at its object's place in the world and keeps its `UiRect`'s size: bars above heads
        Behind  // covers the window, below all that stands in the world: the view of the main camera
    };
    Place place = Place::Window;
    int sortingOrder = 0; // higher ones cover lower ones; of equal ones the higher `rank`, then the younger
    bool hearsPointers = true;
    float unitsPerMetre = 0; // of a screen in the world: its size shrinks with distance; 0 keeps it
    REFLECT(Screen, place, sortingOrder, hearsPointers, unitsPerMetre)

    double rank = 0; // when what it shows was opened

    /// A whole number above all ranks given so far.
    static double NextRank();
    /// The screen on this object. If there is none, one is added with the sorting order of the screen around it.
    static Screen& Of(SceneObject& object);
    void BringToFront() { rank = NextRank(); }

    /// Creates a root object with a screen.
    static Screen& Create(std::string name, int sortingOrder = 0);

    void OnCreated() override;

    static constexpr glm::vec2 minSize{1080, 1920};
};

REFLECT_NAMED_ENUM(Screen::Place, Window, World, Behind)

/// Knows where the world's points lie on the screen; the battle's camera is one. The oldest active one counts.
class WorldView {
public:
    virtual ~WorldView() = default;

    struct Point {
        glm::vec2 place{};       // on the canvas
        float unitsPerMetre = 1; // how long a metre looks there
    };
    /// None behind the eye.
    virtual std::optional<Point> ToCanvas(const glm::vec3& point) const = 0;
};

} // namespace engine
