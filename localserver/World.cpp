#include "localserver/World.h"

#include "engine/assets/Classes.h"
#include "engine/core/Log.h"
#include "engine/core/Paths.h"
#include "engine/device/Files.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "game/content/ScriptableDataProvider.h"
#include "game/content/TableInfo.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/DungeonConfig.h"
#include "localserver/Find.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

constexpr int firstRival = 101;

// The tables that a server needs.
constexpr std::string_view tables[]{
    "EquipmentDataDatas",
    "CharacterDatas",
    "CharacterBaseStatsData",
    "DungeonConfigs",
    "LevelupData",
    "RarityData",
    "RarityNFTData",
    "RarityUpData",
    "AdventureConfigs",
    "DungeonRewardConfig",
    "GameItemConfig",
    "CoinDropableDatas",
    "EquipLevelupData",
    "EquipRarityUpData",
    "ItemPackDatas",
    "DungeonUnlockConditions",
    "EquipDropableDatas",
    "ItemDropableDatas",
    "FeatureLockConfigs",
    "DungeonReviveConfigs",
    "AchivementDatas",
    "BuffRerollPaymentConfigs",
};

std::string ReadAsset(const std::string& path) {
    std::filesystem::path file = Paths::Assets() / path;
    if (std::optional<std::string> text = ReadFile(file)) return *text;
    throw std::runtime_error(fmt::format("{} is missing", file.string()));
}

[[noreturn]] void FailAtUnknownKey(JsonReader&, const Type& record, std::string_view key) {
    throw std::runtime_error(fmt::format("assets/localserver: {} has no field {}", record.name, key));
}

template <class T>
T* FindWhere(const std::vector<std::shared_ptr<T>>& list, auto isWanted) {
    auto found = std::ranges::find_if(list, [&](const std::shared_ptr<T>& item) { return isWanted(*item); });
    return found == list.end() ? nullptr : found->get();
}

} // namespace

World::World(const std::filesystem::path& folder, std::unique_ptr<Clock> clock)
    : app({.role = App::Role::Server, .clock = std::move(clock)}),
      file(folder.empty() ? folder : folder / "server.json") {
    LoadRows();
    for (const Field& field : TypeOf<Offers>().Fields()) {
        ReadJson(ReadAsset(fmt::format("localserver/{}.json", field.name)), *field.type, field.In(&offers),
                 {.onUnknownKey = FailAtUnknownKey});
    }
    Json config = Json::Parse(ReadAsset("content/APIManager.json"));
    settings = config.Select("ScriptableObjects.APIManager.config").To<ConfigAPI>();
    receiptKey = Json::Parse(ReadAsset("services/store.json"))["receiptKey"].Text();
    Load();
}

void World::LoadRows() {
    AddContentClasses(*classes);
    for (std::string_view name : tables) ScriptableDataProvider::LoadTable(*FindTable(name), rows);
}

void World::Load() {
    std::optional<std::string> text = file.empty() ? std::nullopt : ReadFile(file);
    if (text) {
        try {
            ReadJson(*text, state);
            saved = *std::move(text);
            return;
        } catch (const JsonError& error) {
            Log::Error("The local game server begins anew; its former state is now {}: {}", KeepAside(file).string(),
                       error.what());
            state = {};
        }
    }
    state.tokenKey = ToHex(RandomBytes(32));
    AddRivals();
}

void World::Save() {
    if (file.empty()) return;
    std::string text = ToJson(state);
    if (text == saved) return;
    std::filesystem::create_directories(file.parent_path());
    ReplaceFile(file, text);
    saved = std::move(text);
}

void World::AddRivals() {
    auto chapters = rows.DungeonConfigs.Rows();
    auto firstChapter = std::ranges::find_if(chapters, &DungeonConfig::IsListingOnUI);
    std::int32_t id = firstRival;
    for (const Rival& rival : offers.start.rivals) {
        auto account = std::make_shared<Account>();
        account->is_rival = true;
        account->profile.id = id++;
        account->profile.extra_data->nickname = rival.name;
        account->profile.extra_data->avatar_code = std::to_string(rival.hero);
        Give(*this, *account, {.id = rival.hero});
        for (HeroDataModel& hero : account->heroes) hero.level = rival.level;
        if (firstChapter != chapters.end()) {
            DungeonProgress& progress = account->dungeons.emplace_back();
            progress.CampaignID = (*firstChapter)->ID;
            progress.UnlockedLevel = std::min(rival.level, (*firstChapter)->FloorNum);
        }
        state.accounts.push_back(std::move(account));
    }
    for (const GameServerGuildInfo& info : offers.guilds.guilds) {
        auto guild = std::make_shared<Guild>();
        guild->info = info;
        guild->members.push_back({.user_id = info.owner_id, .role = "GUILD_MASTER", .trophy = info.trophy});
        state.guilds.push_back(std::move(guild));
    }
}

std::int64_t World::Now() const {
    return std::chrono::floor<std::chrono::seconds>(App::Current().GetClock().UtcNow()).time_since_epoch().count();
}

Season World::SeasonOf(int days) const {
    std::int64_t length = std::max(days, 2) * day;
    std::int64_t number = Now() / length;
    std::int64_t start = number * length;
    return {.number = number, .start = start, .end = start + length - day, .gone = start + length};
}

std::int32_t& World::CountOf(Account& account, const std::string& what, std::int64_t period) {
    Count& count = account.counts[what];
    if (count.period != period) count = {.period = period};
    return count.value;
}

Account* World::FindAccount(std::int32_t id) {
    return FindWhere(state.accounts, [&](const Account& account) { return account.Id() == id; });
}

Account* World::FindByGuest(std::string_view guest) {
    return FindWhere(state.accounts, [&](const Account& account) { return account.profile.guest_id == guest; });
}

Account* World::FindByMaker(std::string_view userId) {
    return FindWhere(state.accounts, [&](const Account& account) { return account.profile.kovex_id == userId; });
}

MakerAccount* World::FindMaker(std::string_view userId) {
    return FindWhere(state.makerAccounts, [&](const MakerAccount& account) { return account.userId == userId; });
}

MakerAccount* World::FindMakerByEmail(std::string_view email) {
    return FindWhere(state.makerAccounts, [&](const MakerAccount& account) { return account.email == email; });
}

Guild* World::FindGuild(std::string_view id) {
    return FindWhere(state.guilds,
                     [&](const Guild& guild) { return guild.info.id == id || guild.info.guild_kovex_id == id; });
}

Guild* World::GuildOf(std::int32_t user) {
    return FindWhere(state.guilds,
                     [&](const Guild& guild) { return Find(guild.members, user, &GuildMember::user_id); });
}

Account& World::AddAccount() {
    auto account = std::make_shared<Account>();
    account->since = Now();
    account->profile.id = NewId();
    account->profile.last_update_energy = static_cast<std::int32_t>(Now());
    account->profile.free_rename = {.total = 1};
    for (const CharacterData* hero : rows.CharacterDatas.Rows()) {
        if (hero->IsDefaultUnlock && !hero->IsNft) Give(*this, *account, {.id = hero->CharID});
    }
    Give(*this, *account, offers.start.things);
    for (const Letter& letter : offers.start.mails) {
        MailDetailModel& mail = account->mails.emplace_back();
        mail.id = NewId();
        mail.extra_data = letter;
        mail.created_time = mail.mail.created_time = Now();
        mail.mail.data = {.text = letter.text, .items = letter.items, .title = letter.title};
    }
    return *state.accounts.emplace_back(std::move(account));
}

} // namespace localserver
