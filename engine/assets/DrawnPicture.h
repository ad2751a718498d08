#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Vectors.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/ColorFields.h"

#include <functional>
#include <memory>
#include <string>

namespace engine {

/// A picture that is drawn from a description: a data asset that is also loaded as `Picture`, under the same path.
class DrawnPicture : public DataAsset {
public:
    glm::vec2 size{160}; // reference units
    REFLECT(DrawnPicture, size)

    virtual std::shared_ptr<Picture> Paint() const = 0;

    static constexpr float pixelsPerUnit = 1.5f;

protected:
    /// A picture of this size. `draw` gets its whole area.
    std::shared_ptr<Picture> Draw(const std::function<void(Canvas&, const Rect&)>& draw) const;
    /// A box of the theme without its shadow, which would be cut off; returns its face.
    static Rect DrawFrame(Canvas& canvas, const Rect& area, std::string_view box);
};

/// An icon, on a box of the theme if one is named: items, spells, badges. Either may be left out.
///
///     "Graphics/Items": {"101": {"class": "IconPicture", "icon": "sword", "box": "tile.blue"}}
class IconPicture : public DrawnPicture {
public:
    std::string icon;
    std::string box;
    Color color;
    REFLECT_DERIVED(IconPicture, DrawnPicture, icon, box, color)

    std::shared_ptr<Picture> Paint() const override;
};

} // namespace engine
