/*
 * Compares the engine's JSON code with nlohmann::json in three pairs of benchmarks: text to
 * records, records to text, and text to a generic document. All of them start from the same
 * generated quests, and the reading ones parse the same text, written by the engine. Throughput is
 * reported in bytes per second, so results can be compared even where the two libraries write
 * texts of different length.
 */
#include "engine/data/Json.h"
#include <benchmark/benchmark.h>
#include <nlohmann/json.hpp>

// Reading and writing a 5 MB list of records, beside a general JSON library that converts the same records.

namespace {

struct Reward {
    int item_id = 0;
    std::int64_t amount = 0;
    // Both macros must list the same fields, or the two libraries would do different amounts of
    // work. With the second one a key that is missing from the text makes reading throw.
    REFLECT(Reward, item_id, amount)
    NLOHMANN_DEFINE_TYPE_INTRUSIVE(Reward, item_id, amount)
};

struct Quest {
    int id = 0;
    std::string quest_id;
    std::string description;
    bool is_claimed = false;
    double progress = 0;
    std::int64_t updated_at = 0;
    std::vector<Reward> rewards;
    std::vector<int> conditions;
    REFLECT(Quest, id, quest_id, description, is_claimed, progress, updated_at, rewards, conditions)
    NLOHMANN_DEFINE_TYPE_INTRUSIVE(Quest, id, quest_id, description, is_claimed, progress, updated_at, rewards,
                                   conditions)
};

std::vector<Quest> MakeQuests() {
    constexpr int questsIn5MB = 20'000;
    std::vector<Quest> quests(questsIn5MB);
    for (int i = 0; i < questsIn5MB; i++) {
        // The values exercise different paths: quotes that must be escaped, letters outside ASCII,
        // fractions, 64-bit numbers and nested lists. Ids repeat after 50 quests, so quest 53 is
        // again "daily_quest_3".
        quests[i] = {.id = i,
                     .quest_id = fmt::format("daily_quest_{}", i % 50),
                     .description = "Defeat the boss \"Frost\" trong phó bản",
                     .is_claimed = i % 2 == 0,
                     .progress = i * 0.37,
                     .updated_at = 1'714'558'830 + i,
                     .rewards = {{101, 5}, {202, 12'000}},
                     .conditions = {1, 20, 300}};
    }
    return quests;
}

// Call it after the timed loop, when the number of iterations is final. The bytes are those of one
// iteration.
void Count(benchmark::State& state, std::size_t bytes) {
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * bytes));
}

void ReadRecords(benchmark::State& state) {
    std::string text = engine::ToJson(MakeQuests());
    for (auto _ : state) benchmark::DoNotOptimize(engine::FromJson<std::vector<Quest>>(text));
    Count(state, text.size());
}
BENCHMARK(ReadRecords)->Unit(benchmark::kMillisecond);

void ReadRecordsWithNlohmann(benchmark::State& state) {
    std::string text = engine::ToJson(MakeQuests());
    // Goes by way of a whole document: parse builds the tree, and get then copies it into records.
    for (auto _ : state) benchmark::DoNotOptimize(nlohmann::json::parse(text).get<std::vector<Quest>>());
    Count(state, text.size());
}
BENCHMARK(ReadRecordsWithNlohmann)->Unit(benchmark::kMillisecond);

void WriteRecords(benchmark::State& state) {
    std::vector<Quest> quests = MakeQuests();
    std::string text;
    for (auto _ : state) text = engine::ToJson(quests);
    // The size is that of the last text written. Each iteration writes the same records, so it
    // holds for all of them.
    Count(state, text.size());
}
BENCHMARK(WriteRecords)->Unit(benchmark::kMillisecond);

void WriteRecordsWithNlohmann(benchmark::State& state) {
    std::vector<Quest> quests = MakeQuests();
    std::string text;
    for (auto _ : state) text = nlohmann::json(quests).dump();
    Count(state, text.size());
}
BENCHMARK(WriteRecordsWithNlohmann)->Unit(benchmark::kMillisecond);

void ParseDocument(benchmark::State& state) {
    std::string text = engine::ToJson(MakeQuests());
    for (auto _ : state) benchmark::DoNotOptimize(engine::Json::Parse(text));
    Count(state, text.size());
}
BENCHMARK(ParseDocument)->Unit(benchmark::kMillisecond);

void ParseDocumentWithNlohmann(benchmark::State& state) {
    std::string text = engine::ToJson(MakeQuests());
    // ordered_json keeps keys in the order of the text, whereas plain nlohmann::json would sort
    // them.
    for (auto _ : state) benchmark::DoNotOptimize(nlohmann::ordered_json::parse(text));
    Count(state, text.size());
}
BENCHMARK(ParseDocumentWithNlohmann)->Unit(benchmark::kMillisecond);

} // namespace
