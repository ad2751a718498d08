#include "game/hud/tutorials/IntroFilm.h"

#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "game/ui/sounds/UISounds.h"

#include <algorithm>

using namespace engine;

namespace game {

void IntroFilm::Play() {
    time = 0;
    GetObject().SetActive(true);
    ShowCaption();
}

void IntroFilm::OnFrame() {
    const float before = time;
    time = std::min(time + Time::UnscaledDelta(), length);
    ShowCaption();
    for (const Cue& cue : cues) {
        IUISounds* sounds = cue.at >= before && cue.at < time ? FindFirst<IUISounds>() : nullptr;
        if (sounds) sounds->PlayUISfx(cue.sfxID, cue.pitch, cue.volume, -1, 0);
    }
}

void IntroFilm::ShowCaption() {
    constexpr float fadeSeconds = 0.3f;
    const auto shown = std::ranges::find_if(captions, [this](const Caption& caption) { return time < caption.to; });
    const bool isOver = shown == captions.end();
    txtCaption->text = isOver ? "" : shown->text;
    txtCaption->alpha = isOver ? 0 : std::clamp(std::min(time - shown->from, shown->to - time) / fadeSeconds, 0.f, 1.f);
}

void IntroFilm::Draw(Canvas& canvas, const Rect& area) {
    canvas.FillRect(area, Rgb(0x0C1024));
    if (!film) return;
    // The film is painted wider and higher than its frame, for windows of other shapes.
    auto saved = canvas.Save();
    canvas.Move(area.Center() - film->size / 2.0f);
    film->DrawAt(canvas, time);
}

} // namespace game
