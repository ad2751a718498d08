#pragma once
#include "engine/models/FigureLook.h"
#include "engine/models/FigureRig.h"
#include "engine/view/Renderer.h"

#include <string_view>
#include <vector>

namespace engine {

class Animator;
class Item;
struct Tinge;

/// A part of a figure that has a material of its own; the figure draws it. Its object moves with the part.
class FigurePart : public Renderer {
public:
    REFLECT(FigurePart)
    std::uint32_t Passes() const override { return 0; }
    void Draw(WorldCanvas& canvas, ViewPass pass) override {}
};

/// Somebody, drawn from a description and moved by the `Animator` beside it, if there is one. A camera that looks a
/// human into the face from nearby sees a portrait with all its details.
///
/// Its parts are objects below it, by these names and those of `FigureLook::points`: Body, Neck, Head, Wrist_L,
/// Wrist_R, WeaponHolder_L, WeaponHolder_R and, when it holds something, Sword and Shield. Weapons and effects put
/// below them move along. Body and Head have a renderer (`FigurePart`), Sword and Shield an `Item`.
///
/// Material values of Body and Head: see `Tinge`. "_Skincolor1" and "_Skincolor2" of Body replace the look's colours.
class Figure : public Renderer {
public:
    FigureLook look;
    REFLECT(Figure, look)

    /// Shows somebody else; what was put below the parts stays.
    void SetLook(FigureLook newLook);

    /// One of the parts; none for a name that it doesn't have.
    SceneObject* FindPart(std::string_view name);
    /// All parts, in a fixed order.
    const std::vector<SceneObject*>& Parts();

    Pose CurrentPose() const;
    /// Where it stands now; upright, whoever looks.
    FigurePlace CurrentPlace() const;

    void OnCreated() override;
    void OnLateFrame() override;
    std::uint32_t Passes() const override { return In(ViewPass::Shadows) | In(ViewPass::Bodies); }
    float Reach() const override;
    void Draw(WorldCanvas& canvas, ViewPass pass) override;

private:
    friend class Item;
    /// Which joint of the body an object moves with.
    enum class Joint { Body, Neck, Head, LeftWrist, RightWrist, LeftHand, RightHand };
    struct Part {
        Joint joint;
        glm::vec3 offset{0};
    };

    struct PartPlace {
        glm::vec3 position{0};
        glm::quat rotation{1, 0, 0, 0};
    };

    void Build();
    SceneObject& AddPart(std::string name, Joint joint, const glm::vec3& offset = glm::vec3(0));
    void AddItem(std::string name, const ItemLook& itemLook, Joint joint);
    void PlaceParts();
    FigureRig RigSeenFrom(const glm::vec3& standing) const;
    bool DrawPortrait(WorldCanvas& canvas, const Tinge& tint) const;
    static PartPlace PlaceOf(const FigureRig& rig, const Part& part);

    std::vector<SceneObject*> parts; // children: they live as long as this object
    std::vector<Part> joints;        // of each part
    std::vector<Item*> items;        // that are switched on somewhere below
    Animator* animator = nullptr;    // on the same object or above
    FigurePart* bodyPart = nullptr;
    FigurePart* headPart = nullptr;
};

} // namespace engine
