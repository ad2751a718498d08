#pragma once

namespace game {

/// Something of a level that may be in the way.
class IObstacle {
public:
    virtual ~IObstacle() = default;
    virtual bool Walkable() const = 0;
    virtual bool PreventBulletGoThrough() const = 0;
    virtual bool PreventDashThrough() const = 0;
};

} // namespace game
