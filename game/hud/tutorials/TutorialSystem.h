#pragma once
#include "engine/data/Reflect.h"
#include "game/core/Singleton.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string_view>
#include <vector>

namespace game {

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
};

struct ITutorial {
    virtual ~ITutorial() = default;
    /// Goes on if it has come to this step, else nothing happens.
    virtual void Active(int step) = 0;
};

/// Knows which tutorials are done, and starts the others when a screen says that it is time. None has been written yet,
/// so all count as done.
class TutorialSystem final : public helper::PersistentSingleton<TutorialSystem> {
public:
    bool ignoreTut = true; // all of them count as done, and nothing is saved
    REFLECT(TutorialSystem, ignoreTut)

    UserTutorialSavedData SavedData;
    std::map<E_Tutorial, std::shared_ptr<ITutorial>> tutorials;

    void ActiveTut(E_Tutorial tutId, int step);
    bool IsCompleteTut(E_Tutorial tutId) const;
    void CompleteTut(E_Tutorial tutId);
    /// The step of the tutorial that is being played; -1 when there is none.
    int CurStep() const { return -1; }

    /// Whether the intro and the battle tutorial are done.
    bool KnowsBasics() const;
    /// Starts the first of the two that is not done.
    void PlayBasics();
    void CompleteAll();

    void OnCreated() override;
};

} // namespace game
