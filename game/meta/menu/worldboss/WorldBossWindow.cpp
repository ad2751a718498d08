/*
 * Leads the player from the lobby to a world boss fight. Open() fetches the season and then its
 * bosses, and opens the window with both as its properties. Fill() turns these into cards, while
 * each card sends its taps back to the window by index. A countdown that ends or a new day
 * requests Reload(), which replaces both properties and fills again. A play tap passes a short
 * waiting time and a price check before it starts a run, and the waiting time is shared by all
 * cards.
 */
#include "game/meta/menu/worldboss/WorldBossWindow.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/data/Numbers.h"
#include "engine/data/TextFormat.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Droppable.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/GameItem.h"
#include "game/core/GameItemIDHelper.h"
#include "game/core/MathHelper.h"
#include "game/core/time/ServiceTime.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/meta/menu/worldboss/WorldBossLeaderboardPopup.h"
#include "game/meta/menu/worldboss/WorldBossRewards.h"
#include "game/meta/menu/worldboss/WorldBossRuns.h"
#include "game/modes/run/RunRequests.h"
#include "game/session/APIData.h"
#include "game/session/CanAfford.h"
#include "game/session/DayViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/WorldBossViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/SpriteOr.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/widgets/RestWhenCovered.h"
#include "game/widgets/header/HeaderBarPanel.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr int PREVENT_TIME_DELAY = 10; // seconds; the first one is taken off at once
constexpr int shownEnergyLimit = 100;
constexpr double patience = 1; // seconds without an answer, after which the player is told

const PerApp<CancelSource> entering; // of several taps on the lobby's button, the last one counts

WorldBossItemModel EntryOf(const WorldBossModel& boss, const WorldBossConfigModel& config,
                           const WorldBossSeasonData& season, int playCount) {
    // `id` names the running boss, `bossId` the configuration that it uses. A `time_remain` of 90
    // becomes an end 90 seconds from now, while 0 or less becomes an end of 0, which hides the
    // card's timer.
    return {.id = boss.id,
            .order = config.order,
            .bossId = config.id,
            .ingameBossCharId = config.in_game_world_boss_id,
            .playCount = playCount,
            .bossBannerImageUrl = config.boss_banner,
            .limitPlayPerDay = boss.extra_data.limit_per_day,
            .bossName = config.boss_name,
            .bossMaxHp = boss.extra_data.max_hp,
            .bossCurrentHp = boss.hp,
            .periodEnd = boss.time_remain > 0 ? Countdown::In(boss.time_remain) : 0,
            .endDate = season.time_end,
            .playCost = season.play_cost_item_amount,
            .playCostItem = season.play_cost_item};
}

// Joins the running bosses with the configurations. If configurations 1, 2 and 3 exist and the
// running bosses use 2 and 3, the result is two full entries and a locked one for 1. A running
// boss whose configuration is unknown is logged and left out.
std::vector<WorldBossItemModel> EntriesOf(const WorldBossListModel& list, const WorldBossSeasonData& season) {
    std::vector<WorldBossItemModel> entries;
    for (const WorldBossModel& boss : list.current_bosses) {
        const auto config = std::ranges::find(list.all_boss, boss.extra_data.boss_id, &WorldBossConfigModel::id);
        if (config == list.all_boss.end()) {
            Log::Error("World boss {} lacks its configuration {}", boss.id, boss.extra_data.boss_id);
            continue;
        }
        entries.push_back(EntryOf(boss, *config, season, list.user_data.count));
    }
    for (const WorldBossConfigModel& config : list.all_boss) {
        auto usesIt = [&](const WorldBossModel& boss) { return boss.extra_data.boss_id == config.id; };
        if (std::ranges::any_of(list.current_bosses, usesIt)) continue;
        entries.push_back({.order = config.order, .lockDescription = config.lock_description, .isLocked = true});
    }
    // Stable, so entries of equal order stay as they were added: running bosses in the server's
    // sequence, before locked ones.
    std::ranges::stable_sort(entries, {}, &WorldBossItemModel::order);
    return entries;
}

/// Whether the player has gone elsewhere since. There is no window yet when the menu begins with this one.
bool HasLeft(const Ref<WindowScreen>& window) {
    const auto* cover = window ? window->GetComponent<RestWhenCovered>() : nullptr;
    return cover && cover->IsCovered();
}

