#include "engine/assets/DrawnPicture.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Picture.h"
#include "engine/draw/PicturePainter.h"
#include "engine/ui/Theme.h"

#include <cmath>

namespace engine {
namespace {

constexpr int maxPixels = 4096;     // a side
constexpr float shareOnBox = 0.62f; // of the picture that an icon takes
constexpr float shareAlone = 0.9f;

} // namespace

std::shared_ptr<Picture> DrawnPicture::Draw(const std::function<void(Canvas&, const Rect&)>& draw) const {
    auto pixels = [](float units) {
        return std::clamp(static_cast<int>(std::lround(units * pixelsPerUnit)), 1, maxPixels);
    };
    auto picture = std::make_shared<Picture>(PixelSize{pixels(size.x), pixels(size.y)});
    picturePainter->Draw(*picture, [&](Canvas& canvas) { draw(canvas, {0, 0, size.x, size.y}); }, size);
    return picture;
}

Rect DrawnPicture::DrawFrame(Canvas& canvas, const Rect& area, std::string_view box) {
    BoxStyle style = theme->Box(box);
    style.shadow = 0;
    DrawBox(canvas, area, style);
    return {area.x, area.y, area.width, area.height - style.lip};
}

std::shared_ptr<Picture> IconPicture::Paint() const {
    return Draw([this](Canvas& canvas, const Rect& area) {
        Rect face = box.empty() ? area : DrawFrame(canvas, area, box);
        if (icon.empty()) return;
        float share = box.empty() ? shareAlone : shareOnBox;
        float shadow = box.empty() ? 0 : 4;
        canvas.Icon(face.Center(), icon, std::min(face.width, face.height) * share, color, shadow);
    });
}

} // namespace engine
