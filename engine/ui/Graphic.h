#pragma once
#include "engine/core/Component.h"
#include "engine/data/OrderedMap.h"
#include "engine/ui/Fields.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Canvas;
class SceneObject;
class UiRect;

/// Something that draws within its object's rectangle. Drawn anew whenever a frame is shown, from its fields as they
/// are: nothing needs to be told that a field changed.
class Visual : public Component {
public:
    /// `area` is the object's rectangle in the canvas's present units.
    virtual void Draw(Canvas& canvas, const Rect& area) {}
    /// Whether a pointer over the object means this.
    virtual bool HearsPointers() const { return false; }
    /// How large it would like to be. The height may depend on the width that it gets.
    virtual float PreferredWidth() { return 0; }
    virtual float PreferredHeight(float width) { return 0; }
    /// Whether nothing behind it shines through.
    virtual bool Covers() const { return false; }
    /// What a player reads on it.
    virtual std::string Label() const { return {}; }

    UiRect& GetRect() const;
};

/// Base of images and texts.
class Graphic : public Visual {
public:
    std::optional<Color> color;  // none: as its picture or style is
    float alpha = 1;             // on top of the colour's own
    bool isRaycastTarget = true; // false lets pointers through to what lies below
    REFLECT(Graphic, color, alpha, isRaycastTarget)

    /// Named values of its look: "grey" 0 to 1, "flash" 0 to 1 (towards white). Others are kept and shown as nothing.
    void SetValue(std::string_view name, float value);
    float Value(std::string_view name) const;
    /// In place of all others; an empty map shows it as it is by itself.
    void SetValues(const OrderedMap<std::string, float>& newValues);

    /// The colour it is drawn in.
    Color ShownColor() const;
    /// The colour that counts while `color` is none.
    virtual Color StyleColor() const { return {}; }

    bool HearsPointers() const override { return isRaycastTarget; }

private:
    OrderedMap<std::string, float> values;
};

/// The colour that the nearest box around an object gives to what stands on it.
Color ColorOnBox(const SceneObject& object);

} // namespace engine
