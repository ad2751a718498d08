/*
 * Turns the words of a layout into the anchors, pivot, position and size of a rectangle. ReadRect
 * gathers fill, pin, at and size in whatever order they come and applies them after the last key:
 * margins if there are any, else Place. The window flag is set as soon as it is read.
 */
#include "engine/assets/LayoutRect.h"

#include "engine/data/JsonReader.h"
#include "engine/data/Vectors.h"
#include "engine/ui/UiRect.h"

namespace engine {
namespace {

/// Left, top, right, bottom; one number serves all.
UiRect::Margins ReadMargins(JsonReader& reader) {
    if (reader.Peek() != Json::Kind::List) {
        auto all = static_cast<float>(reader.ReadReal());
        return {all, all, all, all};
    }
    glm::vec4 sides{0};
    reader.Read(sides);
    // The list has top before right, so y and z change places: [32, 0, 32, 140] gives right 32,
    // top 0 and bottom 140.
    return {.left = sides.x, .right = sides.z, .top = sides.y, .bottom = sides.w};
}

struct Pin {
    glm::vec2 point{0.5f}; // y up
    bool isWide = false;
    bool isHigh = false;
};

// Directions that are not named stay at 0.5, so "top" gives the point (0.5, 1).
Pin ReadPin(JsonReader& reader) {
    Pin pin;
    std::string text = reader.ReadText();
    std::string_view words = text;
    while (!words.empty()) {
        std::string_view word = words.substr(0, words.find(' '));
        // Drops the word and the space behind it; the last word has none, hence the minimum. Two
        // spaces in a row give an empty word, which fails below.
        words.remove_prefix(std::min(words.size(), word.size() + 1));
        if (word == "left" || word == "right") {
            pin.point.x = word == "left" ? 0 : 1;
        } else if (word == "top" || word == "bottom") {
            pin.point.y = word == "top" ? 1 : 0;
        } else if (word == "wide") {
            pin.isWide = true;
        } else if (word == "high") {
            pin.isHigh = true;
        } else if (word != "center") {
            reader.Fail("a rectangle is pinned at top, bottom, left, right or center, and may be wide or high");
        }
    }
    return pin;
}

void Place(UiRect& rect, const Pin& pin, glm::vec2 at, glm::vec2 size) {
    // `at` leads inwards with y down, the rectangle has y up. For "top right", [24, 28] becomes
    // (-24, -28); from the middle x stays and y flips.
    glm::vec2 inwards{pin.point.x == 1 ? -1 : 1, pin.point.y == 0 ? 1 : -1};
    rect.Pin(pin.point, at * inwards, size);
    bool isStretched[]{pin.isWide, pin.isHigh};
    for (int axis = 0; axis < 2; ++axis) {
        if (!isStretched[axis]) continue;
        rect.anchorMin[axis] = 0;
        rect.anchorMax[axis] = 1;
        rect.pivot[axis] = 0.5f;
        rect.anchoredPosition[axis] = 0;
        // Comes after Pin, as it replaces what that set on this axis. "top wide" at [32, 200] gets
        // a width of -64 relative to the parent, 32 less on either side, and stays 200 below the
        // top.
        rect.sizeDelta[axis] = -2 * at[axis];
    }
}

} // namespace

void ReadRect(JsonReader& reader, UiRect& rect) {
    if (reader.Peek() == Json::Kind::Text) {
        if (reader.ReadText() != "fill") reader.Fail("the only word for a rectangle is \"fill\"");
        rect.Fill();
        return;
    }
    Pin pin;
    glm::vec2 at{0};
    // Without "size" the rectangle keeps the one it has, while pin and at fall back to the middle
    // and zero.
    glm::vec2 size = rect.sizeDelta;
    std::optional<UiRect::Margins> margins;
    std::string_view key;
    reader.BeginObject();
    while (reader.NextKey(key)) {
        if (key == "fill") {
            margins = ReadMargins(reader);
        } else if (key == "pin") {
            pin = ReadPin(reader);
        } else if (key == "at") {
            reader.Read(at);
        } else if (key == "size") {
            reader.Read(size);
        } else if (key == "window") {
            rect.fillsWindow = reader.ReadBool();
        } else {
            reader.Fail("a rectangle has only fill, pin, at, size and window");
        }
    }
    // Margins win: beside "fill", the values of pin, at and size are read but not used.
    if (margins) {
        rect.Fill(*margins);
    } else {
        Place(rect, pin, at, size);
    }
}

} // namespace engine
