/*
 * Waits by counting down the game's frame time.
 */
#include "engine/trees/CommonTasks.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"

namespace engine {

void TreeWait::OnStart() {
    // The length is fixed here, so a shared variable that changes later doesn't alter a wait under
    // way.
    left = upTo > seconds ? Random::Range(*seconds, *upTo) : *seconds;
}

TreeResult TreeWait::OnTick() {
    left -= Time::Delta();
    return left > 0 ? TreeResult::Running : TreeResult::Success;
}

} // namespace engine
