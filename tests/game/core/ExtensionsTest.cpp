/*
 * Pins the exact results of the text, number, token, email, link and picture helpers. The plain
 * conversions are called with literals and need no app. The token and picture tests build an App
 * with virtual time first, because they lean on its clock or its loop. The picture test also runs
 * its own HttpServer and tells the pictures apart by their width.
 */
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Pattern.h"
#include "engine/draw/Picture.h"
#include "engine/net/HttpServer.h"
#include "engine/security/Encoding.h"
#include "engine/ui/Image.h"
#include "game/core/AdditionalKeyValue.h"
#include "game/core/SceneNameType.h"
#include "game/core/extensions/ExtensionClassProperties.h"
#include "game/core/extensions/ExtensionColorText.h"
#include "game/core/extensions/ExtensionCurrency.h"
#include "game/core/extensions/ExtensionGameUtils.h"
#include "game/core/extensions/ExtensionNetwork.h"
#include "game/core/extensions/ExtensionParseValue.h"
#include "game/core/extensions/ExtensionString.h"

using namespace game;

namespace {

TEST(Extensions, NamesBecomeKeysAndLabels) {
    using S = ExtensionString;
    struct Case {
        std::string made, wanted;
    };
    // In snake case a run of digits starts a new word, but letters right after it stay attached:
    // Q10 gives q_10, 7days stays 7days. An underscore that is already there isn't doubled.
    // Lengths count characters, not bytes: ó takes two bytes in UTF-8, yet the last 3 of Bóng are
    // óng. The ellipsis of Truncate comes on top of the length asked for, so 2 gives Bó and the
    // sign.
    const Case cases[] = {
        {S::PascalToSnake("StartIn"), "start_in"},
        {S::PascalToSnake("EventPack7days"), "event_pack_7days"},
        {S::PascalToSnake("AirdropNftQ10"), "airdrop_nft_q_10"},
        {S::PascalToSnake("Shop_Buy"), "shop_buy"},
        {S::SnakeToPascal("event_pack_7days"), "EventPack7days"},
        {S::PascalToSpace("FrostBall"), "Frost Ball"},
        {S::SpaceToPascal(" Frost \t Ball"), "FrostBall"},
        {S::AddSpace("MyPVPArena"), "My PVP Arena"},
        {S::AddSpace("BóngĐá"), "Bóng Đá"},
        {S::ToTitleCase("fIRE ball fIRE"), "Fire ball Fire"},
        {S::ToCamelCase("bob's đá ball"), "Bob's Đá Ball"},
        {S::Right("Bóng", 3), "óng"},
        {S::Right("ab", 3), "ab"},
        {S::Truncate("Bóng", 4), "Bóng"},
        {S::Truncate("Bóng", 2), "Bó…"},
    };
    for (const Case& each : cases) EXPECT_EQ(each.made, each.wanted);
}

TEST(Extensions, NumbersAndTimesBecomeTexts) {
    using S = ExtensionString;
    using C = ExtensionCurrency;
    struct Case {
        std::string made, wanted;
    };
    // With twoDecimals, FormatTokenAuto cuts instead of rounding: 999999.999 stays below a million
    // as 999,999.99, whereas TruncateFloat rounds 1.256 to 1.26. The case 0.29 is there because
    // 0.29 * 100 is slightly below 29 in a double, so a simple cut would give 0.28. Without
    // twoDecimals the fraction goes but the sign stays, hence -0. ToTime leaves out minutes and
    // seconds from one day on: 90061 is 86400 + 3600 + 61, which gives 1d 1h.
    const Case cases[] = {
        {C::FormatWithCommas(999), "999"},
        {C::FormatWithCommas(1000), "1,000"},
        {C::FormatWithCommas("1234567"), "1,234,567"},
        {C::FormatWithCommas(-123), "-123"},
        {C::FormatWithCommas(1234.5), "1,234.5"},
        {C::FormatTokenAuto("999999.999", {.twoDecimals = true}), "999,999.99"},
        {C::FormatTokenAuto("0.29", {.twoDecimals = true}), "0.29"},
        {C::FormatTokenAuto("12,500"), "12,500"},
        {C::FormatTokenAuto("1000000"), "1<color=yellow> M</color>"},
        {C::FormatTokenAuto("23400000", {.space = false}), "23<color=yellow>M</color>"},
        {C::FormatTokenAuto("-0.5", {.twoDecimals = true}), "-0.5"},
        {C::FormatTokenAuto("-0.5"), "-0"},
        {C::FormatTokenAuto("many"), "0"},
        {S::TruncateFloat(100), "100"},
        {S::TruncateFloat(1.5f), "1.5"},
        {S::TruncateFloat(1.256f), "1.26"},
        {S::TruncateFloat(1.256f, 1), "1.3"},
        {S::ToTime(59), "00:00:59"},
        {S::ToTime(86399), "23:59:59"},
        {S::ToTime(90061), "1d 1h"},
        {S::GetOrdinalNumber(3), "RD"},
        {S::GetOrdinalNumber(21), "TH"},
        {ExtensionParseValue::ParseLocalIAPPrice(1234.5, "VND"), "1,234.50 VND"},
        {ExtensionColorText::SetColorText("hot", engine::Rgb(0xFF8000)), "<color=#FF8000>hot</color>"},
    };
    for (const Case& each : cases) EXPECT_EQ(each.made, each.wanted);
}

TEST(Extensions, TextsAreRead) {
    using P = ExtensionParseValue;
    // The parts are weighted as 1 * 1000000 + 2 * 1000 + 3, so versions can be compared as plain
    // numbers while the last two parts stay below 1000.
    EXPECT_EQ(P::ParseVersion("1.2.3"), 1002003);
    EXPECT_THROW(P::ParseVersion("1.2"), std::invalid_argument);
    EXPECT_EQ(P::ToEnum<SceneNameType>("MainMenu"), SceneNameType::MainMenu);
    // The second argument is the fallback for an unknown name; without it, the same name throws.
    EXPECT_EQ(P::ToEnum("Nowhere", SceneNameType::InitResource), SceneNameType::InitResource);
    EXPECT_THROW(P::ToEnum<SceneNameType>("Nowhere"), std::invalid_argument);
    EXPECT_FALSE(P::CanParseToEnum<SceneNameType>(13));
    // Three spellings of one negative amount: parentheses, a trailing minus and an exponent.
    // 1250.5 has an exact binary form, so the comparison needs no tolerance.
    for (const char* text : {"($1,250.5)", "1250.5 -", "-1.2505e3"}) {
        EXPECT_EQ(ExtensionCurrency::ParseDecimalNumber(text), -1250.5) << text;
    }

    EXPECT_EQ(ExtensionColorText::ToColor("FF8000"), engine::Rgb(0xFF8000));
    // In the short form each digit is doubled: F80F is read as FF, 88, 00 and an alpha of FF.
    EXPECT_EQ(ExtensionColorText::ToColor("#F80F"), engine::Rgb(0xFF8800));
    // Unreadable text doesn't throw; the caller can tell by the alpha of 0.
    EXPECT_EQ(ExtensionColorText::ToColor("nothing").a, 0);

    using Parameters = std::map<std::string, std::string>;
    // The first of two equal keys wins, a value ends at a second equals sign, and b is dropped for
    // having no value. Escapes must be decoded after the split, or the %26 in c would cut its
    // value in two.
    EXPECT_EQ(ExtensionString::ToParams("nimbara://open?a=1=2&a=2&b&c=x%26y"), (Parameters{{"a", "1"}, {"c", "x&y"}}));
    // A link without a query gives no map at all, not an empty one.
    EXPECT_FALSE(ExtensionString::ToParams("nimbara://open"));
}

TEST(Extensions, TheFieldsOfARecordAreFoundByName) {
    using Properties = ExtensionClassProperties;
    const AdditionalKeyValue record{"range", "12"};
    EXPECT_EQ(Properties::GetPropertiesDataInClass(record),
              (engine::Json::Members{{"label", "range"}, {"value", "12"}}));
    // The filter is asked about the fields of the record and keeps those for which it returns
    // true.
    auto isValue = [](const engine::Field& field) { return field.name == "value"; };
    EXPECT_EQ(Properties::GetPropertiesDataInClass(record, isValue), (engine::Json::Members{{"value", "12"}}));
}

TEST(Extensions, AnAccessTokenRunsOutInTheSecondThatItNames) {
    // The app must exist before its clock is read. No frame runs in this test, so virtual time
    // doesn't move on between taking now and checking the tokens.
    engine::App app{{.virtualTime = true}};
    auto now = std::chrono::duration_cast<std::chrono::seconds>(app.GetClock().UtcNow().time_since_epoch()).count();
    auto token = [](std::int64_t expiry) {
        // Only the middle part carries data, as base64url JSON. The doubled braces are how fmt
        // writes a literal brace.
        return "head." + engine::ToBase64Url(fmt::format(R"({{"user_id": 7, "exp": {}}})", expiry)) + ".signature";
    };
    // The expiry second itself already counts as expired: exp equal to now fails, now + 1 still
    // holds.
    EXPECT_TRUE(ExtensionParseValue::IsAccessTokenExpired(token(now)));
    EXPECT_FALSE(ExtensionParseValue::IsAccessTokenExpired(token(now + 1)));
    // Text that isn't built like a token is an error, not merely an expired token.
    EXPECT_THROW(ExtensionParseValue::IsAccessTokenExpired("secret"), std::invalid_argument);
}

TEST(Extensions, EmailsAreChecked) {
    // One letter is enough before the @ sign, and both a four-letter ending and a numeric address
    // pass.
    for (std::string good : {"ab@cd.com", "a@cd.com", "first.last@mail.server.info", "a-b@192.168.0.1"}) {
        EXPECT_TRUE(ExtensionGameUtils::IsValidEmail(good)) << good;
    }
    // The near misses mark the limits: a domain name of one letter, an ending of five letters, an
    // address part above 255. The trailing line break is listed because in many pattern dialects a
    // dollar sign also matches just before it.
    for (std::string bad : {"", "ab", "ab@c.com", "ab@cd.games", "ab@cd.com\n", "ab@cd.com x", "a b@cd.com", "@cd.com",
                            "a-b@192.168.0.256"}) {
        EXPECT_FALSE(ExtensionGameUtils::IsValidEmail(bad)) << bad;
    }
}

TEST(Extensions, AnImageShowsThePictureThatWasAskedForLast) {
    engine::HttpServer server([](const engine::HttpRequest& request) -> engine::HttpServer::Answer {
        int width = request.url == "/wide" ? 9 : 1;
        auto png = engine::Picture({width, 1}).Encode();
        // Even the 404 answer carries a valid PNG, so only the status can tell the loader to fall
        // back on the placeholder.
        return {{.status = request.url == "/gone" ? 404 : 200, .body = std::string(png.begin(), png.end())}};
    });
    engine::App app{{.virtualTime = true}};
    auto& image = engine::SceneObject::Create("Avatar").AddComponent<engine::Image>();
    auto load = [&](const std::string& name, std::shared_ptr<engine::Picture> placeholder = nullptr) {
        return ExtensionNetwork::LoadFromUrl(image, server.Url() + name, placeholder);
    };
    auto first = load("narrow");
    // A second load for the same image cancels the first. Otherwise a late answer for the narrow
    // picture could replace the wide one.
    auto second = load("wide");
    app.GetLoop().Run(0.5);
    EXPECT_TRUE(first.WasCancelled());
    EXPECT_EQ(image.picture->Size().width, 9);

    auto placeholder = std::make_shared<engine::Picture>(engine::PixelSize{2, 2});
    Start(load("gone", placeholder));
    app.GetLoop().Run(0.5);
    // Compares pointers: the image has to hold the very placeholder that was passed in, not an
    // equal copy.
    EXPECT_EQ(image.picture, placeholder);
}

TEST(Pattern, TakesAnyText) {
    // In the replacement, $0 stands for the whole match, so each a turns into three in brackets.
    EXPECT_EQ(engine::Pattern("a").Replace("banana", "[$0$0$0]"), "b[aaa]n[aaa]n[aaa]");
    // The byte FF never occurs in valid UTF-8, so the pattern has to cope with arbitrary bytes.
    // The literal is split because a b straight after \xFF would be read as another hex digit.
    EXPECT_EQ(engine::Pattern("b").Replace("a\xFF"
                                           "b",
                                           "c"),
              "a\xFF"
              "c");
    EXPECT_THROW(engine::Pattern("("), std::invalid_argument);
}

} // namespace
