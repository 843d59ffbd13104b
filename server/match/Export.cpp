/*
 * Turns a finished match into what clients load: one binary file per segment, and a JSON that
 * lists these files together with their statistics. Both functions number the segments from 1 in
 * the order of the record, and the two numberings must agree, because the JSON refers to the files
 * by number.
 */
#include "server/match/Export.h"

#include "server/match/Files.h"

#include <fmt/format.h>

#include <fstream>
#include <stdexcept>

namespace korvale::server::match {

nlohmann::json courseOf(const Record& record, const std::string& address) {
    const Teams& teams = record.terms.teams;
    nlohmann::json course{{"baseUrl", address},
                          {"homeTacticsId", teams[homeSide].formation},
                          {"awayTacticsId", teams[awaySide].formation},
                          {"firstHalf", nlohmann::json::array()},
                          {"secondHalf", nlohmann::json::array()},
                          {"firstHalfFrame", record.frameCount(0)},
                          {"secondHalfFrame", record.frameCount(1)}};
    // Isn't reset at half-time: after three segments in the first half, the second one starts with
    // 4.bin.
    int number = 0;
    for (const Segment& segment : record.segments)
        course[segment.stretch.half == 0 ? "firstHalf" : "secondHalf"].push_back(
            fmt::format("{}.bin@@@{}", ++number, statisticsText(segment, teams)));
    return course;
}

nlohmann::json exportCourse(const Record& record, const std::filesystem::path& folder, const std::string& address) {
    std::filesystem::create_directories(folder);
    int number = 0;
    for (const Segment& segment : record.segments) {
        const std::filesystem::path path = folder / fmt::format("{}.bin", ++number);
        const auto data = segmentFile(segment, record.terms.teams);
        std::ofstream file(path, std::ios::binary);
        file.write(reinterpret_cast<const char*>(data.data()), std::streamsize(data.size()));
        // A stream that failed to open or to write stays failed, so this check covers all three
        // steps. Files written before the exception remain.
        if (!file.flush()) throw std::runtime_error("can't write " + path.string());
    }
    return courseOf(record, address);
}

}  // namespace korvale::server::match
