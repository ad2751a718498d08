#include "engine/models/Figure.h"

#include "engine/animation/Animator.h"
#include "engine/core/Rotation.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/models/FigurePainter.h"
#include "engine/models/Item.h"
#include "engine/models/Portrait.h"
#include "engine/view/Camera.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {
namespace {

constexpr float breath = 1.7f;          // seconds; of a figure without an animator
constexpr float smallestPortrait = 240; // canvas units
constexpr float steepestPortrait = 20;  // degrees
constexpr Color shadow = Rgb(0x141B40, 105);

/// The look in the skin colours of a material, if it has any; `place` keeps it then.
const FigureLook& Recoloured(const FigureLook& look, const Material& material, FigureLook& place) {
    if (!material.colors.contains("_Skincolor1")) return look;
    place = look;
    place.color = material.ColorOf("_Skincolor1", look.color);
    place.shade = material.ColorOf("_Skincolor2", look.shade);
    return place;
}

} // namespace

void Figure::OnCreated() {
    Build();
}

void Figure::SetLook(FigureLook newLook) {
    look = std::move(newLook);
    for (SceneObject* part : parts) {
        bool isOwnItem = part->Name() == "Sword" || part->Name() == "Shield";
        if (Item* item = isOwnItem ? part->GetComponent<Item>() : nullptr) {
            item->look = part->Name() == "Sword" ? look.weapon : look.offHand;
        }
    }
    parts.clear();
    joints.clear();
    Build();
}

void Figure::Build() {
    if (!parts.empty()) return;
    animator = GetInParents<Animator>();
    AddPart("Body", Joint::Body);
    AddPart("Neck", Joint::Neck);
    AddPart("Head", Joint::Head);
    AddPart("Wrist_L", Joint::LeftWrist);
    AddPart("Wrist_R", Joint::RightWrist);
    AddPart("WeaponHolder_L", Joint::LeftHand);
    AddPart("WeaponHolder_R", Joint::RightHand);
    auto rendererOf = [](SceneObject& part) {
        FigurePart* known = part.GetComponent<FigurePart>();
        return known ? known : &part.AddComponent<FigurePart>();
    };
    bodyPart = rendererOf(*parts[0]);
    headPart = rendererOf(*parts[2]);

    if (look.weapon.shape != ItemShape::None) AddItem("Sword", look.weapon, Joint::RightHand);
    if (look.offHand.shape != ItemShape::None) AddItem("Shield", look.offHand, Joint::LeftHand);
    for (const FigurePoint& point : look.points) {
        auto named = std::ranges::find(parts, point.part, &SceneObject::Name);
        AddPart(point.name, named == parts.end() ? Joint::Body : joints[named - parts.begin()].joint, point.offset);
    }
    PlaceParts();
}

SceneObject& Figure::AddPart(std::string name, Joint joint, const glm::vec3& offset) {
    // A template may have put something below a part already.
    SceneObject* part = GetObject().Find(name);
    if (!part) part = &SceneObject::Create(std::move(name), {.parent = &GetObject()});
    part->SetLayer(GetObject().Layer());
    parts.push_back(part);
    joints.push_back({joint, offset});
    return *part;
}

void Figure::AddItem(std::string name, const ItemLook& itemLook, Joint joint) {
    SceneObject& part = AddPart(std::move(name), joint);
    Item* item = part.GetComponent<Item>();
    if (!item) item = &part.AddComponent<Item>();
    item->look = itemLook;
}

SceneObject* Figure::FindPart(std::string_view name) {
    Build();
    auto found = std::ranges::find(parts, name, &SceneObject::Name);
    return found == parts.end() ? nullptr : *found;
}

const std::vector<SceneObject*>& Figure::Parts() {
    Build();
    return parts;
}

float Figure::Reach() const {
    return look.height * GetTransform().Scale().y * 1.6f;
}

Pose Figure::CurrentPose() const {
    if (animator) return animator->CurrentPose();
    return PoseOf(Motion::Stand, static_cast<float>(std::fmod(Time::Now() / breath, 1.0)));
}

