#include "localserver/Profile.h"

#include "engine/data/Utf8.h"
#include "game/content/progression/ItemPackService.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/FeatureUnlockConfig.h"
#include "game/content/rows/GameItem.h"
#include "game/core/GameItemIDHelper.h"
#include "localserver/Belongings.h"
#include "localserver/Find.h"
#include "localserver/Guilds.h"
#include "localserver/Heroes.h"
#include "localserver/Login.h"
#include "localserver/Quests.h"
#include "localserver/Routes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

constexpr std::size_t longestName = 32; // letters, as many as the profile's field takes
constexpr std::size_t longestText = 4096;
constexpr int renamePrice = 80; // gems, once the free changes are used up

bool IsOpen(const FeatureUnlockConfig& feature, const Account& account) {
    if (feature.UnlockType != FeatureUnlockConditionType::DungeonLevel) return true;
    if (std::ranges::count(account.features, feature.FeatureLockID) > 0) return true;
    auto* progress = Find(account.dungeons, feature.DungeonID, &DungeonPlayHistoryModel::CampaignID);
    return progress && progress->UnlockedLevel >= feature.DungeonFloor;
}

std::optional<UserGuildProfile> Membership(const World& world, const Account& account) {
    const Guild* guild = GuildOf(world, account.Id());
    if (!guild) return std::nullopt;
    const GuildMember& member = *guild->Member(account.Id());
    const UserGuildDonateData donate{.date = World::Today() * day, .trophy_amount = CountOfToday(member.donated)};
    return UserGuildProfile{.id = account.Id(),
                            .guild_id = guild->info.id,
                            .user_id = account.Id(),
                            .extra_data = {.join_time = member.since, .donate = donate},
                            .trophy = member.trophy,
                            .role = member.role,
                            .guild = {.id = guild->info.id,
                                      .name = guild->info.name,
                                      .trophy = guild->info.trophy,
                                      .guild_symbol = guild->info.extra_data.guild_symbol},
                            .is_banned = member.IsKicked()};
}

Answer GetInfo(Call& call) {
    return Data(CurrentProfile(call.world, call.Player()));
}

void Rename(World& world, Account& player, const std::string& name) {
    if (name.empty() || CountLetters(name) > longestName || !IsOneLine(name)) throw Refusal("This name can't be used");
    FreeRename& free = player.profile.free_rename;
    if (free.IsFree()) {
        free.used++;
    } else {
        Pay(world, player, {{.id = gemItem, .amount = renamePrice}});
    }
    player.profile.extra_data->nickname = name;
}

Answer UpdateInfo(Call& call) {
    Account& player = call.Player();
    DataMyInfo::ExtraData& extra = *player.profile.extra_data;
    auto text = [&](const char* key) {
        auto value = call.Get<std::string>(key);
        if (value.size() > longestText) throw Refusal(fmt::format("{} is too long", key));
        return value;
    };
    if (!call.body["avatar_code"].IsAbsent()) {
        std::string avatar = text("avatar_code");
        if (!call.world.Rows().CharacterDatas.Find(ContentId(avatar))) throw Refusal("There is no such hero", 404);
        extra.avatar_code = avatar;
    } else if (!call.body["nickname"].IsAbsent()) {
        Rename(call.world, player, text("nickname"));
    } else if (!call.body["air_bridge_id"].IsAbsent()) {
        extra.air_bridge_id = text("air_bridge_id");
    } else if (!call.body["air_bridge_channel"].IsAbsent()) {
        extra.air_bridge_channel = text("air_bridge_channel");
    } else {
        player.profile.game_data = text("game_data");
    }
    return GetInfo(call);
}

Answer Cheat(Call& call) {
    auto wish = call.GetAll<CheaterData>();
    CheckDeveloperCode(call.world, wish.key);
    if (!call.world.FindAccount(wish.user_id)) throw Refusal("There is no such player", 404);
    Account& account = call.world.Edit<Account>(wish.user_id);
    Give(call.world, account, {.id = ContentId(wish.item_id), .amount = wish.item_value});
    Give(call.world, account,
         {.id = ContentId(wish.equipment_id), .amount = wish.equipment_value, .rarity = wish.equipment_rarity});
    Give(call.world, account, {.id = ContentId(wish.hero_id)});
    return Data(Json());
}

