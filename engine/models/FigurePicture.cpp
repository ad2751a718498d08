#include "engine/models/FigurePicture.h"

#include "engine/models/Portrait.h"

namespace engine {

void FigurePicture::Draw(Canvas& canvas, const Rect& area) {
    Pose standing;
    Portrait portrait{.look = look, .pose = standing, .weapon = look.weapon, .offHand = look.offHand};
    portrait.tint.alpha = alpha;
    portrait.Draw(canvas, {area.Center().x, area.Bottom()}, area.height);
}

} // namespace engine
