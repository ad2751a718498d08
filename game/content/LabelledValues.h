#pragma once
#include "game/core/AdditionalKeyValue.h"

#include <span>
#include <string_view>
#include <vector>

namespace game {

/// Reads the extra values of a row for its script. Every read throws `std::invalid_argument` when the label is missing
/// or its value is not of that kind.
///
///     const LabelledValues values(row.AdditionalDatas);
///     range = values.Thousandths("shock_range");
class LabelledValues {
public:
    explicit LabelledValues(std::span<const AdditionalKeyValue> values) : values(values) {}

    const std::string& Text(std::string_view label) const;
    int Whole(std::string_view label) const;
    float Thousandths(std::string_view label) const { return static_cast<float>(Whole(label)) / 1000; }
    /// The values of `prefix` followed by 1, 2, … `count`.
    std::vector<float> NumberedThousandths(std::string_view prefix, int count) const;
    float Decimal(std::string_view label) const;
    /// "true" or "false", in any letter case.
    bool Flag(std::string_view label) const;

private:
    std::span<const AdditionalKeyValue> values;
};

} // namespace game
