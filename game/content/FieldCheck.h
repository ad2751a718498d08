#pragma once
#include <limits>
#include <optional>
#include <string_view>

namespace game {

/// The families of classes that rows refer to by name. Each has its own names.
enum class ScriptKind { Spell, BuffEffect, BuffCondition, Projectile, VfxPlugin, GameScript };

/// What must be true of some fields of a row. Rows list theirs beside the fields; `CheckContent` goes through them.
///
///     static constexpr FieldCheck checks[]{
///         {.fields = "CastSfxID HitSfxID", .linksTo = "SfxPlayDatas"},
///         {.fields = "ProjectileDataID", .linksTo = "ProjectileDatas", .when = "ProjectilePerLaunch"},
///         {.fields = "Items.ItemId", .linksTo = "GameItemConfig"},
///         {.fields = "Name LifeTime", .needed = true},
///         {.fields = "Volume", .min = 0, .max = 1},
///         {.fields = "ItemCounts", .pairsWith = "ItemIDs"},
///         {.fields = "OverrideLogicScript", .script = ScriptKind::Spell, .labelsIn = "AdditionalDatas"},
///         {.fields = "IconPath", .assetIn = ""},
///     };
struct FieldCheck {
    std::string_view fields;  // one or several; lists are checked item by item, and a point leads into records
    std::string_view linksTo; // the table that has a row for each id; -1 names none
    bool zeroIsNone = false;  // the same for 0
    bool needed = false;      // 0, an empty text or an empty list was forgotten
    double min = -std::numeric_limits<double>::infinity();
    double max = std::numeric_limits<double>::infinity();
    std::string_view pairsWith;       // a list of the same length
    std::optional<ScriptKind> script; // the text names a script of this kind; see Scripts.h
    std::string_view labelsIn;        // and this list has the labels that it reads
    /// The text names an asset below this folder, such as "Sfx/". Anywhere with "", where it can also be an icon.
    std::optional<std::string_view> assetIn;
    std::string_view when; // only checked while this field of the row is not 0, false or empty
};

} // namespace game
