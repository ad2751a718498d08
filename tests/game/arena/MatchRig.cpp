/*
 * Runs a match server and its clients in one process, and steps them together in virtual time. The
 * constructor starts the backend, then the server that calls it, and leaves the server's app
 * current, so lookups reach the server unless they happen inside a client's On. Prepare runs once
 * for the server and once for each client, and gives them all the same files, seed and in-memory
 * network. Answer plays the backend: it serves the seats and notes the reports that tests read
 * later. What a match asks of a client's windows is gathered by its Listener as text.
 */
#include "tests/game/arena/MatchRig.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "game/arena/session/core/EntityManager.h"
#include "game/arena/session/room/ClientEntry.h"
#include "game/arena/world/map/DeadZoneEntity.h"
#include "game/backend/core/APIManager.h"
#include "game/core/FactoryHelper.h"
#include "game/flow/GameClasses.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"
#include "game/ui/popups/ControllerPopup.h"
#include "tests/game/arena/DummyHero.h"

#include <fstream>

using namespace arena;
using namespace engine;

namespace {

constexpr const char* rigMatchId = "Match7";
constexpr std::uint16_t rigRoomPort = 7770;
// AddClient writes "user7" for user 7, and Answer cuts the same prefix off to get 7 back.
constexpr std::string_view tokenStart = "user"; // before the user id

} // namespace

MatchRig::Seat MatchRig::Human(int userId, std::string hero, std::string weapon) {
    Seat seat{.user_id = userId, .name = fmt::format("Player {}", userId)};
    seat.hero.ingame_id = std::move(hero);
    seat.hero.stats.base = {.hp = 1000, .attack = 100, .crit_damage = 150, .move_speed = 4, .attack_speed = 1};
    seat.weapon.ingame_id = std::move(weapon);
    return seat;
}

MatchRig::Seat MatchRig::Bot(int userId, std::string hero, std::string weapon) {
    Seat seat = Human(userId, std::move(hero), std::move(weapon));
    seat.bot = true;
    return seat;
}

// The members are initialised in the order of their declaration, and that order matters: the seed
// is read before the options are moved away, the backend has to exist before RoomSettings asks for
// its URL, and Prepare uses the folder, the options and the wires while the server starts.
MatchRig::MatchRig(Options given)
    : wires(std::make_shared<MemoryNetwork>(given.seed)), options(std::move(given)),
      backend([this](const HttpRequest& request) { return Answer(request); }, {.stallInGameTime = true}),
      server(RoomSettings(rigRoomPort), {.virtualTime = true, .prepare = [this] { Prepare(); }}),
      onServer(server.GetApp()) {
    // The instance is checked before State(), which dereferences it. An exit code ends the wait
    // early when the room fails.
    RunUntil([this] { return server.ExitCode() || (AGameController::Instance() && State() != GameState::Neutral); }, 5);
}

MatchRig::~MatchRig() {
    while (!clients.empty()) clients.pop_back(); // the newest first, as each hands back the current app
}

game::MatchServerSettings MatchRig::RoomSettings(std::uint16_t port) const {
    return {rigMatchId, backend.Url(), "s3cret", {.port = port}};
}

void MatchRig::Prepare() {
    // emplace keeps an entry that is already there, so a test that brings its own file under this
    // path wins over the default.
    options.files.emplace("content/DummyHero.json", dummyHeroRecords);
    if (!options.showsWindows) options.files.emplace("layouts/ArenaPvpGameplay/Views.json", "{}");
    for (const auto& [path, text] : options.files) {
        std::filesystem::create_directories((folder.path / path).parent_path());
        // The temporary stream closes at the end of the statement, so each file is complete before
        // its folder is added below.
        std::ofstream(folder.path / path) << text;
    }
    Assets::AddFolder(folder.path);
    Random::Seed(options.seed);
    network->Use(wires);
    // Runs last, so a test can replace what was set up above, such as the network.
    if (options.prepare) options.prepare();
}

