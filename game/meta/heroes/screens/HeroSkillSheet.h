#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/content/RowTypes.h"
#include "game/ui/panels/APanel.h"
#include "game/ui/panels/BasePanel.h"

#include <functional>
#include <memory>

namespace game {

class HeroInfoViewModel;

struct SlotHeroSkillEntityData {
    int id = 0; // of the spell, or of a blockchain hero's passive
    std::string iconPath, name, description;
    bool isNftSpell = false;
};

/// The icon of one skill, which can be chosen.
class ItemUISlotHeroSkill final : public engine::Component {
public:
    engine::Ref<engine::Image> imageSkill, imgPassiveSkill;
    engine::Ref<engine::SceneObject> objNormalSkill, objPassiveSkill;
    engine::Ref<engine::Toggle> MyToggle;
    REFLECT(ItemUISlotHeroSkill, imageSkill, imgPassiveSkill, objNormalSkill, objPassiveSkill, MyToggle)

    std::function<void(const SlotHeroSkillEntityData&)> OnSelectClick;

    void LoadNormalSkill(const SlotHeroSkillEntityData& skill);
    void SelectClick() const {
        if (OnSelectClick) OnSelectClick(data);
    }

    void OnCreated() override;

private:
    SlotHeroSkillEntityData data;
};

/// A hero's skills, one of them explained.
class HeroSkillSheet final : public BasePanel {
public:
    std::vector<engine::Ref<engine::Text>> arrTxtNameSkill;
    engine::Ref<engine::Text> txtDescSkill;
    engine::Ref<engine::SceneObject> posContainSkill;
    std::vector<engine::Ref<engine::SceneObject>> arrHolderTitle; // for an active skill, and for the passive
    REFLECT_DERIVED(HeroSkillSheet, BasePanel, arrTxtNameSkill, txtDescSkill, posContainSkill, arrHolderTitle)

    void Setup(const std::shared_ptr<HeroInfoViewModel>& hero);
    void SetupShowGallery(const CharacterData& hero);
    void OnSeeInfoSkill(const SlotHeroSkillEntityData& skill);

private:
    void ShowSkills(const std::vector<SlotHeroSkillEntityData>& skills);
};

/// One spell with its cooldown, and a pointer to where it was asked for.
class PanelHeroDetailSkill final : public APanel {
public:
    engine::Ref<engine::Image> imgSkillIcon;
    engine::Ref<engine::Text> txtSkillName, txtCooldown, txtDescription;
    engine::Ref<engine::SceneObject> trfTextDirection;
    REFLECT_DERIVED(PanelHeroDetailSkill, APanel, imgSkillIcon, txtSkillName, txtCooldown, txtDescription,
                    trfTextDirection)

    void Init(const SpellData& spell, const glm::vec3& position);
    void Open() override;
    void Close() override;
};

/// The name and description of one of a hero's spells.
class PanelHeroSkill final : public APanel {
public:
    engine::Ref<engine::Text> txtNameSkill, txtDescSkill;
    REFLECT_DERIVED(PanelHeroSkill, APanel, txtNameSkill, txtDescSkill)

    void OpenWithParam(const CharacterData* hero);
    void SetName(const SpellData* spell);
};

} // namespace game
