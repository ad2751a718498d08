/*
 * Shows a hero's skills as a row of icons with the text of the chosen one below, and fills two
 * panels that show a single spell. Setup and SetupShowGallery both turn content rows into
 * SlotHeroSkillEntityData for ShowSkills, but only Setup can add the passive skill of a blockchain
 * hero. ShowSkills fills the slots and explains the first skill; after that a slot's toggle leads
 * through OnSelectClick to OnSeeInfoSkill.
 */
#include "game/meta/heroes/screens/HeroSkillSheet.h"

#include "engine/core/Log.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/NFTSpellPassiveData.h"
#include "game/content/rows/SpellData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/ui/lookups/ControllerSprite.h"
#include "game/ui/lookups/ExtensionUI.h"

using namespace engine;

namespace game {

// Swaps the folder name wherever it occurs. "Textures/a/Textures/b" becomes
// "Sprites/a/Textures/b", then the search finds the second at 10 and gives "Sprites/a/Sprites/b".
// Searching on from the same place can't loop, as the new name contains no match.
static std::string SpritePathOf(std::string path) {
    constexpr std::string_view folder = "Textures";
    for (std::size_t at = 0; (at = path.find(folder, at)) != std::string::npos;)
        path.replace(at, folder.size(), "Sprites");
    return path;
}

// Keeps the order of the hero's list and leaves out ids that have no spell row, so the result can
// be shorter than the list, or empty.
static std::vector<SlotHeroSkillEntityData> ActiveSkillsOf(const CharacterData& hero) {
    std::vector<SlotHeroSkillEntityData> skills;
    for (int id : hero.ActiveSpellsID) {
        const SpellData* spell = ContentManager::Instance()->GetSpellData(id);
        if (spell)
            skills.push_back(
                {.id = id, .iconPath = spell->Icon, .name = spell->Name, .description = spell->Description});
    }
    return skills;
}

void ItemUISlotHeroSkill::OnCreated() {
    MyToggle->onValueChanged.Add(this, [this](bool isOn) {
        if (isOn) SelectClick();
    });
}

void ItemUISlotHeroSkill::LoadNormalSkill(const SlotHeroSkillEntityData& skill) {
    // The slot keeps its own copy, because the list it comes from is gone once the sheet is set
    // up.
    data = skill;
    objNormalSkill->SetActive(!skill.isNftSpell);
    objPassiveSkill->SetActive(skill.isNftSpell);
    if (skill.isNftSpell) {
        // A passive's icon is looked up by its id; its iconPath isn't used here.
        imgPassiveSkill->sprite = ControllerSprite::GetPassiveSkillIcon(skill.id);
    } else {
        imageSkill->sprite = SpritePathOf(skill.iconPath);
    }
    MyToggle->SetOnSilently(false);
}

void HeroSkillSheet::Setup(const std::shared_ptr<HeroInfoViewModel>& hero) {
    const CharacterData* row = hero ? hero->CharacterData() : nullptr;
    // Without a row the sheet keeps what it showed before.
    if (!row) return;
    auto skills = ActiveSkillsOf(*row);
    const NFTSpellPassiveData* passive = hero->PassiveSpellData();
    // All three are needed: the passive's text depends on the rarity in nft_data. If one is
    // missing, just the active skills are shown.
    if (row->IsNft && passive && hero->HeroData->nft_data) {
        const auto rarity = static_cast<TypeRarityNFT>(hero->HeroData->nft_data->nft_rarity);
        // Added last, so an active skill is the one explained first, if there are any.
        skills.push_back({.id = passive->ID,
                          .iconPath = passive->IconPath,
                          .name = passive->Name,
                          .description = passive->GetFinalDesc(rarity),
                          .isNftSpell = true});
    }
    ShowSkills(skills);
}

void HeroSkillSheet::SetupShowGallery(const CharacterData& hero) {
    ShowSkills(ActiveSkillsOf(hero));
}

void HeroSkillSheet::ShowSkills(const std::vector<SlotHeroSkillEntityData>& skills) {
    auto fill = [this](const SlotHeroSkillEntityData& skill, ItemUISlotHeroSkill& slot, int) {
        slot.LoadNormalSkill(skill);
        slot.OnSelectClick = [this](const SlotHeroSkillEntityData& chosen) { OnSeeInfoSkill(chosen); };
    };
    const auto slots = ExtensionUI::FillData<ItemUISlotHeroSkill>(*posContainSkill, skills, fill);
    // Set silently, so the slot's listener doesn't run; the next line explains the first skill
    // itself. With no skills it passes empty data, which clears the texts left by the last hero.
    if (!slots.empty()) slots.front()->MyToggle->SetOnSilently(true);
    OnSeeInfoSkill(skills.empty() ? SlotHeroSkillEntityData{} : skills.front());
}

void HeroSkillSheet::OnSeeInfoSkill(const SlotHeroSkillEntityData& skill) {
    for (const auto& name : arrTxtNameSkill) name->text = skill.name;
    txtDescSkill->text = skill.description;
    // Needs both holders, the one for active skills first; exactly one of them is visible.
    arrHolderTitle.at(0)->SetActive(!skill.isNftSpell);
    arrHolderTitle.at(1)->SetActive(skill.isNftSpell);
}

void PanelHeroDetailSkill::Init(const SpellData& spell, const glm::vec3& position) {
    txtSkillName->text = spell.Name;
    txtCooldown->text = fmt::format("<sprite=2> {}", spell.Cooldown);
    txtDescription->text = spell.Description;
    trfTextDirection->GetTransform().SetPosition(position);
    imgSkillIcon->sprite = SpritePathOf(spell.Icon);
}

void PanelHeroDetailSkill::Open() {
    APanel::Open();
    // The pointer is switched along with the panel here and in Close, so it doesn't stay behind
    // alone.
    trfTextDirection->SetActive(true);
}

void PanelHeroDetailSkill::Close() {
    APanel::Close();
    trfTextDirection->SetActive(false);
}

// The hero is only checked, not kept; the texts come from SetName.
void PanelHeroSkill::OpenWithParam(const CharacterData* hero) {
    if (!hero) return Log::Error("Missing parse param when open panel skill");
    Open();
}

void PanelHeroSkill::SetName(const SpellData* spell) {
    // A missing spell leaves the earlier texts in place.
    if (!spell) return;
    txtNameSkill->text = spell->Name;
    txtDescSkill->text = spell->Description;
}

} // namespace game
