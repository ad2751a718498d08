/*
 * Checks how entities are listed, refreshed, mirrored, moved and created, using probes that count
 * their own callbacks. The fixture gives `ArenaRig` extra body files that swap the probe's class
 * in, and a character record with mistakes for the content check. `Probe` creates an entity, hands
 * it to the controller and activates it, but the entity manager lists it only at the end of the
 * next frame, so a test steps the rig before it looks there. What a client shows is read from the
 * mirror inside `On`.
 */
#include "tests/game/arena/ArenaRig.h"

#include "engine/assets/Classes.h"
#include "engine/core/Scenes.h"
#include "engine/physics/Layers.h"
#include "game/arena/entities/body/EntityCollider.h"
#include "game/arena/entities/content/ColliderSize.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/content/RecordCheck.h"
#include "game/arena/session/core/GameController.h"
#include "game/content/ContentCheck.h"

using namespace arena;
using namespace engine;

namespace {

const glm::quat unturned{1, 0, 0, 0};

/// Counts what happens to it, and does what the test says in its refresh.
class ProbeEntity : public ArenaEntity {
public:
    REFLECT_DERIVED(ProbeEntity, ArenaEntity)
    int refreshes = 0, enters = 0, stays = 0;
    std::function<void()> onRefresh;
    Ref<ArenaEntity> touched;

    void Refresh(float) override {
        ++refreshes;
        if (onRefresh) onRefresh();
    }
    void OnDetectTriggerEnter(Collider& other, ColliderDetector&) override {
        ArenaEntity* entity = ColliderDetector::EntityOf(other);
        if (!entity) return;
        touched = entity;
        ++enters;
    }
    void OnDetectTriggerStay(Collider&, ColliderDetector&) override { ++stays; }
};

struct ArenaEntities : testing::Test {
    // The doubled braces come out single. `moreClasses` is pasted straight behind the
    // `ArenaEntity` pair, so anything in it has to start with a comma.
    static std::pair<std::string, std::string> Template(std::string_view name, std::string_view moreClasses) {
        return {fmt::format("bodies/CoreGameplay/Controllers/ProjectileControllers/{}.json", name),
                fmt::format(R"({{"template": "CoreGameplay/Controllers/ProjectileControllers/Body",
                                 "classes": {{"ArenaEntity": "ProbeEntity"{}}}}})",
                            moreClasses)};
    }

    ProbeEntity& Probe(std::string_view kind = "Probe", glm::vec3 at = {}) {
        auto& probe =
            ServiceLocator::GetService<ArenaEntityCreator>()->CreateProjectile<ProbeEntity>(kind, at, unturned);
        rig.Controller().AddEntityToManager(probe);
        probe.SetActivated(true);
        return probe;
    }

    // Every test of the fixture runs with these files, the broken record included.
    ArenaRig rig{{.files = {Template("Probe", ""),
                            Template("Field", R"(, "ColliderDetector": "ColliderDetectorWithStay")"),
                            Template("Bomb", R"(, "ProjectileTransform": "TiktikBombTransform")"),
                            {"content/Broken.json", R"({"CoreGameplay/Configs/CharacterDatas": {"broken": {
                                "tag": "Unit", "modelCode": "Nobody", "normalAttackSpellID": "unwritten",
                                "colliderSize": {"class": "SphereColliderSize", "radius": 1},
                                "baseStatData": {"HP": 1, "TurnSpeed": 1}}}})"}},
                  .addClasses = [](Classes& all) { all.Add<ProbeEntity>(); }}};
};

// Only `std::invalid_argument` becomes text; another exception passes through and fails the test.
// "none" means that nothing was thrown.
template <class Action>
std::string FailureOf(Action action) {
    try {
        action();
    } catch (const std::invalid_argument& failure) {
        return failure.what();
    }
    return "none";
}

