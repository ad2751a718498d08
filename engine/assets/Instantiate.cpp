/*
 * Copies trees of scene objects with their components and field values. The copier first builds
 * all the objects, then copies the fields and turns references from the originals to their
 * counterparts. It finds a counterpart by position: the same index among the roots, the children
 * or the components. Only when this is done does Instantiate switch on the copied roots whose
 * originals are on. The versions for one object and for one component rest on the one for a list.
 */
#include "engine/assets/Instantiate.h"

#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Scenes.h"
#include "engine/core/TypeName.h"
#include "engine/data/Values.h"

#include <algorithm>
#include <stdexcept>

namespace engine {
namespace {

/// Copies objects in two steps: first all objects and components, then their fields, so that references find the
/// copies.
class ObjectCopier {
public:
    // Both the list and the swaps are only referred to, so they must outlive the copier. It serves
    // for one call of Copy, which moves the list of copies out.
    ObjectCopier(const std::vector<SceneObject*>& originals, std::span<const ClassSwap> swaps)
        : originals(originals), swaps(swaps) {}

    std::vector<SceneObject*> Copy(SceneObject* parent, Scene& scene) {
        for (SceneObject* original : originals) {
            // Roots begin switched off whatever the original is, so that nothing in the tree
            // becomes active while its fields are still unset.
            copies.push_back(&CopyTree(*original, {.parent = parent, .isActive = false, .scene = &scene}));
        }
        // Filling waits for all the roots, as a field in the first may refer to an object in the
        // last.
        for (std::size_t i = 0; i < originals.size(); ++i) FillTree(*originals[i], *copies[i]);
        return std::move(copies);
    }

private:
    // Components and children are added in the order of the original. FillTree and CopyOf pair
    // them by index, so a skipped or reordered one would give wrong partners.
    SceneObject& CopyTree(const SceneObject& original, const SceneObject::Options& options) {
        SceneObject& copy = SceneObject::Create(original.Name(), options);
        copy.tag = original.tag;
        copy.SetLayer(original.Layer());
        const Transform& place = original.GetTransform();
        copy.GetTransform().SetLocalPosition(place.LocalPosition());
        copy.GetTransform().SetLocalRotation(place.LocalRotation());
        copy.GetTransform().SetLocalScale(place.LocalScale());

        for (Component* component : original.Components()) {
            const Class& found = ClassOfCopy(*component);
            // The class must be able to make a component, which is not checked here;
            // TemplateReader::ReadSwaps lets only such classes through as targets.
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
        const Class* found = classes->Of(component);
        if (!found) throw std::logic_error(TypeName(typeid(component)) + " was never added to the classes");
        return *found;
    }

    const Class& ClassOfCopy(const Component& component) const {
        const Class& own = ClassOf(component);
        // Only the exact class counts: a component of a class derived from `from` keeps its own
        // class. The first matching swap wins.
        auto swap = std::ranges::find(swaps, &own, &ClassSwap::from);
        return swap == swaps.end() ? own : *swap->to;
    }

    void FillTree(const SceneObject& original, SceneObject& copy) {
        for (std::size_t i = 0; i < original.Components().size(); ++i) {
            Component& component = *original.Components()[i];
            const Type& type = *ClassOf(component).type;
            // The cast to void* gives the start of the whole object, where a pointer to its
            // Component part may lie further in. Fields are found from that start.
            void* copied = dynamic_cast<void*>(copy.Components()[i]);
            // After a swap the copy has a type of its own, and its references must be walked by
            // that type to reach the fields of the derived class too.
            const Type& copiedType = swaps.empty() ? type : *ClassOfCopy(component).type;
            CopyFields(type, dynamic_cast<void*>(&component), copiedType, copied);
            PointIntoCopy(copiedType, copied);
        }
        for (std::size_t i = 0; i < original.Children().size(); ++i) {
            FillTree(*original.Children()[i], *copy.Children()[i]);
        }
    }

    /// Turns all references within a copied value from the original to the copy.
    void PointIntoCopy(const Type& type, void* value) {
        // Goes down through records, lists and held values until it meets references. Other kinds
        // are left as they were copied.
        switch (type.kind) {
        case TypeKind::Record:
            for (const Field& field : type.Fields()) PointIntoCopy(*field.type, field.In(value));
            break;
        case TypeKind::List:
            for (std::size_t i = 0; i < type.list->count(value); ++i) {
                PointIntoCopy(type.element(), type.list->at(value, i));
            }
            break;
        case TypeKind::Holder:
            // A shared value may belong to the original as well, so turning its references would
            // change the original. An empty holder is passed over.
            if (void* held = type.holder->share ? nullptr : type.holder->get(value))
                PointIntoCopy(type.element(), held);
            break;
        case TypeKind::Custom:
            if (const ReferenceAccess* reference = ReferenceOf(type)) {
                reference->set(value, CopyOf(reference->get(value)));
            }
            break;
        default: break;
        }
    }

    /// What stands in the copy where `target` stands in the original; `target` itself when it lies outside.
    Destroyable* CopyOf(Destroyable* target) const {
        auto* component = dynamic_cast<Component*>(target);
        auto* object = component ? &component->GetObject() : dynamic_cast<SceneObject*>(target);
        SceneObject* copy = object ? CopyOfObject(*object) : nullptr;
        // Null, data assets and objects outside the copied trees end here and stay as they are.
        if (!copy) return target;
        if (!component) return copy;
        const auto& components = object->Components();
        auto place = std::find(components.begin(), components.end(), component) - components.begin();
        return copy->Components()[place];
    }

    SceneObject* CopyOfObject(SceneObject& object) const {
        // Climbs until it meets one of the copied roots, then comes back down by sibling index:
        // the child at index 2 of a root leads to the child at index 2 of its copy. If no root is
        // met, the result is null all the way down.
        auto top = std::find(originals.begin(), originals.end(), &object);
        if (top != originals.end()) return copies[top - originals.begin()];
        SceneObject* parent = object.Parent();
        SceneObject* copyOfParent = parent ? CopyOfObject(*parent) : nullptr;
        return copyOfParent ? copyOfParent->Children()[object.SiblingIndex()] : nullptr;
    }

    const std::vector<SceneObject*>& originals;
    std::span<const ClassSwap> swaps;
    std::vector<SceneObject*> copies;
};

} // namespace

std::vector<SceneObject*> Instantiate(const std::vector<SceneObject*>& originals, SceneObject* parent, Scene& scene,
                                      std::span<const ClassSwap> swaps) {
    std::vector<SceneObject*> copies = ObjectCopier(originals, swaps).Copy(parent, scene);
    std::vector<SceneObject*> active;
    for (std::size_t i = 0; i < copies.size(); ++i) {
        // Copies stand in the order of their originals, so one index serves both lists.
        if (originals[i]->IsActiveSelf()) active.push_back(copies[i]);
    }
    SceneObject::Activate(active);
    return copies;
}

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent) {
    // The list takes pointers that are not const, though the copier only reads the originals.
    std::vector originals{const_cast<SceneObject*>(&original)};
    return *Instantiate(originals, parent, App::Current().GetScenes().Active()).front();
}

Component& InstantiateComponent(const Component& original, SceneObject* parent) {
    SceneObject& object = original.GetObject();
    const auto& components = object.Components();
    // The copy keeps the order of components, so the index in the original finds the same
    // component in the copy.
    auto place = std::find(components.begin(), components.end(), &original) - components.begin();
    return *Instantiate(object, parent).Components()[place];
}

} // namespace engine