FigurePlace Figure::CurrentPlace() const {
    const Transform& place = GetTransform();
    return {.ground = place.Position(), .yaw = Rotation::YawOf(place.Forward()), .scale = place.Scale().y};
}

FigureRig Figure::RigSeenFrom(const glm::vec3& standing) const {
    FigurePlace place = CurrentPlace();
    place.standing = standing;
    return FigureRig(look, CurrentPose(), place);
}

Figure::PartPlace Figure::PlaceOf(const FigureRig& rig, const Part& part) {
    PartPlace place;
    switch (part.joint) {
    case Joint::Body: place = {(rig.hips + rig.chest) * 0.5f, rig.body}; break;
    case Joint::Neck: place = {glm::mix(rig.chest, rig.head, 0.35f), rig.body}; break;
    case Joint::Head: place = {rig.head, rig.headTurn}; break;
    case Joint::LeftWrist: place = {glm::mix(rig.left.shoulder, rig.left.hand, 0.8f), rig.body}; break;
    case Joint::RightWrist: place = {glm::mix(rig.right.shoulder, rig.right.hand, 0.8f), rig.body}; break;
    case Joint::LeftHand: place = {rig.left.hand, rig.hold}; break;
    case Joint::RightHand: place = {rig.right.hand, rig.hold}; break;
    }
    place.position += place.rotation * part.offset * rig.height;
    return place;
}

void Figure::OnLateFrame() {
    PlaceParts();
}

void Figure::PlaceParts() {
    FigureRig rig = RigSeenFrom(Camera::Standing());
    const Transform& own = GetTransform();
    glm::quat back = glm::inverse(own.Rotation());
    for (std::size_t i = 0; i < parts.size(); ++i) {
        PartPlace place = PlaceOf(rig, joints[i]);
        Transform& part = parts[i]->GetTransform();
        part.SetLocalPosition(back * (place.position - own.Position()) / own.Scale());
        part.SetLocalRotation(back * place.rotation);
    }
}

bool Figure::DrawPortrait(WorldCanvas& canvas, const Tinge& tint) const {
    const Projection& projection = canvas.GetProjection();
    const Transform& place = GetTransform();
    Projection::Spot feet = canvas.At(place.Position());
    float height = look.height * place.Scale().y * feet.scale;
    if (look.shape != BodyShape::Human || height < smallestPortrait || projection.Pitch() > steepestPortrait)
        return false;
    if (glm::dot(place.Forward(), projection.forward) > -0.5f) return false;

    Pose pose = CurrentPose();
    Portrait portrait{.look = look, .pose = pose, .tint = tint};
    for (const Item* item : items) {
        (joints[item->part].joint == Joint::LeftHand ? portrait.offHand : portrait.weapon) = item->look;
    }
    portrait.Draw(canvas.Flat(), feet.at, height);
    return true;
}

void Figure::Draw(WorldCanvas& canvas, ViewPass pass) {
    Build();
    Tinge body = Tinge::Of(bodyPart->GetMaterial());
    if (pass == ViewPass::Shadows) {
        float radius = look.height * look.width * GetTransform().Scale().y * 0.34f;
        glm::vec3 ground = GetTransform().Position();
        ground.y = 0;
        return canvas.Disc(ground, radius, shadow.Faded(body.alpha));
    }

    if (DrawPortrait(canvas, body)) return;
    FigureRig rig = RigSeenFrom(canvas.GetProjection().Standing());
    FigureLook recoloured;
    std::array<HeldItem, 6> held;
    std::size_t count = 0;
    for (const Item* item : items) {
        if (item->look.shape == ItemShape::None || count == held.size()) continue;
        PartPlace place = PlaceOf(rig, joints[item->part]);
        Tinge tint = Tinge::Of(item->GetMaterial());
        tint.alpha *= body.alpha;
        held[count++] = {&item->look, place.position, place.rotation, tint, rig.height};
    }
    FigurePainter(canvas, Recoloured(look, bodyPart->GetMaterial(), recoloured), rig,
                  {.body = body,
                   .head = Tinge::Of(headPart->GetMaterial()),
                   .items = std::span(held.data(), count),
                   .time = static_cast<float>(std::fmod(Time::Now(), 1000.0))})
        .Draw();
}

} // namespace engine
