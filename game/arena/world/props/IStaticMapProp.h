#pragma once

namespace arena {

/// What dashes and bullets ask of anything that stands on the map.
class IStaticMapProp {
public:
    virtual bool Walkable() const = 0;
    virtual bool PreventBulletGoThrough() const = 0;

protected:
    virtual ~IStaticMapProp() = default;
};

} // namespace arena
