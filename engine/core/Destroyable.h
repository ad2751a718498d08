#pragma once
#include "engine/core/Wait.h"

#include <cstdint>
#include <exception>
#include <type_traits>
#include <utility>

namespace engine {

class Destroyable;

/// Thrown by `->` on a reference whose object is gone. Ends a task quietly; elsewhere it is logged.
struct Gone : std::exception {
    const char* what() const noexcept override { return "the object is gone"; }
};

/// Whether an exception only says that work is no longer wanted, so that neither logs nor players need to hear of it.
inline bool WasCancelled(const std::exception& e) {
    return dynamic_cast<const Cancelled*>(&e) || dynamic_cast<const Gone*>(&e);
}

/// What references keep of an object: it outlives the object and says whether, and in which life, it exists.
class Anchor {
public:
    /// A reference made before the first life of a pooled object serves all its lives.
    static constexpr std::uint32_t everyLife = 0;

private:
    friend class Destroyable;
    friend class LifeRef;
    friend class OnceInAllLives;

    std::uint32_t LifeToReferTo() const { return pooled && pooled == inMaking ? everyLife : life; }

    /// The pooled object whose parts are running a hook that no later life will run again.
    static inline thread_local const Destroyable* inMaking = nullptr;

    Destroyable* object = nullptr;
    const Destroyable* pooled = nullptr; // the pooled object that it is part of
    std::uint32_t life = everyLife;
    std::uint32_t references = 1;
};

/// Says whether an object still lives the life in which this was made. The untyped part of every `Ref`.
class LifeRef {
public:
    LifeRef() = default;
    explicit LifeRef(Anchor* anchor) : LifeRef(anchor, anchor ? anchor->LifeToReferTo() : 0) {}
    /// Ends with the present life in any case.
    static LifeRef ToPresentLife(Anchor& anchor) { return LifeRef(&anchor, anchor.life); }
    LifeRef(const LifeRef& other) : anchor(other.anchor), life(other.life) {
        if (anchor) ++anchor->references;
    }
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

private:
    LifeRef(Anchor* anchor, std::uint32_t life) : anchor(anchor), life(life) {
        if (anchor) ++anchor->references;
    }

    Anchor* anchor = nullptr;
    std::uint32_t life = 0;
};

/// Base of everything that others refer to and that can end before they do: scene objects, components, plain helpers.
/// It ends when it is destroyed; its memory lasts a little longer where a task of its own is still running.
class Destroyable {
public:
    Destroyable() { anchor->object = this; }
    virtual ~Destroyable();
    Destroyable(const Destroyable&) = delete;
    Destroyable& operator=(const Destroyable&) = delete;

    bool IsDestroyed() const { return anchor->object == nullptr; }
    Anchor* GetAnchor() const { return anchor; }
    bool IsPooled() const { return anchor->pooled != nullptr; }

    /// Ends every task that belongs to this object as cancelled.
    void EndTasks() { waits.CancelAll(); }

protected:
    /// From here on all references are empty, and its tasks end at their next step or with `EndTasks`.
    void MarkDestroyed() { anchor->object = nullptr; }
    /// Begins another life of a pooled object: references and tasks of the last one end.
    void BeginNewLife();
    /// The same for a part of a pooled object.
    void BeginNewLife(const Destroyable& whole) {
        if (!anchor->pooled) anchor->pooled = &whole;
        BeginNewLife();
    }
    /// For the owner of an object made with `new`: frees the memory as soon as no task holds it.
    void Release() {
        if (--holds == 0) delete this;
    }

private:
    friend class PromiseBase;
    friend class Wait;
    friend class OnceInAllLives;
    template <class T>
    friend class Hold;

    Anchor* anchor = new Anchor;
    std::uint32_t holds = 1; // the owner's
    WaitRing waits;
};

/// For hooks that run only once: as long as this stands, the parts of one pooled object refer to each other for all its
/// lives.
class OnceInAllLives {
public:
    explicit OnceInAllLives(const Destroyable& part) : before(std::exchange(Anchor::inMaking, part.anchor->pooled)) {}
    ~OnceInAllLives() { Anchor::inMaking = before; }
    OnceInAllLives(const OnceInAllLives&) = delete;

private:
    const Destroyable* before;
};

/// Keeps an object's memory beyond its end, for code that runs inside it.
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

/// The anchor of an object seen through any of its classes or interfaces.
template <class T>
Anchor* AnchorOf(T* object) {
    if (!object) return nullptr;
    if constexpr (std::is_convertible_v<T*, const Destroyable*>) {
        return static_cast<const Destroyable*>(object)->GetAnchor();
    } else {
        const auto* destroyable = dynamic_cast<const Destroyable*>(object);
        return destroyable ? destroyable->GetAnchor() : nullptr;
    }
}

/// Reference to an object that somebody else owns; empty as soon as the object is destroyed or back in its pool.
/// Works for interfaces that an object implements, too.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object(object), life(AnchorOf(object)) {}
    template <class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Ref(const Ref<U>& other) : object(other.object), life(other.life) {}

    T* Get() const { return life.IsAlive() ? object : nullptr; }
    explicit operator bool() const { return life.IsAlive(); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!life.IsAlive()) throw Gone();
        return *object;
    }

    /// Whether it once referred to something that is gone now; false for a reference that was never set.
    bool IsGone() const { return life.IsSet() && !life.IsAlive(); }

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
