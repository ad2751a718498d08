#pragma once
#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class JsonReader;
class JsonWriter;
template <class T>
struct FieldConverter;

/// A moment in UTC, from year 1 to 9999. A default-made one is 1970; "no date" is minDateTime.
using DateTime = std::chrono::sys_time<std::chrono::microseconds>;

constexpr DateTime MakeDateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0) {
    using namespace std::chrono;
    sys_days date = std::chrono::year(year) / month / day;
    return DateTime(date) + hours(hour) + minutes(minute) + seconds(second);
}

constexpr DateTime minDateTime = MakeDateTime(1, 1, 1);
constexpr DateTime maxDateTime = MakeDateTime(10000, 1, 1) - std::chrono::microseconds(1);

/// What a calendar and a clock show at a moment. For local time, add the zone's offset to the moment first.
struct CivilTime {
    int year;
    int month; // 1 to 12
    int day;   // 1 to 31
    int hour;
    int minute;
    int second;
    int microsecond;
    int weekday; // 0 is Sunday
};
CivilTime ToCivil(DateTime time);

/// Reads ISO 8601: a date, or date and time with any number of decimals, ending in Z, an offset (+07:00) or nothing,
/// which means UTC. Anything else, or a moment outside the range, gives none.
std::optional<DateTime> ParseDateTime(std::string_view text);

/// 2024-05-01T10:20:30Z, with decimals only when there are any.
std::string IsoText(DateTime time);

/// In JSON a date is its ISO text; null is read as a fresh one.
template <>
struct FieldConverter<DateTime> {
    static void Read(JsonReader& reader, DateTime& value);
    static void Write(JsonWriter& writer, const DateTime& value);
};

} // namespace engine
