/*
 * Shows a feature as locked or unlocked, and as news when it opens after the player has found it
 * locked. SetUnlocked puts a locked feature on the stored list of awaited ones; once it is
 * unlocked, its place on that list lights the news. A press on the parent's button takes the news
 * down and the feature off the list, so the next SetUnlocked shows none.
 */
#include "game/meta/menu/hub/FeatureLock.h"

#include "engine/data/TextFormat.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/content/rows/FeatureUnlockConfig.h"
#include "game/core/storage/FactoryStorage.h"
#include "game/core/storage/Storages.h"
#include "game/ui/panels/ToastNew.h"

#include <algorithm>

using namespace engine;

namespace game {

/// Those that this player has found locked, and not visited since.
static std::vector<std::int32_t>& AwaitedFeatures() {
    // A reference into the stored record, so adding and erasing change the record itself.
    return FactoryStorage::Get<StorageUserInfo>()->Get().AwaitedFeatures;
}

/// As the campaign counts them.
static int ChapterNumber(int dungeon) {
    const auto rows = ContentManager::Instance()->Storage.DungeonConfigs.Rows();
    // The number follows from the IDs, not from the order of the rows: with 1, 2 and 5 listed,
    // dungeon 5 is chapter 3.
    return static_cast<int>(std::ranges::count_if(
        rows, [&](const DungeonConfig* row) { return row->IsListingOnUI && row->ID <= dungeon; }));
}

void FeatureLock::OnCreated() {
    if (btnAsk) btnAsk->onClick.Add(this, &FeatureLock::TellCondition);
    GetObject().Parent()->GetComponent<Button>()->onClick.Add(this, &FeatureLock::TakeNewsDown);
}

void FeatureLock::SetUnlocked(bool isUnlocked) {
    std::vector<std::int32_t>& awaited = AwaitedFeatures();
    // Repeated calls while locked add the feature only once. One that was never seen locked isn't
    // on the list and brings no news.
    const bool isAwaited = std::ranges::count(awaited, feature) > 0;
    if (!isUnlocked && !isAwaited) awaited.push_back(feature);
    cover->SetActive(!isUnlocked);
    news->SetActive(isUnlocked && isAwaited);
    if (txtChapter) txtChapter->text = fmt::format("Chapter {}", ChapterNumber(Condition().DungeonID));
    for (const Ref<Text>& note : notes) note->alpha = isUnlocked ? 1 : 0;
}

const FeatureUnlockConfig& FeatureLock::Condition() const {
    return *ContentManager::Instance()->GetFeatureLockConfig(feature);
}

void FeatureLock::TellCondition() {
    constexpr float readingTime = 2.5f; // seconds
    const DungeonConfig* chapter = ContentManager::Instance()->GetDungeonConfig(Condition().DungeonID);
    if (!chapter) return;
    ToastNew::Show(FormatText("Clear floor {0} of {1} to unlock this feature", Condition().DungeonFloor, chapter->Name),
                   readingTime);
}

void FeatureLock::TakeNewsDown() {
    // The parent's button may be pressed while the feature is still locked. It must then stay on
    // the list, or its unlocking would bring no news.
    if (!news->IsActive()) return;
    news->SetActive(false);
    std::erase(AwaitedFeatures(), feature);
}

} // namespace game
