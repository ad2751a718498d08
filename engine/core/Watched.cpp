/*
 * Ties an object's life to a holder's through the holder's list of dependents, and puts off
 * deletion while the object is held.
 */
#include "engine/core/Watched.h"

namespace engine {

void Watched::EndWith(Destroyable& holder) {
    if (holder.IsDestroyed()) return EndLife();
    if (IsDestroyed()) {
        anchor->object = this;
        ++anchor->life;
    }
    anchor->pooled = holder.anchor->pooled;
    tie.holder = &holder;
    tie.JoinBefore(holder.dependents);
}

void Watched::EndLife() {
    tie.Leave();
    MarkDestroyed();
    EndTasks();
}

void Watched::FollowHolder() {
    // A holder that is gone ends this object too; a living one gets it back as a dependent.
    Destroyable* holder = tie.holder.Get();
    if (!holder) return EndLife();
    anchor->pooled = holder->anchor->pooled;
    tie.JoinBefore(holder->dependents);
    BeginNewLife();
}

void Watched::operator delete(Watched* object, std::destroying_delete_t) {
    if (object->holds > 0) {
        object->EndLife();
        return object->Release(); // deletes again, now or when the running task has ended
    }
    // Must precede the destructor: the cast needs a living object to find where its memory begins.
    void* memory = dynamic_cast<void*>(object);
    object->~Watched();
    ::operator delete(memory);
}

} // namespace engine
