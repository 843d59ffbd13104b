/*
 * Reads and writes single values of a binary body at the package's current position, so callers
 * must read fields in the order in which they were written. Both date readers share one field
 * reader, and only readDate() checks the calendar. A compressed body has to go through
 * deCompress() before its values are read.
 */
#include "protocol/RawBody.h"

#include "runtime/base/Inflate.h"

#include <fmt/format.h>
#include <pugixml.hpp>

#include <algorithm>
#include <stdexcept>

namespace korvale {

using namespace std::chrono;

namespace {

struct DateFields {
    // Members are initialised in the order of their declaration, so this is also the order of the
    // bytes; moving one would change the format.
    int year, month, day, hour, minute, second;

    explicit DateFields(PackageIn& in)
        : year(in.readU16()),
          month(in.readU8()),
          day(in.readU8()),
          hour(in.readU8()),
          minute(in.readU8()),
          second(in.readU8()) {}
};

}  // namespace

void writeDate(PackageOut& out, LocalTime date) {
    // Rounds down before 1970 too, so the time of day is never negative.
    const auto day = floor<days>(date);
    const year_month_day calendar(day);
    const hh_mm_ss time(date - day);
    out.writeU16(std::uint16_t(int(calendar.year())));
    out.writeU8(std::uint8_t(unsigned(calendar.month())));
    out.writeU8(std::uint8_t(unsigned(calendar.day())));
    for (const auto part : {time.hours().count(), time.minutes().count(), time.seconds().count()})
        out.writeU8(std::uint8_t(part));
}

LocalTime readDate(PackageIn& in) {
    const DateFields d(in);
    const year_month_day calendar(year(d.year), month(unsigned(d.month)), day(unsigned(d.day)));
    if (!calendar.ok()) throw std::runtime_error("invalid date");
    return local_days(calendar) + hours(d.hour) + minutes(d.minute) + seconds(d.second);
}

std::string readDateString(PackageIn& in) {
    // The fields aren't checked: a date of zeros gives "0-0-0 0:0:0" here, while readDate()
    // throws.
    const DateFields d(in);
    return fmt::format("{}-{}-{} {}:{}:{}", d.year, d.month, d.day, d.hour, d.minute, d.second);
}

pugi::xml_document readXml(PackageIn& in) {
    pugi::xml_document document;
    const std::string text = in.readText16();
    if (const auto parsed = document.load_buffer(text.data(), text.size()); !parsed)
        throw std::runtime_error(parsed.description());
    return document;
}

rt::Bytes readByteArray(PackageIn& in) {
    const auto rest = in.readSpan(in.left());
    return rt::Bytes({rest.begin(), rest.end()});
}

double readLong(PackageIn& in) {
    // The high half comes first: 1 and 5 give 4294967301. A double holds such numbers exactly up
    // to 2^53.
    const std::int32_t high = std::max(in.readI32(), 0);
    return high * 4294967296.0 + in.readU32();
}

void deCompress(PackageIn& in) {
    in.seek(PackageIn::HEADER_SIZE);
    in.setBody(rt::inflated(in.rest()));
}

}  // namespace korvale
