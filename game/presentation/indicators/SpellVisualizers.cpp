#include "game/presentation/indicators/SpellVisualizers.h"

#include "engine/assets/Instantiate.h"
#include "game/combat/core/spells/Spell.h"
#include "game/core/GameHelper.h"
#include "game/presentation/indicators/IndicatorConfig.h"
#include "game/presentation/indicators/MarkSizes.h"
#include "game/presentation/loading/GraphicLoader.h"

namespace game {

void ASpellVisualizer::OnLateFrame() {
    GetTransform().SetRotation(glm::identity<glm::quat>());
}

void DedicateSpellVisualizer::ActiveVisualizer(std::uint8_t slot) {
    const auto spell = inGameCharacter ? inGameCharacter->GetSpellBySlot(slot) : nullptr;
    if (!spell || cached.contains(slot)) return;
    auto config = spell->GetSpellIndicatorConfig();
    if (config && !config->IndicatorConfigName.empty()) Start(LoadIndicator(slot, std::move(config)));
}

engine::Task<> DedicateSpellVisualizer::LoadIndicator(std::uint8_t slot, std::shared_ptr<BaseIndicatorConfig> config) {
    cached[slot] = nullptr;
    const auto original = co_await GraphicLoader::Instance().LoadSpellControlledIndicator(config->IndicatorConfigName);
    if (!original) co_return;
    BaseSpellIndicator& mark = engine::Instantiate(*original, &GetObject());
    mark.Hide();
    cached[slot] = &mark;
    mark.SetIndicatorConfig(*config);
}

void DedicateSpellVisualizer::VisualizeSpell(std::uint8_t slot, const glm::vec2& direction) {
    const auto found = cached.find(slot);
    BaseSpellIndicator* mark = inGameCharacter && found != cached.end() ? found->second.Get() : nullptr;
    // Only the current mark is hidden on release, so that of a second finger must not leave the first one behind.
    if (currentSpellIndicator != mark) DisableVisualizer();
    currentSpellIndicator = mark;
    if (mark) mark->Visualize(GetTransform().Position(), direction);
}

void DedicateSpellVisualizer::DisableVisualizer() {
    if (currentSpellIndicator) currentSpellIndicator->Hide();
}

void DedicateSpellVisualizer::Clear() {
    DisableVisualizer();
    for (const auto& [slot, mark] : std::exchange(cached, {})) {
        if (mark) engine::Destroy(&mark->GetObject());
    }
}

void SpellVisualizer::ActiveVisualizer(std::uint8_t slot) {
    using enum CastingType;
    currentVisualizeSpell = inGameCharacter ? inGameCharacter->GetSpellBySlot(slot) : nullptr;
    if (!currentVisualizeSpell) return;
    const SpellData& row = currentVisualizeSpell->SpellData;
    const CastingType type = row.CastingTypeFlags;
    const bool isCircle = row.AoeType == SpellAoeType::AoeCircle;
    const bool isCone = row.AoeType == SpellAoeType::AoeCone;

    if (type == Target) {
        skillRangeIndicator->SetRadius(row.CastRange);
    } else if (type == Location) {
        skillRangeIndicator->SetRadius(row.CastRange);
        if (isCircle || isCone) skillLocationIndicator->SetRadius(row.AoeCircleRadius);
        if (isCone) skillRangeIndicator->SetAngleOfCone(row.AoeConeAngle);
    } else if (type == SelfDirection) {
        skillShotIndicator->SetSizeRect(aimArrowWidth, row.CastRange);
    } else if (type == (AOE | SelfDirection) || type == (AOE | SelfDirection | Location | Self)) {
        if (isCircle) skillRangeIndicator->SetRadius(row.CastRange);
        if (!isCone) return;
        skillConeIndicator->SetRadius(row.CastRange);
        skillConeIndicator->SetAngleOfCone(row.AoeConeAngle);
    }
}

void SpellVisualizer::VisualizeSpell(const glm::vec2& direction) {
    using enum CastingType;
    if (!currentVisualizeSpell) return;
    const SpellData& row = currentVisualizeSpell->SpellData;
    const CastingType type = row.CastingTypeFlags;
    const glm::vec3 aim(direction.x, 0, direction.y);

    if (type == Target || type == (AOE | Location | Self)) {
        skillRangeIndicator->Show();
    } else if (type == Location) {
        skillRangeIndicator->Show();
        skillLocationIndicator->Show();
        skillLocationIndicator->SetPosition(GetTransform().Position() + aim * glm::length(aim) * row.CastRange);
    } else if (type == SelfDirection || type == (AOE | SelfDirection)) {
        BaseSpellIndicator& mark = type == SelfDirection ? *skillShotIndicator : *skillConeIndicator;
        mark.Show();
        mark.SetRotation(GameHelper::Angle(aim));
    }
}

void SpellVisualizer::DisableVisualizer() {
    currentVisualizeSpell = nullptr;
    for (const auto& mark : {skillShotIndicator, skillLocationIndicator, skillConeIndicator, skillRangeIndicator}) {
        mark->Hide();
    }
}

} // namespace game
