#include "game/flow/autoplay/Career.h"

#include "engine/core/App.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/play/Finder.h"
#include "engine/play/Play.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/DungeonPlayDataModel.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/DungeonFloorConfig.h"
#include "game/flow/autoplay/Autoplay.h"
#include "game/flow/autoplay/ComeHome.h"
#include "game/meta/heroes/HeroPower.h"
#include "game/meta/heroes/screens/FuseItemPanel.h"
#include "game/player/ScriptableUserEquipInventory.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"

#include <chrono>
#include <cstdio>
#include <set>

using namespace engine;

namespace game {
namespace {

using namespace std::chrono_literals;

constexpr double longestRun = 1800;  // seconds
constexpr int mostDefeats = 2;       // in the newest chapter, until the next day
constexpr double neededGrowth = 1.1; // or until the hero's power has grown so much
constexpr int mostTries = 30;        // taps on one kind of thing, or ways out that are tried

struct GearSlot {
    std::string_view name;
    EquipmentType type;
};
constexpr GearSlot gearSlots[]{
    {"slotWeapon", EquipmentType::Weapon},     {"slotArmor", EquipmentType::Armor},
    {"slotHat", EquipmentType::Hat},           {"slotGloves", EquipmentType::Gloves},
    {"slotNecklace", EquipmentType::Necklace}, {"slotBackpack", EquipmentType::Backpack},
    {"slotBoots", EquipmentType::Boots},
};

class CareerPlayer {
public:
    CareerPlayer(Play& play, const CareerHabits& habits) : play(play), habits(habits) {}

    void PlayDay(int day);
    static bool HasWonAll() { return IsWon(NewestChapter()); }
    void Sleep();

private:
    // What the player knows from the screens
    static const DataMyInfo& Purse() { return *APIManager::Data().VmMyInfo->MyInfo(); }
    static const HeroInfoViewModel& Hero() { return *APIManager::Data().VmListHero->SelectedHero(); }
    static int Power() { return HeroPower(Hero().GetFinalStatListCalculated()); }
    static const DungeonDataModel& NewestChapter();
    static bool IsWon(const DungeonDataModel& chapter) { return FloorReached(chapter.ID) >= chapter.FloorNum; }
    static int FloorReached(int chapter);
    static std::shared_ptr<EquipmentDataModel> Worn(EquipmentType type) {
        return ScriptableUserEquipInventory::GetEquipByType(Hero().HeroData.get(), type);
    }

    void NoteProgress();
    void NoteRun(int chapter, const AutoplayResult& run);
    static void Say(const std::string& line);

    /// Taps the first such thing, if there is one, and waits for what that does.
    bool Tap(std::string_view what);
    void TapAll(std::string_view what);
    bool TapHolderOf(std::string_view mark);
    void TakeRewards();
    void ComeHome();
    void LearnOfTowers();

    void ClaimAll();
    void ClaimList(std::string_view tab, std::string_view list);
    void BuyChests();
    void OpenChests();
    void Improve();
    void WearBetterGear();
    void FillEmptySlots();
    void FuseGear();
    void LevelGear();

    void PlayChapters();
    bool ClaimPrizes();
    bool ClimbTower();
    AutoplayResult PlayRun();

    Play& play;
    CareerHabits habits;
    Clock::Utc morning = App::Current().GetClock().UtcNow();
    std::string progress; // as it was last printed
    int wins = 0, losses = 0;
    double played = 0;     // seconds in runs
    int defeats = 0;       // today's in the newest chapter, since the last win or growth
    int lostWith = 0;      // the hero's power at the last of them
    int towerLostWith = 0; // and in a tower

