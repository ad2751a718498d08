#include "engine/assets/Classes.h"
#include "engine/core/Time.h"
#include "engine/play/Program.h"
#include "engine/ui/Image.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"
#include "game/content/ContentCheck.h"
#include "game/flow/GameClasses.h"

using namespace engine;

namespace {

/// Counts frames until there is a first screen.
class FrameCounter : public Component {
public:
    void OnFrame() override {
        auto& text = *GetComponent<Text>();
        text.text = fmt::format("Frame {}", Time::FrameCount());
    }
};

void ShowFirstScreen(const ProgramOptions&) {
    game::AddGameClasses(Classes::Current());

    SceneObject& screen = Screen::Create("StartScreen").GetObject();

    UiRect& background = UiRect::Create("Background", screen);
    background.fillsWindow = true;
    background.Fill();
    background.GetObject().AddComponent<Image>().style = "background";

    UiRect& title = UiRect::Create("Title", screen);
    title.Pin({0.5f, 0.5f}, {0, 60}, {900, 120});
    Text& name = title.GetObject().AddComponent<Text>();
    name.text = "Nimbara";
    name.style = "hero";

    UiRect& counter = UiRect::Create("Counter", screen);
    counter.Pin({0.5f, 0.5f}, {0, -40}, {900, 60});
    counter.GetObject().AddComponent<Text>().style = "muted";
    counter.GetObject().AddComponent<FrameCounter>();
}

} // namespace

int main(int argc, char** argv) {
    return RunProgram({.name = "nimbara",
                       .title = "Nimbara",
                       .start = ShowFirstScreen,
                       .tools = {{"--check-content", "load all content and name what is broken", game::CheckContent}}},
                      argc, argv);
}
