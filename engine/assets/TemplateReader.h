#pragma once
#include "engine/core/SceneObject.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class JsonReader;
struct Class;
struct ClassSwap;

/// Reads a template: objects, their components with the values of their fields, and what is below them. It becomes a
/// dormant object that is copied whenever the template is used.
///
///     {
///         "rect": {"pin": "center", "size": [800, 600]},
///         "Image": {"style": "window"},
///         "ConfirmPopup": {"txtTitle": "txtTitle", "btnClose": "top/btnClose", "rowTemplate": "UI/Cells/Row"},
///         "children": [
///             {"name": "txtTitle", "rect": {"pin": "top wide", "size": [0, 90]}, "Text": {"text": "Really?"}},
///             {"name": "btnYes", "template": "UI/Parts/GoldButton", "change": {"label": {"Text": {"text": "Yes"}}}},
///             {"name": "star", "template": "UI/Parts/Star", "copies": 5}
///         ]
///     }
///
/// Keys with a capital letter are components by class; a list gives several of the class. The others:
///     name, tag, layer, active
///     position, rotation (degrees), scale      of the `Transform`; each a number for all axes or [x, y, z]
///     rect                                     of the `UiRect`; see LayoutRect.h
///     children                                 objects below this one
///     template                                 begins with a copy of another file; all other keys change or add to it
///     change                                   the same for objects inside that copy, by name or path
///     classes                                  {"Base": "Derived"}: in that copy, components become a derived class
///     copies                                   so many of this object, named "star 1", "star 2" …
///
/// References are resolved as `Reference.h` tells. A mistake is logged with its place, and the rest still works.
class TemplateReader {
public:
    TemplateReader(std::string fileName, std::string text) : fileName(std::move(fileName)), text(std::move(text)) {}

    /// Creates the objects. Throws when the file is no JSON object at all.
    SceneObject& ReadObjects(std::string name);
    /// Reads the values of all fields. References may lead to other files, and from there back to these objects.
    void FillFields();

private:
    struct Member {
        std::string key;
        std::size_t position;
    };
    struct Filling {
        Component* component;
        const Class* type;
        std::size_t position;
    };

    JsonReader At(std::size_t position) const;
    std::vector<Member> MembersAt(std::size_t position) const;
    static const Member* Find(const std::vector<Member>& members, std::string_view key);
    static const Member* Find(std::vector<Member>&& members, std::string_view key) = delete;
    void Report(std::size_t position, std::string_view mistake) const;

    /// An empty object, or a copy of the template that it names.
    SceneObject* Begin(const std::vector<Member>& members, SceneObject* parent);
    std::vector<ClassSwap> ReadSwaps(const Member* member) const;
    SceneObject* ReadObject(const std::vector<Member>& members, SceneObject& parent);
    void ReadChildren(std::size_t position, SceneObject& parent);
    void Apply(const Member& member, SceneObject& object);
    void SetOwn(const Member& member, SceneObject& object);
    void ChangeInner(std::size_t position, SceneObject& object);
    void SetComponents(const Member& member, SceneObject& object);

    std::string fileName;
    std::string text;
    SceneObject* top = nullptr;
    std::vector<Filling> fillings;
};

} // namespace engine
