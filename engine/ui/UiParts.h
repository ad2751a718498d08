#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/UiRect.h"

#include <optional>
#include <vector>

namespace engine {

class AspectFitter;
class ContentFitter;
class Image;
class LayoutElement;
class LayoutGroup;
class Mask;
class SafeArea;
class Screen;
class ScrollView;
class UiGroup;
class Visual;
class Widget;

/// What layout, drawing and input ask of an object: looked up once and again when its components change. A part may be
/// switched off; `On` tells.
struct UiParts {
    std::uint32_t version = ~0u;
    std::vector<Visual*> visuals; // in the order of the components
    Image* image = nullptr;       // the first one
    Widget* widget = nullptr;
    ScrollView* scroll = nullptr;
    Screen* screen = nullptr;
    UiGroup* group = nullptr;
    Mask* mask = nullptr;
    LayoutGroup* layout = nullptr;
    LayoutElement* element = nullptr;
    ContentFitter* fitter = nullptr;
    AspectFitter* aspect = nullptr;
    SafeArea* safeArea = nullptr;

    static const UiParts& Of(const UiRect& rect);
};

template <class T>
T* On(T* part) {
    return part && part->IsActive() ? part : nullptr;
}

/// Units that a turned or scaled object and all below it are drawn in.
struct UiFrame {
    glm::vec2 right{1, 0}; // one unit to the right, on the canvas
    glm::vec2 down{0, 1};
    glm::vec2 origin{0, 0};

    glm::vec2 ToCanvas(glm::vec2 point) const { return right * point.x + down * point.y + origin; }
    glm::vec2 FromCanvas(glm::vec2 place) const;
    Rect ToCanvas(const Rect& area) const; // its upright bounds
};

/// Where a rectangle lies.
struct UiPlace {
    UiFrame frame;
    Rect area; // in the units of the frame
    glm::vec2 pivot{};

    // How the frame differs from the parent's; nothing for most objects.
    bool hasOwnFrame = false;
    glm::vec2 movedBy{};
    float turnedBy = 0; // degrees, clockwise
    glm::vec2 scaledBy{1};
};

UiPlace PlaceIn(const UiPlace& parent, const UiRect& rect);
/// None while the screen stands in a world that nobody shows.
std::optional<UiPlace> PlaceOf(const UiRect& rect);
std::optional<UiPlace> PlaceOf(const Screen& screen);

} // namespace engine
