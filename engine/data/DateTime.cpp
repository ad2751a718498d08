#include "engine/data/DateTime.h"
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"
#include <fmt/format.h>

namespace engine {

using namespace std::chrono;

CivilTime ToCivil(DateTime time) {
    // Rounds down, not toward zero: one microsecond before 1970 must fall on 1969-12-31, leaving a
    // positive time of 23:59:59.999999 for the clock.
    sys_days date = floor<days>(time);
    year_month_day calendar = date;
    hh_mm_ss clock(time - date);
    return {.year = static_cast<int>(calendar.year()),
            .month = static_cast<int>(static_cast<unsigned>(calendar.month())),
            .day = static_cast<int>(static_cast<unsigned>(calendar.day())),
            .hour = static_cast<int>(clock.hours().count()),
            .minute = static_cast<int>(clock.minutes().count()),
            .second = static_cast<int>(clock.seconds().count()),
            .microsecond = static_cast<int>(clock.subseconds().count()),
            .weekday = static_cast<int>(weekday(date).c_encoding())};
}

namespace {

/// Takes the parts of a date text off its front; the first part that is not there makes it fail.
class DateScanner {
public:
    explicit DateScanner(std::string_view text) : rest(text) {}

    bool Take(char wanted) {
        if (rest.empty() || rest[0] != wanted) return false;
        rest.remove_prefix(1);
        return true;
    }

    // Takes exactly `count` digits, so "7" fails where two are wanted; the range includes both
    // ends.
    int Digits(std::size_t count, int min, int max) {
        int number = 0;
        for (std::size_t i = 0; i < count; i++) {
            if (!IsDigit()) return Fail();
            number = number * 10 + (rest[0] - '0');
            rest.remove_prefix(1);
        }
        return number >= min && number <= max ? number : Fail();
    }

    /// Decimals of a second; those finer than a microsecond are dropped.
    microseconds Fraction() {
        if (!IsDigit()) Fail();
        int scale = 100'000;
        microseconds fraction{0};
        // ".25" gives 2 * 100000 + 5 * 10000 = 250000. After six digits the scale is 0, so further
        // digits are consumed but add nothing.
        for (; IsDigit(); rest.remove_prefix(1), scale /= 10) fraction += microseconds((rest[0] - '0') * scale);
        return fraction;
    }

    void Expect(char wanted) {
        if (!Take(wanted)) Fail();
    }
    bool AtEnd() const { return rest.empty(); }
    bool Failed() const { return failed; }

private:
    bool IsDigit() const { return !rest.empty() && rest[0] >= '0' && rest[0] <= '9'; }
    // Callers calculate on with the returned 1, so they must check Failed() before they use a
    // result.
    int Fail() {
        failed = true;
        return 1;
    }

    std::string_view rest;
    bool failed = false;
};

minutes ScanOffset(DateScanner& scanner) {
    if (scanner.Take('Z') || scanner.Take('z') || scanner.AtEnd()) return minutes(0);
    int sign = scanner.Take('-') ? -1 : 1;
    if (sign == 1) scanner.Expect('+');
    int hour = scanner.Digits(2, 0, 14);
    int minute = 0;
    // Minutes may follow with or without a colon, or be left out: "+07" gives 420 and "-0330"
    // gives -210, the sign covering both parts.
    if (scanner.Take(':') || !scanner.AtEnd()) minute = scanner.Digits(2, 0, 59);
    return sign * (hours(hour) + minutes(minute));
}

} // namespace

std::optional<DateTime> ParseDateTime(std::string_view text) {
    DateScanner scanner(text);
    int year = scanner.Digits(4, 1, 9999);
    scanner.Expect('-');
    int month = scanner.Digits(2, 1, 12);
    scanner.Expect('-');
    int day = scanner.Digits(2, 1, 31);
    year_month_day date = std::chrono::year(year) / month / day;
    // Day 31 passes the digit check in any month. Without ok(), sys_days would quietly turn April
    // 31 into May 1.
    if (scanner.Failed() || !date.ok()) return std::nullopt;

    DateTime time = sys_days(date);
    if (!scanner.AtEnd()) {
        if (!scanner.Take('T') && !scanner.Take('t')) scanner.Expect(' ');
        time += hours(scanner.Digits(2, 0, 23));
        scanner.Expect(':');
        time += minutes(scanner.Digits(2, 0, 59));
        if (scanner.Take(':')) time += seconds(scanner.Digits(2, 0, 59));
        if (scanner.Take('.')) time += scanner.Fraction();
        // The text shows local time, so the offset is subtracted: 10:20+07:00 is 03:20 UTC.
        time -= ScanOffset(scanner);
    }
    // The range is checked after the offset, which can push a moment in year 1 or 9999 over the
    // edge.
    if (scanner.Failed() || !scanner.AtEnd() || time < minDateTime || time > maxDateTime) return std::nullopt;
    return time;
}

std::string IsoText(DateTime time) {
    CivilTime civil = ToCivil(time);
    std::string text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", civil.year, civil.month, civil.day,
                                   civil.hour, civil.minute, civil.second);
    // 250000 is written as ".250000" and trimmed to ".25". Without this check a whole second would
    // end in a bare point.
    if (civil.microsecond != 0) {
        text += fmt::format(".{:06}", civil.microsecond);
        text.erase(text.find_last_not_of('0') + 1);
    }
    return text + 'Z';
}

void FieldConverter<DateTime>::Read(JsonReader& reader, DateTime& value) {
    std::string text = reader.ReadText();
    std::optional<DateTime> time = text.empty() ? DateTime() : ParseDateTime(text);
    // Fail must not return, as the next line dereferences the empty optional.
    if (!time) reader.Fail("expected a date");
    value = *time;
}

void FieldConverter<DateTime>::Write(JsonWriter& writer, const DateTime& value) {
    writer.WriteText(IsoText(value));
}

} // namespace engine
