#pragma once
#include "engine/core/Event.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"

#include <string>
#include <vector>

namespace game {

struct WheelPiece {
    std::string icon; // the path of a picture; may be empty
    std::string label;
    int amount = 0;
    std::string RarityIcon = {}; // a frame behind the icon; may be empty
};

/// A prize wheel with a pointer at its top. It draws no lots: it is told where to stop.
class PickerWheel final : public engine::Graphic {
public:
    std::vector<engine::Color> pieceColors; // in turn
    int turns = 5;                          // whole ones in a spin
    REFLECT_DERIVED(PickerWheel, Graphic, pieceColors, turns)

    engine::Event<> onSpinStart;
    engine::Event<const WheelPiece&> onSpinEnd;

    /// The first piece lies under the pointer, and the others follow clockwise.
    void SetPieces(std::vector<WheelPiece> newPieces);
    const std::vector<WheelPiece>& Pieces() const { return pieces; }
    void Spin(int index, float seconds);
    bool IsSpinning() const { return spinning.IsRunning(); }
    /// The piece under the pointer; -1 on an empty wheel.
    int PointedIndex() const;

    void Draw(engine::Canvas& canvas, const engine::Rect& area) override;

private:
    float PieceDegrees() const { return 360.0f / static_cast<float>(pieces.size()); }
    void DrawPiece(engine::Canvas& canvas, std::size_t index, float radius) const;

    std::vector<WheelPiece> pieces;
    bool hasNames = false; // one that all pieces share tells nothing
    float degrees = 0;     // clockwise
    engine::Tween spinning;
};

} // namespace game
