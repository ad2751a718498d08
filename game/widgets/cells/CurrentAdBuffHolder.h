#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

struct DailyAdBuffData;

/// What rows and chips show of a buff that is earned by watching an ad.
struct AdBuffItemViewData {
    std::string buffId, buffIconPath, buffName, buffDescription;
    int buffLimit = 0;               // turns in a day
    int buffCurrent = 0;             // turns used today
    std::int64_t buffDuration = 0;   // seconds
    std::int64_t buffActiveTime = 0; // Unix seconds
    std::string adItemName;
    bool isActivating = false;

    static AdBuffItemViewData Of(const DailyAdBuffData& buff);
    /// "2m 5s"; whole hours are left out.
    static std::string DurationText(float seconds);
};

/// The chip of one ad buff in force. It counts down and goes when the buff ends.
class AdBuffItemHolder final : public engine::Component {
public:
    engine::Ref<engine::Image> imageIcon;
    engine::Ref<engine::Text> textDuration;
    engine::Ref<engine::Button> button;
    std::string toastTextFormat = "Your <color=#94FF00>{0}</color> will expire in <color=#94FF00>{1}</color>";
    REFLECT(AdBuffItemHolder, imageIcon, textDuration, button, toastTextFormat)

    void ApplyData(AdBuffItemViewData newData);

    void OnCreated() override;
    void OnFrame() override;

private:
    void ShowToast();

    AdBuffItemViewData data;
    float remainBuffDuration = 0; // seconds
};

/// The strip of the ad buffs in force, in the lobby and in battles.
class CurrentAdBuffHolder final : public engine::Component {
public:
    engine::Ref<AdBuffItemHolder> itemPrefab;
    engine::Ref<engine::SceneObject> itemHolder;
    REFLECT(CurrentAdBuffHolder, itemPrefab, itemHolder)

    /// Makes the chips anew, for those of the buffs that are in force.
    void ApplyData(const std::vector<DailyAdBuffData>& buffs);

private:
    std::vector<engine::Ref<engine::SceneObject>> items;
};

} // namespace game
