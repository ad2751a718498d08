#include "tests/game/arena/ArenaRig.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "engine/core/Rotation.h"
#include "engine/core/Time.h"
#include "engine/draw/Picture.h"
#include "engine/network/MemoryNetwork.h"
#include "engine/view/Camera.h"
#include "game/arena/abilities/framework/ArenaSpell.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/session/core/GameController.h"
#include "game/arena/world/powerups/PowerUpCreator.h"
#include "game/arena/world/powerups/PowerUpEntity.h"
#include "game/flow/GameClasses.h"
#include "tests/game/arena/DummyHero.h"

#include <fstream>

using namespace arena;
using namespace engine;

namespace {

constexpr std::uint16_t rigPort = 7770;

/// A match that is always in full swing.
class EndlessMatch : public CoreGameplayGameController {
public:
    Task<std::shared_ptr<IGameResult>> StartGame(std::shared_ptr<IGameData>) override { co_return nullptr; }
    void ForceStop() override {}
    int GetCurrentState() const override { return 5; } // playing
    void OnPlayerJoin(ArenaNetworkPlayer&) override {}
    void OnPlayerLeft(ArenaNetworkPlayer&) override {}

    void AddEntityToManager(ArenaEntity& entity) override {
        CoreGameplayGameController::AddEntityToManager(entity);
        Manager().AddEntity(entity);
    }
    ArenaEntity* FindNearestEntity(const glm::vec3& position, const EntityFilter& fits) const override {
        return Manager().FindNearestEntity(position, fits);
    }
    std::vector<ArenaEntity*> FilterEntity(const EntityFilter& fits) const override {
        return Manager().FilterEntity(fits);
    }

    void OnFrame() override {
        if (IsServer()) Manager().RefreshEntities(Time::Delta());
    }
    void OnLateFrame() override {
        if (IsServer()) Manager().LateRefreshEntities(Time::Delta());
    }

private:
    static CoreEntityManager& Manager() { return *ServiceLocator::GetService<CoreEntityManager>(); }

    void OnCharacterDie(const CharacterDieData& data) override {
        Manager().RemoveEntity(data.victim.Get());
        if (!dynamic_cast<ArenaHero*>(data.victim.Get())) data.victim->Remove();
    }
    void OnCreatePowerUp(const CreatePowerUpEventData& data) override {
        const auto* row = AContentProvider::Instance()->GetPowerUpEntityData(data.powerUpId);
        if (!row) return;
        PowerUpEntity& powerUp = PowerUpCreator().CreatePowerUpEntity("", data.position, {1, 0, 0, 0});
        powerUp.InitializePowerUpEntity(*row);
        AddEntityToManager(powerUp);
    }
    void OnEntityBushVisionChange(BushVisionHandler* vision) override {
        ArenaEntity& entity = *vision->OwnerEntity();
        if (!vision->IsInBush()) return entity.HideBushGraphic();
        entity.ShowBushGraphic(localHero && (localHero == &entity || vision->CanBeSeen(*localHero)));
    }
};

} // namespace

ArenaRig::ArenaRig() : ArenaRig(Options{}) {}

ArenaRig::ArenaRig(Options given) : wires(std::make_shared<MemoryNetwork>()), options(std::move(given)) {
    options.files.emplace("content/ArenaRig.json", dummyHeroRecords);
    for (const auto& [path, text] : options.files) {
        std::filesystem::create_directories((folder.path / path).parent_path());
        std::ofstream(folder.path / path) << text;
    }
    SetUpApp();
    network->StartServer({.port = rigPort});
    Frame();
}

ArenaRig::~ArenaRig() {
    while (!clients.empty()) clients.pop_back(); // the newest first, as each hands back the current app
}

void ArenaRig::SetUpApp() {
    Random::Seed(options.seed);
    game::AddGameClasses(*classes);
    if (options.addClasses) options.addClasses(*classes);
    Assets::AddFolder(folder.path);

    SceneObject::Create("Content").AddComponent<AContentProvider>();
    RegisterCreators();
    ServiceLocator::Register<CoreEntityManager>(&SceneObject::Create("Entities").AddComponent<ArenaPvpEntityManager>());
    SceneObject::Create("Match").AddComponent<EndlessMatch>();
    Instantiate(*Assets::Load<SceneObject>("CoreGameplay/EventServices"));
    if (options.furnish) options.furnish();
    network->Use(wires);
}

