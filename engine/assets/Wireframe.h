#pragma once
#include "engine/core/SceneObject.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class UiRect;
struct Class;
struct Field;
struct ReferenceAccess;
struct Type;

/// Builds the objects of a screen or widget class that has no authored layout yet, from the class's fields: each text,
/// button, picture, list and inner widget gets an object that its field refers to, in the order of the fields, below a
/// header in a scrolling column. An authored layout later only replaces the arrangement.
///
/// Fields named "…Prefab" or "…Template" get a template of their own to copy from.
class Wireframe {
public:
    enum class Frame {
        Page,   // covers the screen
        Dialog, // lies in the middle of it
        Part    // a widget or cell, as high as its content
    };
    /// Windows and panels are pages, popups dialogs, all other classes parts.
    static Frame FrameOf(std::string_view path);

    /// The dormant object that is copied whenever the screen opens.
    static SceneObject& Build(const Class& of, Frame frame);

    /// "btnClose" reads "Close", "txtHeroName" "Hero Name".
    static std::string LabelOf(std::string_view fieldName);

private:
    Component& Start(const Class& of, Frame frame);
    SceneObject& AddPage(SceneObject& root, std::string_view title);
    SceneObject& AddDialog(SceneObject& root, std::string_view title);

    /// Gives all references of a record their objects, below `column`.
    void FillFields(const Type& type, void* record, SceneObject& column);
    void FillValue(const Type& type, void* value, std::string_view name, SceneObject& column);
    void FillReference(const ReferenceAccess& access, void* reference, std::string_view name, SceneObject& column);
    void FillList(const Type& type, void* list, std::string_view name, SceneObject& column);
    void FillMap(const Type& type, void* map, std::string_view name, SceneObject& column);
    SceneObject* AddWidget(const Class& of, std::string_view name, SceneObject& column);

    std::vector<const Class*> within; // those being built: a class that contains itself ends there
};

} // namespace engine
