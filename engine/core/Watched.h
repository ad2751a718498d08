#pragma once
#include "engine/core/Destroyable.h"

#include <new>

namespace engine {

/// Base of plain objects (no components) that have member tasks, listeners or tweens, or that a `Ref` points to. All of
/// these end with the object. It may live in a `std::unique_ptr`, in a `std::shared_ptr`, on the stack or as a member.
///
///     class Burn : public engine::Watched, public std::enable_shared_from_this<Burn> {
///     public:
///         explicit Burn(Unit& unit) : Watched(unit) {}   // ends when the unit is destroyed or pooled
///         engine::Task<> Tick();
///     };
///
/// A shared object should also derive from `std::enable_shared_from_this`: its tasks then keep it alive until they end,
/// and so does a listener while it is being called. An object in a `std::unique_ptr` may be deleted by its own task;
/// its destructor runs when that task has ended.
class Watched : public Destroyable {
public:
    Watched() = default;
    explicit Watched(Destroyable& holder) { EndWith(holder); }

    /// Ties this object to `holder` in place of any earlier one: it ends when the holder is destroyed or returns to its
    /// pool. An object that has ended starts a new life.
    ///
    /// A tie made in the holder's constructor, `OnCreated` or `OnStarted` lasts for all lives of a pooled holder. The
    /// object then goes through the pool like a component, and only what belongs to one life ends with each return.
    void EndWith(Destroyable& holder);

    /// Ends the object now, whoever still owns it: its tasks are cancelled, its listeners and tweens are no longer
    /// called, and every `Ref` to it is empty. Its data can still be read. Tasks started later end at their first wait.
    void EndLife();

    /// `delete` ends the object before its destructor runs, so that cancelled tasks find their members intact.
    static void operator delete(Watched* object, std::destroying_delete_t);
    /// Called only when a constructor throws.
    static void operator delete(void* memory) { ::operator delete(memory); }

private:
    friend class Destroyable;
    struct Tie : Link {
        explicit Tie(Watched& dependent) : dependent(dependent) {}
        Watched& dependent;
        Ref<Destroyable> holder;
    };

    /// The holder was destroyed or has begun a new life.
    void FollowHolder();

    Tie tie{*this};
};

} // namespace engine
