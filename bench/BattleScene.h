#pragma once

namespace engine {
class Canvas;
}

/// A full battle at a time in seconds: floor, telegraphs, 40 bodies, 200 projectiles, damage numbers and controls.
void DrawBattle(engine::Canvas& canvas, float time);
