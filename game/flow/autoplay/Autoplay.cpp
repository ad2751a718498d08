/*
 * Plays a dungeon run through the same buttons and sticks that a person uses. `Autoplay` repeats
 * `AutomaticPlayer::Act`, which answers an open window or else turns the pilot's intent into three
 * fingers, for walking, attacking and casting, and then lets the game run for a moment. After each
 * such step the loop measures the time, lets the `Diary` note a cleared floor and looks for the
 * end. The diary also listens for hits on the hero meanwhile. Last, `Observe` describes the scene,
 * so that a run that got stuck can be understood.
 */
#include "game/flow/autoplay/Autoplay.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/play/Finger.h"
#include "engine/play/PlaySteps.h"
#include "engine/ui/Button.h"
#include "game/combat/core/NormalGameControllerStates.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/GameHelper.h"
#include "game/core/events/APIEventManager.h"
#include "game/flow/autoplay/Pilot.h"
#include "game/hud/battle/InGameWindow.h"
#include "game/hud/dealer/ForestDealerSpinWheelWindow.h"
#include "game/hud/powerups/BuffSelectingWindow.h"
#include "game/hud/powerups/BuffSelector.h"
#include "game/hud/results/GameResultWindow.h"
#include "game/hud/results/RewardHeroWindow.h"
#include "game/hud/revive/GameReviveWindow.h"
#include "game/modes/campaign/CampaignGameController.h"
#include "game/modes/run/RunSessions.h"
#include "game/presentation/controls/SpellJoyStick.h"

using namespace engine;

namespace game {
namespace {

constexpr double reactionTime = 0.1; // seconds between two decisions, on average
constexpr double readingTime = 0.5;  // for a window

std::string DescribeUnit(const AttackableUnit& unit) {
    return fmt::format("{} at {:.1f}, {:.1f} with {:.0f} HP", unit.CharData().CharacterName, unit.Position().x,
                       unit.Position().z, unit.Stats().CurrentHealthPoint);
}

class AutomaticPlayer {
public:
    AutomaticPlayer(Play& play, const AutoplayOrder& order)
        : play(play), fights(order.wins.value_or(true)), revives(order.revives) {}

    /// Does what the moment asks for, and lets some time pass.
    void Act() {
        // Windows go first, and after one the longer pause applies, which gives it time to close
        // or to become clickable.
        if (AnswerWindow()) return play.Run(readingTime);
        const auto* hud = FindFirst<InGameWindow>();
        const AttackableUnit* hero = NormalGameControllerStates::Hero();
        if (hud && hero && !hero->IsDead()) {
            Control(*hud, *hero);
        } else {
            LetGo();
        }
        // The pause lies between 0.04 and 0.16 seconds.
        play.Run(reactionTime * Random::Range(0.4f, 1.6f)); // an even beat can overshoot a narrow way for ever
    }

    void LetGo() {
        walking.Lift();
        attacking.Lift();
        casting.Lift();
    }

private:
    // True whenever one of these windows is open, even if there is nothing to tap yet, such as
    // cards that can't be clicked so far. The caller then waits and asks again instead of steering
    // the hero behind the window.
    bool AnswerWindow() {
        const Button* answer = nullptr;
        if (const auto* reward = FindFirst<RewardHeroWindow>()) {
            answer = reward->btnClose.Get();
        } else if (const auto* revive = FindFirst<GameReviveWindow>()) {
            answer = revives ? ReviveButton(*revive) : revive->buttonEnd.Get();
        } else if (const auto* offer = FindFirst<BuffSelectingWindow>()) {
            const std::vector<BuffSelector*> cards = FindAll<BuffSelector>();
            if (offer->CanClick && !cards.empty()) {
                // The upper end of the range is left out, so the index stays within the cards.
                const BuffSelector& card = *cards[Random::Range(0, static_cast<int>(cards.size()))];
                Log::Info("autoplay takes '{}'", card.textName->text);
                answer = card.button.Get();
            }
        } else if (const auto* wheel = FindFirst<ForestDealerSpinWheelWindow>()) {
            answer = wheel->buttonSpin.Get();
        } else {
            return false;
        }
        LetGo();
        // Taps the centre. Points in a rect count from its pivot: for a size of (100, 40) and a
        // pivot of (0, 0) that is (50, 20), and for a pivot in the middle it is (0, 0).
        if (answer) play.TapAt(answer->GetRect().ToCanvas(answer->GetRect().Size() * (0.5f - answer->GetRect().pivot)));
        return true;
    }

    // An ad is preferred to paying, and where neither is possible the run is ended, so the window
    // doesn't stay open for ever.
    static const Button* ReviveButton(const GameReviveWindow& offer) {
        if (offer.buttonWatchAd->GetObject().IsActive()) return offer.buttonWatchAd.Get();
        return offer.CanPay() ? offer.buttonItems.Get() : offer.buttonEnd.Get();
    }

    void Control(const InGameWindow& hud, const AttackableUnit& hero) {
        Pilot::Intent intent = fights ? pilot.Fight(hero) : pilot.GiveUp(hero);
        // Replaces the pilot's whole intent, foe included: before the start the hero just walks
        // straight ahead.
        if (NormalGameControllerStates::Current() == GameStates::WaitForStart) intent = {.walk = {0, 1}};
        Work(walking, *hud.movementJoystick, intent.walk != glm::vec2(0), intent.walk);

        // A skill is pressed for one moment, in which the thumb is off the attack button.
        if (casting.IsDown()) return casting.Lift();
        const SpellJoyStick* skill = intent.foe ? ReadySkill(hud, *intent.foe) : nullptr;
        // An attack that isn't repeated while its button is held comes with each release.
        const auto& attack = hud.normalSpellJoysticks->Spell();
        // True on every second decision of such an attack: the finger is down, so it is lifted
        // now, and the next decision presses it again.
        const bool tapsAttack = attack && !attack->SpellData.IsSupportHoldingLogic && attacking.IsDown();
        // The attack is settled before the skill is pressed, so that the thumb is off the one
        // before it touches the other.
        Work(attacking, *hud.normalSpellJoysticks, intent.attacks && !skill && !tapsAttack);
        if (skill) casting.Deflect(*skill, {});
    }

