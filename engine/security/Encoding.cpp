#include "engine/security/Encoding.h"

namespace engine {
namespace {

constexpr std::string_view lowerDigits = "0123456789abcdef";
constexpr std::string_view upperDigits = "0123456789ABCDEF";
constexpr std::string_view base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string WriteHex(std::string_view bytes, std::string_view digits) {
    std::string text;
    text.reserve(bytes.size() * 2);
    for (unsigned char byte : bytes) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

int Base64Digit(char c) {
    if (c == '-') return 62;
    if (c == '_') return 63;
    std::size_t digit = base64Digits.find(c);
    return digit == std::string_view::npos ? -1 : static_cast<int>(digit);
}

} // namespace

std::string ToHex(std::string_view bytes) {
    return WriteHex(bytes, lowerDigits);
}

std::string ToUpperHex(std::string_view bytes) {
    return WriteHex(bytes, upperDigits);
}

std::optional<std::string> FromHex(std::string_view text) {
    if (text.size() % 2 != 0) return std::nullopt;
    std::string bytes;
    for (std::size_t i = 0; i < text.size(); i += 2) {
        int high = HexDigit(text[i]);
        int low = HexDigit(text[i + 1]);
        if (high < 0 || low < 0) return std::nullopt;
        bytes += static_cast<char>(high * 16 + low);
    }
    return bytes;
}

std::string ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
        std::uint32_t group = 0;
        for (std::size_t k = 0; k < 3; ++k)
            group = group << 8 | (k < count ? static_cast<unsigned char>(bytes[i + k]) : 0);
        for (std::size_t k = 0; k < 4; ++k) text += k <= count ? base64Digits[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::string ToBase64Url(std::string_view bytes) {
    std::string text = ToBase64(bytes);
    std::replace(text.begin(), text.end(), '+', '-');
    std::replace(text.begin(), text.end(), '/', '_');
    text.erase(text.find_last_not_of('=') + 1);
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    std::size_t length = text.find_last_not_of('=') + 1;
    if (text.size() - length > 2 || length % 4 == 1) return std::nullopt;
    std::string bytes;
    bytes.reserve(length * 3 / 4);
    std::uint32_t group = 0;
    int bits = 0;
    for (char c : text.substr(0, length)) {
        int digit = Base64Digit(c);
        if (digit < 0) return std::nullopt;
        group = group << 6 | static_cast<std::uint32_t>(digit);
        bits += 6;
        if (bits < 8) continue;
        bits -= 8;
        bytes += static_cast<char>(group >> bits & 255);
    }
    return bytes;
}

} // namespace engine
