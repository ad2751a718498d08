/*
 * Checks what the touch controls and the keyboard make of gestures, and how the skill buttons show
 * the state of their spells. The fixture makes a hero on the server, registers the client's mirror
 * of it with the controls and moves a simulated finger or feeds keys. InputLog turns the posted
 * input into short words, which the tests compare as text. This input is not carried out: where a
 * test needs a cast or an attack, it makes the server's hero do it, and the client's buttons
 * follow once the rig has run.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Rotation.h"
#include "engine/play/Finger.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiInput.h"
#include "game/arena/abilities/framework/ActiveSpell.h"
#include "game/arena/abilities/framework/SpellIndicators.h"
#include "game/arena/abilities/heroes/JackSkills.h"
#include "game/arena/abilities/weapons/INftNormalAttackSpell.h"
#include "game/arena/core/InputData.h"
#include "game/arena/session/input/InputFilters.h"
#include "game/arena/world/controls/HeroControls.h"
#include "tests/game/arena/ArenaRig.h"

#include <gtest/gtest.h>

using namespace engine;

namespace arena {
namespace {

/// Writes down what is posted, without repeats: "aim0 aim0(1,0) stop0 cast0(1,0) ".
struct InputLog : Watched {
    InputLog() { Listen(NetworkEventID::UserActionInput, this, &InputLog::OnInput); }

    // The table is indexed by the input type's number, so its order must match the enum's. Input
    // that carries neither kind of direction keeps the zero vector and is written without
    // brackets.
    void OnInput(const UserInputData& input) {
        constexpr std::array names{"", "walk", "stand", "point", "hold", "strike", "aim", "stop", "cast"};
        std::string word = names[static_cast<int>(input.inputType)];
        glm::vec2 way{0};
        if (const auto* direction = std::get_if<glm::vec2>(&input.inputData)) way = *direction;
        if (const auto* spell = std::get_if<SpellInputData>(&input.inputData)) {
            word += std::to_string(spell->spellIndex);
            way = spell->inputDirection;
        }
        // Rounds to tenths, so that 0.6 doesn't appear with float noise. Adding 0 turns a negative
        // zero into a plain one, which would otherwise be printed as -0.
        way = glm::round(way * 10.0f) / 10.0f + 0.0f;
        if (way != glm::vec2(0)) word += fmt::format("({},{})", way.x, way.y);
        // Drops a word only if it equals the one just before. The controls repeat what is held,
        // and how often they do so depends on the frames.
        if (!words.ends_with(word + " ")) words += word + " ";
    }

    std::string words;
};

/// A client with the shipped controls. What they post is only written down; the tests cast on the server.
struct TouchControls : testing::Test {
    static constexpr const char *fireFox = "101001", *jack = "101002", *arthur = "101003";
    static constexpr const char *buck = "105001", *bufeno = "104001", *ly = "103001";

    // The log, the finger and the controls are created as the client, which is why the first two
    // are optionals filled here rather than plain members.
    TouchControls() {
        client.On([&] {
            inputs.emplace();
            finger.emplace();
            controls = &Instantiate(*Assets::Load<LocalUIVirtualInputFilter>("UI/Arena/TouchControls"),
                                    &Screen::Create("Canvas").GetObject());
        });
    }
    ~TouchControls() override {
        // The log is also taken down as the client, before the rig goes.
        client.On([&] { inputs.reset(); });
    }

    ArenaHero& Control(const char* id, const char* weapon = "201001") {
        ArenaHero& hero = rig.Hero({.id = id, .weapon = weapon});
        // The mirror must have reached the client before it can be registered.
        rig.Settle();
        Register(hero);
        return hero;
    }
    // Registering starts a routine, and the run after it gives the buttons time to appear. A
    // second call with the same hero stands for a player who comes back.
    void Register(ArenaHero& hero) {
        client.On(hero, [&](ArenaHero& mirror) { Start(controls->RegisterSpellController(&mirror)); });
        rig.Run(0.1);
    }
    // The cast is to a reference, so a slot with another kind of button throws instead of giving
    // null.
    template <class Kind = SpellUIButton>
    Kind& Skill(int slot) {
        return dynamic_cast<Kind&>(*controls->SpellController(slot));
    }
    // Holds the finger at the place for the given time. Tests use a longer time where a rest has a
    // meaning of its own.
    void Touch(const Joystick& stick, glm::vec2 deflection, double seconds = 0.04) {
        client.On([&] { finger->Deflect(stick, deflection); });
        rig.Run(seconds);
    }
    std::string Lift() {
        client.On([&] { finger->Lift(); });
        return Posted();
    }
    void SetKey(const char* name, bool isDown) {
        client.On([&] { uiInput->Feed(KeyEvent{.key = *KeyByName(name), .isDown = isDown}); });
        rig.Run(0.04);
    }
    // Gives what was posted since the last call and empties the log, so each check sees only its
    // own input. The short run lets the latest input arrive first.
    std::string Posted() {
        rig.Run(0.04);
        return std::exchange(inputs->words, "");
    }
    static bool IsShown(const auto& part) { return part->GetObject().IsActive(); }

    // The order of these members counts: the client comes from the rig, so the rig has to be
    // constructed first.
    ArenaRig rig;
    ArenaRig::Client& client = rig.Join();
    std::optional<InputLog> inputs;
    std::optional<Finger> finger;
    Ref<LocalUIVirtualInputFilter> controls;
};

TEST_F(TouchControls, GesturesBecomeInput) {
    Control(fireFox);
    const Joystick &move = *controls->movementUIJoystick, &attack = *controls->NormalAttackController();
    const Joystick &stick = Skill(1), &button = Skill(0);
    struct Gesture {
        const Joystick& control;
        double rests; // in the middle, before it moves
        std::vector<glm::vec2> way;
        const char* posted;
    };
    // Long deflections are cut to length 1, and small ones count as the middle. Resting on the
    // attack for 0.3 s makes it hold, while 0.04 s does not. A skill stick that returns to the
    // middle after aiming calls the cast off, but one that never left it casts without a
    // direction. The button ignores directions: 0.9 still casts, and 2 is outside and calls off.
    const Gesture gestures[]{
        {move, 0.04, {}, "stand "},
        {move, 0.04, {{0, 3}, {0.05f, 0}, {-0.5f, 0}}, "walk(0,1) stand walk(-0.5,0) stand "},
        {attack, 0.04, {}, "strike "},
        {attack, 0.3, {}, "hold strike "},
        {attack, 0.3, {{1, 0}}, "hold hold(1,0) strike(1,0) "},
        {attack, 0.04, {{1, 0}, {1, 0}, {1, 0}, {1, 0}, {0, -1}}, "point(1,0) point(0,-1) strike(0,-1) "},
        {attack, 0.04, {{1, 0}, {0.1f, 0}}, "point(1,0) point strike "},
        {stick, 0.04, {{0, 0.6f}}, "aim1 aim1(0,0.6) stop1 cast1(0,0.6) "},
        {stick, 0.04, {}, "aim1 stop1 cast1 "},
        {stick, 0.04, {{2, 0}, {0.1f, 0}}, "aim1 aim1(1,0) stop1 "},
        {button, 0.04, {{0.9f, 0}}, "aim0 stop0 cast0 "},
        {button, 0.04, {{0, 2}}, "aim0 stop0 "},
    };
    for (const Gesture& gesture : gestures) {
        Touch(gesture.control, {}, gesture.rests);
        for (glm::vec2 place : gesture.way) Touch(gesture.control, place);
        EXPECT_EQ(Lift(), gesture.posted) << "gesture " << &gesture - gestures;
    }
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST_F(TouchControls, WhatIsHeldIsSaidAgainWhileTheFingerRests) {
    Control(fireFox);
    const std::pair<const Joystick&, const char*> holds[]{{*controls->movementUIJoystick, "walk(1,0) "},
                                                          {*controls->NormalAttackController(), "hold(1,0) "}};
    for (const auto& [stick, posted] : holds) {
        Touch(stick, {}, 0.3);
        Touch(stick, {1, 0});
        // Throws away what led up to the hold. The log joins repeats, so the single word expected
        // below means that it was posted again at least once during the rest.
        Posted();
        rig.Run(0.25);
        EXPECT_EQ(Posted(), posted);
        Lift();
        rig.Run(0.5);
        // After the finger is lifted the repeating has to stop. Lift has already taken the last
        // words out of the log.
        EXPECT_EQ(Posted(), "");
    }
}

TEST_F(TouchControls, KeysWorkThemAndTheRightMouseButtonCallsASkillOff) {
    Control(fireFox);
    // Presses the keys in the given order and then releases them in the same order. With "1" and
    // "mouseright" the mouse button thus goes down while the skill is still held.
    auto stroke = [&](std::initializer_list<const char*> keys) {
        for (const char* key : keys) SetKey(key, true);
        for (const char* key : keys) SetKey(key, false);
        return Posted();
    };
    EXPECT_EQ(stroke({"d"}), "walk(1,0) stand ");
    EXPECT_EQ(stroke({"space"}), "strike ");
    EXPECT_EQ(stroke({"1"}), "aim0 stop0 cast0 ");
    EXPECT_EQ(stroke({"1", "mouseright"}), "aim0 stop0 ");
    // Skill 2 aims at the cursor, and this place gives the direction (0,1).
    client.On([] { uiInput->Feed(CursorEvent{{540, 100}}); });
    EXPECT_EQ(stroke({"2"}), "aim1 aim1(0,1) stop1 cast1(0,1) ");
    EXPECT_EQ(stroke({"2", "mouseright"}), "aim1 aim1(0,1) stop1 ");

    client.On([&] {
        // Switching the controls off posts a last "stand", so a hero doesn't walk on. After this
        // the keys go to the keyboard filter, which gives them other meanings.
        controls->Active(false);
        SceneObject::Create("Keyboard").AddComponent<LocalKeyboardInputFilter>();
    });
    EXPECT_EQ(Posted(), "stand ");
    EXPECT_EQ(stroke({"a"}), "point strike ");
    EXPECT_EQ(stroke({"q", "e"}), "cast0 cast2 ");
    // Left goes down, then up joins it, then left is released before up: each change gives a new
    // direction, and the end gives "stand".
    EXPECT_EQ(stroke({"left", "up"}), "walk(-1,0) walk(-1,1) walk(0,1) stand ");
}

TEST_F(TouchControls, ACooldownIsCountedDownAndRefusesPresses) {
    ArenaHero& fox = Control(fireFox);
    AArenaSpell& dash = *fox.GetActiveSpellByIndex(1);
    const SpellIndicator* mark = Skill(1).Spell()->GetIndicator();
    Touch(Skill(1), {1, 0});
    EXPECT_TRUE(IsShown(mark));
    Lift();
    EXPECT_FALSE(IsShown(mark));

    dash.ChangeState(BaseSpellState::Cooldown);
    rig.Run(0.5);
    EXPECT_TRUE(IsShown(Skill(1).cooldownCover));
    // The cooldown is in milliseconds, and the division drops the fraction: 1600 left reads 1.
    EXPECT_EQ(Skill(1).textCooldown->text, std::to_string(dash.CurrentCoolDown() / 1000));
    Touch(Skill(1), {0, 1});
    // During the cooldown a press shows no mark and doesn't take the new direction, so lifting the
    // finger posts the one from the earlier touch.
    EXPECT_FALSE(IsShown(mark));
    EXPECT_EQ(Lift(), "stop1 cast1(1,0) ") << "the earlier direction, which the server refuses";

    dash.SetCooldown(1800, false);
    rig.Run(0.2);
    EXPECT_EQ(Skill(1).textCooldown->text, "1");
    // Registering again builds new buttons and destroys the old, which the Ref shows. Call Skill
    // anew after it instead of keeping a reference.
    const Ref<SpellUIButton> replaced = &Skill(1);
    Register(fox);
    EXPECT_FALSE(replaced);
    // A new button must pick up a cooldown that is already running. Of the 1800 ms about 1550 are
    // left, and the fill is their share of the spell's full cooldown, not of the 1800.
    EXPECT_NEAR(Skill(1).cooldownCover->fill, 1550.0 / dash.GetCooldown(), 0.03);
    rig.Run(1.8);
    EXPECT_FALSE(IsShown(Skill(1).cooldownCover));

    Touch(Skill(1), {1, 0});
    // The finger is still down here, so no lift will come to hide the mark.
    client.On([&] { controls->Active(false); });
    EXPECT_FALSE(IsShown(mark)) << "the hero died while it aimed";
}

TEST_F(TouchControls, AMarkTurnsWithTheHeroUntilTheThumbAims) {
    ArenaHero& fox = Control(fireFox);
    const auto& mark = dynamic_cast<TurningSpellIndicator&>(*Skill(1).Spell()->GetIndicator());
    auto pointsAfterTurn = [&](float yaw) {
        fox.SetRotation(Rotation::FromYaw(yaw));
        rig.Run(0.3);
        // Rounding removes what is left of the turn, and adding 0 turns negative zeros into plain
        // ones.
        return glm::round(mark.directionHolder->GetTransform().Forward()) + 0.0f;
    };
    Touch(Skill(1), {});
    EXPECT_EQ(pointsAfterTurn(90), glm::vec3(1, 0, 0));
    EXPECT_EQ(pointsAfterTurn(180), glm::vec3(0, 0, -1));
    // Once the thumb gives a direction the mark keeps it: the hero turns to 90 degrees, and the
    // mark still points along +z.
    Touch(Skill(1), {0, 1});
    EXPECT_EQ(pointsAfterTurn(90), glm::vec3(0, 0, 1));
}

TEST_F(TouchControls, ARingRunsDownWithItsSkillsBuff) {
    const std::pair<const char*, int> ringed[]{{fireFox, 0}, {buck, 0}, {bufeno, 1}, {ly, 1}, {ly, 2}};
    for (const auto& [id, slot] : ringed) {
        SCOPED_TRACE(fmt::format("{}, slot {}", id, slot));
        ArenaHero& hero = Control(id);
        const Image& ring = *Skill<SelfBuffSpellButton>(slot).imageBuffFill;
        EXPECT_EQ(ring.fill, 0);
        hero.CastSpell(slot, {});
        // Short steps let the ring be read while the buff runs. The two readings, 0.5 s apart,
        // must fall without reaching 0.
        rig.Run(1.2, 0.04);
        const float earlier = ring.fill;
        rig.Run(0.5, 0.04);
        EXPECT_TRUE(ring.IsActive());
        EXPECT_GT(ring.fill, 0);
        EXPECT_LT(ring.fill, earlier);
        rig.Run(8, 0.2);
        EXPECT_EQ(ring.fill, 0);
        // Moves the finished hero out of the way of the next. Its id serves as x, so no two of
        // them share a place.
        hero.SetPosition({static_cast<float>(hero.ID()), 0, 20});
    }
}

TEST_F(TouchControls, TheHeroesOwnShowACastALockAndAChargingShot) {
    Control(fireFox).CastSpell(0, {});
    rig.Run(0.2);
    EXPECT_TRUE(Skill(0).castingCover->IsActive());

    ArenaHero& headless = Control(jack);
    headless.CastSpell(0, {});
    rig.Run(0.5);
    // This skill's button may have no cover at all, so the pointer is tested first.
    EXPECT_FALSE(Skill(0).castingCover && Skill(0).castingCover->IsActive()) << "each further tap widens the circle";
    // Looks the button up on each call, because registering the hero again replaces it.
    const auto isSealed = [&] { return Skill<JackSkill2Joystick>(1).lockCover->IsActive(); };
    EXPECT_TRUE(isSealed());
    Register(headless); // as one who comes back
    EXPECT_TRUE(isSealed());
    client.On([&] { Skill(1).Spell()->SetState(BaseSpellState::Cooldown); });
    EXPECT_FALSE(isSealed());

    ArenaHero& archer = Control(arthur);
    Touch(Skill(0), {1, 0});
    archer.CastSpell(0, {1, 0, 0});
    rig.Run(0.5);
    // The server's cast is under way, but the stick still takes a new direction and the cover
    // stays off.
    Touch(Skill(0), {0, 1});
    EXPECT_EQ(Posted(), "aim0 aim0(1,0) aim0(0,1) ");
    EXPECT_FALSE(Skill(0).castingCover->IsActive());
    // The state is set on the client's spell alone. It ends the aiming under a finger that is
    // still down: the cover appears, the mark goes and the handle returns to the middle.
    client.On([&] { Skill(0).Spell()->SetState(301); });
    EXPECT_TRUE(Skill(0).castingCover->IsActive());
    EXPECT_FALSE(IsShown(Skill(0).Spell()->GetIndicator()));
    EXPECT_EQ(Skill(0).handle->anchoredPosition, glm::vec2(0));
}

TEST_F(TouchControls, TheGaugeFollowsAWeaponsStacks) {
    ArenaHero& hero = Control(fireFox, "271002"); // the baton
    // The target stands 1.5 units in front of the hero, within the weapon's reach, so that each
    // attack hits.
    ArenaHero& target = rig.Hero({0, 0, 1.5f});
    const auto& stick = dynamic_cast<NftNormalAttackUIJoystick&>(*controls->NormalAttackController());
    const int most = dynamic_cast<INftNormalAttackSpell&>(*stick.Spell()).MaxStack();
    // Goes one hit beyond the full gauge to see it empty again. With a maximum of 3, say, the hits
    // 1 to 4 would give the stacks 1, 2, 3 and 0.
    for (int hits = 1; hits <= most + 1; ++hits) {
        const int stacks = hits % (most + 1); // the hit after the last stack spends them
        hero.Attack(target.Position());
        rig.Run(0.9, 0.03);
        EXPECT_FLOAT_EQ(stick.imageNftForeground->fill, static_cast<float>(stacks) / static_cast<float>(most));
        // The extra button is there only while the gauge is full, and must vanish with the hit
        // that spends the stacks.
        EXPECT_EQ(IsShown(stick.nftButton), stacks == most);
    }
    EXPECT_EQ(rig.Mistakes(), "");
}

} // namespace
} // namespace arena
