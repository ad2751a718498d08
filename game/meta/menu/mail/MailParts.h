#pragma once
#include "engine/screens/ItemList.h"
#include "engine/ui/UiGroup.h"
#include "game/backend/models/MailModels.h"
#include "game/meta/menu/quests/Prize.h"
#include "game/meta/shop/rewards/RewardCell.h"

// The rows and the reading pane of the mailbox. Their layouts switch markup off for what mails say.

namespace game {

/// What is attached to a mail, without its trophies and without unknown ids.
Prizes AttachmentsOf(const MailDataModel& mail);

struct MailDrawerContext {
    int SelectedIndex = -1;
    engine::Event<int> OnCellClicked;
};

/// A mail's row, with its first reward. It fades once there is nothing left to do with the mail.
class MailDrawerItem final : public engine::ItemCell<MailDataModel, MailDrawerContext> {
public:
    engine::Ref<engine::Text> textMailTitle, textMailSender;
    engine::Ref<RewardCell> item;
    engine::Ref<engine::Button> button;
    engine::Ref<engine::SceneObject> selectObject, itemClaimedStatus, unreadMark;
    engine::Ref<engine::UiGroup> itemCanvasGroup;
    float readItemAlpha = 0.55f;
    REFLECT_DERIVED(MailDrawerItem, ListCell, textMailTitle, textMailSender, item, button, selectObject,
                    itemClaimedStatus, unreadMark, itemCanvasGroup, readItemAlpha)

    void Initialize() override;
    void UpdateContent(const MailDataModel& mail) override;
};

/// The mailbox's list.
class MailBrowserScrollView final : public engine::ItemList<MailDataModel, MailDrawerContext> {
public:
    REFLECT_DERIVED(MailBrowserScrollView, RecyclingList, cellPrefab, cellSize)

    /// Stays where it is scrolled to.
    void RefreshView(std::vector<MailDataModel> mails, std::optional<int> selectedId);
};

/// The mail that is being read.
class MailContentPart final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> contentHolder;
    engine::Ref<engine::Text> textMailTitle, textMailDate, textSender, textMailContent;
    engine::Ref<engine::ScrollView> scrollView; // moves a long title to and fro
    std::string senderTextFormat = "Fron: {0}";
    engine::Ref<engine::Button> buttonClaimMailReward, buttonDeleteMail;
    engine::Ref<engine::SceneObject> itemHolder; // its first child is the pattern of the cells
    engine::Ref<engine::SceneObject> rewardCover;
    REFLECT(MailContentPart, contentHolder, textMailTitle, textMailDate, textSender, textMailContent, scrollView,
            senderTextFormat, buttonClaimMailReward, buttonDeleteMail, itemHolder, rewardCover)

    engine::Event<int> onClaimMailItem, onDeleteMail; // the mail's id

    void ShowMail(const MailDetailModel& mail);
    void HideContent();

    void OnCreated() override;

private:
    void ShowMailItems(const MailDataModel& mail);
    void DoAnimateTitle();

    int mailId = 0;
    engine::Sequence sequence;
};

/// A list of mails for a `SnapScroll`. Call `ReloadInPlace` after changing its padding or spacing.
class MailScrollView final : public engine::ItemList<MailDataModel, MailDrawerContext> {
public:
    REFLECT_DERIVED(MailScrollView, RecyclingList, cellPrefab, cellSize)

    void SelectCell(int index);
};

/// A second, snapping list of mails. The mailbox leaves it empty.
class MailDrawerPart final : public engine::Component {
public:
    engine::Ref<MailScrollView> mailScrollView;
    REFLECT(MailDrawerPart, mailScrollView)

    engine::Event<int> onItemSelected;

    void SelectMailIndex(int index) { mailScrollView->SelectCell(index); }
    void Refresh() { mailScrollView->RefreshCells(); }

    void OnCreated() override;
};

} // namespace game