    // Chooses at random among the skills that can be pressed now, so that no slot is favoured. One
    // that already waits for its cast is taken without asking whether it is worth it, since it has
    // been begun.
    static const SpellJoyStick* ReadySkill(const InGameWindow& hud, const AttackableUnit& foe) {
        std::vector<const SpellJoyStick*> ready;
        for (const Ref<SpellJoyStick>& button : hud.activeSpellJoysticks) {
            if (!button->GetObject().IsActive() || !button->CanInteract()) continue;
            const Spell& spell = *button->Spell();
            const bool isDue = spell.State == SpellState::Ready && Pilot::IsWorthCasting(spell, foe);
            if (isDue || spell.State == SpellState::WaitForCast) ready.push_back(button.Get());
        }
        return ready.empty() ? nullptr : ready[Random::Range(0, static_cast<int>(ready.size()))];
    }

    /// A stick that has lost its finger, to a lock or a new floor, is pressed anew.
    static void Work(Finger& finger, const ModifiedJoystick& stick, bool isWanted, glm::vec2 deflection = {}) {
        // Lifting comes first, so that the `Deflect` below starts a new touch where the stick no
        // longer holds the old one.
        if (!isWanted || !stick.IsHolding()) finger.Lift();
        if (isWanted) finger.Deflect(stick, deflection);
    }

    Play& play;
    bool fights, revives;
    Pilot pilot;
    Finger walking, attacking, casting;
};

/// Logs what hit the hero and how long each floor took, for those who balance them.
class Diary : public Watched {
public:
    Diary() { APIEventManager::Dispatcher().RegisterListener(EventID::TakeDamageEvent, this, &Diary::OnHit); }

    // Called after every decision, but writes once for each floor, as the exchange below drops
    // repeats. The time is what has passed since the last note: a floor left at 95 s after one at
    // 60 s took 35 s.
    void Note(double seconds) {
        const CampaignGameController* run = CampaignGameController::Current();
        const AttackableUnit* hero = NormalGameControllerStates::Hero();
        if (!run || !hero || NormalGameControllerStates::Current() != GameStates::LevelCleared) return;
        const int floor = run->dungeonPlayerSession->CurrentDungeonFloor;
        if (std::exchange(lastFloor, floor) == floor) return;
        Log::Info("autoplay leaves floor {} after {:.0f} s with {:.0f} % of its health", floor,
                  seconds - std::exchange(lastSeconds, seconds),
                  100 * hero->Stats().CurrentHealthPoint / hero->Stats().MaxHealthPoint());
    }

private:
    // Keeps to hits that landed on the hero, and gives them as a share of full health, so that
    // heroes can be compared: 50 points out of 400 are 12.5 %.
    void OnHit(const DamageInfo& hit) {
        const AttackableUnit* hero = NormalGameControllerStates::Hero();
        if (!hero || hit.TargetUnit.Get() != hero || hit.IsMissed || hit.IsBlocked) return;
        Log::Info("autoplay loses {:.1f} % to '{}'", 100 * hit.PhysicDamage / hero->Stats().MaxHealthPoint(),
                  hit.SpellSource ? hit.SpellSource->SpellData.Name : "a buff");
    }

    int lastFloor = 0;
    double lastSeconds = 0;
};

/// Brings the floor and the situation up to date, while there is a run.
void Observe(AutoplayResult& result) {
    const auto* run = dynamic_cast<const CampaignGameController*>(GameController::Instance().Get());
    if (!run) {
        result.situation = "no run is under way";
        return;
    }
    result.floor = run->dungeonPlayerSession->CurrentDungeonFloor;
    const AttackableUnit* hero = NormalGameControllerStates::Hero();
    result.situation = fmt::format("floor {}, {}, {}", result.floor, EnumName(NormalGameControllerStates::Current()),
                                   hero ? DescribeUnit(*hero) : "no hero");
    for (const Ref<AttackableUnit>& monster : run->objectManager->FindAllGameObjects(GameHelper::PVE_MONSTER_TEAM)) {
        // A reference to a monster can be empty by now, and such a one is left out.
        if (monster) result.situation += "; " + DescribeUnit(*monster);
    }
}

} // namespace

AutoplayResult Autoplay(Play& play, const AutoplayOrder& order) {
    const double start = Time::UnscaledNow();
    AutomaticPlayer player(play, order);
    // Has to exist throughout the loop, since it hears of hits while the player lets the game run.
    Diary diary;
    AutoplayResult result;
    while (!result.hasEnded && result.seconds < order.seconds) {
        player.Act();
        result.seconds = Time::UnscaledNow() - start;
        diary.Note(result.seconds);
        const auto* window = FindFirst<GameResultWindow>();
        // The result window doesn't count while a hero reward is still open, so the loop goes on
        // until `AnswerWindow` has closed that one. With `until` set, only the named thing ends
        // the loop.
        result.hasEnded = order.until.empty() ? window && !FindFirst<RewardHeroWindow>() : play.IsShown(order.until);
        result.hasWon = window && window->DidGameWin();
    }
    // The last decision may have left fingers down, and the game still runs for a moment below.
    player.LetGo();
    // Comes before the last pause, so that the report shows the moment at which play stopped.
    Observe(result);
    play.Run(readingTime);
    return result;
}

} // namespace game
