/*
 * Draws bars at places in the world. WorldBar::Draw projects the object's position and passes a
 * rectangle of fixed canvas size to the derived class's DrawIn. The setters only store fractions
 * and a mark count, which the next drawing reads.
 */
#include "game/arena/world/overhead/FillerBar.h"

#include "engine/core/SceneObject.h"
#include "engine/view/WorldCanvas.h"
#include "game/presentation/overhead/HeadBars.h"

#include <algorithm>
#include <cmath>

using namespace engine;
using game::HeadBar;

namespace arena {
namespace {

// Canvas units
constexpr float hpMarkWidth = 1.5f;
constexpr float leastHpMarkGap = 5;
constexpr float mostHpMarks = 10'000; // a bar's numbers come from the server, which may send any

} // namespace

void WorldBar::Draw(WorldCanvas& canvas, ViewPass) {
    const Projection::Spot spot = canvas.At(GetTransform().Position());
    if (spot.scale > 0) DrawIn(canvas.Flat(), Rect::Around(spot.at + shift, size.x, size.y));
}

void FillerBar::SetPercent(float current, float max) {
    fill = max > 0 ? std::clamp(current / max, 0.0f, 1.0f) : 0;
}

void FillerBar::DrawIn(Canvas& canvas, const Rect& area) const {
    canvas.FillRounded(area, area.height / 2, background);
    HeadBar::DrawFill(canvas, HeadBar::RoomIn(area), 0, fill, filler);
}

void HpFillerBar::SetPercent(float current, float max) {
    FillerBar::SetPercent(current, max);
    // With 200 hit points per mark, a maximum of 900 gives 4.5, rounded up to 5. The clamp comes
    // before the cast, because converting a float that doesn't fit an int is undefined.
    markCount = splitValue > 0 ? static_cast<int>(std::clamp(std::ceil(max / splitValue), 0.0f, mostHpMarks)) : 0;
}

void HpFillerBar::DrawIn(Canvas& canvas, const Rect& area) const {
    FillerBar::DrawIn(canvas, area);
    // A single block needs no dividing line, and a count of 0 must not reach the division below.
    if (markCount < 2) return;
    const Rect room = HeadBar::RoomIn(area);
    const float gap = room.width / static_cast<float>(markCount);
    // Marks that stand too close would blacken the bar, so some are skipped.
    const int step = static_cast<int>(std::ceil(leastHpMarkGap / gap));
    // Starting at step leaves the left end free. In a room of 100 units 50 marks stand 2 apart, so
    // step is 3 and the lines stand 6 apart.
    for (int mark = step; mark < markCount; mark += step) {
        const float x = room.x + gap * static_cast<float>(mark);
        canvas.FillRect({x - hpMarkWidth / 2, room.y, hpMarkWidth, room.height * 0.6f}, background.Faded(0.55f));
    }
}

void VirtualHpFillerBar::DrawIn(Canvas& canvas, const Rect& area) const {
    HeadBar::DrawFill(canvas, HeadBar::RoomIn(area), stretch.x, stretch.y, filler);
}

} // namespace arena
