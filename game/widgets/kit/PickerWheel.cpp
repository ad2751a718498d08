/*
 * Draws a prize wheel and turns it until a piece the caller has chosen lies under the pointer. One
 * angle, `degrees`, links it all: the spin's tween writes it, drawing turns the pieces by it, and
 * the pointed index is worked back from it. Piece i lies i piece widths clockwise from the top, so
 * the pieces have to be set before a spin.
 */
#include "game/widgets/kit/PickerWheel.h"

#include "engine/draw/Canvas.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Theme.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

using engine::Canvas;
using engine::Paint;

// Lamp 0 lies at the bottom, since y grows downwards. The even count keeps red and cream
// alternating where the ring closes.
void DrawWheelRim(Canvas& canvas, float radius, float width) {
    constexpr int lamps = 20;
    canvas.StrokeCircle({0, 0}, radius, width, engine::theme->ColorOf("gold.dark"));
    canvas.StrokeCircle({0, 0}, radius, width * 0.2f, engine::theme->ColorOf("gold.light"));
    for (int lamp = 0; lamp < lamps; ++lamp) {
        const float angle = glm::radians(360.0f * static_cast<float>(lamp) / lamps);
        const glm::vec2 place = glm::vec2(std::sin(angle), std::cos(angle)) * (radius - width * 0.55f);
        canvas.FillCircle(place, width * 0.22f, engine::theme->ColorOf(lamp % 2 ? "cream" : "red"));
    }
}

void DrawWheelHubAndPointer(Canvas& canvas, float radius) {
    const engine::Color ink = engine::theme->ColorOf("ink");
    const Paint gold(engine::theme->ColorOf("gold.light"), engine::theme->ColorOf("gold.dark"));
    canvas.FillCircle({0, 0}, radius * 0.17f, ink.Faded(0.5f));
    canvas.FillCircle({0, 0}, radius * 0.15f, gold);
    canvas.Icon({0, 0}, "star", radius * 0.19f, engine::theme->ColorOf("cream"), 3);

    auto pointer = [&](float half, const Paint& paint) {
        const float top = -radius - half * 0.7f;
        canvas.FillConvex({{-half, top}, {half, top}, {0, -radius + half * 1.5f}}, paint);
    };
    // The larger ink shape goes first and stays visible as an outline: at radius 200 its half
    // width is 25 against 20.
    pointer(radius * 0.125f, ink);
    pointer(radius * 0.1f, Paint(engine::theme->ColorOf("red.light"), engine::theme->ColorOf("red")));
}

} // namespace

void PickerWheel::SetPieces(std::vector<WheelPiece> newPieces) {
    // A running tween would write over the angle that is reset below.
    spinning.Kill();
    pieces = std::move(newPieces);
    degrees = 0;
    // One unequal pair of neighbours proves that the labels differ. Fewer than two pieces have no
    // pair, so no names are drawn.
    hasNames = std::ranges::adjacent_find(pieces, std::ranges::not_equal_to(), &WheelPiece::label) != pieces.end();
}

void PickerWheel::Spin(int index, float seconds) {
    // `at` throws for a bad index before a running spin is touched. The copy keeps the prize
    // independent of later changes to `pieces`.
    const WheelPiece prize = pieces.at(index);
    spinning.Kill();
    // With 8 pieces, 5 turns and index 2 this is 2160 - 90 = 2070, or 270 past whole turns. Piece
    // 2 is drawn 90 further on, which is the top.
    const float stop = 360.0f * static_cast<float>(turns + 1) - PieceDegrees() * static_cast<float>(index);
    spinning =
        engine::TweenValue(*this, std::fmod(degrees, 360.0f), stop, seconds, [this](float now) { degrees = now; })
            .SetEase(engine::Ease::OutCubic)
            .OnComplete([this, prize] { onSpinEnd.Post(prize); });
    onSpinStart.Post();
}

int PickerWheel::PointedIndex() const {
    if (pieces.empty()) return -1;
    // At 0 degrees this is 360, which gives 8 on a wheel of 8 pieces; the remainder below turns
    // that into piece 0.
    const float turnedBack = 360 - std::fmod(degrees, 360.0f);
    return static_cast<int>(std::lround(turnedBack / PieceDegrees()) % std::ssize(pieces));
}

void PickerWheel::Draw(Canvas& canvas, const engine::Rect& area) {
    const float radius = std::min(area.width, area.height) / 2;
    const float rim = radius * 0.09f;
    const auto saved = canvas.Save();
    canvas.Move(area.Center());
    canvas.FillCircle({0, 0}, radius + 8, engine::theme->ColorOf("ink"));
    for (std::size_t i = 0; i < pieces.size(); ++i) DrawPiece(canvas, i, radius - rim + 2);
    DrawWheelRim(canvas, radius, rim);
    DrawWheelHubAndPointer(canvas, radius);
}

void PickerWheel::DrawPiece(Canvas& canvas, std::size_t index, float radius) const {
    constexpr float gap = 0.4f; // degrees on either side
    const WheelPiece& piece = pieces[index];
    const float half = PieceDegrees() / 2;
    const auto saved = canvas.Save();
    canvas.Turn(degrees + PieceDegrees() * static_cast<float>(index));
    const engine::Color face = pieceColors.empty() ? ShownColor() : pieceColors[index % pieceColors.size()];
    canvas.FillSector({0, 0}, radius, gap - half, half - gap, face);

    // From 12 pieces on, half a sector is under 0.27 radians, and the pictures and texts shrink
    // with it.
    const float side = radius * std::min(0.27f, glm::radians(half));
    auto drawPicture = [&](const std::string& path, float size) {
        const auto sprite = engine::sprites->find(path);
        if (sprite) canvas.Image(engine::Rect::Around({0, -radius * 0.64f}, size, size), *sprite->picture);
    };
    drawPicture(piece.RarityIcon, side * 1.1f);
    drawPicture(piece.icon, side);
    engine::TextStyle style{.size = side * 0.26f, .align = engine::TextAlign::Center, .outline = 3, .hasTags = false};
    if (hasNames) canvas.Label({0, -radius * 0.84f}, piece.label, style);
    style.size = side * 0.4f;
    canvas.Label({0, -radius * 0.42f}, std::to_string(piece.amount), style);
}

} // namespace game
