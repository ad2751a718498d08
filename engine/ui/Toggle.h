#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Widget.h"

#include <vector>

namespace engine {

class ToggleGroup;

/// Is on or off: a switch, a box to tick, or a tab whose look lies in objects of its own.
class Toggle : public Widget, public IPointerClick {
public:
    enum class Look : std::uint8_t {
        Switch,
        Check,
        None // only `onMark` and `offMark` show the state, and the box on the same object lights up
    };
    Look look = Look::Switch;
    Ref<SceneObject> onMark;  // active while it is on
    Ref<SceneObject> offMark; // active while it is off
    REFLECT_DERIVED(Toggle, Widget, look, onMark, offMark, isOn)

    Event<bool> onValueChanged;
    Event<> onTapped; // the player has changed it, after `onValueChanged`

    bool IsOn() const { return isOn; }
    /// By code: raises `onValueChanged` if it changes, as a tap does.
    void SetOn(bool on);
    void SetOnSilently(bool on);

    ToggleGroup* Group() const { return group.Get(); }
    /// Without one, the nearest group above the object counts from its start.
    void SetGroup(ToggleGroup* newGroup);

    void Draw(Canvas& canvas, const Rect& area) override;
    float PreferredWidth() override;
    float PreferredHeight(float width) override;
    bool IsLit() const override { return isOn && look == Look::None; }
    void OnPointerClick(const Pointer&) override;
    void OnCreated() override;

private:
    void Change(bool on, bool silently);
    void ShowMarks();

    bool isOn = false;
    Ref<ToggleGroup> group;
};

/// At most one of its toggles is on.
class ToggleGroup : public Component {
public:
    bool allowsNone = false; // tapping the one that is on switches it off
    REFLECT(ToggleGroup, allowsNone)

    Toggle* Chosen() const;
    /// The oldest first, hidden ones too.
    std::vector<Toggle*> Toggles() const;
};

REFLECT_NAMED_ENUM(Toggle::Look, Switch, Check, None)

} // namespace engine
