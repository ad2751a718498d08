#include "game/content/ContentDataStorage.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/HeroUnlockConfig.h"
#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/Runs.h"
#include "tests/localserver/ServerRig.h"
#include "tests/localserver/WorldRig.h"

#include <gtest/gtest.h>

using namespace game;
using namespace localserver;

TEST(HeroSales, EveryHeroOnShowCanBeBoughtAtThePriceThatItsRowNames) {
    WorldRig rig;
    rig.LogIn();
    for (const CharacterData* hero : rig.world.Rows().CharacterDatas.Rows()) {
        if (!hero->ShowOnUI || hero->IsDefaultUnlock) continue;
        SCOPED_TRACE(hero->CharacterName);
        const auto* sale = dynamic_cast<const HeroShopUnlockConfig*>(hero->CoinUnlockConfig.Get());
        ASSERT_TRUE(sale);
        const Thing price{.id = sale->CostItemIds.at(0), .amount = sale->CostValue.at(0)};
        const int savings = Owned(rig.Player(), price.id);
        rig.ChangePlayer([&](Account& player) { Give(rig.world, player, price); });

        EXPECT_EQ(rig.Post("v1/shop/buy", {{"bundle_id", sale->bundleId}}).status, 200);
        EXPECT_TRUE(Find(rig.Player().heroes, hero->CharID, &HeroDataModel::ingame_id));
        EXPECT_EQ(Owned(rig.Player(), price.id), savings);
    }
}

TEST(HeroSales, TheStarterPackAndTheFirstWeekHoldTheHeroesWhomTheGallerySendsThere) {
    WorldRig rig;
    const Offers& offers = rig.world.GetOffers();
    const auto& pack = Find(offers.shop.bundles, "starter_pack_01", &ShopBundleDataModel::Id)->HeroIds;
    for (const CharacterData* hero : rig.world.Rows().CharacterDatas.Rows()) {
        if (!hero->SpecialUnlockConfig) continue;
        const std::string id = std::to_string(hero->CharID);
        const HeroUnlockType way = hero->SpecialUnlockConfig->HeroUnlockType;
        EXPECT_EQ(way == HeroUnlockType::ShopIAPPack, std::ranges::count(pack, id) > 0) << id;
        EXPECT_EQ(way == HeroUnlockType::Login7Day, offers.daily.beginner.back().hero_id == id) << id;
    }
}

TEST(HeroSales, AHeroWhoWasWonIsNotSoldAgain) {
    constexpr int gems = 402001;
    WorldRig rig;
    rig.LogIn();
    rig.ChangePlayer([&](Account& player) {
        Give(rig.world, player, Thing{.id = 102001, .amount = 1});
        Give(rig.world, player, Thing{.id = gems, .amount = 1000});
    });
    const int savings = Owned(rig.Player(), gems);
    EXPECT_NE(rig.Post("v1/shop/buy", {{"bundle_id", "hero_102001"}}).status, 200);
    EXPECT_EQ(Owned(rig.Player(), gems), savings);
}

TEST(HeroSales, AHeroWhoWasBoughtBeforeHisChapterWonHimSendsHalfHisPriceOnce) {
    constexpr int buNhin = 101002, mountain = 6;
    ServerRig rig;
    auto claimMails = [&] {
        const auto mails = rig.Wait(game::API::APIGame->GetListMailBox(0, 30, std::nullopt, std::nullopt));
        for (const auto& mail : mails.data) rig.StatusOf(game::API::APIGame->PostClaimMailReward(mail->id));
    };
    const int id = rig.LogIn().id;
    rig.server.Between([&](World& world) {
        Account& player = world.Edit<Account>(id);
        Give(world, player, Thing{.id = buNhin});
        Give(world, player, Thing{.id = energyItem, .amount = 100});
        ProgressIn(player, mountain - 1).UnlockedLevel = 9;
    });
    claimMails();
    for (int gems : {150, 0}) {
        const int before = rig.Info().gem;
        const auto run = rig.Wait(game::API::APIGame->PostStartGame(mountain, 1));
        rig.Wait(game::API::APIGame->PostEndGame(run->id, 10, true, {}));
        claimMails();
        EXPECT_EQ(rig.Info().gem - before, gems);
    }
}
