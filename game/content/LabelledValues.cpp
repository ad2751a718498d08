/*
 * Finds a labelled text and converts it to the kind that the caller asks for. Each read goes
 * through Text, and a value that can't be converted throws with its label and content. The object
 * holds only a span, so the entries must outlive it.
 */
#include "game/content/LabelledValues.h"

#include "engine/data/Numbers.h"
#include "game/core/GameHelper.h"

#include <cctype>
#include <fmt/format.h>
#include <stdexcept>

namespace game {
namespace {

template <class Number>
Number LabelledNumber(std::string_view label, const std::string& text) {
    const auto number = engine::ParseNumber<Number>(text);
    if (!number) throw std::invalid_argument(fmt::format("The value of {} is no number: {}", label, text));
    return *number;
}

} // namespace

const std::string& LabelledValues::Text(std::string_view label) const {
    return GameHelper::GetDataValueByName(label, values);
}

int LabelledValues::Whole(std::string_view label) const {
    return LabelledNumber<int>(label, Text(label));
}

std::vector<float> LabelledValues::NumberedThousandths(std::string_view prefix, int count) const {
    std::vector<float> numbers;
    // The prefix "range" with a count of 2 reads "range1" and "range2", where "1500" becomes 1.5.
    // A count of 0 gives an empty list.
    for (int i = 1; i <= count; ++i) numbers.push_back(Thousandths(fmt::format("{}{}", prefix, i)));
    return numbers;
}

float LabelledValues::Decimal(std::string_view label) const {
    return LabelledNumber<float>(label, Text(label));
}

bool LabelledValues::Flag(std::string_view label) const {
    std::string word;
    // The letters are unsigned because isspace and tolower don't accept negative values. White
    // space is dropped anywhere in the word.
    for (unsigned char letter : Text(label)) {
        if (!std::isspace(letter)) word += static_cast<char>(std::tolower(letter));
    }
    if (word == "true" || word == "false") return word == "true";
    throw std::invalid_argument(fmt::format("The value of {} is neither true nor false: {}", label, Text(label)));
}

} // namespace game
