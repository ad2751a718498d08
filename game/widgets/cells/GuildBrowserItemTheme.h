#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <vector>

namespace game {

/// Colours a row of a list of guilds or of a ranking, so that the player's own stands out.
class GuildBrowserItemTheme final : public engine::Component {
public:
    struct ColorScheme {
        engine::Color mainColor, subColor;
        REFLECT(ColorScheme, mainColor, subColor)
    };
    using Texts = std::vector<engine::Ref<engine::Text>>;

    Texts mainTexts, subTexts;
    engine::Ref<engine::Image> backgroundImage; // both of its colours are those of `specialTheme`
    ColorScheme specialTheme, normalTheme;
    REFLECT(GuildBrowserItemTheme, mainTexts, subTexts, backgroundImage, specialTheme, normalTheme)

    void SetSpecial() { Apply(specialTheme.mainColor, specialTheme); }
    void SetNormalTheme() { Apply(specialTheme.subColor, normalTheme); }

private:
    void Apply(const engine::Color& background, const ColorScheme& scheme) {
        backgroundImage->color = background;
        SetTextsColor(mainTexts, scheme.mainColor);
        SetTextsColor(subTexts, scheme.subColor);
    }
    static void SetTextsColor(const Texts& texts, const engine::Color& color) {
        for (const engine::Ref<engine::Text>& text : texts) text->color = color;
    }
};

} // namespace game
