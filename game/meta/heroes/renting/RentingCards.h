#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/meta/heroes/renting/RentingOverlays.h"
#include "game/ui/widgets/ItemGuildIcon.h"

namespace game {

/// The face of a token, with its name, level and grade.
class RentingCardHero final : public engine::Component {
public:
    engine::Ref<engine::Image> imageBackground, imageAvatar, imageRarity, imageRarityMega, imageLevelBg;
    engine::Ref<engine::Text> textName, textLevel;
    REFLECT(RentingCardHero, imageBackground, imageAvatar, imageRarity, imageRarityMega, imageLevelBg, textName,
            textLevel)

    void SetData(const ModelApiRentingHero& hero);
};

/// A face that can be chosen. Without a card it is hidden.
class RentingCardHeroSelect final : public engine::Component {
public:
    engine::Ref<RentingCardHero> heroCard;
    engine::Ref<engine::Button> buttonSelect;
    REFLECT(RentingCardHeroSelect, heroCard, buttonSelect)
    inline static const engine::PerApp<engine::Event<const ModelApiRentingCard&>> OnSelected;

    void SetData(const std::optional<ModelApiRentingCard>& card);
};

class RentingStatBonus final : public engine::Component {
public:
    engine::Ref<engine::Image> imageIcon;
    REFLECT(RentingStatBonus, imageIcon)

    void SetData(int stat);
};

/// What every card shows: hero, owner and terms, and the hero's passive or the points that it has earned.
class RentingCardInfo final : public engine::Component {
public:
    engine::Ref<RentingCardHero> cardHero;
    engine::Ref<RentingCardEarned> cardEarned;
    engine::Ref<ItemGuildIcon> itemGuildIcon;
    engine::Ref<engine::SceneObject> objectBonus, objectProfit;
    engine::Ref<engine::Image> imageSkillIcon;
    engine::Ref<engine::Text> textName, textGuildName, textTime, textProfit, textPassiveName, textPassiveDescription;
    std::vector<engine::Ref<RentingStatBonus>> statBonuses;
    REFLECT(RentingCardInfo, cardHero, cardEarned, itemGuildIcon, objectBonus, objectProfit, imageSkillIcon, textName,
            textGuildName, textTime, textProfit, textPassiveName, textPassiveDescription, statBonuses)

    void SetData(const ModelRentingCard& card);

private:
    void SetCommonInfo(const ModelApiRentingCard& card);
    void SetGuildInfo(const std::optional<ModelApiGuildInfo>& guild);
    void SetProfitInfo(const ModelRentingCard& card);
    void SetBonusInfo(const ModelRentingCard& card);
};

/// A card of the lists: the information, and over it the overlay of its presentation.
class RentingCardGeneric final : public engine::Component {
public:
    engine::Ref<RentingCardInfo> rentingInfo;
    std::vector<engine::Ref<RentingCardOverlay>> rentingCards; // by `RentingCardType`
    REFLECT(RentingCardGeneric, rentingInfo, rentingCards)

    void SetData(const ModelRentingCard& card);
};

} // namespace game
