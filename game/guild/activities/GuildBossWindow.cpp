/*
 * Shows the guild's bosses as a list of cards, and starts fights and rankings from them. Fetch()
 * gathers the guild, its tickets and its bosses into the properties, from which ShowTickets() and
 * ShowBosses() draw. The cards pass clicks and ended countdowns to the window by index, through
 * the context set in AddListeners(). Fights and rankings share the task `acting`, so neither can
 * begin while the other runs. An ended countdown replaces one card, while a reload replaces them
 * all.
 */
#include "game/guild/activities/GuildBossWindow.h"

#include "engine/data/TextFormat.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/GuildModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/core/MathHelper.h"
#include "game/core/time/ExtensionTime.h"
#include "game/guild/activities/GuildBossRankingRewardWindow.h"
#include "game/guild/activities/GuildBossRuns.h"
#include "game/guild/hub/KickedMember.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/modes/run/RunRequests.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/DayViewModel.h"
#include "game/session/GuildViewModel.h"
#include "game/ui/BehindLoadingScreen.h"
#include "game/ui/panels/ToastNew.h"

#include <algorithm>

using namespace engine;

namespace game {

GuildBossWindowProperties::GuildBossWindowProperties()
    : BaseMenuWindowProperties("Guild Boss", UINameType::GuildWindow) {
    ShouldHeaderBarShowCurrencyButtons = false;
}

Task<std::shared_ptr<GuildBossWindowProperties>> GuildBossWindowProperties::Fetch() {
    const std::string id = SdkGuildHelper::GetMyGuildId();
    // Thrown before anything is requested, so Open() doesn't get as far as opening the window.
    if (id.empty()) throw std::runtime_error("You are in no guild");
    const auto guilds = APIManager::Data().GuildViewModel;
    const auto guild = co_await guilds->GetGuildInfo(id);
    auto record = std::make_shared<GuildBossWindowProperties>();
    record->guildBossDatas = co_await guilds->GetGuildBosses(guild->id);
    record->guildId = guild->id;
    record->guildLevel = guild->level;
    record->maxTicket = guild->boss_ticket.total;
    // The server counts the used tickets: 5 in total with 2 used leave 3.
    record->currentTicket = guild->boss_ticket.total - guild->boss_ticket.used;
    co_return record;
}

// A card

void GuildBossViewItem::Initialize() {
    // Index() is asked at the click and not captured here, so the handlers stay right when the
    // cell shows another boss.
    buttonPlay->onClick.Add(this, [this] { GetContext()->OnPlayAsync(Index()); });
    buttonLeaderboard->onClick.Add(this, [this] { GetContext()->OnViewLeaderboard(Index()); });
    buttonSelect->onClick.Add(this, [this] { GetContext()->OnSelect(Index()); });
}

void GuildBossViewItem::UpdateContent(const GuildBossItemModel& boss) {
    // This has to come before the return for locked bosses. A cell that showed a live boss would
    // otherwise go on counting and ask for a refresh of a row that is now another's.
    resetTime.Stop();
    availableLayout->SetActive(!boss.isLock);
    comingSoonLayout->SetActive(boss.isLock);
    textLockContent->text = boss.lockContent;
    if (boss.isLock) return;

    textBossName->text = boss.bossName;
    textBossHp->text = FormatText(bossHpFormat, boss.bossCurrentHp, boss.bossMaxHp);
    // The divisor is at least 1, so a maximum of 0 can't divide by zero. 250 of 1000 gives 0.25,
    // and the clamp keeps health beyond the maximum from overfilling the bar.
    const float health = static_cast<float>(boss.bossCurrentHp) / static_cast<float>(std::max(boss.bossMaxHp, 1));
    imageBossHpFill->fill = std::clamp(health, 0.f, 1.f);
    bossDeadHolder->SetActive(boss.IsDefeated());
    imageBoss->SetActive(!boss.IsDefeated());
    if (!boss.IsDefeated()) Start(characterRenderer->ShowCharacter(boss.ingameBossCharId, {}));
    ShowTopUser(boss.topUser.get());
    ShowPlayButton(boss);
    StartCountdown(boss);
}

void GuildBossViewItem::ShowTopUser(const GuildBossTopUserData* user) {
    topUserHolder->SetActive(user != nullptr);
    if (!user) return;
    textTopUserName->text = user->user_name.empty() ? fmt::format("User {}", user->user_id) : user->user_name;
    textDamageCaused->text = MathHelper::ConvertNumberToText(user->total_damage);
    userAvatar->ApplyImageIcon(SdkGuildHelper::GetUserAvatarUrl(user->user_avatar));
}

void GuildBossViewItem::ShowPlayButton(const GuildBossItemModel& boss) {
    // Missing tickets take precedence in the lock's text: a defeated boss reads as destroyed only
    // while the player has enough tickets.
    const bool hasTickets = boss.currentTicket >= boss.ticketRequired;
    const bool canPlay = hasTickets && !boss.IsDefeated();
    buttonPlay->GetObject().SetActive(canPlay);
    buttonLock->GetObject().SetActive(!canPlay);
    buttonLock->SetGrey(false);
    buttonLock->SetText(hasTickets ? bossDestroyedText : notEnoughTicketText);
    textTicketRequired->SetNumber(boss.ticketRequired);
    // The daily limit changes the button's look and isn't part of canPlay. With a limit of 3, the
    // third play turns it grey, as 3 < 3 is false.
    boss.playCount < boss.limitPlayPerDay ? buttonPlay->SetYellow() : buttonPlay->SetGrey(false);
}

void GuildBossViewItem::StartCountdown(const GuildBossItemModel& boss) {
    Countdown::Show show = [this](std::int64_t left) {
        textResetTime->text = FormatText(resetTimeFormat, Countdown::Clock(left));
    };
    // A defeated boss shows when it returns instead of the time left. The text is written once,
    // and `show` is emptied so that the countdown doesn't overwrite it. The countdown itself still
    // runs, for the refresh at its end.
    if (boss.IsDefeated()) {
        const DateTime moment{std::chrono::seconds(boss.periodEnd)};
        // Before the next midnight the time alone is clear; later moments get the weekday too,
        // such as "Tue 14:30".
        const bool isToday = moment < ServiceTime::NextDayAtMidnight();
        textResetTime->text = FormatText(comebackTimeFormat, FormatDate(moment, isToday ? "HH:mm" : "ddd HH:mm"));
        show = [](std::int64_t) {}; // the moment of its return stays
    }
    const std::function<void()> refresh = [this] { GetContext()->OnItemRefresh(Index()); };
    // Without an end there is no refresh. A countdown that is over from the start could otherwise
    // fetch the same 0 again and again.
    resetTime.Start(boss.periodEnd, show, boss.periodEnd > 0 ? refresh : nullptr);
}

// The window

Task<> GuildBossWindow::Open(MenuRequest request) {
    // Properties that come with the request are shown as they are, without asking the server.
    if (request.properties) co_return request.Open(request.properties);
    ApiLoading loading;
    request.Open(co_await GuildBossWindowProperties::Fetch());
}

void GuildBossWindow::AddListeners() {
    guildBossScrollView->GetContext() = this;
    onNewDay->Add(this, [this] { reloading.Request(); }); // there are new tickets
}

void GuildBossWindow::OnSetProperties(GuildBossWindowProperties&) {
    reloading.Withdraw();
    ShowTickets();
    ShowBosses();
    guildBossScrollView->JumpTo(0);
}

void GuildBossWindow::OnEnabled() {
    guildBossScrollView->RefreshCells(); // the bosses' models end whenever the window goes out of sight
}

void GuildBossWindow::ShowTickets() {
    const int tickets = Properties().currentTicket;
    textTicket->text = FormatText(textTicketFormat, tickets, Properties().maxTicket);
    textTicket->color = tickets == 0 ? notValidTextTicketColor : normalTextTicketColor;
    ticketRefresh->SetActive(tickets == 0);
    // A countdown from when there were no tickets may still be running, so it is stopped before
    // the return below.
    ticketTime.Stop();
    if (tickets > 0) return;
    ticketTime.Start(Countdown::In(ExtensionTime::SecondsToNextDay()),
                     [this](std::int64_t left) { textRefreshTicket->text = Countdown::Clock(left); });
}

void GuildBossWindow::ShowBosses() {
    // Refreshes of single cards that still wait for an answer belong to the list that is replaced
    // here, so they get cancelled.
    itemRefresh.Restart();
    const auto& list = Properties().guildBossDatas;
    auto bosses = list ? GuildBossItemsOf(*list, Properties().currentTicket) : std::vector<GuildBossItemModel>();
    bosses.empty() ? state->ShowEmpty("No boss has shown up yet") : state->Hide();
    guildBossScrollView->UpdateContents(std::move(bosses));
}

Task<> GuildBossWindow::Reload() {
    ApiLoading loading;
    const auto fresh = co_await GuildBossWindowProperties::Fetch();
    // The properties are overwritten in place and drawn again. Unlike OnSetProperties(), this
    // doesn't jump back to the first boss.
    Properties() = *fresh;
    ShowTickets();
    ShowBosses();
}

void GuildBossWindow::OnSelect(int index) {
    if (index < 0 || index >= guildBossScrollView->Count()) return;
    guildBossScrollView->JumpTo(index, {.align = 0.5f, .seconds = scrollDuration});
}

// A fight

void GuildBossWindow::OnPlayAsync(int index) {
    if (acting.IsRunning() || index >= guildBossScrollView->Count()) return;
    const GuildBossItemModel& boss = guildBossScrollView->Items()[index];
    // A period end of 0 counts as over too, so such a boss is turned away before anything is asked
    // of the server.
    if (boss.periodEnd <= ServiceTime::CurrentUnixTime()) return ToastNew::Show("This boss fight is refreshing");
    acting = Play(boss);
}

// The boss is taken by value, because the list may replace its models while this task waits.
Task<> GuildBossWindow::Play(GuildBossItemModel boss) {
    if (co_await BehindLoadingScreen(CheckAndShowKickedMember(Ref<ScreenController>(this)))) co_return;
    // The tickets are read from the properties after the wait, not from the boss's copy, which a
    // reload in the meantime would have left behind.
    const int tickets = Properties().currentTicket;
    if (tickets == 0 || tickets < boss.ticketRequired) {
        co_return ToastNew::Show("You don't have enough tickets to fight this boss");
    }
    co_await Reported(EnterRun(OpenGuildBossRun(std::move(boss))), [](const std::exception& failure) {
        Logger::LogError(std::string("Start play guild boss error: ") + failure.what());
        ExtensionException::ShowException(failure);
    });
}

// The ranking

void GuildBossWindow::OnViewLeaderboard(int index) {
    if (acting.IsRunning() || index >= guildBossScrollView->Count()) return;
    acting = ShowLeaderboard(guildBossScrollView->Items()[index]);
}

Task<> GuildBossWindow::ShowLeaderboard(GuildBossItemModel boss) {
    if (co_await BehindLoadingScreen(CheckAndShowKickedMember(Ref<ScreenController>(this)))) co_return;
    ApiLoading loading;
    // The ranking is asked for by the boss's campaign, while the popup is given the id of the
    // fight. Without a result no popup opens.
    const auto ranking = co_await Shown(APIManager::Data().GuildViewModel->GetGuildBossLeaderboard(
        Properties().guildId, boss.inGameGuildBossCampaignId));
    if (!ranking) co_return;
    SpecialExtensionUI::ShowAfPopup(UINameType::GuildBossRankingRewardWindow,
                                    GuildBossRankingRewardWindowProperties::Of(**ranking, boss.id));
}

// The end of a boss's time

void GuildBossWindow::OnItemRefresh(int index) {
    if (index < guildBossScrollView->Count()) {
        // The fight's id is passed on instead of the index, since rows may have moved by the time
        // the answer comes.
        Start(Logged(RefreshBoss(guildBossScrollView->Items()[index].id, itemRefresh.Token())));
    }
}

Task<> GuildBossWindow::RefreshBoss(int fightId, CancelToken cancel) {
    if (co_await CheckAndShowKickedMember(Ref<ScreenController>(this))) co_return;
    const auto list = co_await APIManager::Data().GuildViewModel->GetGuildBosses(Properties().guildId).Within(cancel);
    // The whole list is fetched, but only the row of this fight is exchanged in a copy of what is
    // shown; the other rows keep their models.
    std::vector<GuildBossItemModel> shown = guildBossScrollView->Items();
    for (GuildBossItemModel& fresh : GuildBossItemsOf(*list, Properties().currentTicket)) {
        const auto row = std::ranges::find(shown, fresh.id, &GuildBossItemModel::id);
        // Locked bosses share the id 0, so finding a row isn't enough: the check against the
        // fight's id keeps them from overwriting one another.
        if (fresh.id == fightId && row != shown.end()) *row = std::move(fresh);
    }
    guildBossScrollView->UpdateContents(std::move(shown));
}

} // namespace game
