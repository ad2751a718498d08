#pragma once
#include "engine/screens/ItemList.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/widgets/kit/Stars.h"

namespace game {

/// A hero that can be rented. No service offers any yet.
struct GuildRentNftModel {
    int nftId = 0;
    int stars = 0;
    std::string heroName;
    std::int64_t priceRentPerDay = 0;
};
/// Fifty heroes for trying the screens out; their stars differ each time.
std::vector<GuildRentNftModel> SampleRentHeroes();

struct GuildRentNftContext {
    engine::Event<int> onItemSelect;
};

class GuildRentNftViewItem final : public engine::ItemCell<GuildRentNftModel, GuildRentNftContext> {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Text> textHeroName;
    engine::Ref<engine::Text> textRentPrice; // optional
    std::string textRentPriceFormat = "{0}/Day";
    engine::Ref<Stars> stars;
    REFLECT_DERIVED(GuildRentNftViewItem, ListCell, button, textHeroName, textRentPrice, textRentPriceFormat, stars)

    void Initialize() override;
    void UpdateContent(const GuildRentNftModel& hero) override;
};

class GuildRentNftScrollView final : public engine::ItemList<GuildRentNftModel, GuildRentNftContext> {
public:
    REFLECT_DERIVED(GuildRentNftScrollView, RecyclingList, cellPrefab, cellSize)
};

/// A tab of the profile: the heroes that the player has rented, or leased out.
class UserNftTab final : public engine::Component {
public:
    engine::Ref<GuildRentNftScrollView> nftScrollView;
    std::string heroTitle; // of the popup that a tap opens
    REFLECT(UserNftTab, nftScrollView, heroTitle)

    void OnCreated() override;
    void Show();
    void Hide() { GetObject().SetActive(false); }

private:
    void OnItemSelect();
};

} // namespace game
