#include "engine/assets/Instantiate.h"

#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Scenes.h"
#include "engine/core/TypeName.h"

#include <cstring>

namespace engine {
namespace {

/// Copies objects in two steps: first all objects and components, then their fields, so that references find the copies.
class ObjectCopier {
public:
    explicit ObjectCopier(const std::vector<SceneObject*>& originals) : originals(originals) {}

    std::vector<SceneObject*> Copy(SceneObject* parent, Scene& scene) {
        for (SceneObject* original : originals) {
            copies.push_back(&CopyTree(*original, {.parent = parent, .isActive = false, .scene = &scene}));
        }
        for (std::size_t i = 0; i < originals.size(); ++i) FillTree(*originals[i], *copies[i]);
        return std::move(copies);
    }

private:
    SceneObject& CopyTree(const SceneObject& original, const SceneObject::Options& options) {
        SceneObject& copy = SceneObject::Create(original.Name(), options);
        copy.tag = original.tag;
        copy.layer = original.layer;
        const Transform& place = original.GetTransform();
        copy.GetTransform().SetLocalPosition(place.LocalPosition());
        copy.GetTransform().SetLocalRotation(place.LocalRotation());
        copy.GetTransform().SetLocalScale(place.LocalScale());

        for (Component* component : original.Components()) {
            const Class& found = ClassOf(*component);
            Component& added = *found.makeComponent();
            added.SetEnabled(component->IsEnabled());
            copy.Attach(added, found.hooks);
        }
        for (SceneObject* child : original.Children()) {
            CopyTree(*child, {.parent = &copy, .isActive = child->IsActiveSelf()});
        }
        return copy;
    }

    static const Class& ClassOf(const Component& component) {
        const Class* found = Classes::Current().Of(component);
        if (!found) throw std::logic_error(TypeName(typeid(component)) + " was never added to the classes");
        return *found;
    }

    void FillTree(const SceneObject& original, SceneObject& copy) {
        for (std::size_t i = 0; i < original.Components().size(); ++i) {
            Component& component = *original.Components()[i];
            CopyRecord(*ClassOf(component).type, dynamic_cast<void*>(copy.Components()[i]),
                       dynamic_cast<void*>(&component));
        }
        for (std::size_t i = 0; i < original.Children().size(); ++i) {
            FillTree(*original.Children()[i], *copy.Children()[i]);
        }
    }

    void CopyRecord(const Type& type, void* to, const void* from) {
        for (const Field& field : type.Fields()) CopyValue(*field.type, field.In(to), field.In(from));
    }

    void CopyValue(const Type& type, void* to, const void* from) {
        switch (type.kind) {
        case TypeKind::Bool:
        case TypeKind::Integer:
        case TypeKind::Real:
        case TypeKind::Enum:
            std::memcpy(to, from, type.size);
            break;
        case TypeKind::Text:
            *static_cast<std::string*>(to) = *static_cast<const std::string*>(from);
            break;
        case TypeKind::Record:
            CopyRecord(type, to, from);
            break;
        case TypeKind::Holder:
            CopyHeld(type, to, from);
            break;
        case TypeKind::List:
            CopyList(type, to, from);
            break;
        case TypeKind::Map:
            CopyMap(type, to, from);
            break;
        case TypeKind::Custom:
            if (const ReferenceAccess* reference = ReferenceOf(type)) {
                reference->set(to, CopyOf(reference->get(from)));
            } else {
                type.custom->copy(to, from);
            }
            break;
        }
    }

    void CopyHeld(const Type& type, void* to, const void* from) {
        const void* held = type.holder->get(const_cast<void*>(from));
        if (held) {
            CopyValue(type.element(), type.holder->make(to), held);
        } else {
            type.holder->reset(to);
        }
    }

    void CopyList(const Type& type, void* to, const void* from) {
        const Type& element = type.element();
        std::size_t count = type.list->count(from);
        type.list->clear(to);
        for (std::size_t i = 0; i < count; ++i) {
            CopyValue(element, type.list->append(to), type.list->at(const_cast<void*>(from), i));
        }
    }

    void CopyMap(const Type& type, void* to, const void* from) {
        struct Walk {
            ObjectCopier& copier;
            const Type& type;
            void* to;
        } walk{*this, type, to};
        type.map->clear(to);
        type.map->walk(const_cast<void*>(from), &walk, [](void* context, const void* key, void* value) {
            auto& walk = *static_cast<Walk*>(context);
            walk.copier.CopyValue(walk.type.element(), walk.type.map->insert(walk.to, key), value);
        });
    }

    /// What stands in the copy where `target` stands in the original; `target` itself when it lies outside.
    Destroyable* CopyOf(Destroyable* target) const {
        auto* component = dynamic_cast<Component*>(target);
        auto* object = component ? &component->GetObject() : dynamic_cast<SceneObject*>(target);
        SceneObject* copy = object ? CopyOfObject(*object) : nullptr;
        if (!copy) return target;
        if (!component) return copy;
        const auto& components = object->Components();
        auto place = std::find(components.begin(), components.end(), component) - components.begin();
        return copy->Components()[place];
    }

    SceneObject* CopyOfObject(SceneObject& object) const {
        auto top = std::find(originals.begin(), originals.end(), &object);
        if (top != originals.end()) return copies[top - originals.begin()];
        SceneObject* parent = object.Parent();
        SceneObject* copyOfParent = parent ? CopyOfObject(*parent) : nullptr;
        return copyOfParent ? copyOfParent->Children()[object.SiblingIndex()] : nullptr;
    }

    const std::vector<SceneObject*>& originals;
    std::vector<SceneObject*> copies;
};

} // namespace

std::vector<SceneObject*> Instantiate(const std::vector<SceneObject*>& originals, SceneObject* parent, Scene& scene) {
    std::vector<SceneObject*> copies = ObjectCopier(originals).Copy(parent, scene);
    std::vector<SceneObject*> active;
    for (std::size_t i = 0; i < copies.size(); ++i) {
        if (originals[i]->IsActiveSelf()) active.push_back(copies[i]);
    }
    SceneObject::Activate(active);
    return copies;
}

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent) {
    std::vector originals{const_cast<SceneObject*>(&original)};
    return *Instantiate(originals, parent, App::Current().GetScenes().Active()).front();
}

Component& InstantiateComponent(const Component& original, SceneObject* parent) {
    SceneObject& object = original.GetObject();
    const auto& components = object.Components();
    auto place = std::find(components.begin(), components.end(), &original) - components.begin();
    return *Instantiate(object, parent).Components()[place];
}

} // namespace engine
