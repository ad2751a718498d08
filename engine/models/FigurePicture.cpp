#include "engine/models/FigurePicture.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Picture.h"
#include "engine/models/FigurePainter.h"
#include "engine/models/Portrait.h"
#include "engine/ui/Theme.h"
#include "engine/view/Projection.h"

namespace engine {

void DrawFigure(Canvas& canvas, const FigureLook& look, glm::vec2 feet, float height, float alpha) {
    Pose standing;
    Tinge tint{.alpha = alpha};
    if (look.shape == BodyShape::Human) {
        Portrait portrait{.look = look, .pose = standing, .weapon = look.weapon, .offHand = look.offHand, .tint = tint};
        return portrait.Draw(canvas, feet, height);
    }
    constexpr float distance = 10; // metres; without perspective any will do
    Projection projection{.eye = {0, 0, -distance}, .focus = height / look.height, .isFlat = true, .center = feet};
    WorldCanvas world(canvas, projection, {feet.x - height, feet.y - height, 2 * height, 2 * height});
    FigureRig rig(look, standing, {.yaw = 180});
    const HeldItem items[]{{&look.weapon, rig.right.hand, rig.hold, tint, rig.height},
                           {&look.offHand, rig.left.hand, rig.hold, tint, rig.height}};
    FigurePainter(world, look, rig, {.body = tint, .head = tint, .items = items}).Draw();
}

void FigurePicture::Draw(Canvas& canvas, const Rect& area) {
    DrawFigure(canvas, look, {area.Center().x, area.Bottom()}, area.height, alpha);
}

std::shared_ptr<Picture> Portrayal::Paint() const {
    // Shares of the picture's height: a bust shows only the upper part of a large figure.
    constexpr float bustHeight = 1.75f;
    constexpr float bustFeet = 1.86f;
    constexpr float wholeHeight = 0.86f;
    constexpr float monsterHeight = 0.68f; // leaves room for horns and ears
    constexpr float wholeFeet = 0.94f;
    bool isHuman = look.shape == BodyShape::Human;
    bool isBust = !isWhole && isHuman;
    float height = isBust ? bustHeight : isHuman ? wholeHeight : monsterHeight;
    auto figure = Draw([&](Canvas& canvas, const Rect& area) {
        glm::vec2 feet{area.Center().x, area.height * (isBust ? bustFeet : wholeFeet)};
        DrawFigure(canvas, look, feet, area.height * height);
    });
    if (box.empty()) return figure;
    return Draw([&](Canvas& canvas, const Rect& area) {
        Rect face = DrawFrame(canvas, area, box);
        float visible = face.height / area.height;
        canvas.Image(face, *figure, {.part = {0, 0, 1, visible}, .radius = theme->Box(box).radius});
    });
}

} // namespace engine
