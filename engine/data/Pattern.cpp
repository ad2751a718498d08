// Compiles a regular expression once with PCRE2 and then matches or replaces with it. The
// constructor stores the compiled code, which Matches and Replace only read. The width must be
// defined before pcre2.h is included, as it selects the functions for 8-bit text.
#define PCRE2_CODE_UNIT_WIDTH 8
#include "engine/data/Pattern.h"

#include <pcre2.h>
#include <stdexcept>

namespace engine {
namespace {

PCRE2_SPTR Bytes(std::string_view text) {
    return reinterpret_cast<PCRE2_SPTR>(text.data());
}

const pcre2_code* CodeOf(const std::shared_ptr<void>& code) {
    return static_cast<const pcre2_code*>(code.get());
}

} // namespace

Pattern::Pattern(const std::string& pattern) {
    // Invalid UTF-8 in a searched text is no error, it just can't match. A $ matches at the very
    // end only, not before a final line break.
    constexpr auto options = PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF | PCRE2_DOLLAR_ENDONLY;
    int error = 0;
    std::size_t place = 0;
    pcre2_code* compiled = pcre2_compile(Bytes(pattern), pattern.size(), options, &error, &place, nullptr);
    if (!compiled) throw std::invalid_argument(pattern + " is no pattern: fault at " + std::to_string(place));
    // Copies of a Pattern share the compiled code; the last one frees it.
    code = {compiled, [](void* old) { pcre2_code_free(static_cast<pcre2_code*>(old)); }};
}

bool Pattern::Matches(std::string_view text) const {
    constexpr auto options = PCRE2_ANCHORED | PCRE2_ENDANCHORED;
    // One pair of offsets is enough: with more groups the result is 0, which still means found.
    // Negative results, errors included, count as no match.
    pcre2_match_data* match = pcre2_match_data_create(1, nullptr);
    int found = pcre2_match(CodeOf(code), Bytes(text), text.size(), 0, options, match, nullptr);
    pcre2_match_data_free(match);
    return found >= 0;
}

std::string Pattern::Replace(std::string_view text, const std::string& replacement) const {
    constexpr auto options = PCRE2_SUBSTITUTE_GLOBAL | PCRE2_SUBSTITUTE_EXTENDED | PCRE2_SUBSTITUTE_OVERFLOW_LENGTH;
    // A first guess, at least 1 byte. For "ab" it is 5; if the result takes 9, the call asks for
    // 10, and the second round succeeds and is cut to 9.
    std::string result(text.size() * 2 + 1, '\0');
    while (true) {
        std::size_t size = result.size(); // becomes what is needed, with the final zero only when it was too little
        int count =
            pcre2_substitute(CodeOf(code), Bytes(text), text.size(), 0, options, nullptr, nullptr, Bytes(replacement),
                             replacement.size(), reinterpret_cast<PCRE2_UCHAR*>(result.data()), &size);
        if (count < 0 && count != PCRE2_ERROR_NOMEMORY) throw std::runtime_error("a text can't be searched");
        result.resize(size);
        if (count >= 0) return result;
    }
}

} // namespace engine
