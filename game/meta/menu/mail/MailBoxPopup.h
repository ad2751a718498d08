#pragma once
#include "engine/screens/PullToRefresh.h"
#include "engine/screens/ScreenController.h"
#include "game/backend/core/Refresher.h"
#include "game/meta/menu/mail/MailParts.h"
#include "game/widgets/kit/ListState.h"

namespace game {

struct MenuRequest;

struct MailBoxPopupProperties : engine::WindowProperties {};

/// The player's mails. A pull at the beginning of the list loads it anew, one at its end loads the next page.
class MailBoxPopup final : public engine::WindowController<MailBoxPopupProperties> {
public:
    engine::Ref<engine::Button> buttonClose, buttonDeleteReadMails, buttonClaimAlls;
    engine::Ref<engine::Text> textTotalMail;
    engine::Ref<MailContentPart> mailContentPart;
    engine::Ref<engine::SceneObject> mailDrawerPart;
    engine::Ref<MailBrowserScrollView> mailBrowserScrollView;
    engine::Ref<engine::PullToRefresh> pullToRefreshBehaviour;
    engine::Ref<ListState> emptyContentPart;
    REFLECT_DERIVED(MailBoxPopup, WindowScreen, buttonClose, buttonDeleteReadMails, buttonClaimAlls, textTotalMail,
                    mailContentPart, mailDrawerPart, mailBrowserScrollView, pullToRefreshBehaviour, emptyContentPart)

    static constexpr int pageSize = 100;

    static engine::Task<> Open(MenuRequest request);

    void AddListeners() override;
    void OnPropertiesSet() override;
    void WhileHiding() override;

private:
    // Loading. A request that comes while another is under way is dropped.
    engine::Task<> RefreshData();
    enum class Page { First, Next };
    engine::Task<> LoadMails(Page page);
    void OnRefreshWithSign(float sign);
    /// Also shows whether the open mail was claimed.
    engine::Task<> Reload();

    void ShowMails();
    void Select(std::optional<MailDetailModel> mail);
    void MarkAsClaimed(int mailId);
    void RemoveMails(const std::function<bool(const MailDataModel&)>& isDeleted);

    // What the player asks for, each behind the loading screen
    engine::Task<> OnMailClicked(int mailId);
    engine::Task<> OnClaimMailItem(int mailId);
    engine::Task<> OnDeleteMail(int mailId);
    engine::Task<> OnClaimAllMailsClicked();
    engine::Task<> OnDeleteReadMailsClicked();

    std::vector<MailDataModel> mails; // of all pages so far, in the server's order
    int loadedUpTo = 0;               // the place in the server's list where the loaded pages end
    int total = 0;                    // mails at the server
    std::optional<MailDetailModel> selectMailDataModel;
    bool isLoadingData = false;
    Refresher refresher{*this, [this] { return Reload(); }, Refresher::OnFailure::Log};
};

} // namespace game
