#pragma once
#include "engine/models/ModelPainter.h"
#include "engine/view/Renderer.h"

#include <string_view>
#include <vector>

namespace engine {

class Animator;
class Item;
struct Projection;

/// A part of a figure that has a material of its own; the figure draws it. Its object moves with the part.
class FigurePart : public Renderer {
public:
    REFLECT(FigurePart, sharedMaterial)
    std::uint32_t Passes() const override { return 0; }
    void Draw(WorldCanvas& canvas, ViewPass pass) override {}
};

/// Somebody, drawn from a `Model` and moved by the `Animator` beside it, if there is one.
///
/// Its parts are objects below it: the model's named pieces, and Body, Neck, Head, Wrist_L, Wrist_R, WeaponHolder_L and
/// WeaponHolder_R of every build. Weapons and effects put below them move along. A part whose object is switched off is
/// hidden, with all that sits on it.
///
/// Body, Head and named pieces have a renderer (`FigurePart`) whose material tinges them (see `Tinge`); one without
/// values of its own looks like the part that it sits on. "_Skincolor1" and "_Skincolor2" of Body replace the colour
/// "main" and its shade.
class Figure : public Renderer {
public:
    std::vector<std::string> looseParts; // whose objects the figure leaves to others to move
    REFLECT(Figure, model, looseParts)

    const Ref<Model>& GetModel() const { return model; }
    /// Shows somebody else; what was put below the parts stays.
    void SetModel(Ref<Model> newModel);
    /// To the top of its highest piece at rest, in metres.
    float Height() const;
    /// The colour of the role "main"; white without one.
    Color MainColor() const;

    /// One of the parts; none for a name that it doesn't have.
    SceneObject* FindPart(std::string_view name);
    /// All parts, in a fixed order.
    const std::vector<SceneObject*>& Parts();

    Pose CurrentPose() const;
    /// How far below the floor it lies. Screens, which are without perspective, have figures at any height.
    float DepthIn(const Projection& view) const;
    Frame PlaceIn(const Projection& view) const;

    void OnCreated() override;
    void OnLateFrame() override;
    std::uint32_t Passes() const override { return rig ? In(ViewPass::Shadows) | In(ViewPass::Bodies) : 0; }
    float Reach() const override;
    void Draw(WorldCanvas& canvas, ViewPass pass) override;

    /// Stops what moves by itself, such as tails and flames. The pose is the animator's.
    void SetStill(bool isStill);

private:
    friend class Item;
    struct Part {
        int bone = 0;
        FigurePart* renderer = nullptr;
        bool isLoose = false;
        Tinge tinge;
    };

    void Build();
    void AddPart(int bone);
    void PlaceParts();
    float OwnTime() const;
    const Material& BodyMaterial() const;
    void DrawBody(WorldCanvas& canvas, Tinge body);
    /// The player's hero, if it stands behind this giant.
    Figure* HeroBehind(const Projection& view) const;
    void FindTinges(const Tinge& body);
    void AddItems(ModelPainter& painter, const Frame& place) const;
    void DrawOverlays(WorldCanvas& canvas, const Frame& place, float alpha) const;

    Ref<Model> model;
    const Rig* rig = nullptr;          // of the model, once the parts are made
    std::vector<SceneObject*> objects; // of the parts; children, which live as long as this object
    std::vector<Part> parts;
    std::vector<Frame> bones;             // as last placed
    std::vector<const Tinge*> boneTinges; // while it is drawn
    std::vector<Item*> items;             // that are switched on somewhere below
    Animator* animator = nullptr;         // on the same object or above
    FigurePart* bodyPart = nullptr;
    float timeOffset = 0;         // seconds; keeps a crowd from blinking and swaying in step
    std::optional<float> stillAt; // its own time when it was stopped
    float missed = 0;             // seconds that it has stood still
};

} // namespace engine
