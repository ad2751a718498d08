#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ScreenController.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Glow.h"
#include "game/backend/models/RankingRewardItemModel.h"
#include "game/core/TypeEventGameName.h"
#include "game/meta/events/rankings/UserInfoViewPanel.h"
#include "game/widgets/cells/PaginationHolder.h"
#include "game/widgets/rewards/ChapterRewardItem.h"

#include <functional>
#include <memory>

namespace game {

class EventLeaderboardRewardPopup;

/// The popup's titles. A controller that needs more derives its own record from this one.
struct EventLeaderboardRewardPopupPropertyData {
    virtual ~EventLeaderboardRewardPopupPropertyData() = default;

    std::string Title, Subtitle, TableTitle;
    TypeEventGameName TypeEvent = TypeEventGameName::CALENDAR;
};

/// Fills the popup for one kind of event and decides what its controls do. Serves one showing, and ends it with the
/// popup's `OnClaimRewardDone` or `CloseWindow`.
class IEventLeaderboardRewardPopupController : public engine::Watched {
public:
    virtual ~IEventLeaderboardRewardPopupController() = default;

    static constexpr std::string_view trophyItemId = "402002";

    engine::Ref<EventLeaderboardRewardPopup> Delegate;

    virtual void OnSetProperties(const EventLeaderboardRewardPopupPropertyData& data) = 0;
    virtual void OnClaimAction() = 0;
    /// The popup has gone out of sight.
    virtual void OnWindowClose() {}
    /// Pages count from 1.
    virtual void OnChangePagination(int page) {}

protected:
    /// Shows the player's name and rank. The same hero presents every player's reward.
    void ShowOwnRank(int rank);
    // Put a copy of a template into the popup. They throw when there is no such template.
    void CreateIconContent(std::string_view path);
    template <class Board>
    Board& CreateContent(std::string_view path) {
        Board* board = CreateContentObject(path).GetComponent<Board>();
        if (!board) throw std::runtime_error("Spawned content object is null");
        return *board;
    }

private:
    engine::SceneObject& CreateContentObject(std::string_view path);
};

struct EventLeaderboardRewardPopupProperties : engine::WindowProperties {
    std::shared_ptr<EventLeaderboardRewardPopupPropertyData> properties;
    std::shared_ptr<IEventLeaderboardRewardPopupController> controller;
    std::function<void()> onRewardClaimed; // runs after the popup has closed
};

/// Shows what the player's rank in an ended event has earned. It knows no event: the controller in its record fills it.
/// Open it through `RankRewardQueue`, so that results don't replace each other.
class EventLeaderboardRewardPopup final : public engine::WindowController<EventLeaderboardRewardPopupProperties> {
public:
    engine::Ref<engine::UiRect> iconContentRectransform, tableContentRectransform;
    engine::Ref<RankComponent> rankComponent;
    engine::Ref<engine::SceneObject> objHolderRight, objGuildDes;
    engine::Ref<engine::Text> textCurrentTargetName, textTitle, textSubtitle, textTableTitle, textButtonClaim;
    engine::Ref<UserInfoViewPanel> userInfoViewPanel;
    engine::Ref<AvatarComponent> guildAvatarComponent;
    std::vector<engine::Ref<ChapterRewardItem>> rewardedItems;
    engine::Ref<ChapterRewardItem> trophiesRewardItem;
    engine::Ref<engine::Image> imgHeaderLeaderboard, imgFrame;
    engine::Ref<engine::Shine> effShinyBtnClaim, effShinyFrame;
    std::vector<engine::Ref<engine::SceneObject>> arrEffParticleFrame; // of a claim: the default, the alternative
    engine::Ref<PaginationHolder> paginationHolder;
    engine::Ref<engine::Button> buttonClaim;
    float durationEffBtnClaim = 0.6f; // seconds
    float taleContentFullSize = 67;   // by which the table grows without page numbers
    REFLECT_DERIVED(EventLeaderboardRewardPopup, WindowScreen, iconContentRectransform, tableContentRectransform,
                    rankComponent, objHolderRight, objGuildDes, textCurrentTargetName, textTitle, textSubtitle,
                    textTableTitle, textButtonClaim, userInfoViewPanel, guildAvatarComponent, rewardedItems,
                    trophiesRewardItem, imgHeaderLeaderboard, imgFrame, effShinyBtnClaim, effShinyFrame,
                    arrEffParticleFrame, paginationHolder, buttonClaim, durationEffBtnClaim, taleContentFullSize)

    // For the controller. Each showing begins blank.
    void CloseWindow() { UI_Close(); }
    void SetClaimButtonText(std::string text) { textButtonClaim->text = std::move(text); }
    // None leaves the popup's own look.
    void SetFrameBackground(std::shared_ptr<engine::Picture> picture);
    void SetHeaderLeaderboard(std::shared_ptr<engine::Picture> picture);
    void SetRankComponent(int rank) { rankComponent->SetRank(rank); }
    void SetTextCurrentTargetName(std::string name) { textCurrentTargetName->text = std::move(name); }
    void ActiveCharacterRenderer(bool isShown) { userInfoViewPanel->GetObject().SetActive(isShown); }
    void ActiveGuildAvatarRenderer(bool isShown) { guildAvatarComponent->GetObject().SetActive(isShown); }
    void ActiveGuildDes(bool isShown) { objGuildDes->SetActive(isShown); }
    void ActiveHolderRightContent(bool isShown) { objHolderRight->SetActive(isShown); }
    void ApplyGuildAvatar(const std::string& path) { guildAvatarComponent->ApplyImageIcon(path); }
    void RenderCharacter3D(int heroId, const UserInfoViewPanel::Equipments& equipments);
    void ShowCurrentRewardedItem(std::vector<RankingRewardItemModel> items);
    void ShowTrophiesRewards(bool isShown, int amount);
    void ActivePagination(bool isShown);
    void SetPagination(int page, int pageCount) { paginationHolder->SetData(page, pageCount); }
    struct ClaimEffect {
        float seconds = 0; // 0: `durationEffBtnClaim`
        bool useDefaultParticles = true;
    };
    /// The claim button takes no taps until `onDone` has run.
    void PlayEffectClaim(std::function<void()> onDone, ClaimEffect effect);
    engine::SceneObject& ReplaceTitleIconObject(engine::SceneObject& original);
    engine::SceneObject& ReplaceContentObject(engine::SceneObject& original);
    /// Closes the popup, then runs the record's `onRewardClaimed`.
    void OnClaimRewardDone();

    void AddListeners() override;
    void OnPropertiesSet() override;
    void OnBackKey() override {}

private:
    void Clear();
    engine::Task<> FinishClaimEffect(std::function<void()> onDone, float seconds, engine::CancelToken cancel);
    void WhenWindowFade();

    std::shared_ptr<IEventLeaderboardRewardPopupController> controller;
    engine::Tween _tweenSeqBtnClaim;
    engine::CancelSource claimEffect;
    engine::Ref<engine::SceneObject> iconObject, contentObject;
    std::optional<glm::vec2> tableContentDefaultSize;
};

} // namespace game
