#pragma once
#include "engine/ui/ScreenTree.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Finds things among what a player sees at this moment. Lives for one search: nothing may change meanwhile.
class Finder {
public:
    Finder();

    /// See `Play` for how things are named.
    std::vector<SceneObject*> FindAll(std::string_view what) const;

    Rect VisibleArea(const SceneObject& object) const;
    std::string TextOf(const SceneObject& object) const;
    /// A name that is enough to find the object: "lstOffers[2]/btnBuy".
    std::string PathOf(const SceneObject& object) const;
    /// The widgets and texts that are there, for messages.
    std::string Overview() const;

private:
    std::vector<SceneObject*> FindByPath(std::string_view path) const;
    std::vector<SceneObject*> FindByLabel(std::string_view label) const;
    std::vector<SceneObject*> PickIndexed(std::vector<SceneObject*> found, int index) const;
    const Seen* Find(const SceneObject& object) const;

    std::vector<Seen> seen;
};

} // namespace engine
