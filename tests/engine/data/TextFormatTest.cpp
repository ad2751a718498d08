#include "engine/data/TextFormat.h"
#include "engine/data/DateTime.h"
#include "engine/data/Numbers.h"
#include <gtest/gtest.h>

using namespace engine;

TEST(TextFormat, WritesNumbersByPattern) {
    struct Case {
        double number;
        std::string_view pattern;
        std::string_view text;
    };
    const Case cases[] = {
        {1.5, "", "1.5"},
        {3, "", "3"},
        {7, "D3", "007"},
        {-7, "D2", "-07"},
        {0.125, "F2", "0.13"},
        {2.675, "0.00", "2.68"},
        {-0.001, "F1", "0.0"},
        {9.96, "0.0", "10.0"},
        {1234567.891, "N2", "1,234,567.89"},
        {999.5, "N0", "1,000"},
        {12500, "#,##0", "12,500"},
        {0.1256, "0.0%", "12.6%"},
        {0.5, "P0", "50 %"},
        {255, "X2", "FF"},
        {0.5, "#.##", ".5"},
        {0.0005, "0.#########", "0.0005"},
        {1, "0.##", "1"},
        {5, "+0 gold", "+5 gold"},
        {1e21, "F0", "1000000000000000000000"},
    };
    for (const Case& test : cases) EXPECT_EQ(FormatNumber(test.number, test.pattern), test.text) << test.pattern;
    EXPECT_EQ(FormatNumber(0.1f, "0.####"), "0.1");
    EXPECT_EQ(FormatNumber(std::int64_t(9007199254740993), "N0"), "9,007,199,254,740,993");
}

TEST(TextFormat, FillsPlacesAndLeavesUnknownOnes) {
    EXPECT_EQ(FormatText("{1} x{0:D2} {{{0}}} {2} {bad", 5, "Gem"), "Gem x05 {5} {2} {bad");
    EXPECT_EQ(FormatText("{0:HH:mm} {1}%", MakeDateTime(2024, 2, 29, 7, 5), 12.5f), "07:05 12.5%");
}

TEST(TextFormat, WritesDatesAndDurations) {
    DateTime time = MakeDateTime(2024, 3, 9, 13, 4, 5) + std::chrono::milliseconds(60);
    EXPECT_EQ(FormatDate(time, "dd/MM/yyyy HH:mm:ss.fff"), "09/03/2024 13:04:05.060");
    EXPECT_EQ(FormatDate(time, "ddd d MMMM yy, h:mm tt 'at' \\h"), "Sat 9 March 24, 1:04 PM at h");
    EXPECT_EQ(FormatDuration(std::chrono::hours(49) + std::chrono::seconds(5), "d' days' hh\\:mm\\:ss"),
              "2 days 01:00:05");
}

TEST(DateTime, ReadsEveryIsoFormOnce) {
    struct Case {
        std::string_view text;
        std::string_view normal; // empty when it is no date
    };
    const Case cases[] = {
        {"2024-05-01T10:20:30Z", "2024-05-01T10:20:30Z"},
        {"2024-05-01T10:20:30.1234567+07:00", "2024-05-01T03:20:30.123456Z"},
        {"2024-05-01 23:30-0100", "2024-05-02T00:30:00Z"},
        {"2024-02-29", "2024-02-29T00:00:00Z"},
        {"0001-01-01T00:00:00", "0001-01-01T00:00:00Z"},
        {"9999-12-31T23:59:59.999999Z", "9999-12-31T23:59:59.999999Z"},
        {"0001-01-01T00:00:00+01:00", ""},
        {"2023-02-29", ""},
        {"2024-05-01T24:00:00Z", ""},
        {"2024-05-01T10:20:30.Z", ""},
        {"2024-05-01T10:20:30Z ", ""},
        {"24-05-01", ""},
        {"", ""},
    };
    for (const Case& test : cases) {
        std::optional<DateTime> time = ParseDateTime(test.text);
        EXPECT_EQ(time ? IsoText(*time) : "", test.normal) << test.text;
    }
}

TEST(Numbers, RoundHalvesToEvenAndStayInRange) {
    EXPECT_EQ(RoundToInt(2.5), 2);
    EXPECT_EQ(RoundToInt(3.5), 4);
    EXPECT_EQ(RoundToInt(-2.5), -2);
    EXPECT_EQ(RoundToInt(0.49999999999999994), 0);
    EXPECT_EQ(RoundToInt(1e30), std::numeric_limits<int>::max());
    EXPECT_EQ(RoundToInt(std::nan("")), 0);
    EXPECT_DOUBLE_EQ(RoundToEven(0.125, 2), 0.12);
    EXPECT_EQ(Saturate<std::uint8_t>(-3), 0);
    EXPECT_EQ(Saturate<int>(std::uint64_t(1) << 63), std::numeric_limits<int>::max());
    EXPECT_EQ(ParseNumber<int>(" +12 "), 12);
    EXPECT_EQ(ParseNumber<int>("12,5"), std::nullopt);
    EXPECT_EQ(ParseNumber<float>("1e-60"), 0.0f);
    EXPECT_EQ(ParseNumber<double>("1e999"), std::nullopt);
}
