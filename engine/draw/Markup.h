#pragma once
#include "engine/draw/TextLayout.h"

namespace engine {

/// A word or part of one, some spaces, or the end of a line, with the look that the tags around it gave it.
struct TextPiece {
    enum class Kind : std::uint8_t { Word, Spaces, LineBreak };

    Kind kind = Kind::Word;
    std::string text;
    Face face = Face::Bold;
    float size = 0;
    Color color;
    std::size_t offset = 0; // where it begins in the source
    int link = -1;          // of the links in the text, which one it belongs to
};

std::vector<TextPiece> SplitText(std::string_view text, const TextStyle& style);

} // namespace engine
