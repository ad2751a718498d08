#include "game/backend/models/HeroModels.h"
#include "game/backend/models/RunModels.h"
#include "game/core/FactoryHelper.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "tests/localserver/ServerRig.h"

using namespace game;

namespace {

struct Player : ServerRig {
    Player() { FactoryHelper::Setup({AddCoreProducts}); }

    /// What the lobby does first.
    void Enter(const std::string& guest) {
        LogIn(guest);
        Wait(Session().VmMyInfo->FetchMyInfo());
        Wait(Session().VmListHero->ReloadHeroList());
        Wait(Session().GameViewModel->FetchDungeonUserData());
    }
    void Leave() {
        Session().VmListHero->ClearSelectedHero();
        APIManager::ClearLogout();
    }
    APIData& Session() { return APIManager::Data(); }
    HeroInfoViewModel& Hero() { return *Session().VmListHero->SelectedHero(); }

    /// Whether the client knows what the server has.
    void ExpectAgreement() {
        DataMyInfo info = Info();
        auto known = Session().VmMyInfo->MyInfo();
        EXPECT_EQ(known->id, info.id);
        EXPECT_EQ(known->gold, info.gold);
        EXPECT_EQ(known->energy, info.energy);
        auto hero = Wait(API::APIGame->GetHero(Hero().HeroData->id));
        EXPECT_EQ(Hero().HeroData->level, hero->level);
        EXPECT_EQ(engine::ToJson(*Hero().Worn(EquipmentType::Weapon)), engine::ToJson(*hero->equipped.at(0).equipment));
    }
};

TEST(SessionPlay, TheClientKnowsWhatTheServerHas) {
    Player player;
    player.Enter("ann");
    player.ExpectAgreement();
    std::int32_t ann = player.Info().id;

    auto& runs = *player.Session().GameViewModel;
    int chapter = player.FirstChapter();
    auto run = player.Wait(runs.PostNewGame(chapter));
    player.Wait(runs.PostEndGame(run->id, 2, TypeModeGame::CAMPAIGN, true));
    player.Wait(runs.FetchDungeonUserData());
    EXPECT_EQ(runs.GetDungeonProgress(chapter)->UnlockedLevel, 2);
    player.ExpectAgreement();

    player.Wait(player.Hero().PostLevelUpHero());
    auto weapon = player.Hero().Worn(EquipmentType::Weapon);
    player.Wait(player.Session().VmListHero->PostLevelUpItem(weapon, nullptr, [&](auto item) { weapon = item; }));
    EXPECT_EQ(weapon->level, 2);
    player.ExpectAgreement();

    player.Leave();
    player.Enter("bob");
    player.ExpectAgreement();
    EXPECT_EQ(player.Hero().HeroData->level, 1);
    EXPECT_EQ(player.Session().GameViewModel->GetDungeonProgress(chapter), nullptr);

    player.Leave();
    player.Enter("ann");
    player.ExpectAgreement();
    EXPECT_EQ(player.Session().VmMyInfo->MyInfo()->id, ann);
    EXPECT_EQ(player.Hero().HeroData->level, 2);
}

} // namespace
