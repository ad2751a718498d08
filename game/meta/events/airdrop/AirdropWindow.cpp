/*
 * Runs the airdrop's screens: a teaser popup that leads to joining, the window's tabs, and a
 * header with the player's rank and points. Timers read the config that ApiAirdrop shares, ranking
 * and standing are fetched, and reward rows are built locally. The header keeps its load as a
 * task, so a tab click can repeat a failed one and a claim can replace one under way. A new day
 * reloads the header and the active panels.
 */
#include "game/meta/events/airdrop/AirdropWindow.h"

#include "engine/screens/Popup.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/meta/events/airdrop/AirdropQuests.h"
#include "game/meta/events/airdrop/ApiAirdrop.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/DayViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/Localization.h"

using namespace engine;

namespace game {
namespace {

constexpr int rewardedRanks = 15;
constexpr int defaultAvatar = 101001;

void ShowTimeLeft(const ModelApiAirdropConfig& config, bool isRunning, Text& label, ItemTimer& timer) {
    label.text = Localization::Get(isRunning ? TextId::Common_EndIn : TextId::Common_StartIn);
    timer.SetDuration((isRunning ? config.date_time_end : config.date_time_start) - ServiceTime::CurrentUnixTime());
}

void ShowAvatar(ItemAvatar& avatar, const ModelApiUserInfo& user) {
    avatar.SetAvatarBasedHeroId(defaultAvatar); // an unknown code would leave the face of another player
    avatar.SetData(user.avatar_code);
}

// The popup is held by a Ref because it may be gone when the answer comes. The config is patched
// before that check, since the player has joined either way.
Task<> JoinAirdrop(Ref<Popup> teaser) {
    if (!co_await ApiAirdrop::Instance().Join()) co_return;
    if (auto& config = ApiAirdrop::Instance().Data().Config) config->is_join = true;
    if (!teaser) co_return; // the player has turned to something else
    teaser->Hide();
    SpecialExtensionUI::ShowWindow(WindowSignal::Airdrop);
}

} // namespace

void AirdropPopup::Open(const ModelApiAirdropConfig& config) {
    Popup* popup = Popup::Get(EnumName(UIId::UIPopupName::AirdropPopup));
    popup->Show();
    popup->GetComponent<AirdropPopup>()->SetData(config);
}

void AirdropPopup::OnCreated() {
    buttonJoin->onClick.Add(this, &AirdropPopup::OnJoinClick);
    buttonPreview->onClick.Add(this, &AirdropPopup::OnPreviewClick);
    btnClose->onClick.Add(this, [this] { GetComponent<Popup>()->Hide(); });
}

void AirdropPopup::SetData(const ModelApiAirdropConfig& config) {
    // Strictly less: with a start at 1000, a clock at 1000 still offers the preview, and 1001
    // offers joining.
    const bool hasBegun = config.date_time_start < ServiceTime::CurrentUnixTime();
    ShowTimeLeft(config, hasBegun, *textTimer, *itemTimer);
    buttonJoin->GetObject().SetActive(hasBegun);
    buttonPreview->GetObject().SetActive(!hasBegun);
}

void AirdropPopup::OnJoinClick() {
    Start(ShownAsApiError(JoinAirdrop(GetComponent<Popup>())));
}

void AirdropPopup::OnPreviewClick() {
    GetComponent<Popup>()->Hide();
    SpecialExtensionUI::ShowWindow(WindowSignal::Airdrop);
}

// Tabs

Task<> AirdropPanelAirdrop::Fetch() {
    UpdateTime();
    co_return;
}

void AirdropPanelAirdrop::UpdateTime() {
    const auto& config = ApiAirdrop::Instance().Data().Config;
    if (config) ShowTimeLeft(*config, config->IsStarted(), *textTime, *itemTimer);
}

void AirdropRanking::SetData(const ModelApiAirdropRankingData& row) {
    itemRanking->SetData(row.rank);
    ShowAvatar(*itemAvatar, row.user);
    textName->text = row.GetName();
    textScore->SetNumber(row.point);
    // A player without a guild has no record here. Name and icon are both reset, or a recycled row
    // would keep the previous player's guild.
    textGuildName->text = row.guild ? row.guild->name : Localization::Get(TextId::Guild_NotInGuild);
    itemGuildIcon->SetStyle(row.guild ? row.guild->symbol : "");
}

Task<> AirdropPanelRanking::Fetch() {
    // Numbers the request. If 2 is sent before 1 is answered, the answer to 1 finds lastAsked at 2
    // and throws Cancelled, so it can't replace the newer list.
    const int asked = ++lastAsked;
    auto board = co_await ApiAirdrop::Instance().GetRanking();
    if (asked != lastAsked) throw Cancelled();
    // Emptiness is read first, because the next statement moves the list out of the answer.
    ShowFilled(board.list_ranks.empty(), "Nobody has points yet");
    scrollerRanking->SetData(std::move(board.list_ranks));
}

// An empty optional hides the row. A rank must be at least 1, since the lookup of the amount
// subtracts one from it.
void AirdropReward::SetData(const std::optional<ModelApiAirdropReward>& reward) {
    GetObject().SetActive(reward.has_value());
    if (!reward) return;
    const int rank = reward->rank;
    const int count = static_cast<int>(backgrounds.size());
    // With 4 backgrounds, rank 7 gives min(7, 4) = 4 and so shows index 3. The amounts are clamped
    // in the same way.
    for (int i = 0; i < count; i++) backgrounds[i]->SetActive(i + 1 == std::min(rank, count));
    if (!amounts.empty()) textAmount->SetNumber(amounts[std::min<std::size_t>(rank, amounts.size()) - 1]);
    textRank1->SetNumber(rank);
    textRank2->SetNumber(rank);
    // Ranks 1 to 5 show objectReward alone, 6 to 10 add objectTop10, and from 11 on
    // objectTop10Plus replaces both.
    objectReward->SetActive(rank <= 10);
    objectTop10->SetActive(6 <= rank && rank <= 10);
    objectTop10Plus->SetActive(rank > 10);
}

Task<> AirdropPanelReward::Fetch() {
    std::vector<std::optional<ModelApiAirdropReward>> rows;
    for (int rank = 1; rank <= rewardedRanks; rank++) rows.emplace_back(ModelApiAirdropReward{rank});
    scrollerReward->SetData(std::move(rows));
    co_return;
}

// The header

void AirdropUserData::OnEnabled() {
    ModelApiAirdropUserData::OnChanged().Add(this, [this](ModelApiAirdropUserData& standing) { SetData(standing); });
    AirdropQuest::OnClaimed().Add(this, &AirdropUserData::OnPointsClaimed);
}

void AirdropUserData::OnDisabled() {
    ModelApiAirdropUserData::OnChanged().RemoveAllOf(this);
    AirdropQuest::OnClaimed().RemoveAllOf(this);
}

Task<> AirdropUserData::Fetch() {
    // Kept as well as returned: the caller awaits the task, while RetryIfFailed and
    // OnPointsClaimed later ask this copy how it went.
    latestLoad = Load(loading.Restart());
    return latestLoad;
}

void AirdropUserData::RetryIfFailed() {
    if (latestLoad.HasFailed()) Start(Logged(Fetch()));
}

void AirdropUserData::OnPointsClaimed() {
    if (!latestLoad.IsDone()) Start(Logged(Fetch()));
}

Task<> AirdropUserData::Load(CancelToken token) {
    // Bound to the token, so a load that Fetch has replaced ends here and doesn't store or show
    // its older answer.
    const auto standing = co_await ApiAirdrop::Instance().GetUserData().Within(token);
    ApiAirdrop::Instance().Data().UserData = std::make_shared<ModelApiAirdropUserData>(standing);
    SetData(standing);
}

void AirdropUserData::SetData(const ModelApiAirdropUserData& standing) {
    const auto player = APIManager::Data().VmMyInfo->MyInfo();
    const auto guild = SdkGuildHelper::GetMyGuild();
    ShowAvatar(*itemAvatar, standing.user);
    textUserName->text = standing.user.GetName(fmt::format("User {}", player ? player->id : 0));
    textGuildName->text = guild && !guild->name.empty() ? guild->name : Localization::Get(TextId::Guild_NotInGuild);
    textRanking->SetNumber(standing.rank);

    const ModelApiAirdropPointLimit& today = standing.point_limit_per_day;
    // Earlier tweens would go on writing to the same labels. The stored numbers are already their
    // targets, so a count from 100 to 150 that is cut off here resumes from 150.
    KillTweens(*this);
    SetPoint(*textTotalPoint, "", _currentTotalPoint, standing.point);
    SetPoint(*textNftPoint, fmt::format("/{}", today.nft_hero.max), _currentNftPoint, today.nft_hero.current);
    SetPoint(*textNftBonusPoint, "", _currentNftBonusPoint, today.bonus_owner.current);
    SetPoint(*textNormalPoint, fmt::format("/{}", today.normal_hero.max), _currentNormalPoint,
             today.normal_hero.current);
}

// With shown at 40, a target of 60 and the suffix "/100", the label counts from "40/100" to
// "60/100". The tween refers to the label, which must outlive it.
void AirdropUserData::SetPoint(Text& text, std::string suffix, int& shown, int to) {
    auto write = [&text, suffix](int points) { text.text = std::to_string(points) + suffix; };
    write(shown);
    TweenValue(*this, std::exchange(shown, to), to, 1.0f, write);
}

void AirdropWindow::OnShown() {
    Start(ShownAsApiError(userData->Fetch())); // before the first tab, which would repeat a failed one
    AirdropTabWindow::OnShown();
    Start(Logged(ApiAirdrop::Instance().GetQuests())); // for the red dots
}

void AirdropWindow::OnCreated() {
    AirdropTabWindow::OnCreated();
    onNewDay->Add(this, [this] { ShowNewDay(); });
}

void AirdropWindow::ShowNewDay() {
    // An inactive window can wait, since OnShown fetches the header and the quests anew.
    if (!IsActive()) return;
    Start(Logged(userData->Fetch()));
    for (const auto& panel : panels) {
        if (panel->IsActive()) Start(panel->Load());
    }
}

void AirdropWindow::OnTabClick(int index) {
    objectStar->SetActive(index == 0);
    userData->SetPointsVisible(index == 0);
    userData->RetryIfFailed();
    AirdropTabWindow::OnTabClick(index);
}

} // namespace game
