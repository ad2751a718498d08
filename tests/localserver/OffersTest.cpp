// What the server sells and gives away: each thing can be used by who gets it, and each prize is good for something.
#include "engine/core/Paths.h"
#include "engine/device/Files.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/rows/AchivementData.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/content/rows/DungeonRewardConfig.h"
#include "game/content/rows/EquipLevelUpData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/LevelUpData.h"
#include "game/content/rows/RarityUpData.h"
#include "localserver/Belongings.h"
#include "localserver/Events.h"
#include "localserver/Find.h"
#include "localserver/Runs.h"
#include "tests/localserver/WorldRig.h"

#include <gtest/gtest.h>

#include <regex>
#include <set>

using namespace game;
using namespace localserver;
using namespace std::chrono_literals;

namespace {

struct OffersRig : WorldRig, testing::Test {
    OffersRig() { LogIn(); }
    const ContentDataStorage& Rows() const { return world.Rows(); }
    const Offers& Offered() const { return world.GetOffers(); }

    /// Each is taken as payment somewhere, or can be opened.
    std::set<int> ItemsWithAUse() const {
        std::set<int> items;
        auto addAll = [&](const auto& ids) { items.insert(ids.begin(), ids.end()); };
        for (const auto* row : Rows().LevelupData.Rows()) addAll(row->ItemIDs);
        for (const auto* row : Rows().RarityUpData.Rows()) addAll(row->ItemIDs);
        for (const auto* row : Rows().EquipLevelupData.Rows()) addAll(row->ItemIDs);
        for (const DungeonConfig* row : Rows().DungeonConfigs.Rows()) items.insert(row->PlayCostItem);
        for (const ShopBundleDataModel& bundle : Offered().shop.bundles) items.insert(bundle.ItemTypePrice);
        for (const auto& item : Offered().shop.mystical) items.insert(item.ItemPriceID);
        for (const auto& item : Offered().shop.lunar) items.insert(item.ItemPriceID);
        for (const GameItem* row : Rows().GameItemConfig.Rows()) {
            if (Rows().ItemPackDatas.Find(row->IdPackageItem)) items.insert(row->ID);
        }
        return items;
    }

    /// All items that the server's offers or the content's rewards name.
    std::set<int> ItemsGiven() const {
        std::set<int> items;
        auto add = [&](int id) {
            if (Rows().GameItemConfig.Find(id)) items.insert(id);
        };
        static const std::regex number(R"(\b\d{6}\b)");
        for (const auto& file : std::filesystem::directory_iterator(engine::Paths::Assets() / "localserver")) {
            const std::string text = engine::ReadFile(file.path()).value();
            for (std::sregex_iterator id(text.begin(), text.end(), number), end; id != end; ++id)
                add(ContentId(id->str()));
        }
        for (const AchivementData* row : Rows().AchivementDatas.Rows()) add(row->RewardId);
        for (const game::DungeonRewardConfig* row : Rows().DungeonRewardConfig.Rows()) {
            for (int id : row->FirstRewards) add(id);
        }
        return items;
    }

    /// Whether a hero of the start, or one of these, can hold it.
    bool CanBeHeld(const EquipmentData& weapon, const std::vector<std::string>& heroes) const {
        return std::ranges::any_of(Rows().CharacterDatas.Rows(), [&](const CharacterData* hero) {
            const bool isThere = hero->IsDefaultUnlock || std::ranges::count(heroes, std::to_string(hero->CharID)) > 0;
            return isThere && weapon.IsMatchEquip(hero);
        });
    }