/// The way in has no loading screen, so a slow answer would look like a dead button.
template <class T>
Task<> ExplainWait(Task<T> fetching, Ref<WindowScreen> askedFrom, CancelToken cancel) {
    // Unscaled time keeps the delay at a real second even if the game's time is slowed or paused.
    co_await Delay(patience, TimeKind::Unscaled, cancel);
    if (fetching.IsRunning() && !HasLeft(askedFrom)) ToastNew::Show("Loading the world boss…");
}

/// Ends as cancelled once the player goes elsewhere: a late window would cover what they have opened since.
template <class T>
Task<T> AnswerOf(Task<T> fetching, Ref<WindowScreen> askedFrom, CancelToken cancel) {
    const Task<T> answer = Droppable(fetching);
    Start(ExplainWait(answer, askedFrom, cancel));
    // Ends at whichever comes first, the answer or the player's leaving, so a slow request doesn't
    // hold up the cancellation.
    co_await Until([&] { return !answer.IsRunning() || HasLeft(askedFrom); }, cancel);
    // Checked again because both may have happened by now. Leaving wins over an answer that has
    // arrived.
    if (HasLeft(askedFrom)) throw Cancelled();
    co_return co_await answer;
}

} // namespace

// A card

void WorldBossViewItem::Initialize() {
    // The index is read at the tap, not captured here: the list reuses its cells, so this one may
    // show another entry by then.
    buttonPlay->onClick.Add(this, [this] { GetContext()->OnPlayAsync(Index()); });
    buttonLeaderboard->onClick.Add(this, [this] { GetContext()->OnOpenLeaderboard(Index()); });
    buttonSelect->onClick.Add(this, [this] { GetContext()->OnSelect(Index()); });
}

void WorldBossViewItem::UpdateContent(const WorldBossItemModel& boss) {
    // The cell may have shown another boss before. Its countdown must not go on writing the text
    // or request a reload, and the early returns below start no new one.
    endTime.Stop();
    availableHolder->SetActive(!boss.isLocked);
    notAvailableHolder->SetActive(boss.isLocked);
    textLockDescription->text = boss.lockDescription;
    if (boss.isLocked) return;

    textWorldBossName->text = boss.bossName;
    imageBanner->sprite = SpriteOr(boss.bossBannerImageUrl, "");
    ShowHealth(boss);
    // A living boss shows the play button until the season ends and the locked button afterwards.
    // A defeated one shows neither, whatever the time.
    const bool isAlive = boss.bossCurrentHp > 0;
    const bool isOver = ServiceTime::CurrentUnixTime() >= boss.endDate;
    diedBossHolder->SetActive(!isAlive);
    imageBoss->SetActive(isAlive);
    endTimeHolder->SetActive(isAlive && !isOver && boss.periodEnd > 0);
    buttonPlay->GetObject().SetActive(isAlive && !isOver);
    buttonLocked->GetObject().SetActive(isAlive && isOver);
    if (!isAlive) return;

    ShowPrice(boss);
    ShowPlays(boss);
    Start(characterRenderer->ShowCharacter(boss.ingameBossCharId, {}));
    // Without a period end the card gets no reload handler: the time had run out at the fetch
    // already, so there is no later end to react to.
    const std::function<void()> reload = [this] { GetContext()->OnItemRefresh(); };
    endTime.Start(
        boss.periodEnd, [this](std::int64_t left) { textEndTime->text = Countdown::Clock(left); },
        boss.periodEnd > 0 ? reload : nullptr);
}

void WorldBossViewItem::ShowHealth(const WorldBossItemModel& boss) {
    // The cast drops the fraction, so 1999.7 is shortened as 1999.
    auto shortForm = [](float hp) { return MathHelper::ConvertNumberToText(static_cast<std::int64_t>(hp)); };
    textBossHp->text = FormatText(bossHpFormat, shortForm(boss.bossCurrentHp), shortForm(boss.bossMaxHp));
    // 2500 of 10000 health fills a quarter of the bar. A maximum of 0 gives an empty bar instead
    // of a division by zero, and the clamp holds health above the maximum at a full bar.
    imageBossHpProcess->fill = boss.bossMaxHp > 0 ? std::clamp(boss.bossCurrentHp / boss.bossMaxHp, 0.f, 1.f) : 0;
}

void WorldBossViewItem::ShowPrice(const WorldBossItemModel& boss) {
    // An id that isn't a number is looked up as 0. If no item is found, the icon keeps its present
    // sprite.
    const GameItem* item = ContentManager::Instance()->GetGameItem(ParseNumber<int>(boss.playCostItem).value_or(0));
    if (item && GameItemIDHelper::IsGameItemId(boss.playCostItem)) imageIconPrice->sprite = item->IconPath;
    textEnergyPrice->text = std::to_string(boss.playCost);
}

