#pragma once
#include "engine/screens/RecyclingList.h"
#include "game/backend/core/Refresher.h"
#include "game/content/rows/AdventureConfig.h"
#include "game/ui/widgets/Countdown.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"
#include "game/widgets/kit/ListState.h"

namespace game {

struct MenuRequest;

/// One adventure in the list: its banner, the plays that are left and the time until it begins anew.
class AdventureModeSelectionItem final : public engine::ListCell {
public:
    engine::Ref<engine::SceneObject> lockHolder, contentHolder;
    engine::Ref<engine::Text> textAdventureName, textSweepTime, textReset, textLocked;
    engine::Ref<engine::RawPicture> imageAdventureMode;
    engine::Ref<engine::Button> button;
    std::string textSweepCountFormat = "Remaining Sweep Count: {0}";
    std::string textResetFormat = "Resets in {0}";
    REFLECT_DERIVED(AdventureModeSelectionItem, ListCell, lockHolder, contentHolder, textAdventureName, textSweepTime,
                    textReset, textLocked, imageAdventureMode, button, textSweepCountFormat, textResetFormat)

    std::shared_ptr<const game::AdventureConfig> AdventureConfig;
    engine::Event<> onReset; // its countdown has run out

    void SetData(std::shared_ptr<const game::AdventureConfig> adventure);
    /// Pulses until it is hidden.
    void Emphase();

    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Task<> LoadBanner(std::shared_ptr<const game::AdventureConfig> adventure);
    void SetResetTime(std::int64_t seconds);

    Countdown reset{*this};
};

struct AdventureWindowProperties : BaseMenuWindowProperties {
    AdventureWindowProperties() : BaseMenuWindowProperties("Adventure Selection") {}
};

/// The list of towers and challenges. Each opens the screen that its row names.
class AdventureWindow final : public BaseMainMenuWindow<AdventureWindowProperties>, public engine::IListSource {
public:
    engine::Ref<engine::RecyclingList> modeItemScroller;
    engine::Ref<AdventureModeSelectionItem> modeItemPrefab;
    float cellSize = 500;
    engine::Ref<ListState> state;
    REFLECT_DERIVED(AdventureWindow, WindowScreen, modeItemScroller, modeItemPrefab, cellSize, state)

    /// The opener: fetches the adventures first.
    static engine::Task<> Open(MenuRequest request);

    /// None while the first adventure is out of sight.
    engine::Button* GetFirstButtonMode() const;

    void AddListeners() override { modeItemScroller->SetSource(*this); }
    void OnSetProperties(AdventureWindowProperties&) override;

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(adventureConfigs.size()); }
    float GetCellViewSize(engine::RecyclingList&, int) override { return cellSize; }
    engine::ListCell& GetCellView(engine::RecyclingList& list, int index, int) override;
    void OnCellMade(engine::RecyclingList&, engine::ListCell& made) override;

private:
    void ReadAdventures();
    engine::Task<> FetchAfterReset();
    engine::Task<> OfferTutorial();

    std::vector<std::shared_ptr<const AdventureConfig>> adventureConfigs;
    Refresher refresher{*this, [this] { return FetchAfterReset(); }};
};

} // namespace game
