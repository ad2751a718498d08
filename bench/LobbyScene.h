#pragma once

namespace engine {
class Canvas;
}

/// The main screen with a hero in its middle, at a time in seconds: a real screen's worth of shapes, texts and icons.
void DrawLobby(engine::Canvas& canvas, float time);