TEST_F(ArenaEntities, GetTheirIdsAtTheEndOfTheFrameAndNoIdTwice) {
    ArenaRig::Client& client = rig.Join();
    const Ref<ProbeEntity> first = &Probe(), second = &Probe(), third = &Probe();
    EXPECT_TRUE(rig.Entities().GetEntities().empty());
    rig.Frame();
    EXPECT_EQ((std::array{first->ID(), second->ID(), third->ID()}), (std::array{1, 2, 3}));

    third->SetRemoved();
    // Ids 1, 2 and 3 are given out, so this one gets 4 although 3 is leaving. Three entities then
    // remain: 1, 2 and 4.
    ProbeEntity& fourth = Probe();
    rig.Settle();
    EXPECT_FALSE(third);
    EXPECT_EQ(rig.Entities().GetEntities().size(), 3u);
    EXPECT_EQ(client.On(fourth, &ArenaEntity::ID), 4);
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST_F(ArenaEntities, AreRefreshedOnceAFrameWhateverLeavesTheListMeanwhile) {
    ProbeEntity &victim = Probe(), &flagged = Probe(), &idle = Probe(), &bystander = Probe(), &killer = Probe();
    idle.SetActivated(false);
    // This frame only lists them. Ids come after the walk, so the counts are still 0 when the
    // callbacks are set.
    rig.Frame();
    const Ref<ProbeEntity> flaggedRef = &flagged;
    flagged.onRefresh = [] { ADD_FAILURE() << "refreshed after SetRemoved"; };
    // The walk goes from the newest entity to the oldest, so `killer`, added last, acts before
    // `victim` and `flagged` have had their turn. `RemoveEntity` only takes `victim` off the list,
    // and its counter can still be read; `SetRemoved` gets `flagged` destroyed, hence the `Ref`.
    killer.onRefresh = [&] {
        rig.Entities().RemoveEntity(&victim);
        flagged.SetRemoved();
    };
    rig.Frame();
    EXPECT_EQ((std::array{victim.refreshes, idle.refreshes, bystander.refreshes, killer.refreshes}),
              (std::array{0, 0, 1, 1}));
    EXPECT_FALSE(flaggedRef);

    // An exception ends the walk for that frame: `bystander` comes after `killer` and stays at 1.
    // The message lands in the log.
    killer.onRefresh = [] { throw std::runtime_error("a broken spell"); };
    rig.Frame();
    EXPECT_EQ(bystander.refreshes, 1);
    EXPECT_EQ(rig.Mistakes(), "a broken spell\n");
}

TEST_F(ArenaEntities, TheEarlierOfTwoEquallyNearOnesIsFound) {
    ProbeEntity &far = Probe("Probe", {5, 0, 0}), &left = Probe("Probe", {-2, 0, 0});
    // As near as `left`, at a distance of 2, but added later, so it loses the tie.
    Probe("Probe", {2, 0, 0});
    rig.Frame();
    EXPECT_EQ(rig.Entities().FindNearestEntity({}, [](auto&) { return true; }), &left);
    EXPECT_EQ(rig.Entities().FindNearestEntity({}, [&](auto& entity) { return &entity == &far; }), &far);
    EXPECT_EQ(rig.Entities().FindNearestEntity({}, [](auto&) { return false; }), nullptr);
}

// Layer, scale and offset are set before there is a model, so they must be kept for whichever one
// the client loads. The second scale replaces the first: the model ends at 2 on each axis, not at
// 2, 10, 2.
TEST_F(ArenaEntities, ALateClientGetsTheirStateAndPlacesAModelThatLoadsAfterwards) {
    ProbeEntity& probe = Probe();
    probe.SetName("Plum");
    probe.SetObjectTag(EntityTag::SoftProp);
    probe.SetObjectLayer(Layers::Find("ArenaDash"));
    probe.SetModelScale(glm::vec3(1, 5, 1));
    probe.SetModelScale(2);
    probe.SetModelLocalPosition({0, 3, 0});
    ArenaRig::Client& client = rig.Join();

    // The first model is not cached and arrives last; the request after it still wins.
    Start(probe.LoadGraphic("HoaMai", "", 0, {}, unturned));
    // Leaves HoaMai cached at the client, so the second request for it below finishes ahead of the
    // one for BuNhin.
    rig.Settle();
    Start(probe.LoadGraphic("BuNhin", "Animators/BuNhin", 0, {}, unturned));
    Start(probe.LoadGraphic("HoaMai", "", 0, {}, unturned));
    // A name reaches a client with the entity's first state only, so the mirror keeps "Plum".
    probe.SetName("Renamed");
    rig.Settle();

    client.On(probe, [](ProbeEntity& mirror) {
        EXPECT_EQ(std::tuple(mirror.ID(), mirror.Tag(), mirror.IsActivated(), mirror.Name()),
                  std::tuple(1, EntityTag::SoftProp, true, "Plum"));
        EXPECT_EQ(mirror.GetObject().Layer(), Layers::Find("ArenaDash"));
        ASSERT_EQ(mirror.GraphicHolder()->Children().size(), 1u);
        EXPECT_EQ(mirror.Model()->Name(), "HoaMai");
        EXPECT_EQ(mirror.Model()->GetTransform().LocalScale(), glm::vec3(2));
        EXPECT_EQ(mirror.Model()->GetTransform().LocalPosition(), glm::vec3(0, 3, 0));
    });
    EXPECT_EQ(probe.Model(), nullptr);
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST(ArenaEntityRecord, HasItsFiveBytes) {
    WireWriter writer;
    writer.Write(std::optional(BaseArenaEntitySyncData{.id = 3, .tag = EntityTag::Unit, .isActivated = true}));
    // The length is given because the bytes start with a zero, at which a plain literal would end.
    EXPECT_EQ(writer.bytes, std::string_view("\x00\x06\x02\x01\x00", 5));
}

TEST_F(ArenaEntities, OnlyADetectorWithStayReportsWhatLingers) {
    ArenaHero& hero = rig.Hero();
    BoxColliderSize box;
    box.size = {2, 2, 1};
    for (std::string_view kind : {"Probe", "Field"}) {
        ProbeEntity& probe = Probe(kind);
        EXPECT_EQ(probe.EntityCollider()->GetBoundaryRadius(), 0);
        probe.ApplyColliderData(&box);
        probe.ApplyColliderData(&box); // replaces the first
        EXPECT_FLOAT_EQ(probe.EntityCollider()->GetBoundaryRadius(), 1.5f);
        // About 12 frames of overlap. Both kinds report the entry once; only `Field`, whose body
        // swaps in `ColliderDetectorWithStay`, also reports the stay.
        rig.Run(0.2);
        EXPECT_EQ(probe.touched, &hero);
        EXPECT_EQ(probe.enters, 1);
        EXPECT_EQ(probe.stays > 0, kind == "Field");
        probe.Remove();
        rig.Frame();
    }
    EXPECT_EQ(FailureOf([&] { hero.ApplyColliderData(&box); }), "collider size for hero must be IHeroColliderSize");
    EXPECT_EQ(FailureOf([&] { hero.ApplyColliderData(nullptr); }), "Collider size is null");
}

// Speed counts in thousandths: 5000 over a frame of 0.02 s is 5 * 0.02 = 0.1. Height is ignored,
// so the probe stays at 2 though the target is at 0. The step isn't cut short at the target: from
// 0.04 away the bomb moves the full 0.1, while from 0.03 it stays where it is.
TEST_F(ArenaEntities, MoveOnlyWhenForcedAndOnlyABombHomes) {
    struct Case {
        std::string_view kind;
        float distance;
        bool force;
        float step;
    };
    for (const Case& test :
         {Case{"Bomb", 0.04f, true, 0.1f}, {"Bomb", 0.03f, true, 0}, {"Bomb", 5, false, 0}, {"Probe", 5, true, 0}}) {
        ProbeEntity& probe = Probe(test.kind, {0, 2, 0});
        rig.Frame(0.02);
        probe.MoveToPosition({test.distance, 0, 0}, 5000, {.force = test.force});
        EXPECT_NEAR(glm::distance(probe.Position(), {test.step, 2, 0}), 0, 1e-5) << test.kind << test.distance;
    }
}

TEST_F(ArenaEntities, FactoriesAndLookupsNameWhatIsMissing) {
    const ArenaEntityCreator entities;
    EXPECT_EQ(FailureOf([&] { entities.CreateCharacter("Nobody", {}, unturned); }),
              "Cannot find character controller for [Nobody]");
    // The body file exists but holds no `ArenaHero`, which is reported like a missing one.
    EXPECT_EQ(FailureOf([&] { entities.CreateProjectile<ArenaHero>("Probe", {}, unturned); }),
              "Cannot find projectile controller for [Probe]");
    EXPECT_EQ(FailureOf([] { ArenaSpellCreator().CreateSpell<Component>(""); }), "[] is null or empty");
    EXPECT_EQ(FailureOf([] { ArenaVfxCreator().CreateVfxHandle<Component>("Puff", false, {}, unturned); }),
              "Cannot find handler object for [Puff_Local]");
    EXPECT_EQ(FindFirst<ArenaEntity>(), nullptr);

    // A second provider removes itself.
    AContentProvider* provider = AContentProvider::Instance();
    const Ref<AContentProvider> second = &SceneObject::Create("Twin").AddComponent<AContentProvider>();
    rig.Frame();
    EXPECT_FALSE(second);
    EXPECT_EQ(AContentProvider::Instance(), provider);
    // Unlike the factories, these lookups don't throw: each logs a mistake, in the order of the
    // calls.
    EXPECT_EQ(provider->GetProjectileData("101001"), nullptr);
    const auto sprite = ResourceLoader::LoadSprite("smile");
    const auto model = ResourceLoader::LoadVfx("puff");
    EXPECT_EQ(rig.Mistakes(), "Cannot find data for projectile [101001]\nThere is no reference for <smile>\n"
                              "There is no reference for <puff> registered in config\n");
}

TEST_F(ArenaEntities, TheRegistryTellsAnEmptyEntryFromNone) {
    // A null entry is still an entry, and the lookup returns it. It throws only after `Remove`.
    ServiceLocator::Register<CoreEntityManager>(nullptr);
    EXPECT_EQ(ServiceLocator::GetService<CoreEntityManager>(), nullptr);
    ServiceLocator::Remove<CoreEntityManager>();
    EXPECT_EQ(FailureOf(ServiceLocator::GetService<CoreEntityManager>),
              "Type 'CoreEntityManager' has not been registered.");
}

TEST_F(ArenaEntities, TheContentCheckFindsABrokenRecordAndNoOther) {
    game::ContentFindings findings;
    CheckArenaContent(findings);
    // All three come from one record, so the check goes on after its first finding. The whole list
    // is compared, so a mistake in another record would fail this too.
    EXPECT_EQ(findings.mistakes,
              (std::vector<std::string>{"arena character 'broken': a hero needs a HeroColliderSize",
                                        "arena character 'broken': there is no fitting label 'Nobody_00'",
                                        "arena character 'broken': there is no fitting spell 'unwritten'"}));
}

} // namespace
