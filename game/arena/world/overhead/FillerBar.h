#pragma once
#include "engine/draw/Rect.h"
#include "engine/ui/Fields.h"
#include "engine/view/Renderer.h"

namespace engine {
class Canvas;
}

namespace arena {

/// A bar at its object's place in the world, as large at any distance. Of bars at one place the younger covers.
class WorldBar : public engine::Renderer {
public:
    glm::vec2 size{110, 20}; // canvas units
    glm::vec2 shift{0};      // of its middle, in canvas units to the right and down
    engine::Color filler;
    REFLECT(WorldBar, size, shift, filler)

    std::uint32_t Passes() const override { return In(engine::ViewPass::Labels); }
    float Reach() const override { return 3; }
    void Draw(engine::WorldCanvas& canvas, engine::ViewPass pass) final;

protected:
    virtual void DrawIn(engine::Canvas& canvas, const engine::Rect& area) const = 0;
};

class FillerBar : public WorldBar {
public:
    engine::Color background = engine::Rgb(0x0C1024);
    REFLECT_DERIVED(FillerBar, WorldBar, background)

    void SetFillerColor(const engine::Color& color) { filler = color; }
    void SetBackgroundColor(const engine::Color& color) { background = color; }
    /// A maximum of 0 empties it.
    virtual void SetPercent(float current, float max);
    float Fill() const { return fill; }

protected:
    void DrawIn(engine::Canvas& canvas, const engine::Rect& area) const override;

private:
    float fill = 1;
};

/// Is divided into one mark for each block of hit points that has been begun.
class HpFillerBar : public FillerBar {
public:
    float splitValue = 200; // hit points per mark
    REFLECT_DERIVED(HpFillerBar, FillerBar, splitValue)

    void SetPercent(float current, float max) override;
    int MarkCount() const { return markCount; }

private:
    void DrawIn(engine::Canvas& canvas, const engine::Rect& area) const override;

    int markCount = 0;
};

/// The shield: covers a stretch of the hit point bar, which has the same size and place.
class VirtualHpFillerBar : public WorldBar {
public:
    REFLECT_DERIVED(VirtualHpFillerBar, WorldBar)

    // Fractions of the bar's width
    void SetValue(float min, float max) { stretch = {min, max}; }
    void SetMinValue(float min) { stretch.x = min; }
    void SetMaxValue(float max) { stretch.y = max; }
    glm::vec2 Stretch() const { return stretch; }

private:
    void DrawIn(engine::Canvas& canvas, const engine::Rect& area) const override;

    glm::vec2 stretch{0};
};

} // namespace arena
