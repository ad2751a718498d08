#pragma once
#include "game/core/ModelApiEvent.h"
#include "game/ui/lookups/TextId.h"
#include "game/ui/widgets/ItemTimer.h"

namespace game {

/// Leads to an event, and counts down to its start and then to its end.
class ItemButtonEvent : public ItemTimer {
public:
    TextId textId{}; // what the event is called
    engine::Ref<engine::Text> textTitle;
    REFLECT_DERIVED(ItemButtonEvent, ItemTimer, textId, textTitle)

    /// An event that is over shows its title and "Event ended".
    void SetData(const ModelApiEvent& newEvent);

protected:
    void UpdateProgress() override;

private:
    ModelApiEvent event;
    bool isComing = false;
};

} // namespace game
