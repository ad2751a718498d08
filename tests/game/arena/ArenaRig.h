#pragma once
#include "engine/core/App.h"
#include "engine/network/Network.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/entities/ArenaHero.h"
#include "game/arena/session/core/EntityManager.h"
#include "tests/CaughtLog.h"
#include "tests/TestFolder.h"

#include <functional>
#include <map>
#include <memory>

namespace engine {
class Classes;
class MemoryNetwork;
} // namespace engine

namespace arena {
class CoreGameplayGameController;
}

/// A running match without seats, map or screens: a server on open ground, and as many clients as have joined. It
/// walks the entities every frame and carries out damage, heals and buffs. The dead leave the entity manager. Clients
/// show effects and numbers, and play sounds.
///
/// The server's app is the current one. A mirror is read inside `On`, where its client is.
///
///     ArenaRig rig;
///     ArenaHero& fox = rig.Hero({.id = "101001", .weapon = "201001"});
///     ArenaHero& target = rig.Hero({.at = {0, 0, 3}});   // a dummy
///     ArenaRig::Client& client = rig.Join();
///     fox.Attack({0, 0, 1});
///     rig.Run(1);
///     EXPECT_EQ(client.On(target, &ArenaHero::GetCurrentHp), target.GetCurrentHp());
///     EXPECT_EQ(rig.Mistakes(), "");
class ArenaRig : public CaughtLog {
public:
    struct Options {
        /// Files beside those that ship, by their path below `assets/`: "content/Mine.json".
        std::map<std::string, std::string> files;
        std::function<void(engine::Classes&)> addClasses; // of the test's own
        std::function<void()> furnish;                    // builds the scene's other objects, in every app
        std::uint64_t seed = 1;
    };

    struct HeroOptions {
        /// "dummy" has no spells, 1000 HP, 100 ATK and a speed of 4, and neither defends, evades nor crits.
        std::string id = "dummy";
        std::string weapon = "bare_hands"; // which leaves the hero its own attack
        glm::vec3 at{0};
        float yaw = 0; // degrees; 0 faces along z
        std::optional<arena::CharacterBaseStatData> stats;
        std::vector<std::string> passives;
        int passiveLevel = 0;
        int skin = 0;
        bool regenerates = false;
    };

    class Client {
    public:
        engine::App app{{.virtualTime = true}};

        /// Runs the action in this client's app.
        template <class Action>
        auto On(Action action) {
            engine::App::Scope scope(app);
            return action();
        }
        /// The same, given the mirror of a component of the server. Throws when it has none.
        template <class C, class Action>
        auto On(const C& original, Action action) {
            C* mirror = Mirror(original);
            if (!mirror) throw std::logic_error("the client has no such mirror");
            engine::App::Scope scope(app);
            return std::invoke(action, *mirror);
        }
        /// Null until it has arrived.
        template <class C>
        C* Mirror(const C& original) {
            engine::App::Scope scope(app);
            return dynamic_cast<C*>(engine::network->Find(original.ObjectId(), original.ComponentIndex()));
        }

        /// Makes it the client of this hero's player, who then owns the hero and its spells.
        void Play(arena::ArenaHero& hero);
        /// What a camera above this point sees.
        void SavePicture(const std::filesystem::path& file, glm::vec3 center = {}, float distance = 16);

    private:
        friend class ArenaRig;
        explicit Client(engine::App& server) : backToServer(server) {}
        engine::App::Scope backToServer;
    };

    ArenaRig();
    explicit ArenaRig(Options options);
    ~ArenaRig();

    /// Created as a match does it, and activated. Takes a frame, after which it has its id. Player ids count from 1.
    arena::ArenaHero& Hero(const HeroOptions& hero);
    arena::ArenaHero& Hero(glm::vec3 at = {}) { return Hero({.at = at}); }
    /// Connects a client, and runs until it shows what is there.
    Client& Join();

    /// Steps the server, then each client.
    void Frame(double length = 1.0 / 60);
    void Run(double seconds, double frameLength = 1.0 / 60);
    /// Long enough for clients to show what the server has done, and to load what they need for it.
    void Settle() { Run(0.3); }

    // As an ability posts them.
    void Hit(arena::ArenaEntity& target, float damage, arena::ArenaEntity* from = nullptr);
    void Heal(arena::ArenaEntity& target, float amount);
    void Buff(arena::ArenaEntity& target, std::string buffId, arena::ArenaEntity* from = nullptr);

    arena::CoreEntityManager& Entities() const;
    arena::CoreGameplayGameController& Controller() const;

    TestFolder folder;
    std::shared_ptr<engine::MemoryNetwork> wires; // its delay and loss may be set at any time
    engine::App server{{.role = engine::App::Role::Server, .virtualTime = true}};

private:
    void SetUpApp();

    Options options;
    std::vector<std::unique_ptr<Client>> clients;
};
