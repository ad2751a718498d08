#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/SceneObject.h"
#include "engine/data/OrderedMap.h"
#include "engine/view/Renderer.h"

#include <string>
#include <string_view>
#include <vector>

// A model names its bones, body parts and renderers through three managers on its top object, so that skills and
// equipment can ask for "Wrist_R" without knowing how the model is built. A manager offers what its template lists and
// all parts of the `Figure` beside it. A name that is listed twice throws `std::invalid_argument`.

namespace game {

enum class ExternalBones { WeaponHolder_L, WeaponHolder_R, Wrist_L, Wrist_R, Sword, Shield, Head, Body, Neck };
REFLECT_ENUM(ExternalBones, WeaponHolder_L, WeaponHolder_R, Wrist_L, Wrist_R, Sword, Shield, Head, Body, Neck)

enum class ExternalBodyParts { WeaponHolder_L, WeaponHolder_R, Wrist_L, Wrist_R, Sword, Shield, Head, Body };
REFLECT_ENUM(ExternalBodyParts, WeaponHolder_L, WeaponHolder_R, Wrist_L, Wrist_R, Sword, Shield, Head, Body)

using ExternalGraphicParts = ExternalBodyParts;

template <class T>
using SlotMap = engine::OrderedMap<std::string, engine::Ref<T>>;

// Bones

struct ExternalBoneData {
    ExternalBones boneType{};
    engine::Ref<engine::SceneObject> Bone;
    REFLECT(ExternalBoneData, boneType, Bone)
};

struct BoneData {
    std::string Name;
    engine::Ref<engine::SceneObject> Bone;
    REFLECT(BoneData, Name, Bone)
};
using ExternalMonsterBoneData = BoneData;

/// The places of a model that equipment and effects are attached to.
class BaseBoneManager : public engine::Component {
public:
    REFLECT(BaseBoneManager)

    const SlotMap<engine::SceneObject>& Bones() const { return bones; }
    void InitBones();
    /// None when the model has no such bone. Calls `InitBones` if nobody has.
    engine::SceneObject* GetBone(std::string_view name);

protected:
    virtual void AddListed(SlotMap<engine::SceneObject>& slots) const {}

private:
    SlotMap<engine::SceneObject> bones;
    bool boneInitialized = false;
};

class ChampionBoneManager : public BaseBoneManager {
public:
    std::vector<ExternalBoneData> externalBones;
    REFLECT(ChampionBoneManager, externalBones)

protected:
    void AddListed(SlotMap<engine::SceneObject>& slots) const override;
};

class MonsterBoneManager : public BaseBoneManager {
public:
    std::vector<ExternalMonsterBoneData> externalBones;
    REFLECT(MonsterBoneManager, externalBones)

protected:
    void AddListed(SlotMap<engine::SceneObject>& slots) const override;
};

/// Names its bones freely, as monsters do.
class EquipmentBoneManager : public MonsterBoneManager {
public:
    REFLECT_DERIVED(EquipmentBoneManager, MonsterBoneManager)
};

// Body parts

struct ExternalBodyPartData {
    ExternalBodyParts partType{};
    engine::Ref<engine::SceneObject> Part;
    REFLECT(ExternalBodyPartData, partType, Part)
};

struct ExternalMonsterBodyPart {
    std::string Name;
    engine::Ref<engine::SceneObject> Part;
    REFLECT(ExternalMonsterBodyPart, Name, Part)
};

/// The objects of a model that come and go, such as a sword.
class BaseBodyPartManager : public engine::Component {
public:
    REFLECT(BaseBodyPartManager)

    const SlotMap<engine::SceneObject>& Parts() const { return parts; }
    void InitParts();
    /// None when the model has no such part, and before `InitParts`.
    engine::SceneObject* GetBodyPart(std::string_view name) const;

protected:
    virtual void AddListed(SlotMap<engine::SceneObject>& slots) const {}

private:
    SlotMap<engine::SceneObject> parts;
};

class ChampionBodyPartManager : public BaseBodyPartManager {
public:
    std::vector<ExternalBodyPartData> externalParts;
    REFLECT(ChampionBodyPartManager, externalParts)

    /// Hides the first part of that type.
    void TurnOffPart(ExternalBodyParts type);

protected:
    void AddListed(SlotMap<engine::SceneObject>& slots) const override;
};

class MonsterBodyPartManager : public BaseBodyPartManager {
public:
    std::vector<ExternalMonsterBodyPart> externalParts;
    REFLECT(MonsterBodyPartManager, externalParts)

protected:
    void AddListed(SlotMap<engine::SceneObject>& slots) const override;
};

// Renderers

struct ExternalGraphicPartData {
    ExternalGraphicParts partType{};
    engine::Ref<engine::Renderer> Graphic;
    REFLECT(ExternalGraphicPartData, partType, Graphic)
};

struct ExternalMonsterGraphicPart {
    std::string Name;
    engine::Ref<engine::Renderer> Graphic;
    REFLECT(ExternalMonsterGraphicPart, Name, Graphic)
};

/// The renderers of a model whose materials flash, burn and freeze.
class BaseGraphicPartManager : public engine::Component {
public:
    REFLECT(BaseGraphicPartManager)

    const SlotMap<engine::Renderer>& Parts() const { return parts; }
    void InitParts();
    /// None when the model has no such renderer, and before `InitParts`.
    engine::Renderer* GetGraphicPart(std::string_view name) const;

protected:
    virtual void AddListed(SlotMap<engine::Renderer>& slots) const {}

private:
    SlotMap<engine::Renderer> parts;
};

class ChampionGraphicPartManager : public BaseGraphicPartManager {
public:
    std::vector<ExternalGraphicPartData> externalParts;
    REFLECT(ChampionGraphicPartManager, externalParts)

protected:
    void AddListed(SlotMap<engine::Renderer>& slots) const override;
};

class MonsterGraphicPartManager : public BaseGraphicPartManager {
public:
    std::vector<ExternalMonsterGraphicPart> graphicParts;
    REFLECT(MonsterGraphicPartManager, graphicParts)

protected:
    void AddListed(SlotMap<engine::Renderer>& slots) const override;
};

/// Initialises the three managers of a model. A `Figure` whose template lists none gets the base ones.
void InitSlotManagers(engine::SceneObject& model);

} // namespace game
