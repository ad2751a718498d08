#include "localserver/World.h"

#include "engine/assets/Classes.h"
#include "engine/core/Log.h"
#include "engine/core/Paths.h"
#include "engine/core/SceneObject.h"
#include "engine/device/Files.h"
#include "engine/net/HttpServer.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "game/content/ContentManager.h"
#include "game/content/ScriptableDataProvider.h"
#include "game/content/TableInfo.h"
#include "localserver/Mailbox.h"
#include "localserver/Migrations.h"
#include "localserver/Routes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

/// What the server remembers of itself, in one record.
struct ServerRecord {
    std::int32_t last_id = 1000; // of whatever was made; the ids below are the rivals'
    std::string token_key;       // signs all tokens
    REFLECT(ServerRecord, last_id, token_key)

    static constexpr std::string_view table = "server";
    static constexpr std::int32_t only = 1;
    std::int32_t Key() const { return only; }
};

constexpr std::int32_t mostIdsADay = 100'000;

/// The device's clock, or another app's. Who plays on a shared server may live anywhere, so there it has no time zone.
class WorldClock final : public Clock {
public:
    explicit WorldClock(const ServerOptions& options)
        : clock(options.clock ? *options.clock : device), hasZone(HttpServer::IsLoopback(options.address)) {}
    Utc UtcNow() const override { return clock.UtcNow(); }
    std::chrono::microseconds Uptime() const override { return clock.Uptime(); }
    std::chrono::seconds LocalOffset(Utc moment) const override {
        return hasZone ? clock.LocalOffset(moment) : std::chrono::seconds();
    }

private:
    const SystemClock device;
    const Clock& clock;
    const bool hasZone;
};

// The tables that a server needs.
constexpr std::string_view contentTables[]{
    "EquipmentDataDatas",   "CharacterDatas",      "CharacterBaseStatsData",
    "DungeonBuffConfigs",   "DungeonConfigs",      "LevelupData",
    "RarityData",           "RarityNFTData",       "RarityUpData",
    "AdventureConfigs",     "DungeonRewardConfig", "GameItemConfig",
    "CoinDropableDatas",    "ForestDealerDatas",   "EquipLevelupData",
    "EquipRarityUpData",    "ItemPackDatas",       "DungeonUnlockConditions",
    "EquipDropableDatas",   "ItemDropableDatas",   "FeatureLockConfigs",
    "DungeonReviveConfigs", "AchivementDatas",     "BuffRerollPaymentConfigs",
    "StatDefinitionDatas",  "StatAddedConfigs",    "EquipSetDatas",
};

std::string ReadAsset(const std::string& path) {
    std::filesystem::path file = Paths::Assets() / path;
    if (std::optional<std::string> text = ReadFile(file)) return *text;
    throw std::runtime_error(fmt::format("{} is missing", file.string()));
}

[[noreturn]] void FailAtUnknownKey(JsonReader&, const Type& record, std::string_view key) {
    throw std::runtime_error(fmt::format("assets/localserver: {} has no field {}", record.name, key));
}

} // namespace

World::World(ServerOptions given)
    : Store({.folder = given.folder,
             .migrations = Migrations(),
             .mode = given.isQuick ? Database::Mode::Unsynced : Database::Mode::Durable}),
      options(std::move(given)), app({.role = App::Role::Server, .clock = std::make_unique<WorldClock>(options)}),
      rows(SceneObject::Create("Content").AddComponent<ContentManager>().Storage) {
    LoadDesignData();
    if (options.matchServerKey.empty()) options.matchServerKey = ToHex(RandomBytes(32));
    for (const Family& family : Families()) {
        if (family.populate) family.populate(*this);
    }
    Transact([this] { Begin(); });
}

void World::LoadDesignData() {
    AddContentClasses(*classes);
    for (std::string_view name : contentTables) ScriptableDataProvider::LoadTable(*FindTable(name), rows);
    for (const Field& field : TypeOf<Offers>().Fields()) {
        ReadJson(ReadAsset(fmt::format("localserver/{}.json", field.name)), *field.type, field.In(&offers),
                 {.onUnknownKey = FailAtUnknownKey});
    }
    Json config = Json::Parse(ReadAsset("content/APIManager.json"));
    settings = config.Select("ScriptableObjects.APIManager.config").To<ConfigAPI>();
    receiptKey = Json::Parse(ReadAsset("services/store.json"))["receiptKey"].Text();
}

void World::Begin() {
    // After a backup has come back, ids are given out a second time: an old token would open a stranger's account.
    ServerRecord& server = EditOrAdd(ServerRecord());
    if (server.token_key.empty() || !Notice().empty()) server.token_key = ToHex(RandomBytes(32));
    if (Notice().empty()) return;
    server.last_id += mostIdsADay; // what was made since the backup may still be there
    // Those who play on another machine learn of the damage by mail.
    Letter letter{{.title = "Your saved game", .from = "The server"}, Notice()};
    for (const Account& account : All<Account>()) {
        if (!account.is_rival) SendMail(*this, account.Id(), letter);
    }
}

void World::CatchUp() {
    const std::int64_t now = Now();
    const std::int64_t formerly = std::exchange(latest, now);
    const std::int64_t formerDay = std::exchange(tidiedOn, Today());
    const bool isNewDay = formerDay != Today();
    try {
        Transact([&] {
            for (const Family& family : Families()) {
                if (now < formerly && family.setBack) family.setBack(*this);
            }
            for (const Family& family : Families()) {
                if (isNewDay && family.payOut) family.payOut(*this);
            }
            for (const Family& family : Families()) {
                if (family.watch) family.watch(*this);
            }
            if (!isNewDay) return;
            for (const Family& family : Families()) {
                if (family.tidy) family.tidy(*this);
            }
        });
    } catch (const DiskFailure& failure) {
        Log::Warning("What has expired stays in the saved game for now: {}", failure.what());
        tidiedOn = formerDay; // debts come first, also when there is room again
        latest = std::max(latest, formerly);
        return;
    }
    const bool isFirstSinceStart = formerDay < 0; // which has left a backup
    if (isNewDay && !isFirstSinceStart) BackUp();
}

bool World::IsShared() const {
    return !HttpServer::IsLoopback(options.address);
}

void World::TellOwner(const std::string& text) const {
    // The log is no place for it: players pass that on, and crash reports carry it.
    options.tellOwner ? options.tellOwner(text) : fmt::print(stderr, "{}\n", text);
}

const std::string& World::TokenKey() const {
    return Find<ServerRecord>(ServerRecord::only)->token_key;
}

std::int32_t World::NewId() {
    return ++Edit<ServerRecord>(ServerRecord::only).last_id;
}

std::int64_t World::Now() {
    return std::chrono::floor<std::chrono::seconds>(App::Current().GetClock().UtcNow()).time_since_epoch().count();
}

Season World::SeasonOf(int days, std::int64_t moment) {
    constexpr std::int64_t firstMonday = 4 * day; // weeks begin on Monday, but 1970 began on a Thursday
    std::int64_t length = std::max(days, 2) * day;
    std::int64_t origin = days == week ? firstMonday : 0;
    std::int64_t number = (moment - origin) / length;
    std::int64_t start = origin + number * length;
    return {.number = number, .start = start, .end = start + length - day, .gone = start + length};
}

} // namespace localserver
