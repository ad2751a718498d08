#pragma once
#include "engine/core/SceneObject.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Class;
struct ReferenceAccess;
struct Type;

/// Builds the objects of a screen or widget class that has no authored layout yet, from the class's fields: each text,
/// button, picture, list and inner widget gets an object that its field refers to, in the order of the fields, in a
/// scrolling column below a header. An authored layout later only replaces the arrangement.
///
/// Fields named "…Prefab", "…Template" or "…CellView" get a template of their own to copy from. A widget class with a
/// layout of its name in "Parts/" looks like that on every screen.
class Wireframe {
public:
    /// The dormant object that is copied whenever the screen opens. The path that it was asked for by decides with the
    /// class's name how it looks: a whole page, a dialog, or a part of some other screen. What lies in none of the
    /// folders of screens is just an object with the component.
    static SceneObject& Build(const Class& of, std::string_view path);

    /// "btnClose" reads "Close", "txtHeroName" "Hero Name".
    static std::string LabelOf(std::string_view fieldName);

private:
    /// Gives all empty references of a record their objects, below `column`.
    void FillFields(const Type& type, void* record, SceneObject& column);
    void FillValue(const Type& type, void* value, std::string_view name, SceneObject& column);
    void FillList(const Type& type, void* list, std::string_view name, SceneObject& column);
    void FillMap(const Type& type, void* map, std::string_view name, SceneObject& column);
    void FillReference(const ReferenceAccess& access, void* reference, std::string_view name, SceneObject& column);
    /// A widget of the game's own: a box with its parts.
    void FillPart(Component& component, const Type& type, const std::string& caption, SceneObject& object);
    static SceneObject& AddHolder(std::string_view name, SceneObject& column);

    std::vector<Component*> within; // the classes being built, from the outside to the inside
    SceneObject* header = nullptr;  // takes the button that closes the screen
};

} // namespace engine
