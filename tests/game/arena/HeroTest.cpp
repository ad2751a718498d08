/*
 * Puts heroes through walking, damage, death, casting and model changes on the server, and
 * compares what their mirrors show. An order goes to the server's hero, `Run` or `Settle` lets the
 * clients catch up, and `On` reads the mirror; hits and casts take effect at once and can be
 * checked on the server without a frame. `WithDiarySpells` adds heroes whose spells write down
 * what is done to them. Some clients join after a change, to see that it reaches them as state
 * too. The last two tests hold the arena's records against the game's tables.
 */
#include "tests/game/arena/ArenaRig.h"

#include "engine/animation/Animator.h"
#include "engine/assets/Classes.h"
#include "engine/core/Scenes.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/view/Renderer.h"
#include "game/arena/abilities/framework/PassiveSpell.h"
#include "game/arena/entities/GameLogic.h"
#include "game/arena/entities/JackHero.h"
#include "game/arena/entities/LyHero.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/components/CharacterAttributeController.h"
#include "game/arena/entities/components/EntityAnimator.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/content/SpellRecords.h"
#include "game/arena/entities/objects/ArenaEquipment.h"
#include "game/arena/session/core/GameController.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/SpellData.h"

using namespace arena;
using namespace engine;

namespace {

/// Holds the casting slot from its cast until it is cancelled or interrupted, and keeps a diary.
class DiarySpell : public BaseArenaPassiveSpell, public IJackSkill {
public:
    REFLECT(DiarySpell)
    using BaseArenaPassiveSpell::level;
    // Each word ends in a space, so one comparison checks both what happened and in what order.
    std::string diary;
    bool canCancel = false, canRecast = false;

    // It can't be cast afresh while it holds the slot, so an attack that is held down casts it
    // once and not every frame.
    bool CanCast() const override { return spellOwner->CastingSpell() != this; }
    bool CanCancel() const override { return canCancel; }
    bool AbleToRecast() const override { return canRecast; }
    bool HasHead() const override { return false; }
    void Execute(const glm::vec3&, ArenaEntity*) override {
        diary += "cast ";
        spellOwner->SetCastingSpell(this);
    }
    void Cancel() override { End("cancelled "); }
    void Interrupt() override { End("interrupted "); }
    void Lock() override { diary += "locked "; }
    void Unlock() override { diary += "unlocked "; }

    // Passes itself to the hero, who frees the slot only if this spell is the one holding it.
    void End(std::string_view how) {
        diary += how;
        spellOwner->ClearCastingSpell(*this);
    }
};

// Three heroes with the same spells and 100 HP, which a single hit of 100 takes away. "loud" and
// "quiet" share a body, but "quiet" doesn't reveal its caster. Skill slot 1 has no spell, to show
// that the slots behind it keep their numbers.
ArenaRig::Options WithDiarySpells() {
    const auto hero = [](std::string_view name, std::string_view controller, std::string_view model) {
        return fmt::format(R"("{}": {{"tag": "Unit", "entityLogicController": "{}", "modelCode": "{}",
            "colliderSize": "CoreGameplay/Configs/ColliderSizes/Hero", "baseStatData": {{"HP": 100, "TurnSpeed": 18}},
            "normalAttackSpellID": "loud", "activeSpellIDs": ["loud", "", "quiet"]}})",
                           name, controller, model);
    };
    return {
        .files = {{"bodies/CoreGameplay/Controllers/SpellControllers/Diary.json", R"({"DiarySpell": {}})"},
                  {"content/Diary.json", fmt::format(R"({{"CoreGameplay/Configs/SpellDatas": {{
                            "loud": {{"spellControllerName": "Diary"}},
                            "quiet": {{"spellControllerName": "Diary", "revealWhenExecuting": false}}}},
                        "CoreGameplay/Configs/CharacterDatas": {{{}, {}, {}}}}})",
                                                     hero("caster", "", "HoaMai"), hero("jack", "JackHero", "BuNhin"),
                                                     hero("ly", "LyHero", "LuuLy"))}},
        .addClasses = [](Classes& all) { all.Add<DiarySpell>(); }};
}

