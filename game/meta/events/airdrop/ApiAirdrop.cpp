/*
 * Talks to the server about the airdrop and keeps the shared quests and battle pass up to date.
 * Claims pass through a counter, and the two stored fetches compare it before and after their
 * wait, so they don't keep an answer that a claim has outdated. Request numbers then settle which
 * of several overlapping answers is stored. Each stored answer is cleaned of null entries before
 * it is announced.
 */
#include "game/meta/events/airdrop/ApiAirdrop.h"

#include <algorithm>

using namespace engine;

namespace game {

bool ModelApiAirdropQuest::CanClaim(const AirdropQuestList& quests) {
    return std::ranges::any_of(quests, [](const auto& quest) { return quest->can_claim; });
}

bool ModelApiAirdropQuest::CanClaim() const {
    return CanClaim(normal_quests) || CanClaim(daily_normal_quests) || CanClaim(nft_quests) ||
           CanClaim(daily_nft_quests);
}

// Ids that match no quest are ignored. Clearing can_claim matters as much as setting claimed,
// because CanClaim looks at nothing else. Announcing the change is left to the caller.
void ModelApiAirdropQuest::MarkAsClaimed(const std::vector<std::string>& questIds) {
    for (const AirdropQuestList* list : Lists()) {
        for (const auto& quest : *list) {
            if (std::ranges::find(questIds, quest->quest_id) == questIds.end()) continue;
            quest->claimed = true;
            quest->can_claim = false;
        }
    }
}

// Three parallel lists describe one reward, so each is first cut to the shortest: 3 ids, 3
// rarities and 2 values leave 2 items, and one piece of equipment then lands at index 2 in all
// three. Call it once per record, as a second call would append the equipment again.
void AirdropRewardLists::MergeEquipment() {
    const std::size_t items = std::min({item_ids.size(), item_rarities.size(), item_values.size()});
    const std::size_t pieces = std::min({equipment_ids.size(), equipment_rarities.size(), equipment_values.size()});
    auto append = [&](std::vector<std::int32_t>& list, const std::vector<std::int32_t>& more) {
        list.resize(items);
        std::copy_n(more.begin(), pieces, std::back_inserter(list));
    };
    append(item_ids, equipment_ids);
    append(item_rarities, equipment_rarities);
    append(item_values, equipment_values);
}

ModelApiAirdropBattlePassData* ModelApiAirdropBattlePass::GetReward(const std::string& id) const {
    const auto row = std::ranges::find(rewards, id, &ModelApiAirdropBattlePassData::id);
    return row == rewards.end() ? nullptr : row->get();
}

ApiAirdrop& ApiAirdrop::Instance() {
    return *FactoryApi::Get<ApiAirdrop>();
}

template <class T>
Task<T> ApiAirdrop::Counted(Task<T> claim) {
    T answer = co_await claim;
    // Reached only when the claim was answered; one that throws isn't counted.
    claimsDone++;
    co_return answer;
}

template <class T>
Task<T> ApiAirdrop::GetSinceLastClaim(std::string path) {
    while (true) {
        // Read anew on each turn. If it is 2 here and a claim makes it 3 during the wait, the
        // answer is dropped and the request repeated.
        const int claimsBefore = claimsDone;
        T answer = co_await Get<T>(path, "data");
        if (claimsDone == claimsBefore) co_return answer;
    }
}

Task<ModelApiAirdropConfig> ApiAirdrop::GetConfig() const {
    return Get<ModelApiAirdropConfig>("v1/airdrop-event/config", "data");
}

Task<ModelApiAirdropUserData> ApiAirdrop::GetUserData() const {
    return Get<ModelApiAirdropUserData>("v1/airdrop-event/user-data", "data");
}

Task<ModelApiAirdropRanking> ApiAirdrop::GetRanking() const {
    return Get<ModelApiAirdropRanking>("v1/airdrop-event/ranking", "data");
}

Task<std::shared_ptr<ModelApiAirdropQuest>> ApiAirdrop::GetQuests() {
    const int asked = ++lastAsked;
    auto book = co_await GetSinceLastClaim<ModelApiAirdropQuest>("v1/airdrop-event/user-quests");
    // If request 5 was stored before 4 is answered, 4 returns the record of 5. Had 5 failed, 4
    // would still be stored. Quests and pass share the numbering, which is harmless because just
    // the order counts.
    if (asked < storedQuests) co_return _model->Quests;
    storedQuests = asked;
    // CanClaim and MarkAsClaimed dereference every entry without a check.
    for (AirdropQuestList* list : book.Lists()) std::erase(*list, nullptr);
    _model->Quests = std::make_shared<ModelApiAirdropQuest>(std::move(book));
    _model->Quests->Notification();
    co_return _model->Quests;
}

Task<std::shared_ptr<ModelApiAirdropBattlePass>> ApiAirdrop::GetBattlePass() {
    const int asked = ++lastAsked;
    auto pass = co_await GetSinceLastClaim<ModelApiAirdropBattlePass>("v1/airdrop-event/battle-pass");
    if (asked < storedPass) co_return _model->BattlePass;
    storedPass = asked;
    std::erase(pass.rewards, nullptr);
    // Done before the pass is shared, and once, since each fetch builds a new record.
    for (const auto& row : pass.rewards) row->MergeEquipment();
    pass.config.MergeEquipment();
    _model->BattlePass = std::make_shared<ModelApiAirdropBattlePass>(std::move(pass));
    _model->BattlePass->Notification();
    co_return _model->BattlePass;
}

Task<bool> ApiAirdrop::Join() const {
    return Post<bool>("v1/airdrop-event/join-event", "status");
}

Task<ModelApiAirdropQuestClaim> ApiAirdrop::ClaimQuest(const std::string& questId) {
    return Counted(Post<ModelApiAirdropQuestClaim>(API::Path("v1/airdrop-event/claim-quest/{0}", questId), "data"));
}

Task<ModelApiAirdropQuestClaim> ApiAirdrop::ClaimAllQuest() {
    return Counted(Post<ModelApiAirdropQuestClaim>("v1/airdrop-event/claim-all-quests", "data"));
}

Task<ApiAirdrop::Ids> ApiAirdrop::ClaimBattlePass(const std::string& id) {
    return Counted(Post<Ids>(API::Path("v1/airdrop-event/battle-pass/claim/{0}", id), "data"));
}

Task<ApiAirdrop::Ids> ApiAirdrop::ClaimBattlePass(const Ids& ids) {
    return Counted(
        Post<Ids>("v1/airdrop-event/battle-pass/claim-by-ids", "data", Json::Object({{"ids", Json::From(ids)}})));
}

Task<ApiAirdrop::Ids> ApiAirdrop::ClaimAllBattlePass() {
    return Counted(Post<Ids>("v1/airdrop-event/battle-pass/claim-all", "data"));
}

} // namespace game