    ShopBundleDataModel Bundle(const std::string& id) {
        return DataOf(Get("v1/shop/pack-info?id=" + id)).To<ShopBundleDataModel>();
    }
    void GiveHero(int hero) {
        ChangePlayer([&](Account& player) { Give(world, player, Thing{.id = hero}); });
    }
};
using OffersTest = OffersRig;

TEST_F(OffersTest, EveryItemThatIsGivenIsGoodForSomething) {
    const std::set<int> useful = ItemsWithAUse();
    const std::set<int> given = ItemsGiven();
    EXPECT_GT(given.size(), 10);
    for (int item : given) EXPECT_TRUE(useful.contains(item)) << item << " " << Rows().GameItemConfig.Find(item)->Name;
}

TEST_F(OffersTest, EveryWeaponThatIsSoldFitsAHeroOfItsBuyer) {
    for (const ShopBundleDataModel& bundle : Offered().shop.bundles) {
        for (const std::string& id : bundle.EquipmentIds) {
            const EquipmentData* row = Rows().EquipmentDataDatas.Find(ContentId(id));
            ASSERT_TRUE(row) << bundle.Id << " holds " << id;
            if (row->EquipmentType == EquipmentType::Weapon) EXPECT_TRUE(CanBeHeld(*row, bundle.HeroIds)) << bundle.Id;
        }
    }
}

TEST_F(OffersTest, NobodyPaysMoneyForHeroesWhoAreThere) {
    GiveHero(101003);
    const ShopBundleDataModel pack = Bundle("hero_pack");
    EXPECT_EQ(pack.HeroIds, std::vector<std::string>{"105001"});
    EXPECT_EQ(pack.ItemIds, (std::vector<std::string>{"301001", "402001"}));
    EXPECT_EQ(pack.ItemAmount, (std::vector{40, 450})) << "half of what the hero costs";
    EXPECT_FALSE(pack.IsSoldOut);

    GiveHero(105001);
    EXPECT_TRUE(Bundle("hero_pack").IsSoldOut);
    EXPECT_FALSE(Bundle("first_purchase_reward").IsSoldOut) << "a gift is welcome all the same";
}

TEST_F(OffersTest, WeeklyBundlesEndAndComeBack) {
    ChangePlayer([&](Account& player) { Give(world, player, Thing{.id = gemItem, .amount = 1000}); });
    auto listed = [&](const std::string& id) -> std::optional<ShopBundleDataModel> {
        for (const auto& bundle : DataOf(Get("v1/shop/all")).To<ShopListDataModel>().BundleDatas) {
            if (bundle->Id == id) return *bundle;
        }
        return {};
    };
    auto buy = [&] { return Post("v1/shop/buy", {{"bundle_id", "market_days"}}).status; };
    const std::int64_t monday = World::ThisWeek().start; // the rig begins on one
    ASSERT_TRUE(listed("market_days"));
    EXPECT_EQ(listed("market_days")->TimeEnd, (monday + 4 * day) * 1000);
    EXPECT_FALSE(listed("weekend_feast"));

    EXPECT_EQ(buy(), 200);
    EXPECT_FALSE(listed("market_days")) << "once a week";
    PassTime(4 * 24h);
    LogIn();
    EXPECT_TRUE(listed("weekend_feast"));
    EXPECT_EQ(buy(), 400);
    PassTime(3 * 24h);
    LogIn();
    EXPECT_FALSE(listed("weekend_feast"));
    EXPECT_EQ(listed("market_days")->TimeEnd, (monday + 11 * day) * 1000);
    EXPECT_EQ(buy(), 200);
}

TEST_F(OffersTest, AGiftsHeroWhoIsThereComesAsGems) {
    GiveHero(102001);
    ChangePlayer([](Account& player) { player.counts["beginner days"] = {.value = 6}; });
    const int gems = Owned(Player(), gemItem);
    const auto answer = DataOf(Post("v1/daily-reward/claim-reward", {{"day", 7}})).To<ClaimDailyRewardData>();
    EXPECT_EQ(Owned(Player(), gemItem), gems + 400);
    const auto* given = Find(answer.data.rewards, "402001", &ClaimedDailyRewardData::id);
    EXPECT_TRUE(given && given->amount == 400);

    const engine::Json days = DataOf(Get("v1/daily-reward/today"))["beginner_rewards"];
    EXPECT_EQ(days[6]["hero_id"].Text(), "") << "it goes on showing what it gave";
}

TEST_F(OffersTest, RivalsTakePartOnlyWithHeroesWhoAreAdmitted) {
    ChangePlayer([&](Account& player) {
        for (const BaseEventModel& event : EventsOf(world, player)) {
            for (const Place& place : Ranking(world, BoardOf(event))) {
                const bool isAdmitted = Find(event.ConditionsList, place.score.hero_id, &EventConditionData::heroId);
                EXPECT_TRUE(event.ConditionsList.empty() || isAdmitted) << event.EventID << " " << place.rank;
            }
        }
    });
}

TEST_F(OffersTest, NobodyIsFirstByTurningUpButTheStrongCanBe) {
    constexpr int topRanks = 10;
    for (int weeks = 0; weeks < 6; ++weeks, PassTime(24h * week)) {
        LogIn();
        auto rankOf = [&](const Board& board, std::int64_t seconds) {
            world.Transact([&] { Report(world, board, {.user_id = playerId, .value = seconds, .finished = true}); });
            const std::vector<Place> places = Ranking(world, board);
            return Find(places, &Player(), &Place::account)->rank;
        };
        std::vector<BaseEventModel> events;
        ChangePlayer([&](Account& player) { events = EventsOf(world, player); });
        for (const BaseEventModel& event : events) {
            // What a fair player reaches in a first run at level 1, and at level 30.
            const Board board = BoardOf(event);
            EXPECT_GT(rankOf(board, board.lowestWins ? 107 : 102), topRanks) << event.EventID;
            EXPECT_LE(rankOf(board, board.lowestWins ? 38 : 1800), 5) << event.EventID;
        }
        auto rankAfterFight = [&](std::int32_t damage) {
            ChangePlayer([&](Account& player) { HurtWorldBoss(world, 1, player, damage); });
            return DataOf(Get("v2/world-boss/rank/personal/1"))["userRank"]["rank"].To<int>();
        };
        EXPECT_GT(rankAfterFight(110'000), 3) << "at level 1";
        EXPECT_GT(rankAfterFight(580'000), 1) << "at level 12";
        EXPECT_EQ(rankAfterFight(3'500'000), 1) << "at level 30";
    }
}

TEST_F(OffersTest, AHuntIsListedOnceItsMonsterCanBeMet) {
    constexpr int mountain = 6, saltRoadsPickler = 505081, marketsHawker = 505082;
    auto isListed = [&](int monster) {
        const auto hunts = DataOf(Get("v1/game-event/all-monster-event")).To<std::vector<ModelApiMonsterDefeat>>();
        return Find(hunts, monster, &ModelApiMonsterDefeat::MonsterID) != nullptr;
    };
    EXPECT_FALSE(isListed(saltRoadsPickler));
    ChangePlayer([](Account& player) { ProgressIn(player, mountain).UnlockedLevel = 10; });
    EXPECT_TRUE(isListed(saltRoadsPickler));
    EXPECT_FALSE(isListed(marketsHawker));
}

TEST_F(OffersTest, AllSpentEnergyAndAllBoughtEnergyCounts) {
    ChangePlayer([&](Account& player) {
        player.profile.ref_from_user_id = "1";
        Give(world, player, {.id = goldItem, .amount = 400});
        Pay(world, player, {{.id = energyItem, .amount = 60}});
    });
    const auto quests = DataOf(Get("v1/my/referral-quests")).To<std::vector<ModelApiReferralQuest>>();
    EXPECT_EQ(Find(quests, "GQ2_003", &ModelApiReferralQuest::id)->processed, 60);
    const std::string event = DataOf(Get("v1/shop/all-mystical"))[0]["EventID"].Text();
    EXPECT_EQ(Post("v1/shop/buy-mystical", {{"event_id", event}, {"mystical_id", "lotus-tea"}}).status, 200);
    EXPECT_EQ(Post("v1/quest/claim-daily-quest", {{"quest_id", "Q01_002"}}).status, 200);
}

} // namespace
