/*
 * Ends what hangs on an object when it is freed or begins a new life, and reports the use of empty
 * references. Both ways lead to `EndTasksAndDependents`, which cancels the waits and then has each
 * dependent follow its holder. `EndTasks` on an object that isn't destroyed cancels the waits
 * alone.
 */
#include "engine/core/Destroyable.h"

#include "engine/core/Faults.h"
#include "engine/core/Log.h"
#include "engine/core/TypeName.h"
#include "engine/core/Watched.h"

namespace engine {
namespace {

/// "HeadBar" for `Ref<game::HeadBar>`.
std::string PointeeName(const std::type_info& refType) {
    std::string name = FullTypeName(refType);
    name = name.substr(name.find('<') + 1);
    name.pop_back();
    // Colons inside template arguments don't count: "game::Box<a::B>" gives "Box<a::B>".
    std::size_t colon = name.rfind("::", name.find('<'));
    return colon == std::string::npos ? name : name.substr(colon + 2);
}

} // namespace

void Gone::LogOnce(const char* ended) const {
    if (std::exchange(wasLogged, true)) return;
    Log::Info("{} ended because its {} is gone", ended, refType ? PointeeName(*refType) : "object");
}

void LifeRef::ThrowEmpty(const std::type_info& refType) const {
    // A reference that was set has lost its target, which throws `Gone` without a report; one
    // never set is reported as a fault.
    if (IsSet()) throw Gone(&refType);
    UnsetRef error(fmt::format("Ref<{}> was never set", PointeeName(refType)));
    Faults::Report("{}", error.what());
    throw error;
}

void ThrowNotDestroyable(const std::type_info& type) {
    throw std::logic_error(fmt::format("{} can't be referred to: it must derive from Watched", TypeName(type)));
}

Destroyable::~Destroyable() {
    // Comes first, since `EndTasks` reaches the dependents only once `IsDestroyed` holds.
    MarkDestroyed();
    anchor->wasFreed = true;
    EndTasks();
    if (--anchor->references == 0) delete anchor;
}

void Destroyable::EndTasks() {
    if (IsDestroyed()) return EndTasksAndDependents();
    waits.CancelAll();
}

void Destroyable::BeginNewLife() {
    ++anchor->life;
    EndTasksAndDependents();
}

void Destroyable::EndTasksAndDependents() {
    // Move the dependents to the stack first: a cancelled task may hold the last reference to this object.
    Link ending;
    while (dependents.IsLinked()) dependents.Next()->JoinBefore(ending);
    waits.CancelAll();
    while (ending.IsLinked()) static_cast<Watched::Tie*>(ending.Next())->dependent.FollowHolder();
}

} // namespace engine
