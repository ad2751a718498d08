#pragma once
#include "engine/core/App.h"
#include "engine/core/TypeName.h"
#include "game/content/FieldCheck.h"

#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct SpellData;

/// A labelled value that a script requires of the row that names it.
struct ScriptLabel {
    constexpr ScriptLabel(const char* name, std::string_view linksTo = {}) : name(name), linksTo(linksTo) {}

    std::string_view name;
    std::string_view linksTo; // the table that has a row for it, when it is an id
};

/// What a script reads from its row. The script declares it in optional public members:
///
///     static constexpr ScriptLabel labels[]{"detect_angle", {"ball_id", "ProjectileDatas"}};
///     static constexpr std::string_view firstCookieLinksTo = "SpellDatas";
///     static void CheckRow(const game::SpellData& row);
struct ScriptInfo {
    std::span<const ScriptLabel> labels;
    std::string_view firstCookieLinksTo;          // for buff effects whose first cookie is an id
    void (*checkRow)(const SpellData&) = nullptr; // throws `std::invalid_argument` for a row that a spell can't use
};

/// All registered scripts, against which `--check-content` checks the rows. The scripts' creators fill it.
class ScriptCatalog {
public:
    template <class Script>
    void Add(ScriptKind kind, std::string name = engine::TypeName<Script>()) {
        ScriptInfo& info = scripts[kind][std::move(name)];
        if constexpr (requires { Script::labels; }) info.labels = Script::labels;
        if constexpr (requires { Script::firstCookieLinksTo; }) info.firstCookieLinksTo = Script::firstCookieLinksTo;
        if constexpr (requires { &Script::CheckRow; }) info.checkRow = &Script::CheckRow;
    }
    /// Null for an unknown name.
    const ScriptInfo* Find(ScriptKind kind, std::string_view name) const;
    const auto& All() const { return scripts; }

private:
    std::map<ScriptKind, std::map<std::string, ScriptInfo, std::less<>>> scripts;
};

inline const engine::PerApp<ScriptCatalog> scriptCatalog;

/// Creates the scripts of one kind by name, passing `Arguments` to their constructors.
///
///     using ProjectileScripts = ScriptRegistry<ScriptKind::Projectile, ProjectileScript>;
///     ProjectileScripts::Add<OrbitProjectile>();                      // in the folder's class list
///     auto script = ProjectileScripts::Create(row.ProjectileScript);
template <ScriptKind kind, class Base, class... Arguments>
class ScriptRegistry {
public:
    /// Rows refer to the script by its class name, unless another name is given.
    template <class Script>
    static void Add(std::string name = engine::TypeName<Script>()) {
        scriptCatalog->Add<Script>(kind, name);
        (*creators)[std::move(name)] = [](Arguments... arguments) -> std::shared_ptr<Base> {
            return std::make_shared<Script>(std::forward<Arguments>(arguments)...);
        };
    }

    static bool Has(std::string_view name) { return creators->contains(name); }

    static std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const auto& [name, creator] : *creators) names.push_back(name);
        return names;
    }

    /// Null for an unknown name.
    static std::shared_ptr<Base> Create(std::string_view name, Arguments... arguments) {
        auto found = creators->find(name);
        return found == creators->end() ? nullptr : found->second(std::forward<Arguments>(arguments)...);
    }

private:
    using Creator = std::shared_ptr<Base> (*)(Arguments...);
    inline static const engine::PerApp<std::map<std::string, Creator, std::less<>>> creators;
};

} // namespace game
