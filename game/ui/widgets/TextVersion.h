#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Text.h"

namespace game {

/// Puts the version of the app into the lower right corner of the first picture that is drawn, and only of that one.
class TextVersion final : public engine::Component {
public:
    REFLECT(TextVersion)

    void OnCreated() override;
    void OnFrame() override;

private:
    bool showed = false;
};

/// "Version: 1.0.0"
class TextVersionComponent final : public engine::Component {
public:
    engine::Ref<engine::Text> txtVersion;
    REFLECT(TextVersionComponent, txtVersion)

    void OnStarted() override;
};

} // namespace game
