#pragma once
#include "game/core/SingletonScriptableObject.h"

#include <string>
#include <vector>

namespace game {

/// What the settings screen offers.
class ScriptableSettingUIData : public SingletonScriptableObject<ScriptableSettingUIData> {
public:
    std::vector<std::string> supportLanguages; // their names
    std::string termOfServiceUrl;
    std::string privacyPolicyUrl;
    REFLECT(ScriptableSettingUIData, supportLanguages, termOfServiceUrl, privacyPolicyUrl)
};

} // namespace game
