#include "game/combat/core/equipment/Equipment.h"
#include "engine/assets/Assets.h"
#include "engine/effects/ParticleSystem.h"
#include "game/combat/core/equipment/EquipmentGraphic.h"
#include "game/combat/core/equipment/PlayerHero.h"
#include "game/content/helpers/EquipmentDataHelper.h"
#include "game/content/progression/EquipService.h"
#include "game/session/HeroModelHelper.h"
#include "game/session/ListHeroViewModel.h"
#include "tests/game/combat/units/UnitRig.h"

using namespace game;

TEST(Weapon, BecomesTheNormalAttackWithItsOwnValues) {
    UnitRig battle;
    auto hero = battle.Hero(UnitRig::plainHero);
    battle.Equip(*hero, UnitRig::plainGun);

    const auto attack = hero->GetSpellBySlot(0);
    EXPECT_EQ(attack, hero->CurrentWeapon()->PrimarySpell);
    EXPECT_EQ(attack, hero->NormalAttackSpell);
    EXPECT_EQ(hero->GetSpellBySlot(4)->SpellData.SpellID, UnitRig::plainAttack);
    EXPECT_EQ(attack->CurrentAmmo, 6);
    EXPECT_EQ(attack->SpellData.Cooldown, 0);
    EXPECT_EQ(ContentManager::Instance()->GetSpellData(attack->SpellData.SpellID)->Cooldown, 3);

    hero->Cast(*attack, nullptr, {0, 0, 1});
    EXPECT_NE(attack->State, SpellState::Ready);
}

TEST(Equipment, HangsOnItsBoneWithItsGlowAndLeavesNothingBehind) {
    UnitRig battle;
    auto hero = battle.Hero(UnitRig::plainHero);
    battle.Equip(*hero, UnitRig::plainGun, 3);
    battle.Equip(*hero, 9101); // a ring without model or spell
    auto graphic = hero->CurrentWeapon()->Graphics.at(0);
    EXPECT_EQ(graphic->GetObject().Parent(), hero->FindBone("WeaponHolder_R"));
    EXPECT_EQ(hero->Stats().Total(BaseStatDefinitions::atk), 7);
    battle.Run(0.1);
    EXPECT_NE(graphic->CurrentModel()->GetInChildren<engine::ParticleSystem>(), nullptr);

    hero->UnEquipAllEquipments();
    battle.Run(0.02);
    EXPECT_TRUE(graphic.IsGone());
    EXPECT_EQ(hero->CurrentWeapon(), nullptr);
    EXPECT_EQ(hero->Spells().size(), 4u);
    EXPECT_EQ(hero->Stats().Total(BaseStatDefinitions::atk), 0);
    EXPECT_EQ(battle.Mistakes(), "");
}

TEST(Equipment, AddsTheLevelAndRarityOfThePlayersOwnItem) {
    constexpr int matchlock = 201001;
    UnitRig battle;
    BaseEquipment item;
    item.LoadData(*ContentManager::Instance()->GetEquipmentData(matchlock));
    auto attackWith = [&](int wornWeapon, int level, int rarity) {
        UnitRig::SelectHeroWearing(wornWeapon, level, rarity);
        float sum = 0;
        for (const StatModifier& part : item.GetBonusStat().Modifiers) {
            if (part.StatID == static_cast<int>(BaseStatDefinitions::atk)) sum += part.BaseBonus + part.FlatBonus;
        }
        return sum;
    };
    EXPECT_EQ(attackWith(201002, 1, 1), 0);
    EXPECT_EQ(attackWith(matchlock, 9999, 1), 0);
    EXPECT_GT(attackWith(matchlock, 1, 1), 0);
    EXPECT_GT(attackWith(matchlock, 2, 1), attackWith(matchlock, 1, 1));
    EXPECT_GT(attackWith(matchlock, 1, 3), attackWith(matchlock, 1, 1));
}

TEST(Equipment, OfTheTutorialsHeroCountsUntilTheTutorialIsDone) {
    UnitRig battle;
    const auto heroWith = [](int character, int itemId) {
        auto item = std::make_shared<EquipmentDataModel>();
        item->id = itemId;
        auto hero = std::make_shared<HeroDataModel>();
        hero->id = hero->ingame_id = character;
        hero->equipped.emplace_back(hero->id, item);
        return hero;
    };
    ListHeroViewModel& roster = *APIManager::Data().VmListHero;
    roster.AddHeroes({heroWith(UnitRig::plainHero, 11)});
    roster.SetSelectedHero(roster.DictCachedHero().begin()->second);
    const auto worn = [](bool isTutorialDone) {
        playerHeroServices->playsOwnHero = [=] { return isTutorialDone; };
        return PlayerHero::GetChampionEquipments().at(0);
    };
    EXPECT_EQ(worn(false), "11"); // as long as the player hasn't got the tutorial's hero
    roster.AddHeroes({heroWith(HeroModelHelper::tutorialHero, 22)});
    EXPECT_EQ(worn(false), "22");
    EXPECT_EQ(worn(true), "11");
}

TEST(Equipment, EverySizeAndRarityHasItsGlow) {
    UnitRig battle;
    for (EquipmentSize size : {EquipmentSize::S, EquipmentSize::M, EquipmentSize::L}) {
        for (int rarity = 1; rarity <= static_cast<int>(EquipmentRarity::Ancient); ++rarity) {
            const auto name = EquipmentDataHelper::GetEquipmentRarityVfx(size, static_cast<EquipmentRarity>(rarity));
            EXPECT_TRUE(engine::Assets::Load<engine::SceneObject>(name)) << name;
        }
    }
    EXPECT_EQ(battle.Mistakes(), "");
}
