/*
 * Carries out an order for a living object: it resolves the name, loads and tests the template,
 * then either spawns it over the network or copies it locally. It also registers the factories.
 */
#include "game/arena/entities/content/Creators.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/network/Network.h"

#include <fmt/format.h>
#include <stdexcept>

using namespace engine;

namespace arena {

SceneObject& TemplateCreator::Build(const Order& order, Test fits) {
    const std::string_view name = order.kind.Resolve(order.name);
    if (name.empty()) throw std::invalid_argument(std::string(order.kind.emptyName));

    const std::string path = order.kind.PathOf(name);
    const Ref<SceneObject> original = Assets::TryLoad<SceneObject>(path);
    // The test looks at the template itself, and BuildAs depends on it: it dereferences the
    // component of the result without another check.
    if (!original || (fits && !fits(*original)))
        throw std::invalid_argument(fmt::format("{} [{}]", order.kind.notFound, name));

    const Transform& authored = original->GetTransform();
    // A placement replaces position and rotation together; without one the authored pose stays.
    const auto [position, rotation] = order.placement.value_or(Placement{authored.Position(), authored.Rotation()});
    // A networked order ends here: the spawn gets the path and the pose, and no local copy is made
    // below.
    if (order.isNetworked) return network->Spawn(path, {.position = position, .rotation = rotation});

    SceneObject& copy = Instantiate(*original);
    copy.GetTransform().SetPose(position, rotation);
    return copy;
}

template <class... Creators>
static void RegisterNew() {
    (ServiceLocator::Register(std::make_shared<Creators>()), ...);
}

void RegisterCreators() {
    RegisterNew<ArenaSpellCreator, ArenaEntityCreator, ArenaEquipmentCreator, ArenaBuffCreator, ArenaVfxCreator,
                SpellIndicatorCreator, ArenaSfxCreator, ArenaBotScriptCreator>();
}

} // namespace arena
