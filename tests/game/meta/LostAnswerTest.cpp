#include "tests/game/flow/GameRig.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

using Steps = std::vector<const char*>;

/// Something that a player does, while the server acts and its answer is lost.
struct LostAnswer {
    const char* name;
    Steps way; // up to the tap that sends it
    Steps tap;
    Steps shown;      // once the player has read of the lost connection
    Steps again = {}; // where the player can ask for the same once more, which gives no more than the first time
};

const LostAnswer lostAnswers[]{
    {"ChapterRun",
     {"tap btnBattle", "run 2"},
     {"tap btnPlay"},
     {"gained 401001 -5", "shows btnPlay"},
     {"tap btnPlay", "gone ChapterSelectionWindow", "run 3"}},
    {"Sweep",
     {"hero 101001 8", "unlock", "start tower", "autoplay 200 win", "run 3", "tap btnHome",
      "wait \"Tap to continue\" 20", "run 1", "tap RewardCollectedPopup/btnClose", "run 1", "tap \"Sweep Possible\"",
      "run 1"},
     {"tap btnSweep"},
     {"tap btnSweep", "wait \"You don't have enough sweep turn\""}},
    {"Mail",
     {"tap btnMail", "run 1", "tap lstMails[0]", "run 1"},
     {"tap btnClaim"},
     {"hides btnClaim", "gained 402001 50"}},
    {"Gift", {"tap btnGifts", "run 1"}, {"tap day1"}, {"hides day1/claim", "gained 401002 2500"}},
    {"GiftCode",
     {"tap btnProfile", "run 1", "tap btnGiftCode", "run 1", "type ipfCode MANGO"},
     {"tap btnExchange"},
     {"gained 402001 30"}},
    {"Chest",
     {"tap tabShop", "run 2", "tap \"Chests\"", "run 1", "tap ChestItem[0]/btnBuyOne", "run 1"},
     {"tap btnConfirm"},
     {"gained 401002 -300"},
     {"tap ChestItem[0]/btnBuyOne", "run 1", "tap btnConfirm", "wait \"Tap to continue\"", "gained"}},
    {"Wheel",
     {"open LuckySpinsWindow", "run 1"},
     {"tap btnSpin"},
     {"wait \"Tap to continue\"", "tap RewardCollectedPopup/btnClose", "run 1", "shows btnSkipWait"}},
    {"NightStall",
     {"tap btnMysticalShop", "run 1", "tap MysticalShopPopup/items[10]/btnBuy", "run 1"},
     {"tap btnConfirm"},
     {"shows \"Sold out\""}},
    {"HeroLevel",
     {"hero 101001 1", "give 401002 5000", "give 301001 500", "tap tabHeroes", "run 1", "tap tabUpgrade", "run 1"},
     {"tap btnLevelUp"},
     {"shows \"Lv.2\"", "shows \"Level 3\""},
     {"tap btnLevelUp", "run 2", "shows \"Lv.2\""}},
    {"Fusion",
     {"give 201001 1", "give 201001 1", "hero 101001 1", "tap tabHeroes", "run 1", "tap slotWeapon", "run 1",
      "tap btnFuse", "run 1", "tap copies/cells[0]", "tap copies/cells[1]", "run 1"},
     {"tap btnFusion"},
     {"hides FuseItemPanel", "tap slotWeapon", "run 1", "shows \"Rare Matchlock\""}},
    {"Extraction",
     {"give 231002 1", "give 241003 1", "tap tabBag", "run 1", "tap btnExtract", "run 1", "tap grid/cell[0]", "run 1",
      "tap btnTakeApart", "run 1"},
     {"tap \"Confirm\""},
     {"shows \"Item owned 1\""}},
    {"Donation",
     {"join g1", "give 402001 1000", "tap btnGuild", "run 2", "tap Office", "run 2", "tap btnDonate", "run 1",
      "tap btnMost"},
     {"tap GuildDonateWindow/btnDonate"},
     {"gained 402001 -500"}},
};

class LostAnswerTest : public testing::TestWithParam<LostAnswer>, public GameRig {
protected:
    void Do(const Steps& steps) {
        for (const char* step : steps) {
            SCOPED_TRACE(step);
            play.Step(step);
        }
    }
};

TEST_P(LostAnswerTest, TheScreenShowsWhatTheServerHas) {
    play.frameLength = 0.1;
    Do({"seed 1", "member", "run 1"});
    Do(GetParam().way);
    play.Step("count");
    server.Disturb("v", {.drops = true});
    Do(GetParam().tap);
    play.Run(1); // a question that was confirmed closes
    play.WaitFor("ConfirmPopup");
    server.Recover();
    play.Run(0.5);
    play.Tap("ConfirmPopup/btnConfirm");
    play.Run(4);
    Do(GetParam().shown);
    Do(GetParam().again);
}

INSTANTIATE_TEST_SUITE_P(, LostAnswerTest, testing::ValuesIn(lostAnswers),
                         [](const auto& info) { return std::string(info.param.name); });

} // namespace
