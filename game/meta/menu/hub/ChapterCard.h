#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace game {

/// How far the player has come in the latest open chapter of the campaign, and what the next run costs.
class ChapterCard final : public engine::Component {
public:
    engine::Ref<engine::Text> txtChapter;
    engine::Ref<engine::Text> txtChapterName;
    engine::Ref<engine::Slider> sldProgress;
    engine::Ref<engine::Text> txtProgress;
    engine::Ref<engine::Text> txtPrice;
    REFLECT(ChapterCard, txtChapter, txtChapterName, sldProgress, txtProgress, txtPrice)

    /// As the session knows it.
    void Reload();
};

} // namespace game
