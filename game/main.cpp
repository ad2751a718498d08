#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Time.h"
#include "engine/play/Program.h"
#include "engine/ui/Image.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"
#include "game/backend/core/APIManager.h"
#include "game/content/ContentCheck.h"
#include "game/flow/GameClasses.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/KovexSdkSettings.h"
#include "localserver/LocalServer.h"

using namespace engine;

namespace {

PerApp<std::unique_ptr<localserver::LocalServer>> localServer;

/// Without the address of another one, the game brings its own server along.
void ChooseServer(const ProgramOptions& options) {
    std::string url = options.server;
    if (url.empty()) {
        App& app = App::Current();
        *localServer = std::make_unique<localserver::LocalServer>(localserver::LocalServer::Options{
            .folder = options.profile, .stallInGameTime = app.HasVirtualTime(), .clock = &app.GetClock()});
        url = (*localServer)->Url();
    }
    if (!url.ends_with('/')) url += '/';
    game::APIManager::Config().UseServer(url);
    game::KovexSdkSettings::Instance().UseServer(url);
}

/// Counts frames until there is a first screen.
class FrameCounter : public Component {
public:
    void OnFrame() override {
        auto& text = *GetComponent<Text>();
        text.text = fmt::format("Frame {}", Time::FrameCount());
    }
};

void ShowFirstScreen(const ProgramOptions& options) {
    game::AddGameClasses(Classes::Current());
    ChooseServer(options);
    game::AutoInitialize::OnLoad();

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
