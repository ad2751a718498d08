#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Widget.h"

#include <string>
#include <vector>

namespace engine {

/// Shows one of several texts; a tap opens the list to choose from.
class Dropdown : public Widget, public IPointerClick {
public:
    std::vector<std::string> options;
    REFLECT_DERIVED(Dropdown, Widget, options, value)
    Event<int> onValueChanged;

    int Value() const { return value; }
    /// By code: raises `onValueChanged` if it changes, as a choice does.
    void SetValue(int index);
    void SetValueSilently(int index);

    void Open();
    void Close();
    bool IsOpen() const { return static_cast<bool>(list); }

    bool IsLit() const override { return IsOpen(); }
    void Draw(Canvas& canvas, const Rect& area) override;
    float PreferredWidth() override;
    float PreferredHeight(float width) override;
    std::string Label() const override;
    void OnPointerClick(const Pointer&) override;
    void OnDisabled() override;

private:
    void FillList(UiRect& panel);

    int value = 0;
    Ref<SceneObject> list;
};

} // namespace engine