    std::set<std::pair<int, int>> bossesMet; // chapters and floors
};

/// The first that isn't won, or else the last.
const DungeonDataModel& CareerPlayer::NewestChapter() {
    const DungeonDataModel* newest = nullptr;
    for (const DungeonDataModel& chapter : APIManager::Data().GameViewModel->allDungeons()) {
        if (chapter.IsListingOnUI && (!newest || IsWon(*newest))) newest = &chapter;
    }
    if (!newest) throw PlayFailure("the campaign has no chapter");
    return *newest;
}

int CareerPlayer::FloorReached(int chapter) {
    const auto progress = APIManager::Data().GameViewModel->GetDungeonProgress(chapter);
    return progress ? progress->UnlockedLevel : 0;
}

/// Prints what the server has acknowledged, as numbers that never get less: the chapters' floors, the hero's level and
/// how many heroes there are.
void CareerPlayer::NoteProgress() {
    if (!APIManager::Data().VmMyInfo->MyInfo() || !APIManager::Data().VmListHero->SelectedHero()) return;
    std::string now = "has";
    for (const DungeonDataModel& chapter : APIManager::Data().GameViewModel->allDungeons()) {
        if (chapter.IsListingOnUI) now += fmt::format(" {}", FloorReached(chapter.ID));
    }
    now += fmt::format(" {} {}", Hero().HeroData->level, APIManager::Data().VmListHero->DictCachedHero().size());
    if (std::exchange(progress, now) != now) Say(now);
}

void CareerPlayer::NoteRun(int chapter, const AutoplayResult& run) {
    Say(fmt::format("run in chapter {} {} on floor {} after {:.1f} min", chapter, run.hasWon ? "won" : "lost",
                    run.floor, run.seconds / 60));
    for (const DungeonFloorConfig* floor : ContentManager::Instance()->GetAllDungeonFloorConfigs(chapter)) {
        if (floor->GameScript != "SingleBossFightGameScript" || floor->DungeonID > run.floor) continue;
        if (!bossesMet.insert({chapter, floor->DungeonID}).second) continue;
        const bool hasFallen = run.hasWon || run.floor > floor->DungeonID;
        Say(fmt::format("boss of chapter {} floor {} {} at the first meeting", chapter, floor->DungeonID,
                        hasFallen ? "fell" : "won"));
    }
}

/// At once, since a career takes minutes and may be killed.
void CareerPlayer::Say(const std::string& line) {
    fmt::print("{}\n", line);
    std::fflush(stdout);
}

// Hands

bool CareerPlayer::Tap(std::string_view what) {
    if (!play.TapAny(what)) return false;
    Glance(play);
    NoteProgress();
    return true;
}

void CareerPlayer::TapAll(std::string_view what) {
    for (int taps = 0; Tap(what); ++taps) {
        if (taps == mostTries) throw PlayFailure(fmt::format("{} stays, however often it is tapped", what));
        TakeRewards();
    }
}

/// Marks hear no taps: what they mark does.
bool CareerPlayer::TapHolderOf(std::string_view mark) {
    const auto marks = play.FindAll(mark);
    return !marks.empty() && Tap(Finder().PathOf(*marks.front()->Parent()));
}

/// Some show themselves one by one before they can be closed.
void CareerPlayer::TakeRewards() {
    constexpr std::string_view shows[]{"RewardCollectedPopup", "RewardHero", "RewardFusePanel", "BoxOpenPanel"};
    auto isShown = [&](std::string_view reward) { return play.IsShown(reward); };
    for (int looks = 0; std::ranges::any_of(shows, isShown); ++looks) {
        if (looks == mostTries) throw PlayFailure("a reward stays on screen: " + Finder().Overview());
        const bool goesOn = Tap("\"Tap to continue\"") || Tap("RewardHero/btnClose") || Tap("btnContinue");
        if (!goesOn) Glance(play);
    }
}

/// Logs in and closes whatever is open, until the lobby hears the player.
void CareerPlayer::ComeHome() {
    for (int tries = 0; tries < mostTries; ++tries) {
        Glance(play);
        NoteProgress();
        TakeRewards();
        if (Tap("btnIntroduction")) LearnOfTowers();
        if (play.CanTap("btnBattle")) return;
        StepHome(play);
    }
    play.Tap("btnBattle"); // tells what is in the way
}

/// The lobby's last lesson, which lets nothing else be pressed.
void CareerPlayer::LearnOfTowers() {
    for (std::string_view pointedAt : {"tabAdventure", "The Lantern Tower", "btnChallenge"}) {
        play.WaitFor(pointedAt);
        Glance(play);
        play.Tap(pointedAt);
    }
    PlayRun();
}

// What waits for the player

void CareerPlayer::ClaimAll() {
    if (Tap("btnGifts/badge")) TapAll("Claim");
    ComeHome();
    if (Tap("btnCheckIn")) TapAll("Claim");
    ComeHome();
    if (Tap("btnMail/dot") && Tap("btnClaimAll")) TakeRewards();
    ComeHome();
    if (Tap("btnQuests/badge")) {
        ClaimList("tabGifts/dot", "lstGifts");
        ClaimList("tabQuests/dot", "lstQuests");
        ClaimList("tabAchievements/dot", "lstAchievements");
    }
    ComeHome();
    BuyChests();
    OpenChests();
}

void CareerPlayer::ClaimList(std::string_view tab, std::string_view list) {
    if (!Tap(tab)) return;
    TapAll("Claim");
    play.Drag(list, {0, -800});
    TapAll("Claim");
}

/// Gems go into ten Lacquer Chests at a time.
void CareerPlayer::BuyChests() {
    constexpr int price = 360;
    while (Purse().gem >= price && Tap("tabShop") && Tap("Chests") && Tap("ChestItem[1]/btnBuyMore")) {
        Tap("btnConfirm");
        TakeRewards();
        ComeHome();
    }
}

void CareerPlayer::OpenChests() {
    const bool hasAny = std::ranges::any_of(Purse().boxes, [](const auto& box) { return box.amount > 0; });
    if (!hasAny || !Tap("tabBag")) return;
    Tap("filterItems");
    for (int cell = 0; cell < mostTries && Tap(fmt::format("grid/cell[{}]", cell)); ++cell) {
        while (Tap("btnOpen")) {
            Tap("btnSelect");
            play.Run(2);
            TakeRewards();
        }
    }
    ComeHome();
}

// The hero

void CareerPlayer::Improve() {
    if (!Tap("tabHeroes")) return;
    Tap("tabUpgrade");
    while (play.IsShown("upgradeDot") && (Tap("btnLevelUp") || Tap("btnUpgrade"))) {
    }
    Tap("tabGear");
    WearBetterGear();
    FillEmptySlots();
    FuseGear();
    LevelGear();
    ComeHome();
}

void CareerPlayer::WearBetterGear() {
    for (int pieces = 0; pieces < mostTries && Tap("HeroInventorySheet/dot"); ++pieces) {
        if (Tap("btnEquip") || Tap("btnSwap")) continue;
        Tap("btnClose");
        return;
    }
}

/// An empty slot offers the best piece that no hero wears.
void CareerPlayer::FillEmptySlots() {
    for (const GearSlot& slot : gearSlots) {
        if (Worn(slot.type) || !Tap(fmt::format("{}/slotDot", slot.name))) continue;
        Tap("btnEquip") || Tap("btnSwap") || Tap("btnClose");
    }
}

void CareerPlayer::FuseGear() {
    for (const GearSlot& slot : gearSlots) {
        const auto item = Worn(slot.type);
        if (!item || !FuseItemPanel::CanFuse(*item) || !Tap(slot.name)) continue;
        if (Tap("btnFuse") && Tap("copies/cells[0]") && Tap("copies/cells[1]") && Tap("btnFusion")) {
            play.Run(4);
            TakeRewards();
        }
        while (Tap("btnClose")) {
        }
    }
}

/// Never beyond the hero's own level, or nothing is left for the hero.
void CareerPlayer::LevelGear() {
    for (const GearSlot& slot : gearSlots) {
        if (!Tap(fmt::format("{}/slotDot", slot.name))) continue;
        while (Worn(slot.type) && Worn(slot.type)->level < Hero().HeroData->level && play.IsShown("raiseDot")) {
            Tap("btnRaise");
        }
        Tap("EquipInfoInHeroPanel/btnClose");
    }
}

// Runs

/// The newest chapter; after two defeats the towers and the chapter before, until the hero has grown or the day is
/// over. Who has won all goes on with the towers and the last chapter.
void CareerPlayer::PlayChapters() {
    while (Purse().energy >= NewestChapter().PlayCostItemAmount && played < habits.minutesADay * 60) {
        const int newest = NewestChapter().ID;
        const bool isFirst = newest == 1, hasWonAll = HasWonAll();
        const int power = Power();
        if (power >= lostWith * neededGrowth) defeats = 0;
        const bool triesNewest = isFirst || defeats < mostDefeats;
        if ((!triesNewest || hasWonAll) && ClimbTower()) continue;
        if (!Tap("btnBattle")) return;
        if (ClaimPrizes()) continue; // and come back to the newest chapter
        if (!triesNewest) Tap("chapters/picture[0]");
        Tap("btnPlay");
        const AutoplayResult run = PlayRun();
        if (triesNewest) {
            NoteRun(newest, run);
            defeats = run.hasWon ? 0 : defeats + 1;
            lostWith = power;
        }
        Improve();
    }
}

/// Prizes that wait glow, and a dot marks their chapter's card, of which the screen may show no more than an edge.
/// False when there are none.
bool CareerPlayer::ClaimPrizes() {
    int taps = 0;
    for (; TapHolderOf("claimable") || TapHolderOf("prizeDot"); ++taps) {
        if (taps == mostTries) throw PlayFailure("a chapter's prizes can't be claimed");
        TakeRewards();
    }
    if (taps > 0) ComeHome();
    return taps > 0;
}

/// False when there is none that this hero could climb.
bool CareerPlayer::ClimbTower() {
    const int power = Power();
    if (power < towerLostWith * neededGrowth) return false;
    const DungeonGameViewModel& campaign = *APIManager::Data().GameViewModel;
    for (const AdventureConfig& tower : campaign.adventureConfigs()) {
        if (tower.DetailLayoutType != UINameType::AdventureDetailLayout1) continue; // the trials
        const auto dungeon = campaign.GetDungeonConfigById(tower.DungeonID);
        if (!dungeon || FloorReached(tower.DungeonID) >= dungeon->FloorNum) continue;
        if (!campaign.GetAdventureUnlockText(tower).empty()) continue;
        const std::string name = tower.Name; // the record goes with the next fetch
        if (!Tap("tabAdventure") || !Tap(name) || !Tap("btnChallenge")) break;
        if (!PlayRun().hasWon) towerLostWith = power;
        return true;
    }
    ComeHome();
    return false;
}

AutoplayResult CareerPlayer::PlayRun() {
    const AutoplayResult run = Autoplay(play, {.seconds = longestRun, .revives = habits.revives});
    if (!run.hasEnded) throw PlayFailure(fmt::format("a run has no end: {}", run.situation));
    ++(run.hasWon ? wins : losses);
    played += run.seconds;
    play.Run(2);
    ComeHome();
    return run;
}

// Days

void CareerPlayer::PlayDay(int day) {
    wins = losses = defeats = lostWith = towerLostWith = 0;
    played = 0;
    ComeHome();
    ClaimAll();
    Improve();
    PlayChapters();
    ClaimAll();
    Improve();
    const DungeonDataModel& newest = NewestChapter();
    const std::string reached =
        IsWon(newest) ? "all chapters won"
                      : fmt::format("chapter {} floor {}/{}", newest.ID, FloorReached(newest.ID), newest.FloorNum);
    const DataMyInfo& purse = Purse();
    Say(fmt::format("day {}, {}, level {}, power {}, {} gold, {} scrolls, {} iron, {} cocoons, {} gems, {} energy, "
                    "{} won, {} lost in {:.0f} min",
                    day, reached, Hero().HeroData->level, Power(), purse.gold, purse.upgrade_material.hero,
                    purse.upgrade_material.weapon, purse.upgrade_material.equipment, purse.gem, purse.energy, wins,
                    losses, played / 60));
}

/// Until the same time of the next visit's day.
void CareerPlayer::Sleep() {
    morning += 24h * habits.daysBetween;
    play.Pass(std::chrono::duration<double, std::ratio<3600>>(morning - App::Current().GetClock().UtcNow()).count());
    Tap("btnQuests");
    Tap("Ok"); // The login is over, which leads back to the title.
}

} // namespace

void PlayCareer(Play& play, int days, const CareerHabits& habits) {
    play.frameLength = 1.0 / 30; // as on a slow phone, and a third quicker to play
    CareerPlayer player(play, habits);
    for (int day = 1; day <= days; day += habits.daysBetween) {
        if (day > 1) player.Sleep();
        player.PlayDay(day);
        if (CareerPlayer::HasWonAll()) return;
    }
}

} // namespace game
