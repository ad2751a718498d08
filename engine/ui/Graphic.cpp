/*
 * Keeps a graphic's named look values, works out the colour it is drawn in, and finds the colour
 * for what stands on a box.
 */
#include "engine/ui/Graphic.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UiParts.h"

namespace engine {

UiRect& Visual::GetRect() const {
    return *GetObject().rect;
}

void Graphic::SetValue(std::string_view name, float value) {
    values[name] = value;
}

float Graphic::Value(std::string_view name) const {
    auto found = values.find(name);
    return found == values.end() ? 0 : found->second;
}

void Graphic::SetValues(const OrderedMap<std::string, float>& newValues) {
    values = newValues;
}

Color Graphic::ShownColor() const {
    return (color ? *color : StyleColor()).Faded(alpha);
}

Color ColorOnBox(const SceneObject& object) {
    // The search begins at the object itself, so a styled image answers for its own icon. Objects
    // without a rectangle or a styled image are passed over, and "text" serves when the root is
    // reached.
    for (const SceneObject* below = &object; below; below = below->Parent()) {
        if (!below->rect) continue;
        const Image* image = UiParts::Of(*below->rect).image;
        if (!image || image->style.empty()) continue;
        const BoxStyle& box = theme->Box(image->style);
        BoxState state = image->State();
        if (state.isDisabled) return theme->ColorOf("muted");
        bool isLit = !box.lit.empty() && state.isLit;
        return isLit ? theme->Box(box.lit).text : box.text;
    }
    return theme->ColorOf("text");
}

} // namespace engine
