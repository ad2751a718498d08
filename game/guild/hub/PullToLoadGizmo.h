#pragma once
#include "engine/screens/PullToRefresh.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"

namespace game {

/// Says what letting go of a pulled list will do.
class TextPullToRefreshGraphic final : public engine::Component {
public:
    engine::Ref<engine::Text> textGraphic;
    std::string topText, bottomText;
    REFLECT(TextPullToRefreshGraphic, textGraphic, topText, bottomText)

    void OnPull(double power) { textGraphic->text = power < 0 ? bottomText : topText; }
};

/// The indicator of a guild's list that is pulled beyond its end: it follows the pull from a rest place to a target,
/// ever more slowly.
class PullToLoadGizmo final : public engine::PullGizmo {
public:
    engine::Ref<engine::UiRect> indicator;
    engine::Ref<engine::UiRect> pullStartInitial, pullStartTarget;
    engine::Ref<engine::UiRect> pullEndInitial, pullEndTarget; // optional: then the others serve both ends
    engine::Ref<TextPullToRefreshGraphic> indicatorGraphic;    // optional
    REFLECT_DERIVED(PullToLoadGizmo, PullGizmo, indicator, pullStartInitial, pullStartTarget, pullEndInitial,
                    pullEndTarget, indicatorGraphic)

    void OnPull(double power) override;
};

} // namespace game
