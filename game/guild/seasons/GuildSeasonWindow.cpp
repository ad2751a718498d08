#include "game/guild/seasons/GuildSeasonWindow.h"

#include "engine/data/Numbers.h"
#include "game/account/services/RemoteConfigService.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/UINameType.h"
#include "game/core/extensions/ExtensionCurrency.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/time/ExtensionTime.h"
#include "game/guild/seasons/GuildSeason.h"
#include "game/guild/seasons/GuildSeasonEnd.h"
#include "game/meta/menu/quests/Prize.h"
#include "game/meta/shop/rewards/RewardCell.h"
#include "game/session/APIData.h"
#include "game/ui/lookups/ExtensionUI.h"
#include "game/ui/popups/ControllerPopup.h"

using namespace engine;

namespace game {
namespace {

std::string SecondWordOf(const std::string& name) {
    const std::size_t space = name.find(' ');
    if (space == std::string::npos) return "";
    return name.substr(space + 1, name.find(' ', space + 1) - space - 1);
}

} // namespace

std::shared_ptr<const GuildSeasonDataModel> CurrentGuildSeason() {
    const auto& seasons = APIManager::Data().VmListGuildSeason->Value();
    return seasons.empty() ? nullptr : std::make_shared<GuildSeasonDataModel>(seasons.front());
}

bool IsPreSeason(const GuildSeasonDataModel& season) {
    return season.name.substr(0, season.name.find(' ')).find("Pre") != std::string::npos;
}

// The overview

void OverviewGuildSeasonPanel::OnCreated() {
    btnEndSeason->onClick.Add(this, &OverviewGuildSeasonPanel::OnClickEndSeason);
    btnGuide->onClick.Add(this,
                          [] { SpecialExtensionUI::ShowPopup(UIId::UIPopupName::GuildSeasonPopupGuideOverview); });
}

void OverviewGuildSeasonPanel::OpenWithParam(bool isEndSeason) {
    Open();
    isEnded = isEndSeason;
    btnEndSeason->GetObject().SetActive(isEnded);
    objBarTime->SetActive(!isEnded);
    APIManager::Data().VmListGuildSeason->Bind(this, "Value", [this] { ShowSeason(); });
}

void OverviewGuildSeasonPanel::Close() {
    timeLeft.Stop();
    APIManager::Data().VmListGuildSeason->UnBind(this);
    APanel::Close();
}

void OverviewGuildSeasonPanel::ShowSeason() {
    const auto season = CurrentGuildSeason();
    if (!season) return;
    const bool isPreSeason = IsPreSeason(*season);
    const bool isForMoney = season->prizes.empty();
    txtSeasonEndIn->text = isPreSeason ? "Pre-Season end in" : "Season end in";
    txtToken->text = isPreSeason  ? "Welcome to Pre-SS" + SecondWordOf(season->name)
                     : isForMoney ? "$" + ExtensionCurrency::FormatWithCommas(season->reward_fiat) + " USD"
                                  : fmt::format("{} guilds win prizes", season->prizes.back().rank.to);
    txtToken->size = arrFontSizeWelcome.at(isPreSeason || !isForMoney ? 1 : 0);
    txtDescription->text = season->description.empty() ? "NaN Data" : season->description;
    _seasonName = "Guild " + season->name;
    txtEndSeason->text = ExtensionString::ToUpper(_seasonName);
    if (!isEnded) StartCountdown(ExtensionTime::ToUnixTimeSeconds(season->time_end));
}

void OverviewGuildSeasonPanel::StartCountdown(std::int64_t end) {
    // The list that is fetched at the end may still bring the season that is over.
    const bool isOver = end <= ServiceTime::CurrentUnixTime();
    auto fetchSeasons = [] { Start(Logged(APIManager::Data().VmListGuildSeason->Fetch())); };
    timeLeft.Start(
        end, [this](std::int64_t left) { txtTime->text = Countdown::Clock(left); },
        isOver ? std::function<void()>() : fetchSeasons);
}

void OverviewGuildSeasonPanel::OnClickEndSeason() {
    auto titles = std::make_shared<GuildSeasonEndEventPopupProperties>();
    titles->Title = _seasonName;
    titles->Subtitle = "Ranking Reward";
    titles->TableTitle = "Leaderboard";
    auto record = std::make_shared<EventLeaderboardRewardPopupProperties>();
    record->properties = titles;
    record->controller = std::make_shared<GuildSeasonEndEventPopupController>();
    SpecialExtensionUI::ShowAfPopup(UINameType::EventLeaderboardRewardPopup, record);
}

// The prizes

void SeeNftInfoGuildSeasonPanel::OnCreated() {
    txtDes->text = "You can summon rare beasts (<color=#1C8DF6>S</color>, <color=#35B833>SS</color>, "
                   "<color=#DE9300>SSR</color>, <color=#A46AFF>SSR+</color>)";
    btnClose->onClick.Add(this, &SeeNftInfoGuildSeasonPanel::Close);
}

void SeeNftInfoGuildSeasonPanel::OpenWithParam(int turns) {
    txtValue->text = fmt::format("Turn: {}", turns);
    Open();
}

void ItemUIRewardGuildSeason::OnCreated() {
    if (autoInit) ShowRank(pos);
    btnInfo->onClick.Add(this, [this] {
        if (OnSeeInfoReward) OnSeeInfoReward(_valueReward);
    });
}

void ItemUIRewardGuildSeason::ShowRank(int rank) {
    txtRankPos->text = fmt::format("Rank\n{}", rank);
}

void ItemUIRewardGuildSeason::LoadData(const RemoteConfigGuildRewardData& reward) {
    _valueReward = static_cast<int>(reward.nftValue);
    const auto dollars = ParseNumber<std::int64_t>(reward.rewardValue);
    objMoney->SetActive(true);
    rewards->SetActive(false);
    txtToken->text = dollars ? "$" + ExtensionCurrency::FormatWithCommas(*dollars) : reward.rewardValue;
    ShowRank(reward.rankPos);
}

void ItemUIRewardGuildSeason::ShowGoods(int rank, const GuildBossRewardData& prize) {
    ShowRank(rank);
    objMoney->SetActive(false);
    rewards->SetActive(true);
    ExtensionUI::FillData<RewardCell>(*rewards, prize.rewards,
                                      [](const GuildBossRewardItem& item, RewardCell& cell, int) {
                                          Prize::Of(item.id, item.value, item.rarity).ShowIn(cell, false);
                                      });
}

void RewardGuildSeasonPanel::OnCreated() {
    for (std::size_t page = 0; page < listToggle.size(); page++) {
        listToggle[page]->onValueChanged.Add(this, [this, page](bool isOn) {
            if (isOn) OnChangeTab(static_cast<int>(page));
        });
    }
    btnNextPage->onClick.Add(this, [this] { OnClickPage((_currentPage + 1) % _maxPage); });
    btnPreviousPage->onClick.Add(this, [this] { OnClickPage((_currentPage + _maxPage - 1) % _maxPage); });
    panelSeeInfoReward->Close();
    OnClickPage(0);
}

void RewardGuildSeasonPanel::Open() {
    const auto season = CurrentGuildSeason();
    season && !season->prizes.empty() ? ShowSeasonsPrizes(season->prizes) : ShowOperatorsPrizes();
    APanel::Open();
}

void RewardGuildSeasonPanel::ShowSeasonsPrizes(const std::vector<GuildBossRewardData>& prizes) {
    int rank = 0;
    for (const Ref<SceneObject>& page : pages) {
        for (ItemUIRewardGuildSeason* item : page->GetAllInChildren<ItemUIRewardGuildSeason>(true)) {
            rank++;
            const auto prize = std::ranges::find_if(prizes, [rank](const GuildBossRewardData& each) {
                return each.rank.from <= rank && rank <= each.rank.to;
            });
            item->GetObject().SetActive(prize != prizes.end());
            if (prize != prizes.end()) item->ShowGoods(rank, *prize);
        }
    }
}

void RewardGuildSeasonPanel::ShowOperatorsPrizes() {
    const auto config = RemoteConfigService::Get<RemoteConfigGuildRewardModel>();
    const auto prizes = config ? config->special_page : std::vector<RemoteConfigGuildRewardData>();
    std::size_t next = 0;
    for (ItemUIRewardGuildSeason* item : pages.at(0)->GetAllInChildren<ItemUIRewardGuildSeason>(true)) {
        item->GetObject().SetActive(next < prizes.size());
        if (next == prizes.size()) continue;
        item->LoadData(prizes[next++]);
        item->OnSeeInfoReward = [this](int turns) { panelSeeInfoReward->OpenWithParam(turns); };
    }
}

void RewardGuildSeasonPanel::OnClickPage(int page) {
    _currentPage = page;
    listToggle.at(page)->SetOnSilently(true);
    OnChangeTab(page);
}

void RewardGuildSeasonPanel::OnChangeTab(int page) {
    _currentPage = page;
    for (std::size_t i = 0; i < pages.size(); i++) pages[i]->SetActive(static_cast<int>(i) == page);
}

// The window

void GuildSeasonWindow::AddListeners() {
    for (std::size_t tab = 0; tab < listToggleTab.size(); tab++) {
        listToggleTab[tab]->onValueChanged.Add(this, [this, tab](bool isOn) {
            if (isOn) OnChangeTab(static_cast<int>(tab));
        });
    }
    btnGuide->onClick.Add(this, [] { SpecialExtensionUI::ShowAfWindow(UINameType::GuideGuildSeasonWindow); });
    btnClose->onClick.Add(this, &GuildSeasonWindow::UI_Close);
}

void GuildSeasonWindow::OnPropertiesSet() {
    const auto season = CurrentGuildSeason();
    if (!season) {
        UI_Close();
        ControllerPopup::ShowNotice("There is no guild season right now");
        return;
    }
    txtTitle->text = ExtensionString::ToUpper("Guild " + season->name);
    const bool isPreSeason = IsPreSeason(*season);
    canvasLock->interactable = !isPreSeason;
    objLock->SetActive(isPreSeason);
    listToggleTab.at(0)->SetOnSilently(true);
    OnChangeTab(0);
}

void GuildSeasonWindow::OnChangeTab(int tab) {
    const Ref<APanel> panels[]{panelOverview, panelRewardInfo, panelLeaderboard, panelActivity};
    for (int i = 0; i < std::ssize(panels); i++) {
        if (i != tab) panels[i]->Close();
    }
    tab == 0 ? panelOverview->OpenWithParam(Properties().isEndSeason) : panels[tab]->Open();
}

} // namespace game
