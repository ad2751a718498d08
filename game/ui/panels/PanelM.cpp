/*
 * Keeps panels on two lists, open and closed, and moves them between the two. Opening takes a
 * panel of the key from the closed list or instantiates its template, puts it last under the
 * container, records it as open and turns it on. `Keep` makes the move back and `Forget` drops a
 * panel from both lists; both are left to `BasePanel`. The lists are shared by all containers, so
 * a panel closed in one can be opened again in another.
 */
#include "game/ui/panels/PanelM.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Catalogue.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/ui/Screen.h"
#include "game/ui/panels/UIPanel.h"

#include <limits>

using namespace engine;

namespace game {
namespace {

constexpr int screenOrder = 100; // above the windows, popups and loading screens

using PanelList = std::vector<Ref<BasePanel>>;
struct PanelLists {
    PanelList open;
    PanelList closed;
};
const PerApp<PanelLists> lists;

BasePanel* FindByKey(PanelList& list, const std::string& key) {
    // Refs whose panel is gone must go first, since the search calls `Key()` through each one that
    // is left.
    std::erase_if(list, [](const auto& panel) { return !panel; });
    auto found = std::find_if(list.begin(), list.end(), [&](const auto& panel) { return panel->Key() == key; });
    return found == list.end() ? nullptr : found->Get();
}

Ref<SceneObject> FindTemplate(const std::string& key) {
    if (auto found = Assets::TryLoad<SceneObject>("Panels/" + key)) return found;
    std::vector<std::string> paths = Catalogue::PathsOf(key);
    return paths.empty() ? nullptr : Assets::Load<SceneObject>(paths.front());
}

BasePanel* MakePanel(const std::string& key, SceneObject& parent) {
    Ref<SceneObject> original = FindTemplate(key);
    // A template without a `BasePanel` counts as missing. Checking before the copy is made keeps a
    // useless object out of the container.
    if (!original || !original->GetComponent<BasePanel>()) return nullptr;
    return Instantiate(*original, &parent).GetComponent<BasePanel>();
}

SceneObject& MainCanvas() {
    for (SceneObject* root : App::Current().GetScenes().Active().Roots()) {
        if (root->GetComponent<Screen>()) return *root;
    }
    return Screen::Create("RootUIContainer", screenOrder).GetObject();
}

} // namespace

BasePanel* PanelM::Open(const std::string& panelKey, UIPanel& container) {
    SceneObject& parent = container.GetObject();
    BasePanel* panel = FindByKey(lists->closed, panelKey);
    if (!panel) panel = MakePanel(panelKey, parent);
    if (!panel) {
        Log::Error("Cannot find panel {}", panelKey);
        return nullptr;
    }
    // A panel left on the closed list would be skipped by `TopmostPanel` although it is shown. For
    // a newly made one this changes nothing.
    std::erase(lists->closed, panel);

    SceneObject& object = panel->GetObject();
    object.SetName(panelKey);
    // A reused panel may still hang under the container in which it was last open.
    if (object.Parent() != &parent) object.SetParent(&parent, false);
    object.SetSiblingIndex(-1);
    // A scene's panels take turns with its windows and popups; other containers keep theirs in their own place.
    if (dynamic_cast<RootUIContainer*>(&container)) {
        Screen::Of(object).BringToFront();
    } else {
        Destroy(object.GetComponent<Screen>());
    }
    // The list holds one entry for each key. When a second panel opens under a key that is open
    // already, the first keeps the entry and `IsOpen` stays false for the second.
    if (!FindByKey(lists->open, panelKey)) lists->open.emplace_back(panel);
    panel->TurnOn();
    return panel;
}

UIPanel& PanelM::DefaultContainer() {
    if (auto* found = FindFirst<RootUIContainer>()) return *found;
    return MainCanvas().AddComponent<RootUIContainer>();
}

UIPanel& PanelM::Top() {
    if (auto* found = GetContainer<TopContainer>()) return *found;
    Screen& screen = Screen::Create("TopContainer", screenOrder);
    screen.rank = std::numeric_limits<double>::max(); // also above the panels of a scene without a screen
    return screen.GetObject().AddComponent<TopContainer>();
}

std::vector<BasePanel*> PanelM::AllPanels() {
    std::vector<BasePanel*> all;
    for (UIPanel* container : FindAll<UIPanel>(true)) {
        std::vector<BasePanel*> panels = container->Panels();
        all.insert(all.end(), panels.begin(), panels.end());
    }
    return all;
}

PanelList PanelM::OpenPanels() {
    // The caller gets a copy, so `HideAllExcept` can turn panels off in its loop even if `Keep`
    // takes them off the list meanwhile.
    return lists->open;
}

bool PanelM::IsOpen(const BasePanel& panel) {
    return std::find(lists->open.begin(), lists->open.end(), &panel) != lists->open.end();
}

bool PanelM::IsClosed(const BasePanel& panel) {
    return std::find(lists->closed.begin(), lists->closed.end(), &panel) != lists->closed.end();
}

bool PanelM::Keep(BasePanel& closed) {
    std::erase(lists->open, &closed);
    // The waiting panel may be this very one: closing it twice gives true without a second entry.
    // If another panel waits under the key, the result is false and this one is not stored.
    if (FindByKey(lists->closed, closed.Key())) return IsClosed(closed);
    lists->closed.emplace_back(&closed);
    return true;
}

void PanelM::Forget(const BasePanel& panel) {
    std::erase(lists->open, &panel);
    std::erase(lists->closed, &panel);
}

void PanelM::ClearAll() {
    lists->open.clear();
}

} // namespace game
