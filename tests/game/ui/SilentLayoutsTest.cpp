/*
 * Looks through the JSON layouts of the assets for buttons, toggles and popups without a sound
 * player. The test loads each layout, FindSilent goes down its tree, and the paths found are
 * gathered in one list that must end up empty. Gathering them first lets a single failure name
 * them all.
 */
#include "engine/core/Paths.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/ui/sounds/UISfxPlayer.h"
#include "tests/game/ui/ScreenRig.h"

#include <filesystem>

using namespace engine;

namespace {

bool CanBePressed(const SceneObject& object) {
    return object.GetComponent<Button>() || object.GetComponent<Toggle>();
}

void FindSilent(const SceneObject& object, const std::string& path, std::vector<std::string>& silent) {
    if (CanBePressed(object) && !object.GetComponent<game::ButtonUISfxPlayer>()) silent.push_back(path);
    // The path grows by the name of each child, so it leads from the layout to the silent object.
    for (const SceneObject* child : object.Children())
        FindSilent(*child, fmt::format("{}/{}", path, child->Name()), silent);
}

TEST(Layouts, GiveEveryButtonAndPopupItsSound) {
    ScreenRig rig;
    const std::filesystem::path folder = Paths::Assets() / "layouts";
    std::vector<std::string> silent;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() != ".json") continue;
        // Load takes a path without extension, and the prefix below needs forward slashes on every
        // platform.
        const std::string path = std::filesystem::relative(file.path(), folder).replace_extension().generic_string();
        const Ref<SceneObject> layout = Assets::Load<SceneObject>(path);
        FindSilent(*layout, path, silent);
        const bool isPopup = path.starts_with("UI/Popups/");
        if (isPopup && !layout->GetComponent<game::WindowUISfxPlayer>()) silent.push_back(path);
    }
    EXPECT_EQ(fmt::format("{}", fmt::join(silent, "\n")), "")
        << "add a ButtonUISfxPlayer, or to a popup a WindowUISfxPlayer";
}

} // namespace