ArenaRig::Client& ArenaRig::Join() {
    Client& client = *clients.emplace_back(new Client(server));
    client.On([&] {
        SetUpApp();
        network->StartClient({.port = rigPort});
    });
    Run(0.5 + 6 * wires->delay);
    return client;
}

ArenaHero& ArenaRig::Hero(const HeroOptions& wanted) {
    const auto* data = AContentProvider::Instance()->GetCharacterData(wanted.id);
    const auto* weapon = AContentProvider::Instance()->GetEquipmentData(wanted.weapon);
    if (!data || !weapon) throw std::invalid_argument(Mistakes());

    const glm::quat facing = Rotation::FromYaw(wanted.yaw);
    auto& hero = ServiceLocator::GetService<ArenaEntityCreator>()->CreateCharacter<ArenaHero>(
        data->entityLogicController, wanted.at, facing);
    hero.InitializeHero(*weapon, *data, wanted.skin, wanted.stats ? &*wanted.stats : nullptr);
    hero.InitializeNftPassiveSpells(wanted.passives, wanted.passiveLevel);

    const int playerId = static_cast<int>(Entities().UserHeroes.size()) + 1;
    Entities().SetUserHero(playerId, &hero);
    hero.Initialize(wanted.at, facing);
    hero.SetTeam(ArenaTeam::Free);
    hero.SetName(fmt::format("Player {}", playerId));
    Controller().AddEntityToManager(hero);
    if (wanted.regenerates) Buff(hero, Const::ARENA_REGEN_BUFF_ID, &hero);
    hero.SetActivated(true);
    Frame();
    return hero;
}

void ArenaRig::Frame(double length) {
    server.GetLoop().RunFrame(length);
    for (const auto& client : clients) client->app.GetLoop().RunFrame(length);
}

void ArenaRig::Run(double seconds, double frameLength) {
    for (long frames = std::lround(seconds / frameLength); frames > 0; --frames) Frame(frameLength);
}

void ArenaRig::Hit(ArenaEntity& target, float damage, ArenaEntity* from) {
    Post(CoreGameplayEventID::EntityTakeDamage, TakeDamageData{from, &target, damage});
}

void ArenaRig::Heal(ArenaEntity& target, float amount) {
    Post(CoreGameplayEventID::EntityTakeHeal, TakeHealData{&target, &target, amount});
}

void ArenaRig::Buff(ArenaEntity& target, std::string buffId, ArenaEntity* from) {
    Post(CoreGameplayEventID::EntityTakeBuff, TakeBuffData{from, &target, std::move(buffId)});
}

CoreEntityManager& ArenaRig::Entities() const {
    return *ServiceLocator::GetService<CoreEntityManager>();
}

CoreGameplayGameController& ArenaRig::Controller() const {
    return static_cast<CoreGameplayGameController&>(*AGameController::Instance());
}

void ArenaRig::Client::Play(ArenaHero& hero) {
    const ConnectionId connection = On([] { return network->Self(); });
    network->GiveOwnership(hero, connection);
    for (AArenaSpell* spell : hero.GetAllSpells()) network->GiveOwnership(*spell, connection);
    On(hero, [](ArenaHero& mirror) { static_cast<EndlessMatch*>(AGameController::Instance())->SetLocalHero(&mirror); });
}

void ArenaRig::Client::SavePicture(const std::filesystem::path& file, glm::vec3 center, float distance) {
    App::Scope scope(app);
    SceneObject& eye = SceneObject::Create("Camera");
    eye.GetTransform().SetPosition(center + glm::vec3(0, 0.77f, -0.64f) * distance);
    eye.GetTransform().LookAt(center);
    auto& camera = eye.AddComponent<Camera>();
    camera.background = Rgb(0x3F6B4A);
    camera.SetTarget(std::make_shared<Picture>(PixelSize{1200, 800}));
    camera.OnLateFrame();
    camera.Target()->Save(file);
    Destroy(&eye);
}
