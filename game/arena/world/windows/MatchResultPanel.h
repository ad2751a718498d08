#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/arena/world/widgets/Character3DRenderer.h"
#include "game/ui/widgets/UltimateButton.h"

namespace game {
struct ArenaRewardItem;
}

namespace arena {

struct ArenaEndGameWindowData;

/// The end of a match for the local player: the place, the hero, the rewards, and the two ways out of the arena.
class MatchResultPanel final : public engine::Component {
public:
    engine::Ref<engine::Image> imageTitle;
    std::string victorySprite, defeatSprite;
    engine::Ref<engine::SceneObject> victoryTheme, defeatTheme; // banner and lights
    engine::Ref<engine::Text> textTop;
    engine::Ref<game::UltimateButton> buttonMenu, buttonFindMatch;
    engine::Ref<engine::RawPicture> imageCharacter;
    engine::Ref<Character3DRenderer> characterRenderer;
    engine::Ref<engine::SceneObject> rewardHolder, rewardLoadingObject;
    engine::Ref<engine::SceneObject> itemHolder; // its first child is the model of all reward cells
    engine::Ref<engine::Text> textLoadingError;
    engine::Ref<engine::Button> buttonCopyMatchId;
    engine::Ref<engine::Text> textMatchId;
    REFLECT(MatchResultPanel, imageTitle, victorySprite, defeatSprite, victoryTheme, defeatTheme, textTop, buttonMenu,
            buttonFindMatch, imageCharacter, characterRenderer, rewardHolder, rewardLoadingObject, itemHolder,
            textLoadingError, buttonCopyMatchId, textMatchId)

    /// Asks for the rewards anew each time, unless the data names no match.
    void Show(const ArenaEndGameWindowData& data);

    void OnCreated() override;

private:
    engine::Task<> LoadRewards(engine::CancelToken replaced);
    void ShowRewards(const std::vector<game::ArenaRewardItem>& rewards);
    void ShowFailure(const std::exception& failure);
    void CopyMatchId();

    std::string matchId;
    engine::CancelSource loading;
};

} // namespace arena
