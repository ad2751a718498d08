#include "game/widgets/cells/CurrentAdBuffHolder.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Time.h"
#include "engine/data/TextFormat.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/DailyModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/BuffData.h"
#include "game/core/time/ExtensionTime.h"
#include "game/session/APIData.h"
#include "game/session/DailyAddBuffViewModel.h"
#include "game/ui/lookups/SpriteOr.h"
#include "game/ui/panels/ToastNew.h"

#include <algorithm>

namespace game {

AdBuffItemViewData AdBuffItemViewData::Of(const DailyAdBuffData& buff) {
    const BuffData* row = ContentManager::Instance()->GetBuffData(buff.InGameBuffId);
    return {.buffId = buff.BuffID,
            .buffIconPath = buff.IconPath,
            .buffName = row ? row->Name : "",
            .buffDescription = buff.Description,
            .buffLimit = buff.Limit,
            .buffCurrent = buff.CurrentClaim,
            .buffDuration = buff.EffectTime,
            .buffActiveTime = buff.AffectAt,
            .adItemName = buff.AdItemName,
            .isActivating = buff.IsAffecting()};
}

std::string AdBuffItemViewData::DurationText(float seconds) {
    const int whole = static_cast<int>(seconds);
    return engine::FormatText("{0}m {1}s", whole / 60 % 60, whole % 60);
}

void AdBuffItemHolder::OnCreated() {
    button->onClick.Add(this, &AdBuffItemHolder::ShowToast);
}

void AdBuffItemHolder::ApplyData(AdBuffItemViewData newData) {
    data = std::move(newData);
    remainBuffDuration =
        static_cast<float>(data.buffActiveTime + data.buffDuration - ExtensionTime::GetUtcNowTimestamp());
    textDuration->text = AdBuffItemViewData::DurationText(remainBuffDuration);

    const auto& buffs = APIManager::Data().DailyAdBuffViewModel->currentBuffDatas;
    const auto buff = std::ranges::find(buffs, data.buffId, &DailyAdBuffData::BuffID);
    const BuffData* row = buff == buffs.end() ? nullptr : ContentManager::Instance()->GetBuffData(buff->InGameBuffId);
    if (row) imageIcon->sprite = SpriteOr(row->Icon, imageIcon->sprite);
}

void AdBuffItemHolder::OnFrame() {
    remainBuffDuration = std::max(remainBuffDuration - engine::Time::Delta(), 0.0f);
    textDuration->text = AdBuffItemViewData::DurationText(remainBuffDuration);
    if (remainBuffDuration == 0) engine::Destroy(&GetObject());
}

void AdBuffItemHolder::ShowToast() {
    ToastNew::Show(engine::FormatText(toastTextFormat, data.buffDescription, textDuration->text));
}

void CurrentAdBuffHolder::ApplyData(const std::vector<DailyAdBuffData>& buffs) {
    for (const auto& item : std::exchange(items, {})) engine::Destroy(item.Get());
    for (const DailyAdBuffData& buff : buffs) {
        if (!buff.IsAffecting()) continue;
        AdBuffItemHolder& chip = engine::Instantiate(*itemPrefab, itemHolder.Get());
        chip.ApplyData(AdBuffItemViewData::Of(buff));
        chip.GetObject().SetActive(true);
        items.emplace_back(&chip.GetObject());
    }
}

} // namespace game
