/*
 * Sends waves through the grass bushes of a map, one column at a time. OnStarted gathers the
 * bushes, OnFrame counts the time on clients and starts DoWaveBushes, and isWaving keeps two waves
 * from overlapping.
 */
#include "game/arena/world/map/MapObject.h"

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/network/NetworkComponent.h"
#include "game/arena/world/props/GrassBushProp.h"

#include <algorithm>
#include <utility>

namespace arena {

static float ColumnOf(const engine::Ref<GrassBushProp>& bush) {
    return bush->GetTransform().Position().x;
}

void ArenaPvpMapObject::OnStarted() {
    for (GrassBushProp* bush : GetAllInChildren<GrassBushProp>()) bushProps.emplace_back(bush);
    std::ranges::stable_sort(bushProps, {}, ColumnOf);
}

void ArenaPvpMapObject::OnFrame() {
    if (!engine::NetworkComponent::IsClient()) return;
    currentWaveBushTime += engine::Time::Delta();
    if (currentWaveBushTime < waveBushTime) return;
    currentWaveBushTime = 0;
    engine::Start(DoWaveBushes());
}

engine::Task<> ArenaPvpMapObject::DoWaveBushes() {
    // At the default delay 60 columns take 12 seconds, longer than the 5 between attempts, so the
    // attempts made meanwhile end here.
    if (std::exchange(isWaving, true)) co_return;
    constexpr int edge = static_cast<int>(ARENA_SOLE_PVP_MAP_SIZE.x / 2);
    for (int x = -edge; x < edge; ++x) {
        for (const engine::Ref<GrassBushProp>& bush : bushProps) {
            // Tested at each step, because a bush may go away while the wave waits.
            if (bush && ColumnOf(bush) == static_cast<float>(x)) bush->TriggerWave();
        }
        co_await engine::DelayMs(waveBushDelay);
    }
    isWaving = false;
}

} // namespace arena
