#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"

#include <string>
#include <vector>

namespace game {

/// Shows how far something is that takes long, as told on the event bus, with notes that change meanwhile.
class LoadingProcessBar final : public engine::Component {
public:
    engine::Ref<engine::Text> textNote;
    engine::Ref<engine::Text> textPercent;
    engine::Ref<engine::Image> imageFill;
    engine::Ref<engine::UiRect> vfxHolderTransform; // rides on the bar's tip
    float noteChangeTime = 3;                       // seconds
    REFLECT(LoadingProcessBar, textNote, textPercent, imageFill, vfxHolderTransform, noteChangeTime)

    /// From 0 to 100.
    void SetPercent(float value);
    void SetNote(const std::string& note);
    /// Shows one of them at a time.
    void SetNotes(std::vector<std::string> newNotes);

    void OnCreated() override;
    void OnEnabled() override { SetPercent(0); }
    void OnFrame() override;

private:
    std::vector<std::string> notes;
    float currentNoteChangeTime = 0; // seconds left for the one that is shown
};

} // namespace game
