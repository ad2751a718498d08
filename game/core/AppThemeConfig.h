#pragma once
#include "engine/data/Reflect.h"
#include "game/core/SingletonScriptableObject.h"

#include <string>

namespace game {

/// Pictures behind the big screens, as sprites. Without one a screen keeps the background of its layout.
class AppThemeConfig : public SingletonScriptableObject<AppThemeConfig> {
public:
    std::string loadingBackground; // also of the login window
    std::string mainmenuBackground;
    REFLECT(AppThemeConfig, loadingBackground, mainmenuBackground)
};

} // namespace game
