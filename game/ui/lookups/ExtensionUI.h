#pragma once
#include "engine/core/SceneObject.h"
#include "engine/core/TypeName.h"
#include "engine/screens/RecyclingList.h"

#include <algorithm>
#include <ranges>
#include <stdexcept>
#include <vector>

namespace game {

/// An item view that knows what to show of its data.
template <class Data>
struct IItemView {
    virtual ~IItemView() = default;
    virtual void Setup(const Data& data) = 0;
};

struct NoItemAction {
    void operator()(const auto& element, auto& view, int index) const {}
};

/// Fills lists that are short enough to need no recycling.
class ExtensionUI {
public:
    /// Shows one child of `container` for each element, made after the first child, and hides the others. Returns the
    /// component of each that was asked for. The action gets the element, its view and its index.
    ///
    ///     auto show = [](const DataItemReward& reward, ItemResource& item, int) { item.SetData(reward); };
    ///     ExtensionUI::FillData<ItemResource>(*posContainReward, rewards, show);
    template <class View, std::ranges::forward_range Data, class Action = NoItemAction>
    static std::vector<View*> FillData(engine::SceneObject& container, const Data& data, const Action& action = {}) {
        using Element = std::ranges::range_value_t<Data>;
        std::vector<View*> views;
        for (const Element& element : data) {
            int index = static_cast<int>(views.size());
            View* view = ShowChild(container, index).template GetComponent<View>();
            if (!view) throw std::logic_error(container.Name() + " holds no " + engine::TypeName<View>());
            if (auto* item = dynamic_cast<IItemView<Element>*>(view)) item->Setup(element);
            views.push_back(view);
            action(element, *view, index);
        }
        HideChildrenFrom(container, views.size());
        return views;
    }

    /// Shows new data from the beginning of the list and jumps to the last element that fits, if one does.
    template <std::ranges::random_access_range Data, class Predicate>
    static void ReloadAnScrollToElement(engine::RecyclingList& list, const Data& data, const Predicate& fits) {
        list.ReloadData();
        auto backwards = data | std::views::reverse;
        auto found = std::ranges::find_if(backwards, fits);
        if (found != backwards.end()) list.JumpTo(static_cast<int>(std::ranges::distance(found, backwards.end())) - 1);
    }

private:
    static engine::SceneObject& ShowChild(engine::SceneObject& container, int index);
    static void HideChildrenFrom(engine::SceneObject& container, std::size_t count);
};

} // namespace game
