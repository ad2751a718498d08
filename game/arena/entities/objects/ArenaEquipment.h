#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Component.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

#include <span>
#include <string>

namespace arena {

class ArenaEntity;
class ArenaObjectModel;
class ScriptableBaseEquipmentData;
struct KeyValuePairData;

/// What a client shows of a piece of a hero's equipment. It is not networked, and the plain kind shows nothing.
class ArenaEquipment : public engine::Component {
public:
    REFLECT(ArenaEquipment, graphicHolder)

    void LoadData(const ScriptableBaseEquipmentData& data);
    virtual void LoadAdditionalData(std::span<const KeyValuePairData> additionalDatas) {}
    /// Loads the model and puts it on the actor, without waiting for that.
    virtual void AttachToActor(ArenaEntity& graphic) {}
    // Its actor is in a bush, or no longer.
    virtual void ShowBushGraphic(bool canSeeThrough) {}
    virtual void HideBushGraphic() {}

    const ScriptableBaseEquipmentData* EquipmentData() const { return equipmentData; }
    engine::SceneObject* GraphicHolder() const { return graphicHolder.Get(); }
    engine::SceneObject& GetContainer() const { return GetObject(); }
    ArenaObjectModel* ObjectModel() const { return objectModel.Get(); }
    /// None until it has loaded.
    engine::SceneObject* GetModel() const { return model.Get(); }
    // These two also hold for a model that loads later.
    void ShowModel(bool show);
    /// Nothing is left of it at 0.
    void SetRenderAlpha(float value);

    void OnDestroyed() override;

protected:
    void SetModel(engine::SceneObject& newModel);

private:
    void ApplyLook();

    engine::Ref<ArenaObjectModel> objectModel;
    const ScriptableBaseEquipmentData* equipmentData = nullptr;
    engine::Ref<engine::SceneObject> graphicHolder;
    engine::Ref<engine::SceneObject> model;
    bool isModelShown = true;
    float alpha = 1;
};

/// A weapon in its hero's hand. Without the bone that its record names, it hangs on the hero's model.
class WeaponEquipment : public ArenaEquipment {
public:
    static constexpr char ATTACH_BONE_KEY[] = "attach_bone";
    REFLECT_DERIVED(WeaponEquipment, ArenaEquipment)

    void LoadAdditionalData(std::span<const KeyValuePairData> additionalDatas) override;
    /// A later call replaces the model of an earlier one.
    void AttachToActor(ArenaEntity& graphic) override;
    void ShowBushGraphic(bool canSeeThrough) override;
    void HideBushGraphic() override;

private:
    engine::Task<> Attach(engine::Ref<ArenaEntity> graphic, engine::CancelToken token);

    std::string boneToAttach;
    engine::CancelSource attaching;
};

} // namespace arena
