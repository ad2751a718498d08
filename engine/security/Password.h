#pragma once
#include <string>
#include <string_view>

namespace engine {

/// The binary logarithm of scrypt's N.
enum class PasswordCost {
    Least = 1,  // for tests
    Usual = 15, // 32 MB and about a tenth of a second
};

/// The text to store in place of a password: "scrypt:COST:SALT:HASH", with a fresh salt.
std::string HashPassword(std::string_view password, PasswordCost cost = PasswordCost::Usual);

/// False also for a stored text that `HashPassword` didn't make.
bool IsPassword(std::string_view password, std::string_view stored);

} // namespace engine