// The slot must hold a spell, which for these heroes means 0 or 2: slot 1 gives null, and this
// dereferences it. A spell of another class throws `std::bad_cast`.
DiarySpell& SkillOf(const ArenaHero& hero, int slot) {
    return dynamic_cast<DiarySpell&>(*hero.GetActiveSpellByIndex(slot));
}

/// How much is seen of a hero's body and of its weapon.
std::pair<float, float> AlphasOf(const ArenaHero& mirror) {
    const auto alphaOf = [](const Renderer& part) { return part.GetMaterial().Number("_Alpha", 1); };
    return {alphaOf(*mirror.GetGraphicPart("Body")),
            alphaOf(*mirror.EquippedWeapon()->GetModel()->GetAllInChildren<Renderer>().at(0))};
}

/// What the bus of the current app says of fights.
struct FightReport : Watched {
    // Listens to the app that is current at construction: made inside `On` it hears that client,
    // made outside it hears the server. It registers its own address, so it must stay where it was
    // built.
    FightReport() {
        Listen(CoreGameplayEventID::TextServiceShowDamage, this, &FightReport::OnDamage);
        Listen(CoreGameplayEventID::TextServiceShowHeal, this, &FightReport::OnHeal);
        Listen(CoreGameplayEventID::CharacterDie, this, &FightReport::OnDeath);
    }
    void OnDamage(const WorldEventDamageTextData& data) { text += (data.isMissed ? "miss " : "-") + data.text + " "; }
    void OnHeal(const WorldEventTextData& data) { text += "+" + data.text + " "; }
    void OnDeath(const CharacterDieData& data) { text += data.suspect->Name() + " kills " + data.victim->Name() + " "; }
    std::string text;
};

