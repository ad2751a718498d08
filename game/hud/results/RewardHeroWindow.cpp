#include "game/hud/results/RewardHeroWindow.h"

#include "engine/assets/Assets.h"
#include "engine/core/Rotation.h"
#include "engine/core/Scenes.h"
#include "engine/tween/UiTweens.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/hud/battle/ActionPhaseUIManager.h"

namespace game {
using namespace engine;

void RewardHeroWindow::OnPropertiesSet() {
    reveals.push_back(std::static_pointer_cast<RewardHeroWindowProperties>(AnyProperties()));
    if (reveals.size() == 1) Present();
}

void RewardHeroWindow::Present() {
    entrance.Complete();
    const CharacterData* hero = ContentManager::Instance()->GetCharacterData(reveals.front()->IdHeroUnlock);
    CanClose = !hero;
    if (!hero) return;

    txtName->text = hero->CharacterName;
    icnCharacter->model = Assets::TryLoad<Model>("Models/Figures/" + hero->ModelCode);
    for (const auto& effect : effects) {
        effect->SetActive(false);
        effect->SetActive(true);
    }
    SpinIn();
}

void RewardHeroWindow::SpinIn() {
    constexpr float suspense = 0.27f; // seconds in which only the effects show
    constexpr float spinSeconds = 0.2f;
    auto turn = [this](float degrees) {
        groupCharacter->GetTransform().SetLocalRotation(Rotation::FromEuler({0, 0, degrees}));
    };
    groupCharacter->alpha = 0;
    groupCharacter->GetTransform().SetLocalScale(glm::vec3(0));
    turn(180);

    entrance = StartSequence(*this);
    entrance.AppendInterval(suspense)
        .Append(TweenAlpha(*groupCharacter, 1, spinSeconds))
        .Join(TweenScale(*groupCharacter, 1, spinSeconds))
        .Join(TweenValue(*this, 180.0f, 360.0f, spinSeconds, turn))
        .SetUnscaled()
        .OnComplete([this] { CanClose = true; });
}

void RewardHeroWindow::OnBackKey() {
    // In a run the key is the pause key, and must not skip the news.
    if (!FindFirst<ActionPhaseUIManager>()) OnCloseClicked();
}

void RewardHeroWindow::OnCloseClicked() {
    if (!CanClose || reveals.empty()) return;
    const auto seen = reveals.front();
    reveals.pop_front();
    if (reveals.empty()) return CloseAndCall(*this, seen->onClose);
    Present();
    CallBack(seen->onClose);
}

} // namespace game
