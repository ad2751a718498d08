/*
 * Covers the game with a made-up ad and waits, frame by frame, until its time is up or it is
 * closed. `Show` builds the screen and owns its life; the close button only sets `wasClosed`
 * through `TakeBack`, which the waiting loop reads on its next pass.
 */
#include "engine/services/local/LocalAdScreen.h"

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/Dial.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiRect.h"

namespace engine {

Task<bool> LocalAdScreen::Show(double seconds) {
    constexpr int aboveEverything = 1000;
    SceneObject& object = Screen::Create("LocalAd", aboveEverything).GetObject();
    // The loop below uses the object over many frames, during which the scene may change.
    object.KeepAcrossScenes();
    const Ref<LocalAdScreen> ad = &object.AddComponent<LocalAdScreen>();
    const Ref<Dial> progress = &ad->Build();
    uiInput->CancelPointers();
    uiInput->SetFocus(nullptr);

    const double begin = Time::UnscaledNow();
    // With zero seconds the loop is never entered, so nothing is divided by zero and the ad counts
    // as watched.
    while (!ad->wasClosed && Time::UnscaledNow() < begin + seconds) {
        // Half a second into an ad of two seconds, the ring is filled to 0.25.
        progress->fill = static_cast<float>((Time::UnscaledNow() - begin) / seconds);
        co_await NextFrame();
    }
    // Read before the object that holds the flag is destroyed.
    const bool wasWatched = !ad->wasClosed;
    Destroy(&ad->GetObject());
    co_return wasWatched;
}

// Returns the ring, the one part that `Show` changes later.
Dial& LocalAdScreen::Build() {
    auto add = [this](std::string name, glm::vec2 position, glm::vec2 size) -> SceneObject& {
        UiRect& rect = UiRect::Create(std::move(name), GetObject());
        rect.Pin({0.5f, 0.5f}, position, size);
        return rect.GetObject();
    };
    auto write = [&](float y, std::string style, std::string words) {
        Text& text = add("text", {0, y}, {900, 120}).AddComponent<Text>();
        text.style = std::move(style);
        text.text = std::move(words);
    };
    SceneObject& cover = add("cover", {}, {});
    cover.rect->Fill();
    cover.rect->fillsWindow = true;
    cover.AddComponent<Image>().style = "background";

    add("icon", {0, 220}, {180, 180}).AddComponent<Image>().sprite = "movie";
    Dial& progress = add("progress", {0, 220}, {340, 340}).AddComponent<Dial>();
    progress.thickness = 20;
    progress.color = theme->ColorOf("purple");
    // The two texts are 120 apart, the height of each, so they stack without overlapping.
    write(-70, "title", "A stand-in for an ad");
    write(-190, "muted", "Wait until the ring is full. Closing it earlier gives no reward.");

    SceneObject& close = add("btnCloseAd", {}, {});
    close.rect->Pin({1, 1}, {-40, -40}, {96, 96});
    Image& face = close.AddComponent<Image>();
    face.style = "button.dark";
    face.sprite = "close";
    close.AddComponent<Button>().onClick.Add(this, &LocalAdScreen::TakeBack);
    BackKey::Listen();
    return progress;
}

} // namespace engine