void WorldBossViewItem::ShowPlays(const WorldBossItemModel& boss) {
    // With a limit of 5 and 3 plays, 2 remain and the button is yellow. At 5 plays or more it
    // turns grey. The count covers all bosses, so a fight against one also lowers what remains on
    // the other cards.
    const int remaining = boss.limitPlayPerDay - boss.playCount;
    remaining > 0 ? buttonPlay->SetYellow() : buttonPlay->SetGrey(false);
    buttonLocked->SetGrey(false);
    buttonLocked->SetText(eventEndText);
}

// The window

WorldBossWindowProperties::WorldBossWindowProperties() : BaseMenuWindowProperties("World Boss\n\n") {
    ShouldHeaderBarShowCurrencyButtons = ShouldHeaderBarShowOptionButtons = false;
}

Task<> WorldBossWindow::Open(MenuRequest request) {
    const CancelToken cancel = entering->Restart();
    // Taken before the first wait, so that it is the window from which the player asked and not
    // one opened in the meantime.
    const Ref<WindowScreen> askedFrom = request.manager->GetCurrentOpeningWindow();
    const auto bosses = APIManager::Data().WorldBossViewModel;
    const WorldBossSeasonModel season = co_await AnswerOf(bosses->FetchWorldBossSeason(), askedFrom, cancel);
    // Outside the season the task simply ends: no window opens and no message appears.
    if (bosses->IsEventAboutToStart(season) || !bosses->IsSeasonOpening(season)) co_return;

    auto record = std::make_shared<WorldBossWindowProperties>();
    record->seasonData = season;
    record->worldBossDatas = co_await AnswerOf(bosses->GetListWorldBoss(season.season->code), askedFrom, cancel);
    request.Open(record);
    // Comes after the list's fetch and the window's opening, because the rewards are those for the
    // bosses of the last fetched list.
    if (bosses->IsEventAboutToEnd(season)) co_await ShowWorldBossRewards(cancel);
}

void WorldBossWindow::AddListeners() {
    // The cells reach the window through this context, so it has to be set before any of them can
    // be tapped.
    worldBossScrollView->GetContext() = this;
    buttonEnergy->onAddClicked().Add(this, [] {
        if (HeaderBarPanel::Instance()) HeaderBarPanel::Instance()->OnEnergyClicked();
    });
    buttonHelp->onClick.Add(this, [] { SpecialExtensionUI::ShowPopup(UIId::UIPopupName::WorldBossInfoPopup); });
    // The energy shown follows both the account data and the inventory event. Either one leads to
    // the same redraw.
    APIManager::Data().VmMyInfo->PropertyChanged.Add(this, &WorldBossWindow::OnInventoryUpdate);
    APIEventManager::Dispatcher().RegisterListener(EventID::UserInventoryItemUpdate, this,
                                                   &WorldBossWindow::OnInventoryUpdate);
    onNewDay->Add(this, [this] { refresher.Request(); }); // there are new plays
}

void WorldBossWindow::OnSetProperties(WorldBossWindowProperties&) {
    // Reload() calls Fill() alone, so the jump to the first entry happens only when the window
    // gets new properties.
    Fill();
    worldBossScrollView->JumpTo(0);
}

void WorldBossWindow::OnEnabled() {
    worldBossScrollView->RefreshCells(); // the bosses' models end whenever the window goes out of sight
}

void WorldBossWindow::Fill() {
    refresher.Withdraw(); // several bosses end in the same second
    const auto& season = Properties().seasonData.season;
    const auto& list = Properties().worldBossDatas;
    eventRemainTime.Start(season ? season->time_end : 0,
                          [this](std::int64_t left) { textTimeEnd->text = Countdown::Clock(left); });
    // If the season or the list is missing, the cards are cleared and the empty state appears
    // instead of old bosses.
    worldBossScrollView->UpdateContents(season && list ? EntriesOf(*list, *season) : std::vector<WorldBossItemModel>());
    worldBossScrollView->Items().empty() ? state->ShowEmpty("No boss has shown up yet") : state->Hide();
    ShowPlays();
    OnInventoryUpdate();
    // Refilled cards accept a tap at once: the running count is stopped and its seconds are
    // cleared.
    checkingPlay.Cancel();
    _currentCheckTime = 0;
}

