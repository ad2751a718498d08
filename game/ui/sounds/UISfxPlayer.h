#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

#include <string>

namespace game {

/// Plays one row of the sounds' table; the classes below say when.
class UISfxPlayer : public engine::Component {
public:
    int playSfxDataId = 0;
    REFLECT(UISfxPlayer, playSfxDataId)

    /// Early in the game's start, as soon as the table is there.
    engine::Task<> PlaySfx();
};

/// At each click of the button or toggle on its object.
class ButtonUISfxPlayer final : public UISfxPlayer {
public:
    REFLECT_DERIVED(ButtonUISfxPlayer, UISfxPlayer)
    void OnCreated() override;
};

/// Whenever the window or panel on its object has come in.
class WindowUISfxPlayer final : public UISfxPlayer {
public:
    REFLECT_DERIVED(WindowUISfxPlayer, UISfxPlayer)
    void OnCreated() override;
};

/// Whenever its object comes into sight.
class EffectUISfxPlayer final : public UISfxPlayer {
public:
    REFLECT_DERIVED(EffectUISfxPlayer, UISfxPlayer)
    void OnEnabled() override { Start(PlaySfx()); }
};

/// Whenever the text on its object changes, such as the seconds of a countdown.
class TextUISfxPlayer final : public UISfxPlayer {
public:
    REFLECT_DERIVED(TextUISfxPlayer, UISfxPlayer)
    void OnEnabled() override { shown.clear(); }
    void OnFrame() override;

private:
    std::string shown;
};

} // namespace game
