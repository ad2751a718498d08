#include "game/arena/world/hud/KillLog.h"

#include "engine/assets/Instantiate.h"
#include "engine/tween/UiTweens.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/world/hud/ShowSprite.h"

using namespace engine;

namespace arena {
namespace {

constexpr glm::vec2 besideTheScreen{-613, 0};
constexpr float slideSeconds = 0.35f;
constexpr float entrySeconds = 2; // from its arrival until it begins to leave

std::string IconPathOf(const auto* record) {
    return record ? record->iconPath : "";
}

} // namespace

void KillLogHeroAvatar::SetData(std::string avatarIconPath, bool isRedTeam) {
    frame->color = isRedTeam ? redColor : blueColor;
    background->style = isRedTeam ? redBackground : blueBackground;
    ShowSprite(*imageAvatarCharacter, std::move(avatarIconPath));
}

void KillLogItem::SetData(const ShowKillLogData& kill) {
    const AContentProvider& content = *AContentProvider::Instance();
    imageTeamTag->color = kill.isSuspectRedTeam ? redColor : blueColor;
    textUserName1->text = EscapeMarkup(kill.suspectUserName);
    avatar1->SetData(IconPathOf(content.GetCharacterData(kill.heroSuspectId)), kill.isSuspectRedTeam);
    ShowSprite(*imageWeapon, IconPathOf(content.GetEquipmentData(kill.heroSuspectWeaponId)));
    textUsername2->text = EscapeMarkup(kill.victimUserName);
    avatar2->SetData(IconPathOf(content.GetCharacterData(kill.heroVictimId)), kill.isVictimRedTeam);
}

UiGroup& KillLogItem::Group() const {
    return canvasGroup ? *canvasGroup : GetObject().GetOrAddComponent<UiGroup>();
}

void KillLogItem::Show() {
    Group().alpha = 0;
    contentHolder->anchoredPosition = besideTheScreen;
    TweenAnchoredPosition(*contentHolder, {0, 0}, slideSeconds);
    TweenAlpha(Group(), 1, slideSeconds);
}

void KillLogItem::Hide() {
    TweenAnchoredPosition(*contentHolder, besideTheScreen, slideSeconds);
    TweenAlpha(Group(), 0, slideSeconds).SetDelay(slideSeconds / 2).OnComplete([this] { Destroy(&GetObject()); });
}

void KillLogPanel::ShowKillLog(const ShowKillLogData& kill) {
    KillLogItem& entry = Instantiate(*itemTemplate, killLogHolder.Get());
    CallAfter(entry, entrySeconds, [&entry] { entry.Hide(); });
    entry.SetData(kill);
    entry.Show();
}

} // namespace arena
