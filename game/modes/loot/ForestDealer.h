#pragma once
#include "engine/core/Event.h"
#include "game/combat/core/units/CollisionDetector.h"
#include "game/content/rows/ForestDealerData.h"

namespace game {

/// Rolls the prize of a spin of the dealer's wheel.
class ForestDealder {
public:
    explicit ForestDealder(const ForestDealerData& row) : Data(&row) {}

    const ForestDealerData* Data;
    engine::Event<const DealerItem&> OnGetDealer;

    /// An element of the row's `DealerItems`, by weight; none when there are none.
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
