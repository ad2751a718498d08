#pragma once

namespace engine {

class JsonReader;
class UiRect;

/// Reads where a layout puts an object, in the words of people who write layouts:
///
///     "rect": "fill"                                  covers its parent
///     "rect": {"fill": [32, 0, 32, 140]}              with margins: left, top, right, bottom; or one number for all
///     "rect": {"pin": "top right", "at": [24, 28], "size": [96, 96]}
///     "rect": {"pin": "top wide", "at": [32, 200], "size": [0, 148]}
///     "rect": {"fill": 0, "window": true}             covers the whole window: backgrounds
///
/// "pin" names the point of the parent that the same point of the object is tied to: top, bottom, left, right, with the
/// middle for what is not named. "at" leads from there inwards; from the middle to the right and down. "wide" and
/// "high" stretch it along the parent, less the distance in "at" on both sides.
void ReadRect(JsonReader& reader, UiRect& rect);

} // namespace engine