TEST(ArenaHero, WalksAlongWallsOnTheFloorAndItsMirrorFollows) {
    ArenaRig rig({.furnish = [] {
        SceneObject& wall = SceneObject::Create("Wall");
        wall.SetLayer(Layers::Find(Const::HARD_BLOCK_LAYER));
        wall.GetTransform().SetPosition({0, 0, 2.5f});
        // The wall is 1 thick, so its near face lies at z = 2, and the hero's centre stops at
        // about 1.6. It reaches from x = -20 to 20, too far to be walked around here.
        wall.AddComponent<BoxCollider>().SetSize({40, 4, 1});
    }});
    ArenaHero& hero = rig.Hero({0, 2, 0});
    ArenaRig::Client& client = rig.Join();

    hero.SetMoving({0.2f, 0, 0}); // a stick's length doesn't count
    rig.Run(1);
    EXPECT_NEAR(glm::distance(hero.Position(), {4, 0, 0}), 0, 0.01);
    EXPECT_NEAR(hero.FaceDirection().x, 1, 0.01);

    hero.SetMoving({1, 0, 1});
    // On the diagonal, 4 units a second are 2.83 along each axis. The wall takes away only the
    // part along z, so x grows by 5.66 to about 9.66.
    rig.Run(2);
    hero.AddStatusModifier(Const::STUN_STATUS);
    const glm::vec3 stunnedAt = hero.Position();
    rig.Settle();
    EXPECT_EQ(hero.Position(), stunnedAt);
    EXPECT_NEAR(stunnedAt.z, 1.6, 0.05);
    EXPECT_GT(stunnedAt.x, 9);
    EXPECT_NEAR(glm::distance(client.On(hero, &ArenaHero::Position), stunnedAt), 0, 0.01);
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST(ArenaHero, KeepsFacingItsTargetForAWhileAndWalksSideways) {
    ArenaRig rig(WithDiarySpells());
    // The target is so far off that walking 1.6 units in 0.4 s turns the direction to it by only
    // about a degree.
    ArenaHero &hero = rig.Hero(), &target = rig.Hero({0, 0, 100}), &melee = rig.Hero({.id = "ly", .at = {9, 0, 0}});
    ArenaRig::Client& client = rig.Join();
    const auto legs = [&](const char* axis) {
        return client.On(hero, [&](ArenaHero& mirror) { return mirror.Animator()->Animator()->Number(axis); });
    };

    hero.SetMoving({1, 0, 0});
    hero.FaceToEntityForAWhile(&target, 0.5f);
    melee.FaceToEntityForAWhile(&target, 0.5f);
    EXPECT_FALSE(melee.IsFacingDirection());
    rig.Run(0.4);
    EXPECT_NEAR(hero.FaceDirection().z, 1, 0.01);
    // The legs are set relative to where the hero faces: it looks along z and walks along x, which
    // is a pure sidestep.
    EXPECT_NEAR(legs("move_x"), 1, 0.01);
    EXPECT_NEAR(legs("move_y"), 0, 0.05);

    // 1.1 s after the order, the 0.5 s of facing are over and the hero has turned to its way, so
    // the legs walk straight ahead.
    rig.Run(0.7);
    EXPECT_NEAR(hero.FaceDirection().x, 1, 0.01);
    EXPECT_EQ(std::pair(legs("move_x"), legs("move_y")), std::pair(0.0f, 1.0f));
}

TEST(ArenaHero, ItsShieldIsSpentFirstAndTheEventCarriesTheWholeDamage) {
    struct Case {
        float shield, damage, shieldLeft, hpLeft;
    };
    ArenaRig rig;
    // A shield of 50 leaves 30 of 80 damage for the HP: 1000 - 30 = 970. Each round takes a new
    // hero, who starts with full HP.
    for (const Case& test : {Case{50, 30, 20, 1000}, {50, 80, 0, 970}, {0, 80, 0, 920}}) {
        ArenaHero& hero = rig.Hero();
        float reported = 0;
        hero.onUnitTakeDamage.Add(&hero, [&](auto&, float damage) { reported = damage; });
        hero.Attributes().SetCurrentVirtualHp(test.shield);
        rig.Hit(hero, test.damage);
        EXPECT_EQ(std::tuple(hero.Attributes().CurrentVirtualHP(), hero.GetCurrentHp(), reported),
                  std::tuple(test.shieldLeft, test.hpLeft, test.damage));
    }
}

TEST(ArenaHero, DefenceComesAfterTheCritAndTrueHealingIsNotAmplified) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero({.stats = CharacterBaseStatData{.HP = 1000, .DEF = 30, .HealingModify = 0.5f}});
    // 100 * 1.5 = 150, less 30 of defence, is 120. Taking the defence off first would give 105.
    EXPECT_FLOAT_EQ(GameLogic::GetTakeDamageHp(&hero, 100, 1.5f, true), 120);
    // Without a crit the 1.5 is ignored, and 20 - 30 would be negative, so the damage stops at 0.
    EXPECT_FLOAT_EQ(GameLogic::GetTakeDamageHp(&hero, 20, 1.5f, false), 0);
    // (20 + 0.1 * 1000 HP) * 1.5 + 5 = 185: the last argument is added after the amplification.
    EXPECT_FLOAT_EQ(GameLogic::GetHealingHp(&hero, 20, 0.1f, 5), 185);
}

TEST(ArenaHero, ClientsShowWholeNumbersFromOneUpAndMissesDoNoHarm) {
    ArenaRig rig;
    ArenaHero& hero = rig.Hero();
    const auto report = rig.Join().On([] { return std::make_unique<FightReport>(); });
    rig.Hit(hero, 12.75f);
    rig.Hit(hero, 0.5f);
    Post(CoreGameplayEventID::EntityTakeDamage, TakeDamageData{.target = &hero, .damage = 5, .isMissed = true});
    rig.Heal(hero, 0.5f);
    rig.Heal(hero, 1);
    rig.Settle();
    // 12.75 is cut to 12, not rounded, and the two amounts of 0.5 aren't shown at all. The HP keep
    // their fractions: 1000 - 12.75 - 0.5 + 0.5 + 1 = 988.25, and the missed 5 costs nothing.
    EXPECT_EQ(report->text, "-12 miss 5 +1 ");
    EXPECT_EQ(hero.GetCurrentHp(), 988.25f);
}

