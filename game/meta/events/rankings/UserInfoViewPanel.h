#pragma once
#include "engine/core/Task.h"
#include "engine/ui/InputField.h"
#include "game/backend/models/HeroModels.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"
#include "game/ui/panels/APanel.h"
#include "game/widgets/cells/RankComponent.h"
#include "game/widgets/profile/AvatarComponent.h"

#include <functional>

namespace game {

/// One player of a leaderboard in person, with an introduction. Every widget is optional.
class UserInfoViewPanel final : public APanel {
public:
    using Equipments = std::vector<std::pair<int, int>>; // content id and rarity
    struct UserInfoViewData {
        std::string userName, userAvatarUrl, guildName, userDescription;
        int rank = -1;
        int selectedCharacter = 0; // of its content row
        std::vector<HeroEquipmentDataModel> equipments;
    };

    engine::Ref<CharVisualComponent> character3DRenderer2;
    engine::Ref<engine::Text> textUserName, textGuildName;
    engine::Ref<RankComponent> rankComponent;
    engine::Ref<AvatarComponent> userAvatarComponent;
    engine::Ref<engine::InputField> inputDescription;
    std::string notInGuildText = "not participate";
    REFLECT_DERIVED(UserInfoViewPanel, APanel, character3DRenderer2, textUserName, textGuildName, rankComponent,
                    userAvatarComponent, inputDescription, notInGuildText)

    /// Saves an edited introduction and tells whether that worked. It reports its own failure.
    std::function<engine::Task<bool>(std::string introduction)> onUserEndEdit;

    static Equipments PairsOf(const std::vector<HeroEquipmentDataModel>& equipped);

    /// Leaves the avatar as it is.
    void Show(const UserInfoViewData& viewData);
    void ShowBasicInfo(const std::string& userName, const std::string& guildName, const std::string& avatarCode,
                       const std::string& introduction, int rank);
    /// The id 0 shows nobody.
    void ShowCharacter(int heroId, const Equipments& equipments);
    void SetAbleToChangeDescription(bool isAble);

    void OnCreated() override;

private:
    void ShowTexts(const std::string& userName, const std::string& guildName, const std::string& introduction,
                   int rank);
    engine::Task<> SaveDescription(std::string text);

    std::string _prevDes; // the last introduction that was shown or saved
    int showings = 0;     // a save that ends after another player was shown leaves the field alone
};

} // namespace game
