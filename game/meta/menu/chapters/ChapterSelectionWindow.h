#pragma once
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "game/backend/core/Refresher.h"
#include "game/meta/menu/chapters/ButtonDifficult.h"
#include "game/meta/menu/chapters/ChapterSelectionItem.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"
#include "game/widgets/kit/ListState.h"

namespace game {

struct MenuRequest;

struct ChapterSelectionWindowProperties : BaseMenuWindowProperties {
    ChapterSelectionWindowProperties() : BaseMenuWindowProperties("Chapter Selection") {}
};

/// The campaign's chapters as a strip of cards. Runs start here, and first-clear rewards are claimed here.
class ChapterSelectionWindow final : public BaseMainMenuWindow<ChapterSelectionWindowProperties> {
public:
    std::vector<engine::Ref<ButtonDifficult>> buttonsDifficult;
    engine::Ref<engine::UiRect> chapterHolder;
    engine::Ref<engine::HorizontalLayout> chapterLayoutGroup;
    engine::Ref<ChapterSelectionItem> itemPrefab;
    engine::Ref<engine::ScrollView> scroll;
    engine::Ref<ListState> state;
    engine::Ref<engine::Button> btnPrizes; // leads to rewards that wait too far back to be seen
    REFLECT_DERIVED(ChapterSelectionWindow, WindowScreen, buttonsDifficult, chapterHolder, chapterLayoutGroup,
                    itemPrefab, scroll, state, btnPrizes)

    /// The opener: fetches the chapters and the player's progress first.
    static engine::Task<> Open(MenuRequest request);

    /// None while there are no chapters.
    ChapterSelectionItem* FirstItem() const { return allItems.empty() ? nullptr : allItems[0].Get(); }

    void AddListeners() override;
    void OnSetProperties(ChapterSelectionWindowProperties&) override;

private:
    void TakeProgress();
    void ShowChapters();
    engine::Task<> FetchAnew();
    ChapterSelectionItem& CreateItem();
    engine::Task<> OfferTutorial();
    void TrackUnlockedChapters() const;

    void HighlightLastUnlockedChapter(int position, bool animated);
    void OnChapterSelected(ChapterSelectionItem& chosen);
    void OnFadingFinished();
    void OnSwiped();
    /// -1 when the player sees all that waits before this card.
    int PlaceOfHiddenPrizes(int shownPlace) const;
    int ChosenPlace() const;
    float CardStep() const;
    engine::Task<> OnSelectDifficult(std::size_t index);
    engine::Task<> OnClaimReward(engine::Ref<ChapterSelectionItem> card, DungeonRewardConfig reward);

    ChapterSelectionItem::Record GetChapterProgress(int chapterId) const;

    std::vector<engine::Ref<ChapterSelectionItem>> allItems; // in the order of the strip; spare ones are hidden
    std::vector<std::shared_ptr<const DungeonConfig>> dungeonDatas;
    std::vector<DungeonProgress> dungeonHistory;
    engine::Tween scrolling;
    std::size_t currentSelectDifficult = 0; // only shown; no run depends on it
    bool isSelectingDifficult = false;
    bool isClaimingReward = false;
    int lastUnlockedChapterIndex = -1;
    int chosenChapter = 0; // by id; its card offers to play
    Refresher refresher{*this, [this] { return FetchAnew(); }, Refresher::OnFailure::Log};
};

} // namespace game
