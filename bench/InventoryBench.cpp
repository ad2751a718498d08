#include "bench/ThreadTime.h"
#include "game/content/rows/EquipmentData.h"
#include "game/core/UINameType.h"
#include "game/meta/heroes/inventory/InventoryWindow.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "localserver/Belongings.h"
#include "tests/game/meta/LobbyRig.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace game;

namespace {

/// A player in front of a bag full of equipment. What is worn is the best, so no badge finds its answer early.
struct FullBag : LobbyRig {
    explicit FullBag(std::size_t pieces = 1000) {
        EnterLobby();
        play.Step("hero 101001 20");
        localserver::ChangePlayer(play, server, [pieces](localserver::World& world, localserver::Account& account) {
            const auto rows = world.Rows().EquipmentDataDatas.Rows();
            for (int i = 0; account.equipment.size() < pieces; i++) {
                Give(world, account, localserver::Thing{.id = rows[i * 7 % rows.size()]->ID, .rarity = 1 + i % 3});
                account.equipment.back().level = 1 + i * 13 % 10;
            }
            for (localserver::Equipment& item : account.equipment) {
                item.is_new = false;
                if (item.hero_id) item.rarity = 4;
            }
            account.profile.gold = account.profile.gem = 0;
            account.profile.upgrade_material = {};
        });
        Start(APIManager::Data().VmListHero->ReloadHeroList());
        play.Run(1);
        // Else the rig would bring all pages within one frame, which no network does.
        server.Disturb("v1/equipment/my", {.delay = 0.02});
        SpecialExtensionUI::ShowAfWindow(UINameType::InventoryWindow);
        for (std::size_t frame = 0; frame < 60 + pieces / 8; frame++) {
            const double start = ThreadMilliseconds();
            play.Frame();
            const double spent = ThreadMilliseconds() - start;
            longestFirstFrame = std::max(longestFirstFrame, spent);
            firstOpening += spent;
        }
        play.Shows(fmt::format("Item owned {}", pieces + 1));
        window = FindFirst<InventoryWindow>();
    }

    InventoryWindow* window = nullptr;
    // CPU milliseconds, while the bag is fetched and its window is made
    double longestFirstFrame = 0;
    double firstOpening = 0;
};

// Each of these is the action and the frame that lays its result out, without painting.

void BagOpens(benchmark::State& state) {
    FullBag bag(state.range(0));
    for (auto _ : state) {
        bag.window->OnPropertiesSet();
        bag.play.Frame();
    }
    state.counters["first opening ms"] = bag.firstOpening;
    state.counters["its longest frame ms"] = bag.longestFirstFrame;
}
BENCHMARK(BagOpens)->Arg(1000)->Arg(5000)->Unit(benchmark::kMillisecond)->Iterations(200);

void BagFilters(benchmark::State& state) {
    FullBag bag;
    InventoryFilter& filter = *bag.window->inventoryFilter;
    bool isAll = false;
    for (auto _ : state) {
        ((isAll = !isAll) ? filter.filterAll : filter.filterWeapon)->btnClick->Click();
        bag.play.Frame();
    }
}
BENCHMARK(BagFilters)->Unit(benchmark::kMillisecond)->Iterations(200);

void BagSorts(benchmark::State& state) {
    FullBag bag;
    bool isByLevel = false;
    for (auto _ : state) {
        bag.window->inventorySort->OnToggle((isByLevel = !isByLevel) ? InventoryOrder::Level : InventoryOrder::Rarity);
        bag.play.Frame();
    }
}
BENCHMARK(BagSorts)->Unit(benchmark::kMillisecond)->Iterations(200);

/// All red dots of the lobby, and those that a tap in the bag sets.
void BagBadges(benchmark::State& state) {
    FullBag bag;
    const auto badges = FindAll<NotifyHeroIcon>(true);
    for (auto _ : state) {
        for (NotifyHeroIcon* badge : badges) badge->Reload();
        bag.window->inventoryFilter->OnNotifySeen(*bag.window->gridView->Items().front());
    }
    if (std::ranges::any_of(badges, [](const auto* badge) { return badge->goNotify->IsActiveSelf(); }))
        state.SkipWithError("a badge found its answer early");
}
BENCHMARK(BagBadges)->Unit(benchmark::kMillisecond)->Iterations(200);

} // namespace
