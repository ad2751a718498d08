/*
 * Fills two views of a hero from the session's model and the content tables. In PanelHeroInfo both
 * ways of opening end in Init, which layers modifiers onto the base stats and then sets texts,
 * icons and colours. HeroDetailComponent is given its rows by SetHeroData and looks the hero up in
 * the session again for each redraw. Its buttons write the new level or rarity into that model and
 * then redraw from it.
 */
#include "game/meta/heroes/detail/PanelHeroInfo.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/data/TextFormat.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/helpers/EquipmentDataHelper.h"
#include "game/content/progression/LevelUpService.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/CharacterStatsData.h"
#include "game/content/rows/RarityData.h"
#include "game/content/rows/StatDefinition.h"
#include "game/meta/heroes/HeroProgress.h"
#include "game/meta/heroes/UpgradeTutorial.h"
#include "game/meta/heroes/screens/HeroInfoSheet.h"
#include "game/meta/heroes/widgets/Handles.h"
#include "game/meta/heroes/widgets/StatLines.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/HeroModelHelper.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/panels/PanelM.h"

using namespace engine;

namespace game {

void PanelHeroInfo::OnCreated() {
    btnHeroName->onClick.Add(this, [this] { HeroStatDetailPanel::OpenHeroInfo(character); });
    btnHeroStat->onClick.Add(this, [this] {
        // Until a character is known no panel is opened. The stats handed over are those that
        // SetStats computed last.
        if (auto* panel = character ? PanelM::OpenOnTop<HeroStatOverviewPanel>() : nullptr)
            panel->Setup(*character, heroStats, nullptr);
    });
}

void PanelHeroInfo::Open() {
    APanel::Open();
    ListHeroViewModel& roster = *APIManager::Data().VmListHero;
    // In gallery mode the row from SetCharacterData stays. Otherwise the selected hero's row
    // replaces it, and without a selection it becomes null, so Init is skipped and the widgets
    // keep their content.
    if (!isGalleryInfo) character = roster.SelectedHero() ? roster.SelectedHero()->CharacterData() : nullptr;
    if (const auto hero = character ? roster.GetHero(character->CharID) : nullptr) Init(*hero);
}

Task<> PanelHeroInfo::OpenWithParam(std::shared_ptr<HeroDataModel> hero) {
    const CharacterData* row = hero ? ContentManager::Instance()->GetCharacterData(hero->ingame_id) : nullptr;
    if (!row) co_return;
    co_await Delay(0.075);
    character = row;
    equips = HeroModelHelper::GetEquipmentBasedHeroData(*hero);
    // The base version is called on purpose: this class's own Open would, outside the gallery,
    // replace the character just set with the selected hero's.
    APanel::Open();
    Init(*hero);
    OfferUpgradeTutorial(UpgradeLesson::heroInfo);
}

const Stat* PanelHeroInfo::GetStatByID(int id) const {
    return FindStat(heroStats, id);
}

void PanelHeroInfo::Init(const HeroDataModel& hero) {
    const RarityData* rarity = RarityService::GetRarityData(hero.rarity, hero.nft_data.has_value());
    // Leaves before SetStats, so texts and heroStats both stay those of the hero shown before.
    if (!rarity) return;
    SetStats(hero);
    txtName->text = character->CharacterName;
    txtHeroDescription->text = character->CharacterDescription;
    if (!rarity->HeroInfoIconPath.empty()) iconTitle->sprite = rarity->HeroInfoIconPath;
    StarsHandle{starContainer}.Active(rarity->ID);
    CharacterClassHandle{classContainer}.Set(character->CharacterClass);
    AttackTypeHandle{attackTypeContainer}.Set(character->AttackType);
    const std::vector<Color>& tints = character->IsNft ? arrColorNftTitleBar : arrColorTitleBar;
    // Both colour lists need at least two entries, as at() throws on a shorter one.
    imgHolderTitle->color = tints.at(0);
    imgHolderCornerTitle->color = tints.at(1);
    // The colour tag stands after the slash and so tints the cap alone: level 7 with a cap of 20
    // gives "Level 7/" in the normal colour, then a tinted 20.
    txtLevel->text = fmt::format("Level {}/<color=#B5ACA1>{}", hero.level, rarity->MaxLevelUnlock);
}

// Rebuilds heroStats from the base values on each call, so modifiers of an earlier hero or level
// don't pile up. Equipment, rarity, level and then upgrades and sets are applied in that order. A
// step without a row adds nothing, and a hero without base stats starts from an empty list.
void PanelHeroInfo::SetStats(const HeroDataModel& hero) {
    const CharacterStatsData* base = ContentManager::Instance()->GetCharacterStatData(hero.ingame_id);
    heroStats = base ? base->GetBaseStats() : std::vector<Stat>();
    const auto apply = [this](std::span<const StatModifier> modifiers) {
        CharacterDataHelper::ApplyStatModifiers(heroStats, modifiers);
    };
    if (!isGalleryInfo) apply(EquipmentDataHelper::GetEquipmentStatModifiers(equips));
    if (const RarityUpData* step = RarityService::GetRarityUp(hero.ingame_id, hero.rarity))
        apply(RarityService::GetRarityUpStat(*step).Modifiers);
    if (const LevelUpData* step = LevelUpService::GetLevelUp(hero.level, hero.ingame_id))
        apply(LevelUpService::GetLevelUpStat(*step).Modifiers);

    // In the gallery this is null, which leaves out upgrades and sets and passes no wearer to the
    // set display.
    const auto wearer = isGalleryInfo ? nullptr : APIManager::Data().VmListHero->SelectedHero();
    if (wearer) wearer->ApplyUpgradesAndSets(heroStats);
    ShowSetBonuses(setContainers, wearer.get());
}

// Serves both buttons: the second number is the hero's present level or its present rarity.
static void LogMissingStep(int character, int reached) {
    Log::Error("UpLevel error, levelUpData not found {} {}", character, reached);
}

void HeroDetailComponent::OnCreated() {
    buttonLevelup->onClick.Add(this, &HeroDetailComponent::LevelUpClick);
    buttonUpgrade->onClick.Add(this, &HeroDetailComponent::UpgradeClick);
}

void HeroDetailComponent::SetHeroData(const CharacterData* row, const CharacterStatsData* stats,
                                      std::vector<const EquipmentData*> worn) {
    // Both pointers are stored together or not at all. SetStat relies on this: GetHero finds a
    // hero only once the character row is set, and by then curChaStatData is set too.
    if (!row || !stats) return;
    currentCharacterData = row;
    curChaStatData = stats;
    equips = std::move(worn);
    textHeroName->text = row->CharacterName;
    UpgradeReload();
}

std::shared_ptr<HeroDataModel> HeroDetailComponent::GetHero() const {
    return currentCharacterData ? APIManager::Data().VmListHero->GetHero(currentCharacterData->CharID) : nullptr;
}

void HeroDetailComponent::UpgradeReload() {
    const auto hero = GetHero();
    if (!hero) return;
    SetBasicInfo(*hero);
    SetStat(*hero);
}

void HeroDetailComponent::SetBasicInfo(const HeroDataModel& hero) {
    const HeroProgress progress(hero);
    const RarityData* rarity = RarityService::GetRarityData(progress.rarity, progress.isNft);
    if (!rarity) return;
    textHeroLevel->text = FormatText(heroLevelFormat, hero.level, progress.LevelCap());
    // With the default format, a hero at level 20 of 20 reads "Level 20/20 Max".
    if (progress.IsMaxLevel()) textHeroLevel->text += " Max";
    textRarity->text = rarity->Name;
    buttonLevelup->GetObject().SetActive(!progress.IsMaxLevel());
    // The two buttons take turns: below the cap levelling shows, at the cap the rarity upgrade
    // does. With a cap of 20, level 19 offers the first and level 20 the second; at the cap of the
    // highest rarity neither shows.
    buttonUpgrade->GetObject().SetActive(progress.IsMaxLevel() && !progress.IsMaxRarity());
}

void HeroDetailComponent::SetStat(const HeroDataModel& hero) {
    std::vector<Stat> stats = curChaStatData->GetBaseStats();
    // If two worn pieces modify the same stat, the later one in equips wins: +5 followed by +8
    // counts as +8, not +13.
    ApplyLastModifierOfEachStat(stats, EquipmentDataHelper::GetEquipmentStatModifiers(equips));
    HeroProgress(hero).ApplyTo(stats);
    std::vector<LabelledStat> lines;
    for (const Stat& stat : stats) lines.push_back({stat.StatData().Name, stat.BaseValueFormat()});
    heroStatListView->UpdateContents(std::move(lines));
}

// Adds a log entry for a click that comes before SetHeroData. GetHero then returns null, which
// ends the click.
std::shared_ptr<HeroDataModel> HeroDetailComponent::HeroToUpgrade() const {
    if (!currentCharacterData) Log::Error("UpLevel error, currentCharacterData null");
    return GetHero();
}

void HeroDetailComponent::LevelUpClick() {
    const auto hero = HeroToUpgrade();
    if (!hero) return;
    const LevelUpData* step = HeroProgress(*hero).NextLevel();
    if (!step) return LogMissingStep(hero->ingame_id, hero->level);
    // The lambda refers to the local hero, so it has to run before Levelup returns. It writes the
    // level first because UpgradeReload reads it back from the session's hero.
    LevelUpService::Levelup(step, UserInventoryManager::Instance().UserInventory, [&](int level) {
        hero->level = level;
        UpgradeReload();
    });
}

void HeroDetailComponent::UpgradeClick() {
    const auto hero = HeroToUpgrade();
    if (!hero) return;
    const RarityUpData* step = HeroProgress(*hero).NextRarity();
    if (!step) return LogMissingStep(hero->ingame_id, hero->rarity);
    // Same rule as in LevelUpClick: the callback has to run during this call, and the rarity is
    // stored before the redraw.
    RarityService::RarityUp(step, UserInventoryManager::Instance().UserInventory, [&](int rarity) {
        hero->rarity = rarity;
        UpgradeReload();
    });
}

} // namespace game
