#pragma once
#include "engine/data/OrderedMap.h"
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"
#include "game/session/ViewModel.h"

#include <cstdint>

namespace game {

struct EquipmentDataModel;
struct HeroDataModel;
class ScriptableUserEquipInventory;
enum class EquipmentType : std::int32_t;

/// A set of equipment of which a hero wears enough pieces.
struct HeroEquipmentSetVerifiedData {
    int setNumber = 0;       // pieces that it wears
    std::string setTitle;    // "4 Flame Set"
    std::string setValueStr; // what it gives, in words
    CharacterStatsModifier SetStatModifier;
};

/// One hero. The roster keeps one for each hero that the player holds; screens make their own for others.
class HeroInfoViewModel : public ViewModel<> {
public:
    struct Property { // things that have happened to the hero
        static constexpr std::string_view HeroDataOnPropertyChanged = "HeroDataOnPropertyChanged";
        static constexpr std::string_view PostLevelUpHero = "PostLevelUpHero";
        static constexpr std::string_view PostRarityUpHero = "PostRarityUpHero";
        static constexpr std::string_view PostSelectThisHero = "PostSelectThisHero";
        static constexpr std::string_view PostChangeWeapon = "PostChangeWeapon";
    };

    explicit HeroInfoViewModel(std::shared_ptr<HeroDataModel> heroData = nullptr);

    /// Announces nothing when it is replaced.
    std::shared_ptr<HeroDataModel> HeroData;

    bool isNFt() const;
    bool IsMegaNft() const;
    std::string GetAvatarSprite() const;
    /// "Level 7/20", the highest level that the rarity allows in this colour.
    std::string GetLevelString(std::string_view maxLevelColorHex) const;

    // Of the content; none for unknown ids.
    const game::CharacterData* CharacterData() const;
    const CharacterStatsData* CharacterStatData() const;
    const game::RarityData* RarityData() const;
    const game::RarityUpData* RarityUpData() const;
    const game::LevelUpData* LevelUpData() const;
    const NFTSpellPassiveData* PassiveSpellData() const; // only blockchain heroes have one
    std::vector<const EquipmentData*> Equips() const;    // of what it wears

    // The stats that screens show
    std::vector<Stat> GetBaseStatListCalculated() const;  // of the hero itself
    std::vector<Stat> GetFinalStatListCalculated() const; // with rarity, level and equipment
    /// Adds what the levels, rarities and sets of its equipment give.
    void ApplyUpgradesAndSets(std::vector<Stat>& stats) const;
    /// By set, in the order in which the hero wears them.
    engine::OrderedMap<int, HeroEquipmentSetVerifiedData> GetDictSetEquipVerified() const;

    // The hero keeps what it wears, whatever the server answers. These fail when it refuses.
    engine::Task<> PostLevelUpHero();
    engine::Task<> PostRarityUpHero();
    engine::Task<> PostSelectThisHero();

    /// Shows its failure itself; `callBack` only hears of success.
    engine::Task<> PostChangeWeapon(std::shared_ptr<EquipmentDataModel> newEquipData,
                                    std::function<void()> callBack = {});

    // What the hero wears, without asking the server
    /// Takes the place of what was in the item's slot; its id, or `noItem`.
    std::int32_t Wear(std::shared_ptr<EquipmentDataModel> item);
    void TakeOff(EquipmentType slot);
    /// The record in that slot, if there is one.
    std::shared_ptr<EquipmentDataModel> Worn(EquipmentType slot) const;
    void HeroDataOnPropertyChanged() { OnPropertyChanged(Property::HeroDataOnPropertyChanged); }
    /// All equipment of the player, also what no hero wears.
    static const ScriptableUserEquipInventory& EquipInventory();

    static constexpr std::int32_t noItem = -1;

private:
    /// For changes, which need a record: throws without one.
    HeroDataModel& Record() const;
    engine::Task<> StoreAnswer(engine::Task<std::shared_ptr<HeroDataModel>> changing, std::string_view property);
    engine::Task<> ChangeWeapon(std::shared_ptr<EquipmentDataModel> weapon, std::function<void()> callBack);
};

} // namespace game
