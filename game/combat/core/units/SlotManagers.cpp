#include "game/combat/core/units/SlotManagers.h"

#include "engine/models/Figure.h"

#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

namespace game {
namespace {

template <class T>
void AddSlot(SlotMap<T>& slots, std::string_view name, const engine::Ref<T>& object) {
    if (slots.contains(name)) throw std::invalid_argument(fmt::format("the model slot '{}' is listed twice", name));
    slots[name] = object;
}

template <class T>
T* FindSlot(const SlotMap<T>& slots, std::string_view name) {
    auto found = slots.find(name);
    return found == slots.end() ? nullptr : found->second.Get();
}

/// Adds the parts of the model's figure, or their renderers, under the names that the list has left free.
template <class T>
void AddFigureParts(SlotMap<T>& slots, const engine::SceneObject& model) {
    auto* figure = model.GetInChildren<engine::Figure>(true);
    if (!figure) return;
    for (engine::SceneObject* part : figure->Parts()) {
        if (slots.contains(part->Name())) continue;
        if constexpr (std::is_same_v<T, engine::SceneObject>) {
            slots[part->Name()] = part;
        } else if (T* renderer = part->GetComponent<T>()) {
            slots[part->Name()] = renderer;
        }
    }
}

template <class Manager>
Manager* ManagerOf(engine::SceneObject& model) {
    if (auto* listed = model.GetComponent<Manager>()) return listed;
    return model.GetInChildren<engine::Figure>(true) ? &model.AddComponent<Manager>() : nullptr;
}

} // namespace

void BaseBoneManager::InitBones() {
    bones.clear();
    AddListed(bones);
    AddFigureParts(bones, GetObject());
    boneInitialized = true;
}

engine::SceneObject* BaseBoneManager::GetBone(std::string_view name) {
    if (!boneInitialized) InitBones();
    return FindSlot(bones, name);
}

void ChampionBoneManager::AddListed(SlotMap<engine::SceneObject>& slots) const {
    for (const auto& listed : externalBones) AddSlot(slots, engine::EnumName(listed.boneType), listed.Bone);
}

void MonsterBoneManager::AddListed(SlotMap<engine::SceneObject>& slots) const {
    for (const auto& listed : externalBones) AddSlot(slots, listed.Name, listed.Bone);
}

void BaseBodyPartManager::InitParts() {
    parts.clear();
    AddListed(parts);
    AddFigureParts(parts, GetObject());
}

engine::SceneObject* BaseBodyPartManager::GetBodyPart(std::string_view name) const {
    return FindSlot(parts, name);
}

void ChampionBodyPartManager::TurnOffPart(ExternalBodyParts type) {
    auto listed = std::ranges::find(externalParts, type, &ExternalBodyPartData::partType);
    engine::SceneObject* part =
        listed == externalParts.end() ? GetBodyPart(engine::EnumName(type)) : listed->Part.Get();
    if (part) part->SetActive(false);
}

void ChampionBodyPartManager::AddListed(SlotMap<engine::SceneObject>& slots) const {
    for (const auto& listed : externalParts) AddSlot(slots, engine::EnumName(listed.partType), listed.Part);
}

void MonsterBodyPartManager::AddListed(SlotMap<engine::SceneObject>& slots) const {
    for (const auto& listed : externalParts) AddSlot(slots, listed.Name, listed.Part);
}

void BaseGraphicPartManager::InitParts() {
    parts.clear();
    AddListed(parts);
    AddFigureParts(parts, GetObject());
}

engine::Renderer* BaseGraphicPartManager::GetGraphicPart(std::string_view name) const {
    return FindSlot(parts, name);
}

void ChampionGraphicPartManager::AddListed(SlotMap<engine::Renderer>& slots) const {
    for (const auto& listed : externalParts) AddSlot(slots, engine::EnumName(listed.partType), listed.Graphic);
}

void MonsterGraphicPartManager::AddListed(SlotMap<engine::Renderer>& slots) const {
    for (const auto& listed : graphicParts) AddSlot(slots, listed.Name, listed.Graphic);
}

void InitSlotManagers(engine::SceneObject& model) {
    if (auto* bones = ManagerOf<BaseBoneManager>(model)) bones->InitBones();
    if (auto* parts = ManagerOf<BaseBodyPartManager>(model)) parts->InitParts();
    if (auto* renderers = ManagerOf<BaseGraphicPartManager>(model)) renderers->InitParts();
}

} // namespace game
