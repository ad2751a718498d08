#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/content/RowTypes.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/ui/panels/APanel.h"
#include "game/widgets/profile/AvatarComponent.h"

#include <span>

namespace game {

class HeroInfoViewModel;

/// A hero's card in a list. Each kind of card shows only heroes of its own kind; a tap opens the hero's window.
class BaseItemUISlotHero : public engine::Component {
public:
    engine::Ref<engine::Text> txtName, txtLevel;
    engine::Ref<engine::Image> imgIcon, imgHolderFrame, imgHolderLevel;
    engine::Ref<engine::SceneObject> goNotify, goInUse;
    engine::Ref<engine::Button> btnChoose;
    REFLECT(BaseItemUISlotHero, txtName, txtLevel, imgIcon, imgHolderFrame, imgHolderLevel, goNotify, goInUse,
            btnChoose)

    void LoadUnlockSlot(std::shared_ptr<HeroInfoViewModel> owned);

    void OnCreated() override { btnChoose->onClick.Add(this, &BaseItemUISlotHero::OnClickChoose); }
    void OnDisabled() override { _handleNotifyHero.reset(); }

protected:
    virtual void LoadNormalSlot() {}
    virtual void LoadNftSlot() {}
    virtual void OnClickChoose();

    void ShowLevel(int level);
    void MarkIfSelected();
    void CheckNotify();
    void HideNotify();

    std::shared_ptr<HeroInfoViewModel> hero; // none on a locked card

private:
    std::unique_ptr<HandleNotifyHero> _handleNotifyHero;
};

/// An ordinary hero that the player owns.
class ItemUISlotHero final : public BaseItemUISlotHero {
public:
    engine::Ref<engine::Image> imgRarity;
    engine::Ref<engine::SceneObject> starContainer;
    REFLECT_DERIVED(ItemUISlotHero, BaseItemUISlotHero, imgRarity, starContainer)

protected:
    void LoadNormalSlot() override;
};

/// A blockchain hero in the colours of its grade. While it is leased out or rented, an overlay takes the taps.
class ItemUISlotHeroNft final : public BaseItemUISlotHero {
public:
    engine::Ref<engine::SceneObject> partEffectMega; // in place of the frame, for the two highest grades
    engine::Ref<engine::Image> imgNftAvatar, imgNftMedal;
    engine::Ref<AvatarComponent> userAvatarComponent; // the lessor's
    engine::Ref<engine::Text> txtUserName;
    engine::Ref<engine::SceneObject> objBarRenting, objBarMarket; // their parent is the overlay
    REFLECT_DERIVED(ItemUISlotHeroNft, BaseItemUISlotHero, partEffectMega, imgNftAvatar, imgNftMedal,
                    userAvatarComponent, txtUserName, objBarRenting, objBarMarket)

protected:
    void LoadNftSlot() override;

private:
    void CheckCardState();
};

/// A hero that is still to be won, and how. A tap opens the gallery.
class ItemUISlotHeroLocked final : public BaseItemUISlotHero {
public:
    engine::Ref<engine::Text> txtUnlockCondition;
    engine::Ref<engine::Image> imgRarity;
    REFLECT_DERIVED(ItemUISlotHeroLocked, BaseItemUISlotHero, txtUnlockCondition, imgRarity)

    void LoadLockSlot(const CharacterData& row);

protected:
    void OnClickChoose() override;

private:
    const CharacterData* _charDataFromLockHero = nullptr;
};

/// Lays out one card for each character, without filling it.
class PartHeroUnlock final : public APanel {
public:
    engine::Ref<engine::SceneObject> itemUISlotHeroPrefab, heroItemContainer;
    REFLECT_DERIVED(PartHeroUnlock, APanel, itemUISlotHeroPrefab, heroItemContainer)

    std::vector<engine::Ref<engine::SceneObject>> heroItems;

    void Init(std::span<const CharacterData* const> characters);
};

} // namespace game