// Sorts requests by URL. Whatever is neither a token check nor a report gets the match with its
// seats, and so do the reports themselves.
HttpServer::Answer MatchRig::Answer(const HttpRequest& request) {
    auto with = [](const auto& data) {
        // Doubled braces are literal ones for fmt; the single pair takes the data.
        const std::string body = fmt::format(R"({{"status": true, "data": {}}})", ToJson(data));
        return HttpServer::Answer{{.status = 200, .body = body}};
    };
    if (request.url.ends_with("/valid")) {
        // Counted before the token is looked at, so refused tokens count too.
        ++checkedTokens;
        const std::string& token = *request.headers.Find("Authorization");
        if (!token.starts_with(tokenStart)) return with(game::ArenaValidateData{});
        return with(game::ArenaValidateData{.user_id = std::stoi(token.substr(tokenStart.size())), .valid = true});
    }
    HttpServer::Answer answer = with(game::ArenaMatchData{.id = rigMatchId, .mode = "solo", .players = options.seats});
    if (request.url.find("/end-match/") != std::string::npos) {
        finalReport = FromJson<ArenaPvpGameResult>(request.body).stats;
    } else if (request.url.find("/user-end-game/") != std::string::npos) {
        // A URL that ends in "/user-end-game/7" gives 7.
        const int userId = std::stoi(request.url.substr(request.url.rfind('/') + 1));
        // Noted before the callback runs, so an attempt that the callback turns into a failure is
        // still on the list.
        rankReports.emplace_back(userId, FromJson<std::map<std::string, int>>(request.body).at("rank"));
        if (onRankReport) onRankReport(userId, answer);
    }
    return answer;
}

// Time

void MatchRig::Frame() {
    server.RunFrame();
    RunClientsFrame();
}

// Apart from Frame, so that a rig whose room is a process of its own can step the clients alone.
void MatchRig::RunClientsFrame() {
    for (const auto& client : clients) client->app.GetLoop().RunFrame(1 / Network::frameRate);
}

void MatchRig::Run(double seconds) {
    RunUntil([] { return false; }, seconds);
}

bool MatchRig::RunUntil(const std::function<bool()>& isDone, double seconds) {
    // The condition is asked before each frame, so one that already holds costs no time. Half a
    // second is 30 frames.
    for (long frames = std::lround(seconds * Network::frameRate); frames > 0 && !isDone(); --frames) Frame();
    // Asked once more, since the last frame may have fulfilled it. The condition must therefore
    // bear an extra call.
    return isDone();
}

void MatchRig::RunUntilPlaying() {
    if (!RunUntil([this] { return State() == GameState::Playing; }, 20)) throw std::runtime_error(log);
    // Gives the clients time to follow the server: with a delay of 0.05 s this is 0.4 s, or 24
    // frames.
    Run(0.1 + 6 * wires->delay);
}

std::optional<int> MatchRig::RunToTheEnd(double seconds) {
    RunUntil([this] { return server.ExitCode().has_value(); }, seconds);
    return server.ExitCode();
}

// The server

ArenaPvpGameplayController& MatchRig::Controller() const {
    // Needs a living controller; one of another type makes the cast throw std::bad_cast.
    return dynamic_cast<ArenaPvpGameplayController&>(*AGameController::Instance());
}

ArenaHero& MatchRig::Hero(int userId) const {
    return *Ref(FindFirst<CoreEntityManager>()->GetUserHero(userId));
}

void MatchRig::Hit(int userId, float damage, std::optional<int> attacker) {
    // The cast gives both branches a common pointer type.
    ArenaEntity* from = attacker ? static_cast<ArenaEntity*>(&Hero(*attacker)) : Controller().deadZoneEntity.Get();
    Post(CoreGameplayEventID::EntityTakeDamage, TakeDamageData{from, &Hero(userId), damage});
}

// Clients

