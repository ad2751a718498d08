#pragma once
#include "engine/core/Wait.h"

#include <cstdint>
#include <exception>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

class Destroyable;

/// Thrown when a `Ref` is dereferenced after its object was destroyed or returned to its pool. It ends the running task
/// as cancelled, or the running listener, and leaves a line in the log file.
class Gone : public std::exception {
public:
    explicit Gone(const std::type_info* refType = nullptr) : refType(refType) {}
    const char* what() const noexcept override { return "the object is gone"; }
    /// Logs what this exception has ended, e.g. "A task". Only the first call logs, however far the exception travels.
    void LogOnce(const char* ended) const;

private:
    const std::type_info* refType;
    mutable bool wasLogged = false;
};

/// Thrown when a `Ref` that was never set is dereferenced. That is a bug in code or content, so it is logged as an
/// error where it is thrown.
class UnsetRef : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

/// Whether an exception is a cancellation rather than a failure, and so must not be shown to the player.
inline bool WasCancelled(const std::exception& e) {
    return dynamic_cast<const Cancelled*>(&e) || dynamic_cast<const Gone*>(&e);
}

/// The control block of a `Destroyable`. It outlives the object, and its generation counter `life` tells the uses of a
/// pooled object apart.
class Anchor {
private:
    friend class Destroyable;
    friend class LifeRef;
    friend class OnceInAllLives;
    friend class Watched;

    static constexpr std::uint32_t everyLife = 0; // in a reference: matches every generation
    static constexpr std::uint32_t firstLife = 1;

    /// References made while a pooled object is being built stay valid in all its lives.
    std::uint32_t LifeToReferTo() const { return (pooled ? pooled == inMaking : life == firstLife) ? everyLife : life; }

    /// The pooled object whose `OnCreated` or `OnStarted` is running.
    static inline thread_local const Destroyable* inMaking = nullptr;

    Destroyable* object = nullptr;       // null once the object is destroyed
    const Destroyable* pooled = nullptr; // root of the pooled object that the object belongs to
    std::uint32_t life = firstLife;
    std::uint32_t references = 1;
    bool wasFreed = false; // the object's destructor has run
};

/// A weak reference with a generation counter: the untyped part of every `Ref`.
class LifeRef {
public:
    LifeRef() = default;
    explicit LifeRef(Anchor* anchor) : LifeRef(anchor, anchor ? anchor->LifeToReferTo() : 0) {}
    /// A reference that expires when the object returns to its pool, even if it is made in `OnCreated`.
    static LifeRef ToPresentLife(Anchor& anchor) { return LifeRef(&anchor, anchor.life); }
    LifeRef(const LifeRef& other) : LifeRef(other.anchor, other.life) {}
    LifeRef(LifeRef&& other) noexcept : anchor(std::exchange(other.anchor, nullptr)), life(other.life) {}
    LifeRef& operator=(LifeRef other) noexcept {
        std::swap(anchor, other.anchor);
        std::swap(life, other.life);
        return *this;
    }
    ~LifeRef() {
        if (anchor && --anchor->references == 0) delete anchor;
    }

    bool IsSet() const { return anchor != nullptr; }
    bool IsAlive() const { return anchor && anchor->object && (life == Anchor::everyLife || life == anchor->life); }
    bool IsGone() const { return IsSet() && !IsAlive(); }
    /// Whether the object's memory must no longer be read.
    bool WasFreed() const { return anchor && anchor->wasFreed; }
    void LimitToPresentLife() {
        if (IsAlive()) life = anchor->life;
    }

    /// Throws `Gone` or `UnsetRef`. Takes the type of the `Ref`, because the object's class may be incomplete.
    [[noreturn]] void ThrowEmpty(const std::type_info& refType) const;

private:
    LifeRef(Anchor* anchor, std::uint32_t life) : anchor(anchor), life(life) {
        if (anchor) ++anchor->references;
    }

    Anchor* anchor = nullptr;
    std::uint32_t life = 0;
};

/// Base of everything that a `Ref` can point to and that can own tasks, listeners and tweens. Scene objects, components
/// and data assets derive from it directly; plain objects derive from `Watched`.
class Destroyable {
public:
    Destroyable() { anchor->object = this; }
    virtual ~Destroyable();
    Destroyable(const Destroyable&) = delete;
    Destroyable& operator=(const Destroyable&) = delete;

    bool IsDestroyed() const { return anchor->object == nullptr; }
    Anchor* GetAnchor() const { return anchor; }
    bool IsPooled() const { return anchor->pooled != nullptr; }

