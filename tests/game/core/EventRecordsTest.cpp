#include "game/core/events/InventoryEventData.h"
#include "game/core/events/RunEventData.h"
#include "game/core/events/SpellEventData.h"
#include "game/core/events/UpdateGuildEventData.h"
#include "game/core/events/WindowEventData.h"

using namespace game;

namespace {

// Their parameters stand in another order than their fields.
TEST(EventRecords, TakeTheirParametersInTheCallersOrder) {
    OpenWindowEventData open(UINameType::ShopWindow, nullptr, true, false);
    EXPECT_TRUE(open.isEmptyProperties);
    EXPECT_FALSE(open.isPopup);
    ChangeEquipEventData change(5, nullptr, 3);
    EXPECT_EQ(change.equipmentId, 5);
    EXPECT_EQ(change.oldId, 3);
}

TEST(EventRecords, GuildChangesWithoutATextTellNothing) {
    EXPECT_EQ(UpdateGuildEventData{UpdateGuildEventData::BUY_SLOT}.GetMessage(),
              "You have successfully joined a guild");
    EXPECT_EQ(UpdateGuildEventData{UpdateGuildEventData::CHANGE_GUILD_OWNER}.GetMessage(), "");
}

} // namespace
