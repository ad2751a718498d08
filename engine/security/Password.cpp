/*
 * Hashes a new password with scrypt and a fresh salt, and checks one by hashing it again with the
 * cost and salt read from the stored text. Both ways go through `Scrypt`, so what it writes must
 * stay in the form that `IsPassword` takes apart.
 */
#include "engine/security/Password.h"

#include "engine/data/Numbers.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"

#include <openssl/evp.h>

namespace engine {
namespace {

constexpr std::string_view scryptPrefix = "scrypt:";
constexpr int highestScryptCost = 17;
constexpr std::size_t saltDigits = 32;

std::string Scrypt(std::string_view password, int cost, std::string_view salt) {
    constexpr std::uint64_t blockSize = 8;
    // Scrypt needs about 128 * N * blockSize bytes: at cost 17 that is 128 * 131072 * 8, or 128
    // MB, half of this limit.
    constexpr std::uint64_t mostMemory = 256 * 1024 * 1024; // bytes; enough for the highest cost
    std::string hash(32, '\0');
    if (!EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                        salt.size(), std::uint64_t(1) << cost, blockSize, 1, mostMemory,
                        reinterpret_cast<unsigned char*>(hash.data()), hash.size())) {
        throw std::runtime_error("This machine's cryptography refuses to hash a password");
    }
    return fmt::format("{}{}:{}:{}", scryptPrefix, cost, salt, ToHex(hash));
}

} // namespace

std::string HashPassword(std::string_view password, PasswordCost cost) {
    return Scrypt(password, static_cast<int>(cost), ToHex(RandomBytes(saltDigits / 2)));
}

bool IsPassword(std::string_view password, std::string_view stored) {
    std::size_t costEnd = stored.find(':', scryptPrefix.size());
    if (costEnd == stored.npos) return false;
    int cost = ParseNumber<int>(stored.substr(0, costEnd).substr(scryptPrefix.size())).value_or(0);
    if (cost < 1 || cost > highestScryptCost) return false;
    // The whole text is compared, so a wrong prefix or anything after the hash fails here too.
    return SameSecret(Scrypt(password, cost, stored.substr(costEnd + 1, saltDigits)), stored);
}

} // namespace engine
