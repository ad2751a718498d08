#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiInput.h"
#include "engine/view/Camera.h"
#include "game/combat/core/records/BuffInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/core/events/APIEventManager.h"
#include "game/presentation/controls/SpellGauges.h"
#include "game/presentation/indicators/AimMarks.h"
#include "tests/game/combat/BattleRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

constexpr auto throwRow = R"({"Scriptable/GameConfig/SpellData": [
    {"SpellID": 990001, "Name": "Throw", "Icon": "Atlas/spell_1011", "SpellSlotType": "ActiveSlot", "Cooldown": 3,
     "SpellType": "Active", "CastRange": 6, "CastingTypeFlags": 20, "AoeCircleRadius": 1,
     "SpellIndicatorPath": "CircleLocationIndicator"}
], "Scriptable/GameConfig/BuffAddConfigs": [{"ID": 990001, "BuffID": 1007, "BuffAddType": "Owner"}]})";

/// A hero with one skill, whose button is under the thumb and wired as the HUD does it.
struct BattleControls : testing::Test, Watched {
    using Phase = PointerEvent::Phase;

    BattleControls() {
        auto& part = Instantiate(*Assets::Load<SceneObject>("Parts/SpellJoyStick"), &Screen::Create("Hud").GetObject());
        button = part.GetComponent<SpellJoyStick>();
        for (const auto& [slot, known] : hero->Spells()) {
            if (known == spell) button->SetSpell(slot, spell);
        }
        Forward(button->OnPointerDownEvent, EventID::OnSpellInputDown, "down ");
        Forward(button->OnDragEvent, EventID::OnSpellInputDrag, "");
        Forward(button->OnPointerUpEvent, EventID::OnSpellInputUp, "up ");
        button->OnPointerHold.Add(this, [this] { heard += "hold "; });
        battle.Run(0.1);
    }
    void Forward(ModifiedJoystick::Listeners& list, EventID id, const char* word) {
        list.Add(this, [=, this](ModifiedJoystick& stick) {
            heard += word;
            bus.PostEvent(id, &stick);
        });
    }
    /// One frame with the finger at that deflection.
    void Touch(Phase phase, glm::vec2 deflection = {}) {
        const glm::vec2 place = button->GetRect().ToCanvas(deflection * button->reach);
        uiInput->Feed(PointerEvent{.pointer = 1, .phase = phase, .position = place});
        battle.Run(0.02);
    }
    CircleLocationIndicator* ShownMark() const { return hero->GetInChildren<CircleLocationIndicator>(); }

    BattleRig battle{throwRow};
    EventDispatcher& bus = APIEventManager::Dispatcher();
    BattleRig::Unit hero = battle.Hero();
    std::shared_ptr<Spell> spell = battle.SpellOf(*hero, 990001);
    Ref<SpellJoyStick> button;
    std::string heard;
};

TEST_F(BattleControls, ADragAimsAndTheReleaseCastsOnce) {
    EXPECT_TRUE(button->imageSpellIcon->picture);
    Touch(Phase::Down);
    Touch(Phase::Move, {0.5f, 0});
    battle.Run(0.06);
    ASSERT_TRUE(ShownMark());
    EXPECT_NEAR(ShownMark()->locationTransform->GetTransform().Position().x, 1.5f, 0.01f);

    Touch(Phase::Up, {0.5f, 0});
    battle.Run(0.1);
    EXPECT_EQ(heard, "down up ");
    EXPECT_EQ(spell->State, SpellState::Cooldown);
    EXPECT_FALSE(ShownMark());

    Touch(Phase::Down);
    Touch(Phase::Up);
    EXPECT_EQ(heard, "down up ") << "a skill that cools down takes no press";
}

TEST_F(BattleControls, AMarkGoesWithItsHero) {
    Touch(Phase::Down);
    Touch(Phase::Move, {0.5f, 0});
    battle.Run(0.06);
    const Ref<CircleLocationIndicator> mark = ShownMark();
    ASSERT_TRUE(mark);
    hero->Release(false);
    battle.Run(0.1);
    EXPECT_FALSE(mark);
}

TEST_F(BattleControls, TheSkillKeyAimsAtTheCursor) {
    const glm::vec3 aimed = hero->Position() + glm::vec3(0, 0, 3);
    uiInput->Feed(PointerEvent{.phase = Phase::Move, .position = Camera::Main()->ToCanvas(aimed)->place});
    uiInput->Feed(KeyEvent{.key = Key('1'), .isDown = true});
    battle.Run(0.1);
    ASSERT_TRUE(ShownMark());
    EXPECT_LT(glm::distance(ShownMark()->locationTransform->GetTransform().Position(), aimed), 0.1f);
}

TEST_F(BattleControls, DraggingBackToTheMiddleCancels) {
    Touch(Phase::Down);
    Touch(Phase::Move, {1, 0});
    battle.Run(0.06);
    EXPECT_TRUE(ShownMark());
    Touch(Phase::Move, {0.1f, 0});
    EXPECT_FALSE(ShownMark());
    Touch(Phase::Up, {0.1f, 0});
    battle.Run(0.1);
    EXPECT_EQ(spell->State, SpellState::Ready);
}

