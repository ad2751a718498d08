#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Vectors.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/ColorFields.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// A picture that is drawn from a description: a data asset that is also loaded as `Picture`, under the same path.
class DrawnPicture : public DataAsset {
public:
    glm::vec2 size{160}; // reference units
    REFLECT(DrawnPicture, size)

    virtual std::shared_ptr<Picture> Paint() const = 0;

    static constexpr float pixelsPerUnit = 1.125f; // those of a window that fills a 4K screen

protected:
    /// A picture of this size. `draw` gets its whole area.
    std::shared_ptr<Picture> Draw(const std::function<void(Canvas&, const Rect&)>& draw) const;
    /// A box of the theme without its shadow, which would be cut off; returns its face.
    static Rect DrawFrame(Canvas& canvas, const Rect& area, std::string_view box);
};

/// One glyph of a layered icon, outlined and lit from above.
struct IconLayer {
    std::string icon; // or one of the backdrops "glow", "burst" and "disc", which have no outline
    Color color;
    float size = 0.7f; // share of the picture
    glm::vec2 at{0};   // shares of the picture from its middle, right and down
    float turn = 0;    // degrees, clockwise
    REFLECT(IconLayer, icon, color, size, at, turn)
};

/// An icon, on a box of the theme if one is named: items, spells, badges. Either may be left out. Skills, power-ups
/// and items have two or three `layers`, back to front, in place of the one plain glyph.
///
///     "Atlas": {
///         "sort": {"class": "IconPicture", "icon": "sort", "box": "tile.blue"},
///         "burning_blade": {"class": "IconPicture", "box": "icon.red", "layers": [
///             {"icon": "fire", "color": "orange", "size": 0.85}, {"icon": "sword", "color": "steel", "size": 0.6}]}
///     }
class IconPicture : public DrawnPicture {
public:
    std::string icon;
    std::string box;
    Color color;
    std::vector<IconLayer> layers;
    REFLECT_DERIVED(IconPicture, DrawnPicture, icon, box, color, layers)

    std::shared_ptr<Picture> Paint() const override;
};

} // namespace engine
