/*
 * Writes renting data into the widgets of a card. `RentingCardGeneric` hands the card to
 * `RentingCardInfo` for the common part, then to the one overlay that matches its type.
 * `RentingCardInfo` passes the hero on to `RentingCardHero` and fills owner, guild, profit and
 * bonus itself. Widgets keep their state between calls, so the setters switch parts off as well as
 * on.
 */
#include "game/meta/heroes/renting/RentingCards.h"

#include "engine/draw/TextLayout.h"
#include "game/content/ContentManager.h"
#include "game/content/DBM.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/NFTSpellPassiveData.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/ui/lookups/ControllerSprite.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/lookups/Utils.h"

using namespace engine;

namespace game {

/// An image without a sprite would be a plain rectangle.
static void ShowSpriteIfAny(Image& image, std::string sprite) {
    // Must come before the move, after which the string's content can no longer be relied on.
    image.GetObject().SetActive(!sprite.empty());
    image.sprite = std::move(sprite);
}

// Only the first passive counts. The result is null for a hero without any, so callers check it
// before reading.
static const NFTSpellPassiveData* PassiveOf(const ModelApiRentingHero& hero) {
    const std::vector<std::int32_t>& ids = hero.nft_data.passive_skill_ids;
    return ids.empty() ? nullptr : ContentManager::Instance()->Storage.NftSpellPassiveDatas.Find(ids.front());
}

void RentingCardHero::SetData(const ModelApiRentingHero& hero) {
    // Decides three things below: which avatar is used, that the ordinary medal is hidden, and
    // that the mega image is shown.
    const bool isMega = static_cast<TypeRarityNFT>(hero.nft_data.nft_rarity) == TypeRarityNFT::ARTIFACT;
    const CharacterData* character = ContentManager::Instance()->GetCharacterData(hero.ingame_id);
    // Without a character row the name is left out but the number stays, as in "#123".
    textName->text = fmt::format("{}#{}", character ? character->CharacterName : "", hero.nft_id);
    textLevel->text = fmt::format("Lv.{}", hero.level);
    ShowSpriteIfAny(*imageAvatar, character ? ControllerSprite::Get(character->GetAvatarName(isMega)) : "");

    const NftRarityConfig* rarity = DBM::Config().nftHeroSOData.GetRarityNft(hero.nft_data.nft_rarity);
    const std::optional<Color> color = rarity ? std::optional(rarity->rarityColor) : std::nullopt;
    // One optional colour serves all three. Without a rarity row it is empty, which also clears
    // the colour of the hero shown before.
    textName->color = textLevel->color = imageRarity->color = color;
    imageLevelBg->color = Rgb(0xFFFFFF);
    ShowSpriteIfAny(*imageBackground, rarity ? rarity->holderSlotAva : "");
    ShowSpriteIfAny(*imageRarity, rarity && !isMega ? rarity->iconMedal : "");
    imageRarityMega->GetObject().SetActive(isMega);
}

void RentingCardHeroSelect::SetData(const std::optional<ModelApiRentingCard>& card) {
    GetObject().SetActive(card.has_value());
    if (!card) return;
    heroCard->SetData(card->hero);
    // The cell is filled repeatedly. Without the removal, one tap would also post the cards it
    // held earlier.
    buttonSelect->onClick.RemoveAllOf(this);
    // The card is copied into the handler, as the argument needn't live until the tap.
    buttonSelect->onClick.Add(this, [chosen = *card] { OnSelected->Post(chosen); });
}

void RentingStatBonus::SetData(int stat) {
    imageIcon->sprite = ControllerSprite::GetStatIcon(stat);
}

void RentingCardInfo::SetData(const ModelRentingCard& card) {
    SetCommonInfo(card.Card);
    SetGuildInfo(card.Card.lessor_guild);
    SetProfitInfo(card);
    SetBonusInfo(card);
}

void RentingCardInfo::SetCommonInfo(const ModelApiRentingCard& card) {
    cardHero->SetData(card.hero);
    // Names can contain characters that the text widget would read as markup, so they are escaped
    // before display.
    textName->text = EscapeMarkup(card.LessorName());
    textTime->text = Utils::GetLeaseTimeString(card.period_time);
    const auto& stats = card.hero.nft_data.stats;
    // The layout fixes the number of icons. With 4 icons and 2 stats the last two are hidden;
    // stats beyond the last icon aren't shown. The range check has to precede the read of
    // `stats[i]`.
    for (std::size_t i = 0; i < statBonuses.size(); i++) {
        statBonuses[i]->GetObject().SetActive(i < stats.size());
        if (i < stats.size()) statBonuses[i]->SetData(stats[i].id);
    }
    const NFTSpellPassiveData* passive = PassiveOf(card.hero);
    ShowSpriteIfAny(*imageSkillIcon, passive ? ControllerSprite::GetPassiveSkillIcon(passive->ID) : "");
}

void RentingCardInfo::SetGuildInfo(const std::optional<ModelApiGuildInfo>& guild) {
    constexpr int longestName = 10; // letters
    const std::string name = guild ? guild->name : Localization::Get(TextId::Guild_NotInGuild);
    // Cut first and escaped after, so that the limit counts letters of the name and the cut can't
    // split an escape sequence.
    textGuildName->text = EscapeMarkup(ExtensionString::Truncate(name, longestName));
    itemGuildIcon->SetStyle(guild ? guild->symbol : "");
}

void RentingCardInfo::SetProfitInfo(const ModelRentingCard& card) {
    textProfit->text = fmt::format("{}% {}", card.GetProfit(), Localization::Get(TextId::Common_Profit));
    // The share is hidden on cards of type `Lease`, though its text is written for all types.
    objectProfit->SetActive(card.Type != RentingCardType::Lease);
}

void RentingCardInfo::SetBonusInfo(const ModelRentingCard& card) {
    // Running contracts show what was earned, all other types the hero's passive. Exactly one of
    // the two objects is visible.
    const bool isEarning = card.Type == RentingCardType::Rented || card.Type == RentingCardType::Leased;
    cardEarned->GetObject().SetActive(isEarning);
    objectBonus->SetActive(!isEarning);
    if (isEarning) return cardEarned->SetData(card);

    const NFTSpellPassiveData* passive = PassiveOf(card.Card.hero);
    const auto rarity = static_cast<TypeRarityNFT>(card.Card.hero.nft_data.nft_rarity);
    textPassiveName->text = passive ? passive->Name : "";
    // The description depends on the rarity as well as on the passive. Both texts are emptied for
    // a hero without one, so nothing of the previous card remains.
    textPassiveDescription->text = passive ? passive->GetFinalDesc(rarity) : "";
}

void RentingCardGeneric::SetData(const ModelRentingCard& card) {
    rentingInfo->SetData(card);
    // The type serves as an index, so the overlays must be in the order of `RentingCardType`. Only
    // the matching one gets data; a type beyond the end of the list would leave all of them
    // hidden.
    for (std::size_t i = 0; i < rentingCards.size(); i++) {
        const bool isShown = i == static_cast<std::size_t>(card.Type);
        rentingCards[i]->GetObject().SetActive(isShown);
        if (isShown) rentingCards[i]->SetData(card);
    }
}

} // namespace game
