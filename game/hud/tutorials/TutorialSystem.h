#pragma once
#include "engine/data/Reflect.h"
#include "game/core/Singleton.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {
class Button;
class UiRect;
} // namespace engine

namespace game {

class BaseTutorial;
class IntroFilm;
class PathVfx;
class UITutorial;

/// The scripted tutorials in the order in which players meet them. The numbers are stored.
enum class E_Tutorial : std::int32_t {
    Tutorial1 = 1, // the intro
    Tutorial2 = 2, // a battle
    Tutorial3 = 3, // joining the campaign
    Tutorial4 = 4, // a hero's level and equipment
    Tutorial5 = 5, // the adventure mode
};
REFLECT_ENUM(E_Tutorial, Tutorial1, Tutorial2, Tutorial3, Tutorial4, Tutorial5)

/// What every account on this device has learned.
struct UserTutorialSavedData {
    std::vector<std::int32_t> tutIds; // completed ones, and perhaps other numbers
    REFLECT(UserTutorialSavedData, tutIds)

    std::string_view GetKey() const { return "user_tutorial_key"; }
    /// The ids from 0 up to, but without, `count`.
    void SaveAllTut(int count);
    void SkipTut2() { tutIds = {1, 2, 3, 4}; }
};

/// Knows which tutorials are done, and runs the steps of the others that screens and battles offer it. Lives as long as
/// the game, from its first scene on.
///
/// Where a scene is played without that first one, `Instance` makes a system without an overlay. It can teach nothing,
/// so all tutorials count as done there, and nothing is saved.
class TutorialSystem final : public helper::PersistentSingleton<TutorialSystem> {
public:
    engine::Ref<UITutorial> uiTutorial;
    engine::Ref<engine::SceneObject> triggerPos; // in the world: where the first monsters are called
    engine::Ref<engine::UiRect> heroPos;         // on the screen
    engine::Ref<engine::UiRect> gatePos;
    engine::Ref<engine::UiRect> enemyPos;
    engine::Ref<PathVfx> pathVfx;
    engine::Ref<engine::Button> btnSkip; // the battle tutorial
    engine::Ref<engine::Button> btnSkipIntro;
    engine::Ref<IntroFilm> videoIntro;
    bool ignoreTut = false; // stores all of them as done
    REFLECT(TutorialSystem, uiTutorial, triggerPos, heroPos, gatePos, enemyPos, pathVfx, btnSkip, btnSkipIntro,
            videoIntro, ignoreTut)

    TutorialSystem();
    ~TutorialSystem() override;

    UserTutorialSavedData SavedData;
    BaseTutorial* CurTutActive = nullptr; // gets the frames
    bool isShowingTutorial = false;

    /// Offers a step. The tutorial takes it only if it has come that far.
    void ActiveTut(E_Tutorial tutId, int step);
    bool IsCompleteTut(E_Tutorial tutId) const;
    void CompleteTut(E_Tutorial tutId);
    /// The step of the active tutorial; -1 when there is none.
    int CurStep() const;
    /// False while a screen that the tutorial leads through is missing from the game.
    bool HasScreensFor(E_Tutorial tutId) const;

    /// Whether the intro and the battle tutorial are done.
    bool KnowsBasics() const;
    /// Starts the first of the two that is not done, from its beginning.
    void PlayBasics();
    void CompleteAll();
    /// For when the battle tutorial has nothing left to skip.
    void HideSkip() const;

    /// Whether the pointer is on this very object; one of its children doesn't count.
    static bool IsClickTrf(const engine::SceneObject& object);

    void OnCreated() override;
    void OnFrame() override;

private:
    void Init();
    void SaveData() const;
    void Skip2();
    void SkipIntro();
    /// Takes everything of the tutorials off the screen and unblocks the input.
    void Interrupt();

    std::map<E_Tutorial, std::unique_ptr<BaseTutorial>> tutorials;
};

} // namespace game
