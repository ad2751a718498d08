#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

#include <string>
#include <vector>

namespace game {

class TabSectionItem final : public engine::Component {
public:
    engine::Ref<engine::Text> textTitle;
    engine::Ref<engine::Toggle> toggle;
    REFLECT(TabSectionItem, textTitle, toggle)

    void SetData(const std::string& title, engine::ToggleGroup& group);
    void Active(bool isOn, bool silent);
};

/// The tabs above the shop's strip, one for each section.
class ShopTabSelection final : public engine::Component {
public:
    engine::Ref<TabSectionItem> selectionItemPrefab;
    engine::Ref<engine::SceneObject> itemHolder;
    engine::Ref<engine::ToggleGroup> toggleGroup;
    REFLECT(ShopTabSelection, selectionItemPrefab, itemHolder, toggleGroup)

    engine::Event<int> onValueChanged;

    /// Makes the tabs anew and selects the first, silently.
    void SetData(const std::vector<std::string>& titles);
    /// An index without a tab turns all of them off.
    void SetSelect(int index, bool silent);
    /// -1 when none is on.
    int Selected() const;
    void Clear();

private:
    void OnToggled(bool isOn);

    std::vector<engine::Ref<TabSectionItem>> sectionItems;
};

} // namespace game
