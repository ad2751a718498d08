#pragma once
#include "game/ui/widgets/ItemNotification.h"

#include <utility>

namespace game {

/// A red dot that one record decides on.
template <class T>
class ItemNotificationGeneric : public ItemNotification {
public:
    REFLECT_DERIVED(ItemNotificationGeneric, ItemNotification)

    void SetData(T data) {
        _data = std::move(data);
        Refresh();
    }

    /// The record may have come before the dot was ever seen.
    void OnCreated() override { Refresh(); }

protected:
    T _data{};
};

} // namespace game
