/*
 * Gives `FillData` its children by index: those that exist are shown again, and missing ones are
 * copied from the first. With two children, five elements add three copies; a later fill with one
 * element hides four.
 */
#include "game/ui/lookups/ExtensionUI.h"

#include "engine/assets/Instantiate.h"

using namespace engine;

namespace game {

SceneObject& ExtensionUI::ShowChild(SceneObject& container, int index) {
    const auto& children = container.Children();
    if (children.empty()) throw std::logic_error(container.Name() + " has no child to copy");
    bool isMissing = index >= static_cast<int>(children.size());
    SceneObject& child = isMissing ? Instantiate(*children.front(), &container) : *children[index];
    // An earlier, shorter fill may have hidden this child, or the first one that it was copied
    // from.
    child.SetActive(true);
    return child;
}

void ExtensionUI::HideChildrenFrom(SceneObject& container, std::size_t count) {
    std::vector<SceneObject*> children = container.Children(); // hooks may change them
    for (std::size_t i = count; i < children.size(); i++) children[i]->SetActive(false);
}

} // namespace game
