#include "engine/assets/Classes.h"
#include "game/account/login/LoginServices.h"
#include "game/hud/tutorials/TutorialSystem.h"

namespace game {

void AddTutorialClasses(engine::Classes& classes) {
    loginServices->hasOpenTutorial = [] { return !TutorialSystem::Instance().KnowsBasics(); };
    loginServices->playTutorial = [] { TutorialSystem::Instance().PlayBasics(); };
    loginServices->skipTutorials = [] { TutorialSystem::Instance().CompleteAll(); };

    // One line for each class of this folder that data names.
    classes.Add<TutorialSystem>();
}

} // namespace game
