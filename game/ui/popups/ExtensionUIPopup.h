#pragma once

namespace engine {
class Popup;
}

namespace game {

class ExtensionUIPopup {
public:
    /// Brings a popup above everything else, loading screens included, once these have settled.
    static void SetPopupOverrideSorting(engine::Popup& popup);
};

} // namespace game
