#pragma once
#include "engine/assets/DataAsset.h"
#include "game/arena/core/Const.h"

#include <string>

namespace arena {

class RecordCheck;

/// Base of all that describes the arena's content. Records are shared, never change and live as long as the app, so a
/// plain pointer to one stays good. Integer times are milliseconds, integer distances and speeds thousandths of a unit.
class ArenaRecord : public engine::DataAsset {
public:
    const std::string& ID() const { return Name(); }
    /// What `--check-content` holds it to. An override calls its base's first.
    virtual void Check(RecordCheck& check) const {}
};

/// Where the records of one kind lie.
struct RecordKind {
    std::string_view folder;
    std::string_view noun; // in messages

    std::string PathOf(std::string_view id) const;
};

/// Where the templates of one kind lie, and what is said when a name leads to none.
struct TemplateKind {
    std::string_view folder;
    std::string_view defaultName; // stands in for an empty name; without one, an empty name is an error
    std::string_view notFound;    // followed by the name in brackets
    std::string_view emptyName = "[] is null or empty";

    std::string_view Resolve(std::string_view name) const { return name.empty() ? defaultName : name; }
    std::string PathOf(std::string_view name) const;
};

namespace templates {
inline constexpr TemplateKind character{"CoreGameplay/Controllers/CharacterControllers/",
                                        Const::DEFAULT_CHARACTER_CONTROLLER_NAME,
                                        "Cannot find character controller for"};
inline constexpr TemplateKind mapProp{"CoreGameplay/Controllers/MapPropControllers/",
                                      Const::DEFAULT_PROP_CONTROLLER_NAME, "Cannot find map prop controller for"};
inline constexpr TemplateKind projectile{"CoreGameplay/Controllers/ProjectileControllers/",
                                         Const::DEFAULT_PROJECTILE_CONTROLLER_NAME,
                                         "Cannot find projectile controller for"};
inline constexpr TemplateKind buff{"CoreGameplay/Controllers/BuffControllers/", Const::DEFAULT_BUFF_CONTROLLER_NAME,
                                   "Cannot buff controller for"};
inline constexpr TemplateKind spell{"CoreGameplay/Controllers/SpellControllers/", "",
                                    "Cannot find controller object for"};
inline constexpr TemplateKind vfx{"CoreGameplay/Controllers/VfxHandlers/", Const::DEFAULT_VFX_HANDLER_NAME,
                                  "Cannot find handler object for"};
inline constexpr TemplateKind equipment{"CoreGameplay/Controllers/EquipmentControllers/",
                                        Const::DEFAULT_EQUIPMENT_CONTROLLER_NAME, "Cannot equipment controller for"};
inline constexpr TemplateKind sfx{"CoreGameplay/Controllers/SfxHandlers/", Const::DEFAULT_SFX_HANDLER_NAME,
                                  "Cannot find handler object for"};
inline constexpr TemplateKind indicator{"CoreGameplay/Controllers/SpellIndicators/", "",
                                        "Cannot find controller object for"};
inline constexpr TemplateKind botScript{"CoreGameplay/Controllers/BotScripts/", "", "Cannot find handler object for",
                                        "Cannot create bot script for path []"};

/// The template of an effect that is not networked has the name of the networked one with "_Local".
std::string VfxName(std::string_view controller, bool useNetwork);
} // namespace templates

namespace records {
inline constexpr RecordKind character{"CoreGameplay/Configs/CharacterDatas", "character"};
inline constexpr RecordKind equipment{"CoreGameplay/Configs/EquipmentDatas", "equipment"};
inline constexpr RecordKind projectile{"CoreGameplay/Configs/ProjectileDatas", "projectile"};
inline constexpr RecordKind mapProp{"CoreGameplay/Configs/LevelPropDatas", "map prop"};
inline constexpr RecordKind buff{"CoreGameplay/Configs/BuffDatas", "buff"};
inline constexpr RecordKind spell{"CoreGameplay/Configs/SpellDatas", "spell"};
inline constexpr RecordKind vfx{"CoreGameplay/Configs/VfxDatas", "vfx"};
inline constexpr RecordKind powerUp{"CoreGameplay/Configs/PowerUpEntityDatas", "power up entity"};
inline constexpr RecordKind indicator{"CoreGameplay/Configs/SpellIndicatorDatas", "spell indicator"};
inline constexpr RecordKind sfx{"CoreGameplay/Configs/SfxDatas", "sfx"};
inline constexpr RecordKind botConfig{"CoreGameplay/Configs/BotConfigs", "bot config"};
} // namespace records

} // namespace arena