class MatchRig::Client::Listener : public Watched {
public:
    explicit Listener(Client& client) : client(client) {
        using enum PvpGameplayEventID;
        Listen(OpenWindow, this, &Listener::OnOpenWindow);
        Listen(RemainPlayersCountUpdate, this, &Listener::OnPlayerCount);
        Listen(UIShowKillLog, this, &Listener::OnKill);
        Listen(HideController, this, &Listener::OnOut);
        Listen(ShowInspectorMode, this, &Listener::OnInspect);
        Listen(SpectatorCountUpdate, this, &Listener::OnSpectatorCount);
    }

private:
    void OnOpenWindow(const OpenWindowEventData& request) {
        client.news += request.windowName + " ";
        // For other windows the cast gives null, and the last result stays.
        if (auto* result = dynamic_cast<EndGameWindowProperties*>(request.properties.get())) client.result = *result;
    }
    void OnPlayerCount(int count) { client.news += fmt::format("alive:{} ", count); }
    void OnKill(const ShowKillLogData& kill) {
        // Whoever is not on the red team is written as "me", so a kill of Bo by this side reads
        // "kill:me>Bo ".
        client.news += fmt::format("kill:{}>{} ", kill.isSuspectRedTeam ? kill.suspectUserName : "me",
                                   kill.isVictimRedTeam ? kill.victimUserName : "me");
    }
    void OnOut() { client.news += "out "; }
    void OnInspect(const std::string& name) { client.news += fmt::format("watch:{} ", name); }
    void OnSpectatorCount(int count) { client.news += fmt::format("spectators:{} ", count); }

    Client& client;
};

// The listener is declared before backToServer, so it is built before that scope makes the
// server's app current again.
MatchRig::Client::Client(App& server) : listener(std::make_unique<Listener>(*this)), backToServer(server) {}

MatchRig::Client::~Client() {
    // Both belong to this client's app, so they are released while it is current; the members' own
    // destructors would run outside On.
    On([this] {
        listener.reset();
        play.reset();
    });
}

MatchRig::Client& MatchRig::Join(int userId) {
    Client& client = AddClient(userId);
    // With a delay of 0.1 s this is 1.7 s.
    Run(0.5 + 12 * wires->delay);
    return client;
}

MatchRig::Client& MatchRig::AddClient(int userId) {
    // Plain new, since make_unique cannot reach the private constructor. The pointer keeps the
    // client in place while the vector grows, which the listener's reference and the returned one
    // rely on.
    Client& client = *clients.emplace_back(new Client(server.GetApp()));
    client.On([&] {
        game::AddGameClasses(*classes);
        game::FactoryHelper::Setup({game::AddCoreProducts});
        game::APIManager::Config().UseServer(backend.Url());
        game::APIManager::Data().tokenData.access_token = fmt::format("{}{}", tokenStart, userId);
        game::APIManager::Data().ArenaViewModel->roomConnectData = {.gameId = rigMatchId, .port = rigRoomPort};
        Instantiate(*Assets::Load<SceneObject>("UI/OverlayUI"));
        // Before the arena's scene is loaded, so that its files and network are in place for it.
        Prepare();
        client.play.emplace();
        client.app.GetLoop().RunFrame(1 / Network::frameRate);
        game::ControllerPopup::ShowLoadingProcessBar();
        Instantiate(Assets::Load<SceneObject>("Gameplay_PvpArena")->Children(), nullptr,
                    client.app.GetScenes().Active());
    });
    return client;
}

ArenaHero* MatchRig::Client::Hero(int userId) {
    return On([&] { return FindFirst<CoreEntityManager>()->GetUserHero(userId); });
}

ConnectionId MatchRig::Client::Connection() {
    return On([] { return network->Self(); });
}

void MatchRig::Client::Press(UserInputType type, decltype(UserInputData::inputData) data) {
    On([&] { Post(NetworkEventID::UserActionInput, UserInputData{type, data}); });
}

void MatchRig::Client::Quit() {
    On([] {
        // Comes first, so that the stop below is not answered with a new attempt to connect.
        FindFirst<ClientEntry>()->StopReconnecting();
        network->StopClient();
    });
}
