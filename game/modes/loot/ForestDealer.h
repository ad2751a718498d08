#pragma once
#include "engine/core/Event.h"
#include "game/combat/core/units/CollisionDetector.h"
#include "game/content/rows/ForestDealerData.h"

namespace game {

/// Knows the prize of the next spin of the dealer's wheel.
class ForestDealder {
public:
    explicit ForestDealder(const ForestDealerData& row) : Data(&row) {}

    const ForestDealerData* Data;
    engine::Event<const DealerItem&> OnGetDealer;
    const DealerItem* Planned = nullptr; // an element of the row's `DealerItems`, when the server has chosen

    /// The planned prize, else one by weight; none when there are none.
    const DealerItem* GetDealer() const;
};

/// The dealer's stand. A hero who walks into it gets one spin; then it is gone.
class ForesetDealerView : public CollisionDetectorCallback {
public:
    REFLECT(ForesetDealerView)

    void Active(bool isActive);

    void OnCreated() override;
    void TriggerEnterWith(CollisionDetector& other) override;

private:
    void OnSpinFinish() { Active(false); }

    bool opening = false; // the wheel has been asked for
};

} // namespace game
