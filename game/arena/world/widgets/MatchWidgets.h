#pragma once
#include "engine/assets/Reference.h"
#include "engine/ui/Text.h"

namespace arena {

/// The present and the average frame rate, renewed once a second.
class FpsDisplayController : public engine::Component {
public:
    engine::Ref<engine::Text> text;
    REFLECT(FpsDisplayController, text)

    void OnFrame() override;

private:
    float time = 0; // seconds until the next refresh
};

/// How many watch the local player; hidden while nobody does.
class SpectatorCountComponent : public engine::Component {
public:
    engine::Ref<engine::Text> textCount;
    REFLECT(SpectatorCountComponent, textCount)

    void SetCount(int count);
};

/// Names the player whom a spectator follows.
class InspectorModePanel : public engine::Component {
public:
    engine::Ref<engine::Text> textFollowing;
    std::string followingText = "Following <color=#72D5FF>{0}</color>";
    REFLECT(InspectorModePanel, textFollowing, followingText)

    void Show(std::string_view playerName);
    void Hide();
};

} // namespace arena