Answer OpenGame(Call& call) {
    CountVisit(call.world, call.Player());
    return Status();
}

SearchedUserData SearchResultOf(const World& world, const Account& account) {
    SearchedUserData user{.id = account.Id(), .name = account.profile.name, .kovex_id = account.profile.kovex_id};
    user.extra_data.nickname = account.profile.extra_data->nickname;
    user.extra_data.avatar_code = account.profile.extra_data->avatar_code;
    if (const Guild* guild = GuildOf(world, account.Id())) {
        user.extra_data.guild_id = guild->info.id;
        user.extra_data.guild_name = guild->info.name;
    }
    return user;
}

Answer SearchUsers(Call& call) {
    std::vector<SearchedUserData> users;
    auto add = [&](const Account* account) {
        if (account) users.push_back(SearchResultOf(call.world, *account));
    };
    if (!call.body["user_ids"].IsAbsent()) {
        for (std::int32_t id : call.Get<std::vector<std::int32_t>>("user_ids")) add(call.world.FindAccount(id));
    } else if (!call.body["kovex_ids"].IsAbsent()) {
        for (const std::string& id : call.Get<std::vector<std::string>>("kovex_ids")) {
            add(call.world.FindBy<&Account::MakerId>(id));
        }
    }
    return Data(users);
}

Answer GetUserHeroes(Call& call) {
    const Account* account = call.world.FindAccount(call.Number(0));
    if (!account) throw Refusal("There is no such player", 404);
    return Data(HeroPage(call.world, *account, 0, std::numeric_limits<std::int32_t>::max()));
}

std::string KindOfItem(const GameItem& item) {
    if (GameItemIDHelper::IsChestId(item.ID)) return "Chest";
    if (item.IdPackageItem) return "Pack";
    return GameItemIDHelper::GetIDType(item.ID) == GameItemIDHelper::IDType::Material ? "Material" : "Currency";
}

Answer GetItemDetail(Call& call) {
    const ContentDataStorage& rows = call.world.Rows();
    const std::string& id = call.places[0];
    if (const GameItem* item = rows.GameItemConfig.Find(ContentId(id))) {
        const std::string pack = item->IdPackageItem ? std::to_string(item->IdPackageItem) : "";
        const std::string about = item->Description + "\n" + ItemPackService::Contents(*item);
        return Data(ItemDetailData{id, item->Name, about, KindOfItem(*item), pack});
    }
    if (const EquipmentData* gear = rows.EquipmentDataDatas.Find(ContentId(id)))
        return Data(ItemDetailData{id, gear->Name, gear->Description, std::string(EnumName(gear->EquipmentType))});
    if (const CharacterData* hero = rows.CharacterDatas.Find(ContentId(id)))
        return Data(ItemDetailData{id, hero->CharacterName, hero->CharacterDescription, "Hero"});
    throw Refusal("There is no such item", 404);
}

constexpr Route profileRoutes[]{
    {"GET", "v1/my/info", GetInfo},
    {"POST", "v1/my/update-info", UpdateInfo},
    {"POST", "v1/my/cheat-item", Cheat},
    {"POST", "v1/my/open-game", OpenGame},
    {"GET", "v1/my/item-detail/{}", GetItemDetail},
    {"POST", "v1/user/search", SearchUsers},
    {"GET", "v1/user/profile/{}", GetUserHeroes},
};

} // namespace

Family ProfileFamily() {
    return {.routes = profileRoutes, .tidy = DropPastCounts};
}

std::string NameOf(const Account& account) {
    const std::string& nickname = account.profile.extra_data->nickname;
    return nickname.empty() ? fmt::format("User {}", account.Id()) : nickname;
}

DataMyInfo CurrentProfile(const World& world, const Account& account) {
    DataMyInfo profile = account.profile;
    GrowEnergy(profile);
    for (const FeatureUnlockConfig* feature : world.Rows().FeatureLockConfigs.Rows()) {
        if (IsOpen(*feature, account)) profile.game_feature_unlocked.push_back(feature->FeatureLockID);
    }
    profile.user_guild_profile = Membership(world, account);
    return profile;
}

} // namespace localserver
