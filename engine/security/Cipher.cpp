#include "engine/security/Cipher.h"

#include "engine/security/Hash.h"

#include <openssl/evp.h>

namespace engine {
namespace {

constexpr std::size_t blockSize = 16;
constexpr std::size_t sealKeySize = 32;
constexpr std::size_t nonceSize = 12;
constexpr std::size_t tagSize = 16;

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

enum class Direction { Decrypt, Encrypt };

const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

Context Begin(const EVP_CIPHER* cipher, std::string_view key, std::string_view iv, Direction direction) {
    Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    if (!context || !EVP_CipherInit_ex(context.get(), cipher, nullptr, Bytes(key), Bytes(iv),
                                       direction == Direction::Encrypt ? 1 : 0)) {
        throw std::runtime_error("This machine's cryptography refuses a cipher that the game needs");
    }
    return context;
}

/// None when the padding or the seal is wrong.
std::optional<std::string> Run(EVP_CIPHER_CTX* context, std::string_view input) {
    std::string output(input.size() + blockSize, '\0');
    auto* out = reinterpret_cast<unsigned char*>(output.data());
    int written = 0;
    int rest = 0;
    if (!EVP_CipherUpdate(context, out, &written, Bytes(input), static_cast<int>(input.size()))) return std::nullopt;
    if (!EVP_CipherFinal_ex(context, out + written, &rest)) return std::nullopt;
    output.resize(static_cast<std::size_t>(written + rest));
    return output;
}

const EVP_CIPHER* AesCbcFor(std::string_view key, std::string_view iv) {
    if (iv.size() != blockSize) throw std::invalid_argument("The start vector of AES has 16 bytes");
    switch (key.size()) {
    case 16: return EVP_aes_128_cbc();
    case 24: return EVP_aes_192_cbc();
    case 32: return EVP_aes_256_cbc();
    default: throw std::invalid_argument("A key of AES has 16, 24 or 32 bytes");
    }
}

void CheckSealKey(std::string_view key) {
    if (key.size() != sealKeySize) throw std::invalid_argument("A key for sealing has 32 bytes");
}

} // namespace

std::string EncryptAesCbc(std::string_view plain, std::string_view key, std::string_view iv) {
    Context context = Begin(AesCbcFor(key, iv), key, iv, Direction::Encrypt);
    return Run(context.get(), plain).value();
}

std::optional<std::string> DecryptAesCbc(std::string_view secret, std::string_view key, std::string_view iv) {
    Context context = Begin(AesCbcFor(key, iv), key, iv, Direction::Decrypt);
    return Run(context.get(), secret);
}

// A sealed text is nonce, tag and cipher text.
std::string Seal(std::string_view plain, std::string_view key) {
    CheckSealKey(key);
    std::string nonce = RandomBytes(nonceSize);
    Context context = Begin(EVP_aes_256_gcm(), key, nonce, Direction::Encrypt);
    std::string secret = Run(context.get(), plain).value();
    std::string tag(tagSize, '\0');
    EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, tagSize, tag.data());
    return nonce + tag + secret;
}

std::optional<std::string> Unseal(std::string_view sealed, std::string_view key) {
    CheckSealKey(key);
    if (sealed.size() < nonceSize + tagSize) return std::nullopt;
    std::string tag(sealed.substr(nonceSize, tagSize));
    Context context = Begin(EVP_aes_256_gcm(), key, sealed.substr(0, nonceSize), Direction::Decrypt);
    EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, tagSize, tag.data());
    return Run(context.get(), sealed.substr(nonceSize + tagSize));
}

} // namespace engine
