/*
 * Builds event records straight from literals and reads them back through their fields or
 * GetMessage, with no app or dispatcher involved.
 */
#include "game/core/events/InventoryEventData.h"
#include "game/core/events/RunEventData.h"
#include "game/core/events/SpellEventData.h"
#include "game/core/events/UpdateGuildEventData.h"

using namespace game;

namespace {

// Their parameters stand in another order than their fields.
TEST(EventRecords, TakeTheirParametersInTheCallersOrder) {
    // The two numbers differ, so a mix-up of equipmentId and oldId would fail both checks.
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
