/*
 * Builds a version label that outlives scene changes and hides itself after one frame, and fills
 * in the version on a text from a layout.
 */
#include "game/ui/widgets/TextVersion.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/UiRect.h"
#include "game/core/AppVersion.h"

using namespace engine;

namespace game {

void TextVersion::OnCreated() {
    GetObject().KeepAcrossScenes();
    GetObject().rect->Pin({1, 0}, {0, 0}, {500, 100});
    Text& label = GetObject().GetOrAddComponent<Text>();
    label.text = fmt::format("v. {}", appVersion->name);
    label.size = 50;
    label.align = TextAlign::Right;
    label.vertical = Text::Vertical::Bottom;
}

void TextVersion::OnFrame() {
    // Tests the flag before setting it, so the first call leaves the label visible and the second
    // hides it.
    if (showed) GetObject().SetActive(false);
    showed = true;
}

void TextVersionComponent::OnStarted() {
    txtVersion->text = fmt::format("Version: {}", appVersion->name);
}

} // namespace game
