#include "game/session/EquipmentViewModel.h"

#include "engine/core/Inbox.h"
#include "game/backend/models/HeroModels.h"
#include "game/session/APIData.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

/// A player who owns this many items.
struct EquipmentRig : BackendRig {
    explicit EquipmentRig(int count) {
        for (int offset = 0; offset <= count; offset += 50) {
            std::string items;
            for (int id = offset + 1; id <= std::min(offset + 50, count); id++) {
                items += fmt::format(R"({}{{"id": {}}})", items.empty() ? "" : ",", id);
            }
            Answer(PageUrl(offset), fmt::format(R"({{"data": {{"total": {}, "data": [{}]}}}})", count, items));
        }
    }
    static std::string PageUrl(int offset) { return fmt::format("/v1/equipment/my?offset={}&limit=50", offset); }
    EquipmentViewModel& Equipment() { return *APIManager::Data().EquipmentViewModel; }
};

TEST(Equipment, LoadsPageAfterPage) {
    struct Case {
        int items;
        int requests;
    };
    for (Case each : {Case{0, 1}, Case{50, 1}, Case{100, 3}, Case{120, 3}}) {
        EquipmentRig rig(each.items);
        auto loaded = rig.Wait(rig.Equipment().GetListEquipmentDataModelAsync());
        EXPECT_EQ(std::ssize(loaded->data), each.items);
        EXPECT_EQ(std::ssize(rig.Equipment().DicEquipById()), each.items);
        EXPECT_EQ(std::ssize(rig.requests), each.requests) << each.items;
    }
}

TEST(Equipment, ANewerLoadEndsTheOneBeforeAtAnyPage) {
    EquipmentRig rig(120);
    std::optional<engine::Task<std::shared_ptr<ListEquipmentDataModel>>> second;
    rig.onRequest = [&, isFirst = true]() mutable {
        if (rig.requests.back().url != EquipmentRig::PageUrl(50) || !std::exchange(isFirst, false)) return;
        rig.app.GetInbox().Post([&] { second = rig.Equipment().GetListEquipmentDataModelAsync(); });
    };
    auto replaced = rig.Equipment().GetListEquipmentDataModelAsync();
    auto first = rig.Equipment().GetListEquipmentDataModelAsync(); // its second page starts the other load
    EXPECT_THROW(rig.Wait(replaced), engine::Cancelled);
    EXPECT_NO_THROW(rig.Wait(first));
    EXPECT_EQ(rig.Wait(*second)->data.size(), 120u);
    EXPECT_EQ(rig.Count(EquipmentRig::PageUrl(100)), 1);

    // An item that was won meanwhile pushes the last of a page to the next one.
    rig.server.Between([&] {
        std::string& page = rig.answers[EquipmentRig::PageUrl(50)].body;
        page.replace(page.find(R"({"id": 51})"), 10, R"({"id": 50})");
    });
    EXPECT_EQ(rig.Wait(rig.Equipment().GetListEquipmentDataModelAsync())->data.size(), 119u);
}

} // namespace
