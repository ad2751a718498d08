/*
 * Decides on each frame whether the menu's idle clock rests or runs, from the time since the last
 * input and the state of the UI tutorial.
 */
#include "game/meta/menu/hub/MenuRest.h"

#include "engine/core/IdleClock.h"
#include "engine/ui/UiInput.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/hud/tutorials/UITutorial.h"

using namespace engine;

namespace game {
namespace {

bool IsTeachingSomething() {
    const TutorialSystem* tutorials = TutorialSystem::TryInstance();
    return tutorials && tutorials->uiTutorial && tutorials->uiTutorial->IsTeaching();
}

} // namespace

void MenuRest::OnFrame() {
    const bool isIdle = uiInput->IdleSeconds() >= seconds && !IsTeachingSomething();
    isIdle ? idleClock->Rest() : idleClock->Wake();
}

// Without this a disabled component could leave the clock at rest, with no later frame to wake it.
void MenuRest::OnDisabled() {
    idleClock->Wake();
}

} // namespace game
