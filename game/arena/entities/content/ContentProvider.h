/*
 * Looks up records by id. Each getter pairs one RecordKind with a default class and hands both to
 * Get, which has Find load the asset, casts it to the wanted class and has LogMissing report a
 * failure. OnCreated sets what Instance returns, so the component must have been created before a
 * lookup goes through it.
 */
#pragma once
#include "engine/core/Component.h"
#include "game/arena/entities/content/ArenaRecord.h"

namespace arena {

// Declarations are enough for default template arguments; the complete class is needed only where
// a getter is instantiated, because Get casts to it.
class BaseSpellIndicatorData;
class ScriptableBaseBuffData;
class ScriptableBaseCharacterData;
class ScriptableBaseEquipmentData;
class ScriptableBaseMapPropData;
class ScriptableBaseProjectileData;
class ScriptableBaseSfxData;
class ScriptableBaseSpellData;
class ScriptableBaseVfxData;
class ScriptableBotConfig;
class ScriptablePowerUpEntityData;

/// Turns ids into records; a component of the arena's scene. A record that is missing or of another class is logged
/// and gives null. The caller includes the record's header, and may ask for a derived class.
///
///     const auto* crate = AContentProvider::Instance()->GetMapPropData<CratePropData>("crate");
class AContentProvider : public engine::Component {
public:
    REFLECT(AContentProvider)

    /// Null outside the arena's scene.
    static AContentProvider* Instance();

    template <class T = ScriptableBaseSpellData>
    const T* GetSpellData(std::string_view id) const {
        return Get<T>(records::spell, id);
    }
    template <class T = ScriptableBaseCharacterData>
    const T* GetCharacterData(std::string_view id) const {
        return Get<T>(records::character, id);
    }
    template <class T = ScriptableBaseEquipmentData>
    const T* GetEquipmentData(std::string_view id) const {
        return Get<T>(records::equipment, id);
    }
    template <class T = ScriptableBaseProjectileData>
    const T* GetProjectileData(std::string_view id) const {
        return Get<T>(records::projectile, id);
    }
    template <class T = ScriptableBaseBuffData>
    const T* GetBuffData(std::string_view id) const {
        return Get<T>(records::buff, id);
    }
    // Asking for CratePropData with the id of a HealingPointPropData record loads the record,
    // fails the cast and returns null, while the default class accepts both.
    template <class T = ScriptableBaseMapPropData>
    const T* GetMapPropData(std::string_view id) const {
        return Get<T>(records::mapProp, id);
    }
    template <class T = ScriptableBaseVfxData>
    const T* GetVfxData(std::string_view id) const {
        return Get<T>(records::vfx, id);
    }
    template <class T = ScriptablePowerUpEntityData>
    const T* GetPowerUpEntityData(std::string_view id) const {
        return Get<T>(records::powerUp, id);
    }
    template <class T = BaseSpellIndicatorData>
    const T* GetIndicatorData(std::string_view id) const {
        return Get<T>(records::indicator, id);
    }
    template <class T = ScriptableBaseSfxData>
    const T* GetSfxData(std::string_view id) const {
        return Get<T>(records::sfx, id);
    }
    template <class T = ScriptableBotConfig>
    const T* GetBotConfig(std::string_view id) const {
        return Get<T>(records::botConfig, id);
    }

    void OnCreated() override;

private:
    template <class T>
    static const T* Get(const RecordKind& kind, std::string_view id) {
        // The cast of a null pointer is null, so one test covers an absent record and a record of
        // another class; the log words them alike.
        const T* found = dynamic_cast<const T*>(Find(kind, id));
        if (!found) LogMissing(kind, id);
        return found;
    }
    // These two aren't templates, which keeps the asset loader and the log out of this header.
    static const engine::DataAsset* Find(const RecordKind& kind, std::string_view id);
    static void LogMissing(const RecordKind& kind, std::string_view id);
};

} // namespace arena
