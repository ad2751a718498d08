#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiRect.h"

// The feed of eliminations. Red is everybody but the local player.

namespace arena {

struct ShowKillLogData;

class KillLogHeroAvatar final : public engine::Component {
public:
    engine::Ref<engine::Image> frame;
    engine::Color redColor, blueColor;
    engine::Ref<engine::Image> background;
    std::string redBackground, blueBackground; // boxes of the theme
    engine::Ref<engine::Image> imageAvatarCharacter;
    REFLECT(KillLogHeroAvatar, frame, redColor, blueColor, background, redBackground, blueBackground,
            imageAvatarCharacter)

    void SetData(std::string avatarIconPath, bool isRedTeam);
};

/// One entry: the killer, the weapon and the victim.
class KillLogItem final : public engine::Component {
public:
    engine::Ref<engine::Image> imageTeamTag; // in the killer's colour
    engine::Color redColor, blueColor;
    engine::Ref<engine::Text> textUserName1;
    engine::Ref<KillLogHeroAvatar> avatar1;
    engine::Ref<engine::Image> imageWeapon;
    engine::Ref<engine::Text> textUsername2;
    engine::Ref<KillLogHeroAvatar> avatar2;
    engine::Ref<engine::UiRect> contentHolder; // the part that slides
    engine::Ref<engine::UiGroup> canvasGroup;  // none: the one on its own object
    REFLECT(KillLogItem, imageTeamTag, redColor, blueColor, textUserName1, avatar1, imageWeapon, textUsername2, avatar2,
            contentHolder, canvasGroup)

    void SetData(const ShowKillLogData& kill);
    void Show();
    /// It is destroyed once it has left.
    void Hide();

private:
    engine::UiGroup& Group() const;
};

class KillLogPanel final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> killLogHolder;
    engine::Ref<KillLogItem> itemTemplate;
    REFLECT(KillLogPanel, killLogHolder, itemTemplate)

    void ShowKillLog(const ShowKillLogData& kill);
};

} // namespace arena
