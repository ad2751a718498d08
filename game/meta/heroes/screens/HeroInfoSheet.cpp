/*
 * Shows a hero's name, level, title bar and stats, for an owned hero that may change as well as
 * for still gallery views. The setup methods first let go of the former hero, then fill the sheet
 * through `ShowCharacter` and `ShowStats`; a hero given to `Setup` is also watched, and any change
 * to it redraws the sheet by `Refresh`. The character and stats are kept in members because the
 * buttons open the detail and overview panels from them later. Stat rows are first drawn plainly
 * and then restyled where an NFT bonus applies.
 */
#include "game/meta/heroes/screens/HeroInfoSheet.h"

#include "engine/core/Log.h"
#include "engine/tween/Tween.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/DBM.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/CharacterStatsData.h"
#include "game/content/rows/RarityData.h"
#include "game/content/rows/StatDefinition.h"
#include "game/meta/heroes/UpgradeTutorial.h"
#include "game/meta/heroes/widgets/Handles.h"
#include "game/meta/heroes/widgets/StatLines.h"
#include "game/ui/lookups/ControllerSprite.h"
#include "game/ui/panels/PanelM.h"

using namespace engine;

namespace game {

static const NftStatVisualConfig& NftStatLook() {
    return DBM::Config().nftHeroSOData.statVisualConfig;
}

// Rows are fixed in the layout and look up their stat by `idStat`, so the order of `stats` does
// not matter. The NFT look must come after `SetData`, which resets the row to the plain one.
static void FillStatRows(const std::vector<Ref<ItemUIStatRow>>& rows, const CharacterData& hero,
                         std::span<const Stat> stats, const HeroDataModel* record, bool areSmall) {
    for (int i = 0; i < std::ssize(rows); i++) {
        ItemUIStatRow& row = *rows[i];
        if (const Stat* stat = FindStat(stats, row.idStat)) row.SetData(i, hero, *stat);
        if (!record || !record->nft_data) continue;
        for (const NftBonusStatDataModel& bonus : record->nft_data->stats) {
            if (bonus.id == row.idStat) row.UpdateNftBonusStatRow(areSmall);
        }
    }
}

void ItemUIStatRow::OnCreated() {
    if (btnStatDesc) btnStatDesc->onClick.Add(this, &ItemUIStatRow::OnClickSeeDetail);
}

// Keeps pointers to the hero and the stat's definition for a later tap, so both must outlive the
// row's use of them.
void ItemUIStatRow::SetData(int position, const CharacterData& hero, const Stat& stat) {
    character = &hero;
    definition = &stat.StatData();
    txtTitle->text = definition->Name;
    textStatValue->text = stat.GetBaseValueStringFormat();
    txtBonusStatValue->text = stat.GetDiffValueStringFormat();
    // An empty text means there is no difference to show, so the object is hidden with it.
    txtBonusStatValue->GetObject().SetActive(!txtBonusStatValue->text.empty());
    if (btnStatDesc) btnStatDesc->GetObject().SetActive(!definition->Description.empty());
    using enum TypeColorRow;
    // Stripes by position: rows 0, 2 and 4 get the normal tint, rows 1 and 3 the low one.
    imgHolder->color =
        DBM::Config().visualConfig.GetColorRow(position % 2 ? BROWN_CA9B63_OPACITY_LOW : BROWN_CA9B63_OPACITY);
    // Takes off the NFT look that an earlier hero may have left. It does not touch the holder's
    // colour, so the stripe set above remains.
    ClearRow();
}

void ItemUIStatRow::ClearRow() {
    const VisualConfigSOData& look = DBM::Config().visualConfig;
    imgHolder->sprite.clear();
    txtTitle->color.reset();
    textStatValue->color = look.GetColorRow(TypeColorRow::BROWN_CA9B63);
    for (const auto& text : {txtTitle, textStatValue, txtBonusStatValue})
        text->SetValues(look.materialConfig.matMainFontDefault);
}

void ItemUIStatRow::UpdateNftBonusStatRow(bool isSmallRow) {
    const NftStatVisualConfig& look = NftStatLook();
    txtTitle->color = look.fontTitleColor;
    textStatValue->color = look.fontContentColor;
    for (const auto& text : {txtTitle, textStatValue, txtBonusStatValue}) text->SetValues(look.fontMaterial);
    imgHolder->sprite = isSmallRow ? look.holderSmallStatRow : look.holderLongStatRow;
    // White leaves the art in its own colours; without a sprite the stripe's tint stays.
    if (!imgHolder->sprite.empty()) imgHolder->color = Rgb(0xFFFFFF);
}

void ItemUIStatRow::OnClickSeeDetail() {
    // `definition` is null until the row is first filled, and a tap then opens nothing.
    if (auto* panel = definition ? PanelM::OpenOnTop<HeroStatDetailPanel>() : nullptr)
        panel->SetupStat(*character, *definition);
}

void HeroStatDetailPanel::LoadData(const CharacterData& hero) {
    const NftStatVisualConfig& look = NftStatLook();
    // For a hero that is no NFT the sprite is empty, which hides the header on the next line.
    // Title colour and material are set in both cases, because the same panel may have shown an
    // NFT before.
    holderHeader->sprite = hero.IsNft ? look.holderLongStatRow : "";
    holderHeader->GetObject().SetActive(!holderHeader->sprite.empty());
    txtTitle->color = hero.IsNft ? std::optional(look.fontTitleColor) : std::nullopt;
    txtTitle->SetValues(hero.IsNft ? look.fontMaterial : DBM::Config().visualConfig.materialConfig.matMainFontDefault);
}

void HeroStatDetailPanel::OpenHeroInfo(const CharacterData* hero) {
    if (auto* panel = hero ? PanelM::OpenOnTop<HeroStatDetailPanel>() : nullptr) panel->SetupHeroInfo(*hero);
}

void HeroStatDetailPanel::SetupHeroInfo(const CharacterData& hero) {
    LoadData(hero);
    // One panel serves heroes and stats, so each setup must set the icon's visibility for itself.
    imgIconStat->GetObject().SetActive(false);
    txtTitle->text = hero.CharacterName;
    txtDes->text = hero.CharacterDescription;
}

void HeroStatDetailPanel::SetupStat(const CharacterData& hero, const StatDefinition& stat) {
    LoadData(hero);
    imgIconStat->GetObject().SetActive(true);
    imgIconStat->sprite = ControllerSprite::GetStatIcon(stat.ID);
    txtTitle->text = stat.Name;
    txtDes->text = stat.Description;
}

void HeroStatOverviewPanel::Setup(const CharacterData& hero, const std::vector<Stat>& stats,
                                  const HeroDataModel* record) {
    // Passing false picks the long holder art for NFT rows; the sheet itself passes true for the
    // small one.
    FillStatRows(heroStatItems, hero, stats, record, false);
}

void HeroInfoSheet::AddListener() {
    btnHeroName->onClick.Add(this, [this] { HeroStatDetailPanel::OpenHeroInfo(character); });
    // Reads the members at the time of the tap, so it opens the hero shown last, and nothing
    // before the first one.
    btnHeroStat->onClick.Add(this, [this] {
        if (auto* panel = character ? PanelM::OpenOnTop<HeroStatOverviewPanel>() : nullptr)
            panel->Setup(*character, stats, Record());
    });
}

void HeroInfoSheet::Setup(std::shared_ptr<HeroInfoViewModel> shown) {
    // Comes before the check, so that even a call without a usable hero ends the watch on the
    // former one.
    ForgetHero();
    if (!shown || !shown->CharacterData()) return;
    hero = std::move(shown);
    hero->PropertyChanged.Add(this, &HeroInfoSheet::OnHeroChanged);
    Refresh();
    OfferUpgradeTutorial(UpgradeLesson::heroInfo);
    TweenScale(*this, 1, 0.1f);
}

void HeroInfoSheet::SetupShowGallery(const CharacterData& row) {
    ForgetHero();
    character = &row;
    // A gallery hero has no record, so it is shown at rarity 1 and level 1 without a token number.
    ShowCharacter(1, 1, std::nullopt);
    const CharacterStatsData* base = ContentManager::Instance()->GetCharacterStatData(row.CharID);
    if (!base) return;
    std::vector<Stat> shown = base->GetBaseStats();
    // The modifiers of the first rarity are added to the base stats where such a row exists;
    // otherwise the base stats are shown alone.
    if (const RarityUpData* first = RarityService::GetRarityUp(row.CharID, 1)) {
        CharacterDataHelper::ApplyStatModifiers(shown, RarityService::GetRarityUpStat(*first).Modifiers);
    }
    ShowStats(std::move(shown));
}

void HeroInfoSheet::SetupShowGalleryNft(std::shared_ptr<HeroInfoViewModel> shown) {
    ForgetHero();
    if (!shown || !shown->CharacterData()) return;
    hero = std::move(shown);
    // The hero is not watched here, so this is a still view. `Refresh` must come first: it turns
    // the medal's holder on when there is NFT art and fills in the final stats, and the two lines
    // below replace both.
    Refresh();
    imgIconNftRarity->GetObject().Parent()->SetActive(false); // the medal is the reveal's
    ShowStats(hero->GetBaseStatListCalculated());
}

void HeroInfoSheet::TurnOff() {
    ForgetHero();
    BasePanel::TurnOff();
}

// Drops the subscription along with the hero, so later changes to it no longer redraw this sheet.
// `character` and `stats` are left as they were.
void HeroInfoSheet::ForgetHero() {
    if (hero) hero->PropertyChanged.Remove(this, &HeroInfoSheet::OnHeroChanged);
    hero = nullptr;
}

void HeroInfoSheet::OnHeroChanged(ViewModel<>&, std::string_view property) {
    Log::Error("Property change Selection hero window: {}", property);
    Refresh();
}

// Needs a hero with a record. The set bonuses must follow `ShowCharacter`, which clears them.
void HeroInfoSheet::Refresh() {
    character = hero->CharacterData();
    ShowCharacter(Record()->rarity, Record()->level, Record()->nft_id);
    ShowSetBonuses(setContainers, hero.get());
    ShowStats(hero->GetFinalStatListCalculated());
}

void HeroInfoSheet::ShowCharacter(int rarity, int level, std::optional<int> token) {
    // Cleared for every hero, so that a gallery view, which sets none afterwards, does not keep
    // those of the hero before.
    ShowSetBonuses(setContainers, nullptr);
    // A token is appended to the name: `Name` with token 12 becomes `Name#12`.
    txtName->text = token ? fmt::format("{}#{}", character->CharacterName, *token) : character->CharacterName;
    txtHeroDescription->text = character->CharacterDescription;
    const RarityData* row = RarityService::GetRarityData(rarity, hero && hero->isNFt());
    txtLevel->text = fmt::format("Level {}/", level);
    // Without a rarity row the present level stands in for the highest, so level 7 reads as 7 of
    // 7.
    txtMaxLevel->text = std::to_string(row ? row->MaxLevelUnlock : level);
    StarsHandle{starContainer}.Active(rarity);
    CharacterClassHandle{classContainer}.Set(character->CharacterClass);
    AttackTypeHandle{attackTypeContainer}.Set(character->AttackType);
    ShowTitleBar(row);
}

void HeroInfoSheet::ShowTitleBar(const RarityData* rarity) {
    // The character must be an NFT and the record must carry NFT data before its rarity can be
    // read; otherwise the plain title bar is used.
    const bool hasToken = character->IsNft && Record() && Record()->nft_data;
    const NftRarityConfig* nft =
        hasToken ? DBM::Config().nftHeroSOData.GetRarityNft(Record()->nft_data->nft_rarity) : nullptr;
    imgIconNftRarity->GetObject().SetActive(true);
    // The icon itself is always on, and its parent decides whether the medal is seen.
    imgIconNftRarity->GetObject().Parent()->SetActive(nft != nullptr);
    if (rarity) iconTitle->sprite = rarity->HeroInfoIconPath;
    if (nft) imgIconNftRarity->sprite = nft->iconMedal;
    // Comes after the plain rarity's icon so that it can override it; if the NFT art is empty, the
    // plain icon stays.
    if (nft && !nft->holderBigInfo.empty()) iconTitle->sprite = nft->holderBigInfo;
    const std::vector<Color>& tints = nft ? arrColorNftTitleBar : arrColorTitleBar;
    // Two colours are needed, the first for the bar and the second for its corner; with fewer,
    // both keep the colours they have.
    if (tints.size() < 2) return;
    imgHolderTitle->color = tints[0];
    imgHolderCornerTitle->color = tints[1];
}

void HeroInfoSheet::ShowStats(std::vector<Stat> shown) {
    // Stored before drawing, because the overview panel is later filled from the same list.
    stats = std::move(shown);
    FillStatRows(heroStatItems, *character, stats, Record(), true);
}

} // namespace game
