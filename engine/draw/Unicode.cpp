/*
 * Judges single characters by the general category that HarfBuzz's default Unicode functions give
 * them, and keeps nothing between calls.
 */
#include "engine/draw/Unicode.h"

#include <hb.h>
#include <string_view>

namespace engine {
namespace {

/// Punctuation that belongs to what stands before it. Unicode has it in one category with "@" and "#".
constexpr std::u32string_view followingMarks = U"!%,.:;?…‥·、。・！％，．：；？､｡･々ー～";

} // namespace

bool IsUnicodeNumber(char32_t letter) {
    const auto category = hb_unicode_general_category(hb_unicode_funcs_get_default(), letter);
    return category == HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER ||
           category == HB_UNICODE_GENERAL_CATEGORY_LETTER_NUMBER ||
           category == HB_UNICODE_GENERAL_CATEGORY_OTHER_NUMBER;
}

bool MayBreakBetween(char32_t before, char32_t after) {
    auto* functions = hb_unicode_funcs_get_default();
    const auto first = hb_unicode_general_category(functions, before);
    const auto second = hb_unicode_general_category(functions, after);
    // Both neighbours have a say. Between "「" and "a" the first is an opening mark, so the answer
    // is no. Between "a" and "," the comma counts as other punctuation, which the four category
    // tests let through; only the list forbids that break.
    return first != HB_UNICODE_GENERAL_CATEGORY_OPEN_PUNCTUATION &&
           first != HB_UNICODE_GENERAL_CATEGORY_INITIAL_PUNCTUATION &&
           second != HB_UNICODE_GENERAL_CATEGORY_CLOSE_PUNCTUATION &&
           second != HB_UNICODE_GENERAL_CATEGORY_FINAL_PUNCTUATION && followingMarks.find(after) == followingMarks.npos;
}

} // namespace engine
