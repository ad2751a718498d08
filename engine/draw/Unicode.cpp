#include "engine/draw/Unicode.h"

#include <hb.h>

namespace engine {

bool IsUnicodeNumber(char32_t letter) {
    const auto category = hb_unicode_general_category(hb_unicode_funcs_get_default(), letter);
    return category == HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER ||
           category == HB_UNICODE_GENERAL_CATEGORY_LETTER_NUMBER ||
           category == HB_UNICODE_GENERAL_CATEGORY_OTHER_NUMBER;
}

} // namespace engine
