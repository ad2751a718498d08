#pragma once
#include "engine/core/Scenes.h"
#include "engine/core/TypeName.h"
#include "game/ui/panels/BasePanel.h"

#include <string>
#include <vector>

namespace game {

class UIPanel;

/// Opens panels by key, which for most is the name of their class. A closed panel is kept and serves the next opening.
///
///     if (auto* card = PanelM::Open<FuseItemPanel>()) card->Setup(item);
///
/// Templates lie in "Panels/"; a key that has none there may be a label of the catalogue.
class PanelM {
public:
    /// In front of everything else in its container. None, and an error in the log, when there is no such panel. A key
    /// that is open already gets a second panel.
    static BasePanel* Open(const std::string& panelKey, UIPanel& container = DefaultContainer());
    /// Throws `std::bad_cast` when the panel of this name is of another class.
    template <class T>
    static T* Open(UIPanel& container = DefaultContainer()) {
        BasePanel* panel = Open(engine::TypeName<T>(), container);
        return panel ? &dynamic_cast<T&>(*panel) : nullptr;
    }
    template <class T>
    static T* OpenOnTop() {
        return Open<T>(Top());
    }
    /// The same for what is never there twice: one that is shown already stays.
    template <class T>
    static T* Keep(UIPanel& container = DefaultContainer()) {
        T* shown = GetPanel<T>();
        return shown && shown->IsVisible() ? shown : Open<T>(container);
    }
    template <class T>
    static T* KeepOnTop() {
        return Keep<T>(Top());
    }

    /// The topmost panel of a class in any container, closed ones included.
    template <class T>
    static T* GetPanel() {
        for (BasePanel* panel : AllPanels()) {
            if (auto* found = dynamic_cast<T*>(panel)) return found;
        }
        return nullptr;
    }
    /// Closes all open panels of other classes and returns the last one of this class.
    template <class T>
    static T* HideAllExcept() {
        T* last = nullptr;
        for (const engine::Ref<BasePanel>& panel : OpenPanels()) {
            if (auto* kept = dynamic_cast<T*>(panel.Get())) {
                last = kept;
            } else if (panel) {
                panel->TurnOff();
            }
        }
        return last;
    }

    /// The oldest container of a class.
    template <class T>
    static T* GetContainer() {
        return engine::FindFirst<T>(true);
    }
    /// That of the scene, on its own screen. Made when there is none.
    static UIPanel& DefaultContainer();
    /// Above all scenes, and kept when they change.
    static UIPanel& Top();

    /// Those that were opened by key and not closed since; one for each key.
    static std::vector<engine::Ref<BasePanel>> OpenPanels();
    static bool IsOpen(const BasePanel& panel);
    /// Whether it waits for its next opening.
    static bool IsClosed(const BasePanel& panel);

    /// Forgets which panels are open, without touching them. Closed ones still serve the next opening.
    static void ClearAll();

private:
    friend class BasePanel;
    /// False when another panel of its key waits already, so that nobody would ever open this one again.
    static bool Keep(BasePanel& closed);
    static void Forget(const BasePanel& panel);

    static std::vector<BasePanel*> AllPanels();
};

} // namespace game
