#include "engine/ui/Toggle.h"

#include "engine/core/Scenes.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Theme.h"

namespace engine {
namespace {

constexpr glm::vec2 switchSize{108, 60};
constexpr float checkSize = 60;
constexpr float knobMargin = 6;

} // namespace

void Toggle::OnCreated() {
    if (!group) SetGroup(GetInParents<ToggleGroup>());
    ShowMarks();
}

void Toggle::SetGroup(ToggleGroup* newGroup) {
    if (group == newGroup) return;
    if (isOn && newGroup && newGroup->Chosen()) Change(false, true);
    group = newGroup;
}

void Toggle::SetOn(bool on) {
    Change(on, false);
}
void Toggle::SetOnSilently(bool on) {
    Change(on, true);
}

void Toggle::Change(bool on, bool silently) {
    if (on == isOn) return;
    isOn = on;
    ShowMarks();
    if (on && group) {
        // The others go off first: whoever listens finds one choice.
        for (Toggle* other : group->Toggles()) {
            if (other != this) other->Change(false, silently);
        }
    }
    if (!silently) onValueChanged.Post(on);
}

void Toggle::ShowMarks() {
    if (onMark) onMark->SetActive(isOn);
    if (offMark) offMark->SetActive(!isOn);
}

void Toggle::OnPointerClick(const Pointer&) {
    if (!IsInteractable()) return;
    if (isOn && group && !group->allowsNone) return;
    SetOn(!isOn);
    onTapped.Post();
}

float Toggle::PreferredWidth() {
    if (look == Look::None) return 0;
    return look == Look::Switch ? switchSize.x : checkSize;
}
float Toggle::PreferredHeight(float) {
    if (look == Look::None) return 0;
    return look == Look::Switch ? switchSize.y : checkSize;
}

void Toggle::Draw(Canvas& canvas, const Rect& area) {
    if (look == Look::None) return;
    BoxState state{.isPressed = IsPressed(), .isDisabled = !IsInteractable()};
    if (look == Look::Check) {
        Rect box = Rect::Around(area.Center(), checkSize, checkSize);
        BoxStyle style = theme->Box(isOn ? "fill.green" : "well");
        style.radius = 18;
        DrawBox(canvas, box, style, state);
        if (isOn) canvas.Icon(box.Center(), "check", checkSize * 0.8f, theme->ColorOf("text"));
        return;
    }
    Rect track = Rect::Around(area.Center(), switchSize.x, switchSize.y);
    DrawBox(canvas, track, theme->Box(isOn ? "fill.green" : "track"), state);
    float radius = track.height / 2 - knobMargin;
    glm::vec2 knob{isOn ? track.Right() - knobMargin - radius : track.x + knobMargin + radius, track.Center().y};
    canvas.FillCircle(knob + glm::vec2(0, 3), radius, theme->ColorOf("ink").Faded(0.35f));
    canvas.FillCircle(knob, radius, isOn ? theme->ColorOf("text") : theme->ColorOf("faint"));
}

std::vector<Toggle*> ToggleGroup::Toggles() const {
    std::vector<Toggle*> toggles = FindAll<Toggle>(true);
    std::erase_if(toggles, [this](const Toggle* toggle) { return toggle->Group() != this; });
    return toggles;
}

Toggle* ToggleGroup::Chosen() const {
    for (Toggle* toggle : Toggles()) {
        if (toggle->IsOn()) return toggle;
    }
    return nullptr;
}

} // namespace engine
