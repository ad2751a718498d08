#pragma once
#include "engine/data/OrderedMap.h"
#include "game/session/ViewModel.h"

#include <cstdint>

namespace game {

class HeroInfoViewModel;
struct EquipmentDataModel;
struct HeroDataModel;
enum class EquipmentType : std::int32_t;

/// The player's heroes, the one that is selected, and what they wear. Loads by itself what is asked for first.
class ListHeroViewModel : public ViewModel<> {
public:
    using Hero = std::shared_ptr<HeroInfoViewModel>;
    using Heroes = engine::OrderedMap<std::int32_t, Hero>; // by the id that the server gave the hero
    using Item = std::shared_ptr<EquipmentDataModel>;

    struct Property {
        static constexpr std::string_view SelectedHero = "SelectedHero";
        static constexpr std::string_view SelectedHeroOnPropertyChanged = "SelectedHeroOnPropertyChanged"; // any of its
        static constexpr std::string_view AddHeroes = "AddHeroes";
        static constexpr std::string_view ReloadHeroList = "ReloadHeroList";
        static constexpr std::string_view Clear = "Clear";
    };

    /// The hero chosen last time, else the first one; none before any hero is known.
    Hero SelectedHero();
    /// Asks the server for nothing, unlike the other questions.
    bool IsAnyHeroKnown() const { return selected || !cached.empty(); }
    /// Remembers the choice on this device.
    void SetSelectedHero(Hero hero);

    /// The first 50 heroes and the selected one.
    const Heroes& DictCachedHero();
    /// How many heroes the player has in all.
    std::int32_t totalHero = 0;
    /// By the id of its content row; none when the player hasn't got it.
    std::shared_ptr<HeroDataModel> GetHero(std::int32_t characterId);

    void AddHeroes(const std::vector<std::shared_ptr<HeroDataModel>>& heroes);
    /// Announces nothing.
    void ChangeValueDictCachedHero(std::shared_ptr<HeroDataModel> hero);
    void Clear();
    /// For a logout: nothing is selected at the next login.
    void ClearSelectedHero();

    engine::Task<> InitCacheHeroes();
    engine::Task<> TrySetSelectedHero();
    engine::Task<> FetchSelectedHero();
    engine::Task<> ReloadHeroList();
    /// Before a run is paid for: fails if the selected hero was rented and the time is over, and selects another one.
    engine::Task<> CheckRent();

    // These show their failures themselves; `callBack` only hears of success. What isn't a weapon is worn by all
    // heroes.
    engine::Task<> PostEquipItem(Item newEquipData, std::function<void()> callBack = {});
    engine::Task<> PostUnEquipItem(Item equipNeedUnWear, std::function<void()> callBack = {});
    // `vmHeroInfo` wears the weapon; without one it is the selected hero.
    engine::Task<> PostLevelUpItem(Item itemEquip, Hero vmHeroInfo, std::function<void(Item)> callBack);
    engine::Task<> PostUpgradeRarityItem(Item itemEquip, std::vector<std::int32_t> burnMatList, Hero vmHeroInfo,
                                         std::function<void(Item)> callBack);

    /// Tells the player that weapons are only swapped.
    bool CheckIsWeaponItem(EquipmentType type) const;
    /// Puts an upgraded item in the place of its old record.
    void VerifyItemIsEquipped(const EquipmentDataModel& oldEquip, Hero vmHeroInfo, Item newEquip);

    void EndSession() override;

private:
    enum class Listing { Adds, Replaces };
    engine::Task<> LoadHeroes(Listing listing);
    engine::Task<> LoadFirstPage(Listing listing);
    engine::Task<> SelectSavedHero();
    void Select(Hero hero);
    Hero SelectShown();
    void ForwardChange() { OnPropertyChanged(Property::SelectedHeroOnPropertyChanged); }

    engine::Task<> Equip(Item item, std::function<void()> callBack);
    engine::Task<> TakeOff(Item item, std::function<void()> callBack);
    engine::Task<> LevelUp(Item item, Hero hero, std::function<void(Item)> callBack);
    engine::Task<> UpgradeRarity(Item item, std::vector<std::int32_t> burnt, Hero hero,
                                 std::function<void(Item)> callBack);
    Hero NeedSelectedHero();
    std::vector<Hero> AllHeroes() const;

    Hero selected;
    Heroes cached;
    bool wasAskedFor = false; // else the first question for the heroes loads them
    engine::Task<> firstPage; // the latest load of it
    int lastAsked = 0;        // numbers the loads
    int lastAnswered = 0;
    engine::Task<> selecting;
};

} // namespace game
