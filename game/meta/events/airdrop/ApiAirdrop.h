#pragma once
#include "game/backend/clients/Api.h"
#include "game/meta/events/airdrop/AirdropModels.h"

namespace game {

/// What the screens of the event share. Claims patch these records in place and announce them.
struct ModelApiAirdrop {
    std::optional<ModelApiAirdropConfig> Config;       // as the lobby last fetched it
    std::shared_ptr<ModelApiAirdropUserData> UserData; // as the window's header last fetched it
    std::shared_ptr<ModelApiAirdropQuest> Quests;
    std::shared_ptr<ModelApiAirdropRanking> Ranking;
    std::shared_ptr<ModelApiAirdropBattlePass> BattlePass;
};

/// The client of the airdrop event.
class ApiAirdrop : public Api<ModelApiAirdrop> {
public:
    using Ids = std::vector<std::string>;

    static ApiAirdrop& Instance();

    engine::Task<ModelApiAirdropConfig> GetConfig() const;
    engine::Task<ModelApiAirdropUserData> GetUserData() const;
    engine::Task<ModelApiAirdropRanking> GetRanking() const;
    // These two store and announce their answer. One that a later request has overtaken gives way to the later one.
    engine::Task<std::shared_ptr<ModelApiAirdropQuest>> GetQuests();
    engine::Task<std::shared_ptr<ModelApiAirdropBattlePass>> GetBattlePass();

    engine::Task<bool> Join() const;
    engine::Task<ModelApiAirdropQuestClaim> ClaimQuest(const std::string& questId);
    engine::Task<ModelApiAirdropQuestClaim> ClaimAllQuest();
    // These answer the ids of the rows that were claimed.
    engine::Task<Ids> ClaimBattlePass(const std::string& id);
    engine::Task<Ids> ClaimBattlePass(const Ids& ids);
    engine::Task<Ids> ClaimAllBattlePass();

private:
    template <class T>
    engine::Task<T> Counted(engine::Task<T> claim);
    /// An answer that was under way during a claim may hold the state from before it, so this asks anew.
    template <class T>
    engine::Task<T> GetSinceLastClaim(std::string path);

    int claimsDone = 0;
    int lastAsked = 0; // numbers the requests
    int storedQuests = 0;
    int storedPass = 0;
};

} // namespace game
