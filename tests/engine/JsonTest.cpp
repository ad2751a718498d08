#include "engine/data/Json.h"
#include "engine/data/DateTime.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

enum class MailKind { Text, Gift, Parcel = Gift, Old = 7 };
REFLECT_ENUM(MailKind, Text, Gift, Parcel, (Old, Alias{"ancient"}))

enum class Rarity : std::int8_t { Common = -1, Rare = 5 };
REFLECT_NAMED_ENUM(Rarity, Common, Rare)

struct Item {
    int id = 0;
    float power = 0;
    Rarity rarity = Rarity::Common;
    REFLECT(Item, id, power, rarity)
};

struct Mail {
    int id = 0;
    std::string title;
    std::optional<std::string> body;
    std::vector<Item> items;
    MailKind kind = MailKind::Text;
    MailKind shownKind = MailKind::Gift;
    std::string note;
    Json extra;
    std::shared_ptr<Item> gift;
    OrderedMap<std::string, int> counts;
    std::map<MailKind, bool> seen;
    REFLECT(Mail, id, title, (body, Key{"text"}), items, kind, (shownKind, AsName), (note, Optional, Alias{"remark"}),
            extra, gift, counts, seen)
};

struct BossMail : Mail {
    std::uint64_t damage = 0;
    REFLECT_DERIVED(BossMail, Mail, damage)
};

} // namespace

TEST(Json, WritesAndReadsEveryKindOfField) {
    std::string text =
        R"({"id":-3,"title":"Ph\"ở","text":null,"items":[{"id":1,"power":0.1,"rarity":"Rare"}],"kind":1,)"
        R"("shownKind":"Text","extra":{"b":1.50,"a":[null,true]},"gift":{"id":2,"power":1.0,"rarity":"Common"},)"
        R"("counts":{"z":1,"a":2},"seen":{"Gift":true,"9":false},"damage":18446744073709551615})";
    auto mail = FromJson<BossMail>(text);
    EXPECT_EQ(mail.title, "Ph\"ở");
    EXPECT_EQ(mail.damage, ~0ull);
    EXPECT_EQ(mail.extra.Select("a[1]").Text(), "true");
    EXPECT_EQ(ToJson(mail), text);
}
