#pragma once
#include <string>

namespace game {

/// A number as players and links get it: at most 15 significant digits, 7 for a float, and never an exponent. So
/// 0.29 * 100 reads "29", and 1e-7 reads "0.0000001".
std::string DecimalText(double value);
std::string DecimalText(float value);

} // namespace game
