#pragma once
#include "engine/core/Destroyable.h"
#include "engine/core/Event.h"
#include "engine/data/Reflect.h"

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <typeinfo>

namespace game {

/// A listener wants something else than what was posted.
class WrongPayload : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

/// What a listener takes an object by; everything else is a reference or a copied value.
template <class T>
constexpr bool isPayloadHandle = std::is_pointer_v<T>;
template <class T>
constexpr bool isPayloadHandle<std::shared_ptr<T>> = true;
template <class T>
constexpr bool isPayloadHandle<engine::Ref<T>> = true;

/// What travels with an event: nothing, a shared record, an engine object, or a value. A value must outlive it. A
/// listener may take an engine object or a `Watched` as any of its classes, anything else as its own class, the class
/// that it was posted as, or a base of that.
class EventPayload {
public:
    EventPayload() = default;
    explicit EventPayload(std::nullptr_t) {}
    template <class T>
    explicit EventPayload(const std::shared_ptr<T>& record) : EventPayload(record.get()) {
        shared = record;
    }
    template <class T>
    explicit EventPayload(const engine::Ref<T>& object) : EventPayload(object.Get()) {}
    template <class T>
    explicit EventPayload(T* posted) : isReadOnly(std::is_const_v<T>) {
        if (!posted) return;
        using Plain = std::remove_const_t<T>;
        type = &typeid(*posted);
        asPosted = const_cast<Plain*>(posted);
        throwPointer = [](void* pointer) { throw static_cast<Plain*>(pointer); }; // NOLINT: see `CatchAs`
        if constexpr (std::is_polymorphic_v<T>) {
            destroyable = dynamic_cast<engine::Destroyable*>(const_cast<Plain*>(posted));
        }
        if constexpr (std::is_polymorphic_v<T>) {
            object = const_cast<void*>(dynamic_cast<const void*>(posted));
        } else {
            object = asPosted;
        }
    }
    template <class T>
    explicit EventPayload(const T& value) : EventPayload(&value) {}

    bool IsEmpty() const { return !object; }
    /// Which event it is posted with, for messages.
    template <class E>
    void SetEvent(E id) {
        events = &engine::TypeOf<E>();
        event = static_cast<std::int64_t>(id);
    }

    /// As a listener's parameter. Pointers and other handles may be empty; references and values must be there.
    template <class P>
    decltype(auto) As() const {
        using Plain = std::remove_cvref_t<P>;
        if constexpr (isPayloadHandle<Plain>) {
            using Object = std::remove_reference_t<decltype(*std::declval<Plain>())>;
            Object* found = Find<Object>();
            if constexpr (std::is_constructible_v<Plain, std::shared_ptr<const void>, Object*>) {
                if (found && !shared) FailAs(typeid(Plain));
                return Plain(shared, found);
            } else {
                return Plain(found);
            }
        } else {
            using Object = std::conditional_t<std::is_reference_v<P>, std::remove_reference_t<P>, const Plain>;
            Object* found = Find<Object>();
            if (!found) FailAs(typeid(Plain));
            return static_cast<Object&>(*found);
        }
    }

private:
    template <class T>
    T* Find() const {
        if (!object) return nullptr;
        if (isReadOnly && !std::is_const_v<T>) FailAs(typeid(T));
        if (*type == typeid(T)) return static_cast<T*>(object);
        if constexpr (std::is_class_v<T>) {
            if (T* found = dynamic_cast<T*>(destroyable)) return found;
        }
        return static_cast<T*>(FindBase(typeid(T), &CatchAs<std::remove_const_t<T>>));
    }

    // No cast works when the poster knows only one type and the listener only the other, but a catch clause converts a
    // thrown pointer to any of its bases.
    using Throw = void (*)(void* pointer);
    using Catch = void* (*)(Throw, void* pointer);
    template <class T>
    static void* CatchAs(Throw throwPointer, void* pointer) {
        try {
            throwPointer(pointer);
        } catch (T* base) { // NOLINT(misc-throw-by-value-catch-by-reference)
            return base;
        } catch (...) { // NOLINT(bugprone-empty-catch): not a base
        }
        return nullptr;
    }
    void* FindBase(const std::type_info& wanted, Catch catchAs) const;
    [[noreturn]] void FailAs(const std::type_info& wanted) const;

    const std::type_info* type = nullptr; // the object's own, whatever it was posted as
    void* object = nullptr;
    void* asPosted = nullptr; // the object as the type that `throwPointer` throws
    Throw throwPointer = nullptr;
    engine::Destroyable* destroyable = nullptr;
    std::shared_ptr<const void> shared; // what keeps a shared record
    bool isReadOnly = false;
    const engine::Type* events = nullptr;
    std::int64_t event = 0;
};

/// Who hears one event. A listener is an object with one of its member functions, which takes the payload, seen as
/// whatever it is, or nothing.
class EventListeners {
public:
    template <class O, class Method>
    void Add(O* object, Method method) {
        listeners.Add(Make(object, method));
    }
    template <class O, class Method>
    void RemoveLast(O* object, Method method) {
        listeners.RemoveLast(Make(object, method));
    }
    void Post(const EventPayload& payload);

private:
    using Listener = engine::ListenerList::Listener;
    using Call = void (*)(const Listener&, const EventPayload&);

    template <class O, class C, class R, class... P>
    static Listener Make(O* object, R (C::*method)(P...)) {
        static_assert(sizeof...(P) <= 1, "a listener takes the payload or nothing");
        return Listener::Of(object, static_cast<C*>(object), method,
                            reinterpret_cast<void (*)()>(&CallMethod<C, R, P...>));
    }
    template <class C, class R, class... P>
    static void CallMethod(const Listener& listener, const EventPayload& payload) {
        auto method = listener.GetMethod<R (C::*)(P...)>();
        (void)(static_cast<C*>(listener.object)->*method)(payload.As<P>()...); // a task that it returns goes on
    }

    engine::ListenerList listeners;
};

} // namespace game