TEST_F(BattleControls, AStillPressBecomesAHoldInEveryFrame) {
    Touch(Phase::Down);
    battle.Run(0.12);
    EXPECT_EQ(heard, "down ");
    battle.Run(0.04);
    EXPECT_EQ(heard, "down hold hold ");
}

TEST_F(BattleControls, ACooldownReleasesOnlyAHeldButton) {
    spell->Interrupt();
    EXPECT_EQ(heard, "");
    battle.Run(3.1);
    Touch(Phase::Down);
    spell->Interrupt();
    EXPECT_EQ(heard, "down up ");
}

TEST_F(BattleControls, TheCooldownShowsWholeSecondsThenTenths) {
    spell->Interrupt();
    for (auto [left, text] : {std::pair{2.4f, "2"}, {1.0f, "1.0"}, {0.37f, "0.4"}}) {
        spell->CurrentCooldown = left;
        button->OnFrame();
        EXPECT_EQ(button->textCooldown->text, text);
        EXPECT_FLOAT_EQ(button->imageSpellCooldown->fill, left / 3);
    }
    EXPECT_TRUE(button->textCooldown->IsActive());
    battle.Run(0.5);
    EXPECT_FALSE(button->textCooldown->IsActive());

    spell->SpellData.Cooldown = 0;
    button->SetSpell(button->SpellSlot, spell);
    EXPECT_EQ(button->imageSpellCooldown->fill, 0);
}

TEST_F(BattleControls, ALockEndsThePressAndALockByDebuffIsFinal) {
    Touch(Phase::Down);
    EXPECT_TRUE(button->IsHolding());
    spell->Lock();
    EXPECT_FALSE(button->IsHolding());
    EXPECT_TRUE(button->imageLocked->IsActive());
    spell->Unlock();
    EXPECT_FALSE(button->imageLocked->IsActive());

    button->LockSpellByDebuff(true);
    spell->Unlock();
    EXPECT_FALSE(button->CanInteract());
}

TEST_F(BattleControls, TheTimedRingWaitsBetweenFloors) {
    bus.PostEvent(EventID::OnBuffDuration, BuffDurationParam{.isActive = true, .spell = spell, .duration = 2});
    battle.Run(1);
    bus.PostEvent(EventID::GameStateChanged, GameStates::LevelCleared);
    battle.Run(2);
    EXPECT_NEAR(button->imageBuffFill->fill, 0.5f, 0.02f);
    bus.PostEvent(EventID::GameStateChanged, GameStates::Start);
    battle.Run(1.1);
    EXPECT_FALSE(button->goBuffDuration->IsActive());
}

TEST_F(BattleControls, TheRingFollowsTheSpellsOwnBuffToItsEnd) {
    spell->CastBuffIds = {990001}; // lasts 3 seconds
    spell->ApplyBuffs(spell->CastBuffIds, hero.Get(), nullptr);
    battle.Run(1.5);
    EXPECT_TRUE(button->goBuffDuration->IsActive());
    EXPECT_NEAR(button->imageBuffFill->fill, 0.5f, 0.02f);
    hero->EndBuff(1007);
    battle.Run(0.02);
    EXPECT_FALSE(button->goBuffDuration->IsActive());
}

TEST_F(BattleControls, TheChargeGaugePulsesFromNinetyTwoPercent) {
    const auto& border = button->GetComponent<SpellJoyStickCharge>()->icnBorder;
    for (auto [charge, pulses] : {std::pair{22.5f, false}, {23.0f, true}}) {
        bus.PostEvent(EventID::OnUISpellCharge, OnUISpellChargeParam{charge, 25, spell});
        battle.Run(0.14);
        EXPECT_FLOAT_EQ(border->fill, charge / 25);
        EXPECT_EQ(border->GetTransform().LocalScale().x > 1, pulses);
    }
}

TEST_F(BattleControls, APressEndsTheEmphasisAtTheOldSize) {
    button->Emphase(false);
    battle.Run(0.1);
    EXPECT_GT(button->GetTransform().LocalScale().x, 1);
    Touch(Phase::Down);
    EXPECT_EQ(button->GetTransform().LocalScale().x, 1);
}

TEST_F(BattleControls, TheHeldStickMovesTheHeroOnlyWhileTheFloorRuns) {
    const auto walked = [&] {
        const float before = hero->Position().x;
        battle.Run(0.2);
        return hero->Position().x - before;
    };
    bus.PostEvent(EventID::OnMovementInputHold, glm::vec2(0.3f, 0));
    EXPECT_GT(walked(), 0.5f);
    bus.PostEvent(EventID::GameStateChanged, GameStates::Pause);
    EXPECT_EQ(walked(), 0);
    bus.PostEvent(EventID::GameStateChanged, GameStates::LevelCleared);
    EXPECT_GT(walked(), 0.5f);
    bus.PostEvent(EventID::OnMovementInputUp);
    EXPECT_EQ(walked(), 0);
}

} // namespace