/// The day's plays are for all bosses together.
void WorldBossWindow::ShowPlays() {
    const auto& bosses = worldBossScrollView->Items();
    // Each unlocked entry carries the same play count, so the first one found speaks for all.
    // Locked entries have neither count nor limit.
    const auto open = std::ranges::find(bosses, false, &WorldBossItemModel::isLocked);
    const auto& season = Properties().seasonData.season;
    const bool isOver = !season || ServiceTime::CurrentUnixTime() >= season->time_end;
    seasonTime->SetActive(!isOver);
    textPlays->GetObject().SetActive(!isOver && open != bosses.end());
    if (open == bosses.end()) return;
    // With a limit of 5, 3 plays leave 2. A count above the limit shows 0, not a negative number.
    const int left = std::max(open->limitPlayPerDay - open->playCount, 0);
    textPlays->text = fmt::format("{} of {} fights left today, whichever boss you choose", left, open->limitPlayPerDay);
}

Task<> WorldBossWindow::Reload() {
    const auto bosses = APIManager::Data().WorldBossViewModel;
    const WorldBossSeasonModel season = co_await bosses->FetchWorldBossSeason();
    // Without a season the window keeps what it shows.
    if (!season.season) co_return;
    auto list = co_await bosses->GetListWorldBoss(season.season->code);
    // Both properties change only after both fetches have succeeded. A failure in between leaves
    // the old season with its old list, not a mixture.
    Properties().seasonData = season;
    Properties().worldBossDatas = std::move(list);
    Fill();
}

void WorldBossWindow::OnInventoryUpdate() {
    const auto info = APIManager::Data().VmMyInfo->MyInfo();
    if (info) buttonEnergy->SetAmount(info->energy, {.maxValue = shownEnergyLimit});
}

void WorldBossWindow::OnSelect(int index) {
    if (index < 0 || index >= worldBossScrollView->Count()) return;
    worldBossScrollView->JumpTo(index, {.align = 0.5f, .seconds = scrollDuration});
}

void WorldBossWindow::OnOpenLeaderboard(int index) {
    if (index >= worldBossScrollView->Count()) return;
    auto record = std::make_shared<WorldBossLeaderboardPopupProperties>();
    record->bossId = worldBossScrollView->Items()[index].id;
    SpecialExtensionUI::ShowAfPopup(UINameType::WorldBossLeaderboardPopup, record);
}

void WorldBossWindow::OnPlayAsync(int index) {
    // A tap during the waiting time only shows the seconds left. It doesn't start the count anew.
    if (_currentCheckTime >= 1)
        return ToastNew::Show(fmt::format("Please wait to {}s to click play", _currentCheckTime));
    // Started ahead of the checks below, so a tap that they turn down begins the waiting time too.
    Start(CrCheckPlay(checkingPlay.Restart()));
    if (index >= worldBossScrollView->Count()) return;

    // Fill() makes entries only when it has both a season and a list, so an existing entry means
    // that both are there.
    const WorldBossSeasonData& season = *Properties().seasonData.season;
    if (!CanAfford(GameItemIDHelper::ConvertFromString(season.play_cost_item), season.play_cost_item_amount)) return;
    const WorldBossItemModel& entry = worldBossScrollView->Items()[index];
    const std::vector<WorldBossModel>& current = Properties().worldBossDatas->current_bosses;
    auto isEntrys = [&](const WorldBossModel& boss) { return boss.extra_data.boss_id == entry.bossId; };
    // Searched from the back: if several running bosses share a configuration, the last one
    // supplies the health and the dungeon.
    const auto last = std::find_if(current.rbegin(), current.rend(), isEntrys);
    if (last == current.rend()) return;
    // A copy, because the id is replaced by the tapped entry's and the window's own list must stay
    // unchanged. The run's task takes it and the season code by value, so a reload can't alter
    // them on the way.
    WorldBossModel boss = *last;
    boss.id = entry.id;
    Start(Shown(EnterRun(OpenWorldBossRun(season.code, std::move(boss)))));
}

Task<> WorldBossWindow::CrCheckPlay(CancelToken cancel) {
    // A tap sets 9, and each second takes one off. Another tap after 3.5 seconds is told to wait
    // 6, and after 9 seconds the count is 0 and taps pass again. Restarting the cancel source ends
    // an older loop, so two never count down together.
    for (_currentCheckTime = PREVENT_TIME_DELAY - 1; _currentCheckTime > 0; --_currentCheckTime) {
        co_await Delay(1, TimeKind::Unscaled, cancel);
    }
}

} // namespace game
