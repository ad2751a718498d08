#pragma once
#include "engine/core/Destroyable.h"
#include "engine/data/Reflect.h"

#include <typeinfo>

namespace engine {

class Component;
class SceneObject;

/// What is known of a `Ref` field, whatever it refers to.
struct ReferenceAccess : CustomAccess {
    const std::type_info& (*target)();
    Destroyable* (*get)(const void* reference);
    /// False, and nothing changes, when the object is no such thing.
    bool (*set)(void* reference, Destroyable* object);
};

/// None when the type is no `Ref`.
const ReferenceAccess* ReferenceOf(const Type& type);

namespace detail {

inline constexpr char referenceName[] = "reference"; // known by its address, so it must be one variable
void ReadReference(JsonReader& reader, const ReferenceAccess& access, void* reference);
void WriteReference(JsonWriter& writer, Destroyable* object);

/// `Ref<T>` fields of components and data assets. A text names
///  - an object of the same template: by its name, or by a path of names, first below the component's own object;
///    "." is that object itself;
///  - or another file: a template or data asset by its path.
/// When T is a component or an interface, the component of the found object is taken.
template <class T>
struct TypeMaker<Ref<T>> {
    static const std::type_info& Target() { return typeid(T); }
    static Destroyable* Get(const void* reference) {
        return dynamic_cast<Destroyable*>(static_cast<const Ref<T>*>(reference)->Get());
    }
    static bool Set(void* reference, Destroyable* object) {
        T* target = dynamic_cast<T*>(object);
        if (object && !target) return false;
        *static_cast<Ref<T>*>(reference) = target;
        return true;
    }
    static void Read(JsonReader& reader, void* reference) { ReadReference(reader, access, reference); }
    static void Write(JsonWriter& writer, const void* reference) { WriteReference(writer, Get(reference)); }
    static void Copy(void* to, const void* from) { *static_cast<Ref<T>*>(to) = *static_cast<const Ref<T>*>(from); }
    static bool Equal(const void* a, const void* b) {
        return *static_cast<const Ref<T>*>(a) == *static_cast<const Ref<T>*>(b);
    }
    static bool IsEmpty(const void* reference) { return !*static_cast<const Ref<T>*>(reference); }
    static constexpr ReferenceAccess access{{&Read, &Write, &Copy, &Equal, &IsEmpty}, &Target, &Get, &Set};
    static constinit inline const Type type{
        .name = referenceName, .kind = TypeKind::Custom, .size = sizeof(Ref<T>), .custom = &access};
};

} // namespace detail
} // namespace engine
