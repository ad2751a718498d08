/*
 * Works out from the remote config, the player's ID and the fetched arena config whether the
 * button can be pressed, and counts down to the next day once the plays are used up. Enabling
 * drops the old answer and, for an admitted player, starts a fetch. Follow waits for the answer
 * and passes it to Use, which stores it for OnFrame to test against the clock. Fetches share one
 * cancel source, so a new one replaces the one before.
 */
#include "game/meta/menu/hub/ArenaButton.h"

#include "engine/core/Log.h"
#include "engine/ui/Button.h"
#include "game/account/services/RemoteConfigService.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/core/Refresher.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/time/ExtensionTime.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"
#include "game/session/DayViewModel.h"
#include "game/session/SpecialExtensionGame.h"

#include <algorithm>

using namespace engine;

namespace game {

// No config for this environment keeps everyone out. Otherwise the arena must be active, and the
// player listed unless the whitelist is ignored.
static bool IsAdmittedToArena() {
    const auto model = RemoteConfigService::Get<RemoteArenaFeatureConfig>();
    const auto arena = model ? model->GetConfig(APIManager::Config().Environment) : std::nullopt;
    if (!arena) return false;
    Log::Info("fetch config : {}", arena->active);
    const auto player = SpecialExtensionGame::MyInfoData();
    const bool isListed = player && std::ranges::count(arena->whitelist, player->kovex_id) > 0;
    return arena->active && (isListed || arena->ignoreWhitelist);
}

void ArenaButton::OnCreated() {
    onNewDay->Add(this, [this] { // there are new plays
        Start(Logged(Follow(APIManager::Data().ArenaViewModel->configData, fetching.Restart())));
    });
    onCaughtUp->Add(this, [this] {
        if (!data && IsActive()) OnEnabled(); // the fetch had failed
    });
}

void ArenaButton::OnEnabled() {
    Use(std::nullopt);
    // Run at once, so that the button is disabled as soon as the old answer is gone.
    OnFrame();
    if (!IsAdmittedToArena()) return fetching.Cancel();
    Start(Logged(Follow(APIManager::Data().ArenaViewModel->FetchArenaConfig(), fetching.Restart())));
}

void ArenaButton::OnFrame() {
    GetComponent<Button>()->interactable = data && data->IsOpen(ExtensionTime::GetUtcNowTimestamp());
}

Task<> ArenaButton::Follow(Task<ArenaConfigData> fetch, CancelToken replaced) {
    const ArenaConfigData config = co_await fetch.Within(replaced);
    // The fetch on a new day starts without this check, so it is made here before the answer is
    // used.
    if (IsAdmittedToArena()) Use(config);
}

void ArenaButton::Use(std::optional<ArenaConfigData> config) {
    data = std::move(config);
    // An answer without a `config` doesn't count as used up.
    const bool isUsedUp = data && data->config && data->PlaysLeft() == 0;
    textNewPlays->GetObject().SetActive(isUsedUp);
    if (!isUsedUp) return untilNewPlays.Stop();
    untilNewPlays.Start(Countdown::In(ExtensionTime::SecondsToNextDay()),
                        [this](std::int64_t seconds) { textNewPlays->text = Countdown::Clock(seconds); });
}

} // namespace game
