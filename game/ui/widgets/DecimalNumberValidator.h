#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/draw/Unicode.h"
#include "engine/ui/InputField.h"

namespace game {

/// Lets the `InputField` on its object take numbers and one separator. A comma becomes a point.
class DecimalNumberValidator final : public engine::Component {
public:
    REFLECT(DecimalNumberValidator)

    static char32_t Validate(const std::string& text, std::size_t caret, char32_t letter) {
        if (engine::IsUnicodeNumber(letter)) return letter;
        const bool isSeparator = letter == '.' || letter == ',';
        return isSeparator && text.find_first_of(".,") == text.npos ? '.' : 0;
    }

    void OnCreated() override {
        if (auto* field = GetComponent<engine::InputField>()) field->validator = Validate;
    }
};

} // namespace game