TEST(ArenaHero, DiesOnceSinksOnItsClientsAndIsSunkForLateOnes) {
    ArenaRig rig(WithDiarySpells());
    ArenaHero &killer = rig.Hero({5, 0, 0}), &victim = rig.Hero({.id = "caster", .weapon = "201001"});
    ArenaRig::Client& witness = rig.Join();
    FightReport report;
    const auto height = [](ArenaHero& mirror) { return mirror.GraphicHolder()->GetTransform().Position().y; };

    victim.CastSpell(0, {});
    // The first hit takes all 100 HP and interrupts the spell. The second hit and the heal meet a
    // dead hero and change nothing.
    rig.Hit(victim, 100, &killer);
    rig.Hit(victim, 100, &killer);
    rig.Heal(victim, 10);
    EXPECT_EQ(report.text, "Player 1 kills Player 2 ");
    EXPECT_EQ(SkillOf(victim, 0).diary, "cast interrupted ");
    EXPECT_TRUE(victim.IsDead());

    killer.SetMoving({-1, 0, 0}); // over the body
    // 10 units at 4 a second, from 5 to -5: a body that still blocked would stop the killer near
    // 0.
    rig.Run(2.5);
    EXPECT_NEAR(killer.Position().x, -5, 0.05);
    EXPECT_EQ(witness.On(victim, height), 0);

    // The witness has not seen the body sink yet, but this client finds it at the bottom, 5 down:
    // it skips the sinking.
    ArenaRig::Client& late = rig.Join();
    EXPECT_EQ(late.On(victim, height), -5);
    EXPECT_TRUE(late.On(victim, &ArenaHero::IsDead));
    rig.Run(0.3);
    const auto [body, weapon] = witness.On(victim, AlphasOf);
    EXPECT_TRUE(body > 0 && body < 1) << body;
    EXPECT_EQ(weapon, body);
    rig.Run(3);
    EXPECT_EQ(witness.On(victim, height), -5);
    for (ArenaRig::Client* client : {&witness, &late}) EXPECT_FALSE(client->On(victim, &ArenaHero::Model)->IsActive());
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST(ArenaHero, CastsOneSpellAtATimeAndOnlyItsHolderFreesTheSlot) {
    ArenaRig rig(WithDiarySpells());
    ArenaHero& hero = rig.Hero({.id = "caster", .passives = {"quiet", ""}, .passiveLevel = 3});
    DiarySpell &loud = SkillOf(hero, 0), &quiet = SkillOf(hero, 2);
    auto& attack = dynamic_cast<DiarySpell&>(*hero.GetNormalAttackSpell());
    EXPECT_EQ(dynamic_cast<DiarySpell&>(*hero.GetPassiveSpellByIndex(0)).level, 3);
    // The attack, two skills and one passive: slots without a spell aren't counted.
    EXPECT_EQ(hero.GetAllSpells().size(), 4u);

    hero.CastSpell(1, {}); // an empty slot
    hero.CastSpell(2, {});
    EXPECT_FALSE(hero.BushVision()->IsRevealed());
    // `quiet` holds the slot and can't be cancelled yet, so this cast and the attack are turned
    // down.
    hero.CastSpell(0, {});
    hero.Attack({});
    // `loud` doesn't hold the slot, so ending it must not take it from `quiet`.
    loud.End("");
    EXPECT_EQ(hero.CastingSpell(), &quiet);

    quiet.canCancel = true;
    hero.AddStatusModifier(Const::STUN_STATUS);
    // The stun keeps the attack from starting but doesn't interrupt `quiet`. The order to attack
    // stands, and once the stun is gone it cancels `quiet` and casts.
    hero.SetAttacking({1, 0, 0});
    rig.Frame();
    EXPECT_EQ(attack.diary, "");
    hero.RemoveStatusModifier(Const::STUN_STATUS);
    rig.Run(0.1);
    EXPECT_EQ(std::tuple(attack.diary, loud.diary, quiet.diary), std::tuple("cast ", "", "cast cancelled "));
    EXPECT_TRUE(hero.BushVision()->IsRevealed());

    rig.Join().On(hero, [](ArenaHero& mirror) {
        EXPECT_EQ(mirror.CastingSpell(), mirror.GetNormalAttackSpell());
        EXPECT_EQ(mirror.GetActiveSpellByIndex(1), nullptr);
        EXPECT_EQ(SkillOf(mirror, 2).SpellData()->ID(), "quiet");
        EXPECT_EQ(SkillOf(mirror, 2).SpellOwner(), &mirror);
    });
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST(ArenaHero, JackRecastsTheSkillThatHasHisHeadAndLocksTheOthers) {
    ArenaRig rig(WithDiarySpells());
    auto& jack = dynamic_cast<JackHero&>(rig.Hero({.id = "jack"}));
    jack.CastSpell(0, {});
    EXPECT_FALSE(jack.CanCastSpell(&SkillOf(jack, 0)));
    SkillOf(jack, 0).canRecast = SkillOf(jack, 2).canRecast = true;
    // Both skills say they can be recast, but only the one in the casting slot may, and that is
    // slot 0.
    EXPECT_TRUE(jack.CanCastSpell(&SkillOf(jack, 0)));
    EXPECT_FALSE(jack.CanCastSpell(&SkillOf(jack, 2)));
    EXPECT_FALSE(jack.CanCastSpell(nullptr));

    jack.LockOtherSkills(&SkillOf(jack, 0));
    // Unlocks every skill, including the one that was left out of the locking.
    jack.UnlockSkills();
    EXPECT_EQ(SkillOf(jack, 0).diary, "cast unlocked ");
    EXPECT_EQ(SkillOf(jack, 2).diary, "locked unlocked ");
}

TEST(ArenaHero, ModelsThatLoadLaterTakeTheHeadTheSwordAndTheBushLook) {
    ArenaRig rig(WithDiarySpells());
    auto& jack = dynamic_cast<JackHero&>(rig.Hero({.id = "jack"}));
    auto& ly = dynamic_cast<LyHero&>(rig.Hero({.id = "ly", .weapon = "201007", .at = {3, 0, 0}}));
    const auto hasHead = [](JackHero& mirror) { return mirror.GetModelPart("Head")->IsActiveSelf(); };
    const auto hasSword = [](LyHero& mirror) { return mirror.EquippedWeapon()->GetModel()->IsActive(); };

    ArenaRig::Client& early = rig.Join();
    EXPECT_TRUE(early.On(jack, hasHead) && early.On(ly, hasSword));
    jack.HideHead();
    ly.ShowSword(false);
    ArenaRig::Client& late = rig.Join();
    for (ArenaRig::Client* client : {&early, &late})
        EXPECT_FALSE(client->On(jack, hasHead) || client->On(ly, hasSword));
    jack.ShowHead();
    ly.ShowSword(true);
    rig.Settle();
    EXPECT_TRUE(late.On(jack, hasHead) && late.On(ly, hasSword));

    // The look is set on this client before the new model is there, and the model must take it on
    // arrival. Seen through, body and weapon are at half alpha; otherwise the model is switched
    // off.
    for (const bool canSeeThrough : {true, false}) {
        late.On(ly, [&](LyHero& mirror) {
            mirror.ShowBushGraphic(canSeeThrough);
            Start(mirror.LoadGraphic("HoaMai", "", 0, {}, {}));
        });
        rig.Settle();
        late.On(ly, [&](LyHero& mirror) {
            EXPECT_EQ(mirror.Model()->IsActive(), canSeeThrough);
            EXPECT_EQ(mirror.IsShowBushGraphic(), !canSeeThrough);
            if (canSeeThrough) EXPECT_EQ(AlphasOf(mirror), std::pair(0.5f, 0.5f));
            mirror.HideBushGraphic();
            EXPECT_TRUE(hasSword(mirror));
            EXPECT_EQ(mirror.EquippedWeapon()->GetModel()->Parent(), mirror.FindModelBone("WeaponHolder_R"));
            // One weapon for each of the two heroes: loading a model again must not leave a
            // further one behind.
            EXPECT_EQ(FindAll<ArenaEquipment>(true).size(), 2u);
        });
    }
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST(ArenaHero, ALateClientAsksWhoseHeroIsWhose) {
    ArenaRig rig;
    rig.Hero();
    ArenaRig::Client& client = rig.Join();
    ArenaHero& second = rig.Hero({3, 0, 0});
    rig.Settle();
    bool isSynced = false;
    client.On([&] {
        // Inside `On`, `Entities` is the client's own manager. It doesn't know whose hero is whose
        // until `SyncData` has been answered, and the server's own objects remain unknown to it.
        EXPECT_EQ(rig.Entities().GetUserHero(1), nullptr);
        rig.Entities().SyncData(network->Self(), [&] { isSynced = true; });
    });
    rig.Settle();
    EXPECT_TRUE(isSynced);
    client.On(second, [&](ArenaHero& mirror) {
        EXPECT_EQ(rig.Entities().GetUserHero(1)->Name(), "Player 1");
        EXPECT_EQ(rig.Entities().GetPlayerId(&mirror), 2);
        EXPECT_EQ(rig.Entities().GetPlayerId(&second), -1);
    });
}

TEST(ArenaHero, SkillsComeInTheOrderOfTheCampaign) {
    ArenaRig rig;
    const auto& content = SceneObject::Create("Tables").AddComponent<game::ContentManager>();
    for (const game::CharacterData* row : content.Storage.CharacterDatas.Rows()) {
        if (row->CharacterType != game::CharacterType::Champion) continue;
        const auto* hero = AContentProvider::Instance()->GetCharacterData(std::to_string(row->CharID));
        // Stops the test when the counts differ, because the loop below indexes the hero's skills
        // by the row's count.
        ASSERT_EQ(hero->activeSpellIDs.size(), row->ActiveSpellsID.size()) << row->CharacterName;
        for (std::size_t slot = 0; slot < row->ActiveSpellsID.size(); ++slot) {
            // The icon serves as the mark of a skill that both sets of data share.
            EXPECT_EQ(AContentProvider::Instance()->GetSpellData(hero->activeSpellIDs[slot])->iconPath,
                      content.GetSpellData(row->ActiveSpellsID[slot])->Icon)
                << row->CharacterName << ", skill " << slot + 1;
        }
    }
}

TEST(ArenaHero, EveryHeroOfTheGameEntersWithItsModelAndWeapon) {
    ArenaRig rig;
    auto& content = SceneObject::Create("Tables").AddComponent<game::ContentManager>();
    ArenaRig::Client& client = rig.Join();
    std::vector<ArenaHero*> heroes;
    for (const game::CharacterData* row : content.Storage.CharacterDatas.Rows()) {
        if (row->CharacterType != game::CharacterType::Champion) continue;
        // Rows of six, 2 apart and 3 deep. With 7 heroes in the list, the next stands at x = 1 * 2
        // - 5 = -3 and z = 1 * 3 - 2 = 1; the division is done on whole numbers.
        heroes.push_back(&rig.Hero({.id = std::to_string(row->CharID),
                                    .weapon = std::to_string(row->DefaultWeaponId),
                                    .at = {heroes.size() % 6 * 2.0f - 5, 0, heroes.size() / 6 * 3.0f - 2},
                                    .yaw = 160,
                                    .skin = row->IsNft ? Const::DEFAULT_NFT_SKIN_ID : 0}));
    }
    rig.Settle();
    // Keeps the test from passing on an empty table.
    EXPECT_GE(heroes.size(), 12u);
    for (ArenaHero* hero : heroes) {
        client.On(*hero, [&](ArenaHero& mirror) {
            EXPECT_TRUE(mirror.ObjectModel() && mirror.EquippedWeapon()->GetModel()) << hero->CharacterData()->ID();
            // The HP are exactly those of the record, so the default weapon must not add to them.
            EXPECT_EQ(mirror.GetCurrentHp(), hero->CharacterData()->baseStatData.HP);
        });
    }
}

} // namespace