    /// Cancels the object's waiting tasks. If the object is destroyed, the `Watched` objects tied to it end as well.
    void EndTasks();

protected:
    /// Empties all references. Tasks are cancelled at their next `co_await`, or at once by `EndTasks`.
    void MarkDestroyed() { anchor->object = nullptr; }
    /// Starts the next generation of a reused object: references, tasks and tweens of the last one end.
    void BeginNewLife();
    /// Starts the next generation of an object that is pooled together with `whole`.
    void BeginNewLife(const Destroyable& whole) {
        if (!anchor->pooled) anchor->pooled = &whole;
        BeginNewLife();
    }
    /// Used in place of `delete`: the memory is freed as soon as no `Hold` and no running task needs it.
    void Release() {
        if (--holds == 0) delete this;
    }

private:
    friend class PromiseBase;
    friend class Wait;
    friend class OnceInAllLives;
    friend class Watched;
    template <class T>
    friend class Hold;

    void EndTasksAndDependents();

    Anchor* anchor = new Anchor;
    std::uint32_t holds = 1; // the first hold is the owner's
    WaitRing waits;
    Link dependents; // the `Watched` objects that end with this one
};

/// A scope around `OnCreated` and `OnStarted`, which a pooled object runs only once. References to the object's own
/// parts that are made in this scope stay valid in all its lives.
class OnceInAllLives {
public:
    explicit OnceInAllLives(const Destroyable& part) : before(std::exchange(Anchor::inMaking, part.anchor->pooled)) {}
    ~OnceInAllLives() { Anchor::inMaking = before; }
    OnceInAllLives(const OnceInAllLives&) = delete;

private:
    const Destroyable* before;
};

/// A strong reference to the memory of a scene object or component, for code that goes on while the object is
/// destroyed.
template <class T>
class Hold {
public:
    Hold() = default;
    explicit Hold(T* object) : object(object) {
        if (object) ++Base().holds;
    }
    Hold(const Hold& other) : Hold(other.object) {}
    Hold(Hold&& other) noexcept : object(std::exchange(other.object, nullptr)) {}
    Hold& operator=(Hold other) noexcept {
        std::swap(object, other.object);
        return *this;
    }
    ~Hold() {
        if (object) Base().Release();
    }

    T* Get() const { return object; }
    T* operator->() const { return object; }

private:
    Destroyable& Base() const { return *object; }
    T* object = nullptr;
};

[[noreturn]] void ThrowNotDestroyable(const std::type_info& type);

/// The control block of an object, given through any of its classes or interfaces. Throws `std::logic_error` when the
/// object behind an interface is not a `Destroyable`.
template <class T>
Anchor* AnchorOf(T* object) {
    if (!object) return nullptr;
    if constexpr (std::is_convertible_v<T*, const Destroyable*>) {
        return static_cast<const Destroyable*>(object)->GetAnchor();
    } else {
        static_assert(std::is_polymorphic_v<T> && !std::is_final_v<T>,
                      "a Ref needs a component, a data asset or a class derived from engine::Watched");
        const auto* destroyable = dynamic_cast<const Destroyable*>(object);
        if (!destroyable) ThrowNotDestroyable(typeid(*object));
        return destroyable->GetAnchor();
    }
}

/// A weak reference to a `Destroyable`, or to an interface that it implements. It becomes empty when the object is
/// destroyed or returns to its pool. Dereferencing an empty one throws `Gone`, or `UnsetRef` if it was never set.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object(object), life(AnchorOf(object)) {}
    // Converting to a virtual base reads the object, so a dangling pointer must not be converted.
    template <class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Ref(const Ref<U>& other) : object(other.life.WasFreed() ? nullptr : other.object), life(other.life) {}

    T* Get() const { return life.IsAlive() ? object : nullptr; }
    explicit operator bool() const { return life.IsAlive(); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!life.IsAlive()) life.ThrowEmpty(typeid(Ref));
        return *object;
    }

    /// Whether it was set and has expired since; false for a reference that was never set.
    bool IsGone() const { return life.IsGone(); }

    template <class U>
    bool operator==(const Ref<U>& other) const {
        return Get() == other.Get();
    }
    template <class U>
    bool operator==(U* other) const {
        return Get() == other;
    }
    bool operator==(std::nullptr_t) const { return !life.IsAlive(); }

private:
    template <class U>
    friend class Ref;
    T* object = nullptr;
    LifeRef life;
};

} // namespace engine
