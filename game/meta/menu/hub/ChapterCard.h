#pragma once
#include "engine/core/SceneObject.h"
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
    engine::Ref<engine::SceneObject> prizeDot; // first-clear rewards of any chapter wait for the player
    REFLECT(ChapterCard, txtChapter, txtChapterName, sldProgress, txtProgress, txtPrice, prizeDot)

    /// As the session knows it.
    void Reload();
};

} // namespace game
