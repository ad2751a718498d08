/*
 * Small displays for a running match: a frame rate text that renews itself, and two that change
 * only when told to. The latter also switch their own object on and off.
 */
#include "game/arena/world/widgets/MatchWidgets.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/data/TextFormat.h"

#include <fmt/format.h>

using namespace engine;

namespace arena {
namespace {

// The step through float rounds away noise: a delta of 0.1f gives 9.99999985 as a double, which
// would be cut to 9 but becomes 10.
int FramesPerSecond(double frames, double seconds) {
    return seconds > 0 ? static_cast<int>(static_cast<float>(frames / seconds)) : 0;
}

} // namespace

void FpsDisplayController::OnFrame() {
    time = std::max(time - Time::Delta(), 0.0f);
    if (time > 0) return;
    time = 1;
    text->text = fmt::format("FPS: {} | AVG: {}", FramesPerSecond(1, Time::Delta()),
                             FramesPerSecond(static_cast<double>(Time::FrameCount()), Time::UnscaledNow()));
}

void SpectatorCountComponent::SetCount(int count) {
    // Zero or less hides the object.
    textCount->SetNumber(count);
    GetObject().SetActive(count > 0);
}

void InspectorModePanel::Show(std::string_view playerName) {
    textFollowing->text = FormatText(followingText, EscapeMarkup(playerName));
    GetObject().SetActive(true);
}

void InspectorModePanel::Hide() {
    GetObject().SetActive(false);
}

} // namespace arena
