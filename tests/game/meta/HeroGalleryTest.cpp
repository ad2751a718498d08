#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/models/Figure.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"
#include "game/meta/heroes/visuals/Character3d.h"
#include "game/meta/heroes/widgets/HeroSlots.h"
#include "game/presentation/loading/GraphicLoader.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/ShopViewModel.h"
#include "localserver/Belongings.h"
#include "tests/game/meta/LobbyRig.h"

using namespace engine;
using namespace game;

namespace {

struct HeroGallery : testing::Test, LobbyRig {
    HeroGallery() { EnterLobby(); }

    void Steps(std::initializer_list<const char*> steps) {
        for (const char* step : steps) {
            play.Step(step);
            if (std::string_view(step).starts_with("tap")) play.Run(0.8);
        }
    }
    std::string ModelIn(const CharacterVisual& visual) {
        return visual.CurrentCharacter() ? visual.CurrentCharacter()->Name() : "";
    }
    std::string ModelOnStage() { return ModelIn(*play.Find("stage/hero").GetComponent<CharVisualComponent>()); }
    template <class Visual>
    Visual& Place(const std::string& layout) {
        return *Instantiate(*Assets::Load<SceneObject>(layout), &play.Find("MainMenuWindow")).GetComponent<Visual>();
    }
    static std::size_t ThingsInHand(const CharacterVisual& visual) {
        Figure& figure = *visual.CurrentCharacter()->GetComponent<Figure>();
        return figure.FindPart("WeaponHolder_R")->Children().size() +
               figure.FindPart("WeaponHolder_L")->Children().size();
    }
};

TEST_F(HeroGallery, TheRosterHasASectionForEachKindAndSortsUntilItsNextOpening) {
    Steps({"hero 101002 8", "hero 101001 2", "tap btnChangeHero", "hides tokenPart",
           "shows \"Come back on seven evenings\""});
    EXPECT_EQ(play.TextOf("ListHeroWindow/txtTitle"), "Zumbo (2/2)");
    Steps({"tap order", "tap \"Level\""});
    EXPECT_EQ(play.TextOf("owned/hero[0]/txtLevel"), "Lv.2");
    Steps({"tap btnSort", "tap owned/hero[1]", "tap btnBack"});
    EXPECT_EQ(play.TextOf("owned/hero[0]/txtLevel"), "Lv.8");
    Steps({"tap btnBack", "tap btnChangeHero"});
    EXPECT_EQ(play.TextOf("owned/hero[0]/txtLevel"), "Lv.2");
}

TEST_F(HeroGallery, ALeasedOrRentedHeroTakesNoTaps) {
    Steps({"hero 111001 1", "hero 101001 1"});
    const auto token = APIManager::Data().VmListHero->GetHero(111001);
    token->lessor.name = "<b>Lan";
    for (auto [state, bar] : {std::pair{TypeHeroStatus::leased, "barMarket"}, {TypeHeroStatus::rented, "barRenting"}}) {
        token->state = state;
        Steps({"open ListHeroWindow", "run 0.5", "tap tokens/overlay", "shows ListHeroWindow", "hides tokens/dot"});
        play.Shows(bar);
    }
    token->state = TypeHeroStatus::owner;
    Steps({"open ListHeroWindow", "run 0.5", "hides tokens/overlay"});
    EXPECT_EQ(play.TextOf("tokens/txtName"), fmt::format("Cửu Vĩ#{}", *token->nft_id));
    Steps({"tap tokens/hero", "shows HeroSelectionWindow"});
}

TEST_F(HeroGallery, PagesWrapAroundAndIgnoreAHastySecondTap) {
    Steps({"open UnlockHero", "run 0.5"});
    const std::string first = play.TextOf("HeroInfoSheet/txtName"), firstModel = ModelOnStage();
    play.Tap("btnPrevious");
    Steps({"tap btnPrevious"});
    EXPECT_NE(play.TextOf("HeroInfoSheet/txtName"), first);
    EXPECT_NE(ModelOnStage(), firstModel);
    Steps({"tap tabSkills", "shows HeroSkillSheet", "tap btnNext"});
    EXPECT_EQ(play.TextOf("HeroInfoSheet/txtName"), first);
    EXPECT_EQ(ModelOnStage(), firstModel);
}

TEST_F(HeroGallery, EachConditionLeadsToWhereItIsMet) {
    for (auto [hero, place] : {std::pair{"\"Bù Nhìn\"", "ChapterSelectionWindow"},
                               {"\"Lưu Ly\"", "ShopWindow"},
                               {"\"Thỏ Ngọc\"", "DailyLoginPopup"}}) {
        Steps({"open ListHeroWindow", "run 0.5"});
        play.Tap(hero);
        Steps({"run 0.5", "hides btnBuy", "tap btnUnlock", "hides UnlockHero"});
        play.WaitFor(place);
    }
}

TEST_F(HeroGallery, AHeroIsSoldWhenItsPackIsGoneAndOnlyForItsPrice) {
    auto& bundles = APIManager::Data().ShopViewModel->DicShopItemById;
    bundles.erase("starter_pack_01");
    ChangeAccount([](localserver::Account& account) { account.profile.gem = 599; });
    Steps({"tap btnChangeHero", "tap \"Lưu Ly\"", "hides btnUnlock", "tap btnBuy", "run 0.5", "tap Cancel", "run 0.5"});
    EXPECT_EQ(play.TextOf("btnBuy/txtPrice"), "600");
    EXPECT_FALSE(APIManager::Data().VmListHero->GetHero(103001));

    bundles.erase("hero_103001");
    Steps({"tap btnBuy", "shows \"Invalid hero bundle id.\""});
}

TEST_F(HeroGallery, APurchaseEndsInTheRosterEvenWhenTheReloadFails) {
    Steps({"give 402001 900", "tap btnChangeHero", "tap \"Ánh Tuyết\""});
    server.Disturb("v1/equipment/my", {.status = 500});
    Steps({"tap btnBuy", "shows \"Are you sure you want to purchase Ánh Tuyết\"", "tap btnConfirm", "run 0.5",
           "tap RewardHero/btnClose", "wait ListHeroWindow", "run 0.5"});
    EXPECT_EQ(play.TextOf("owned/hero[1]/txtName"), "Ánh Tuyết");
}

TEST_F(HeroGallery, ThePanelOfBlankCardsReplacesItsCards) {
    auto& panel = Place<PartHeroUnlock>("Parts/PartHeroUnlock");
    for (std::size_t count : {3, 1}) {
        panel.Init(std::vector<const CharacterData*>(count));
        play.Run(0.1);
        EXPECT_EQ(panel.heroItemContainer->GetAllInChildren<ItemUISlotHero>().size(), count);
    }
}

TEST_F(HeroGallery, AMinimalLoadThatOvertakesAFullOneIsSeenWithItsWeaponAlone) {
    auto& visual = *FindFirst<CharVisualComponent>();
    Start(visual.ShowCharacter(101002, {}));
    visual.ShowCharacterMinimal(101003, {{.ingame_id = 231001, .rarity = 1}, {.ingame_id = 201001, .rarity = 3}});
    play.Run(0.5);
    EXPECT_EQ(ModelIn(visual), "AnhTuyet_00");
    EXPECT_EQ(visual.characterHolder->GetTransform().LocalScale().x, 1);
    EXPECT_EQ(ThingsInHand(visual), 1u);

    visual.renderCamera = visual.GetInChildren<Camera>(true);
    visual.ShowMonster(101002, 2);
    play.Run(0.1);
    EXPECT_EQ(visual.renderCamera->Target(), GraphicLoader::Instance().GetRenderTexture(2));
    EXPECT_EQ(ThingsInHand(visual), 0u);

    visual.ShowCharacterMinimal(999, {});
    EXPECT_EQ(ModelIn(visual), "");
}

TEST_F(HeroGallery, TheSelfDrivenDisplayFollowsTheSelectedHeroAndTheOtherKeepsItsPicture) {
    auto& display = Place<Character3dRenderer>("Parts/Character3dRenderer");
    Steps({"hero 101002 1", "run 0.2"});
    EXPECT_EQ(ModelIn(display), "BuNhin_00");
    EXPECT_EQ(ThingsInHand(display), 1u);
    EXPECT_FALSE(display.vfxHeroLevelUp->IsPlaying());
    APIEventManager::Dispatcher().PostEvent(EventID::LevelUpHero);
    EXPECT_TRUE(display.vfxHeroLevelUp->IsPlaying());
    APIEventManager::Dispatcher().PostEvent(EventID::ShowCharacterRenderer, false);
    EXPECT_FALSE(play.IsShown("Character3dRenderer"));
    display.activeCharacterRenderGameEvent->Post(true);
    EXPECT_TRUE(play.IsShown("Character3dRenderer"));

    auto& portrait = Place<Character3dVisualComponent>("Parts/Character3dVisualComponent");
    portrait.ShowCharacter(101003);
    const auto picture = portrait.OutputTexture();
    portrait.ShowCharacter(101001);
    play.Run(0.1);
    EXPECT_EQ(ModelIn(portrait), "HoaMai_00");
    EXPECT_TRUE(picture && picture == portrait.renderCamera->Target());
}

} // namespace
