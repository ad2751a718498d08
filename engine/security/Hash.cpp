#include "engine/security/Hash.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

namespace engine {
namespace {

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr)) {
        throw std::runtime_error("This machine's cryptography refuses a hash that the game needs");
    }
    return {reinterpret_cast<char*>(digest), size};
}

} // namespace

std::string Md5(std::string_view bytes) {
    return Digest(EVP_md5(), bytes);
}

std::string Sha256(std::string_view bytes) {
    return Digest(EVP_sha256(), bytes);
}

std::string HmacSha256(std::string_view key, std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int size = 0;
    // A null key would mean "the key of last time".
    const char* keyBytes = key.empty() ? "" : key.data();
    if (!HMAC(EVP_sha256(), keyBytes, static_cast<int>(key.size()),
              reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), digest, &size)) {
        throw std::runtime_error("This machine's cryptography refuses a signature that the game needs");
    }
    return {reinterpret_cast<char*>(digest), size};
}

bool SameSecret(std::string_view a, std::string_view b) {
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::string RandomBytes(std::size_t count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1) {
        throw std::runtime_error("This machine has no source of random bytes");
    }
    return bytes;
}

} // namespace engine
