#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <vector>

namespace korvale::server {

// A position on the pitch, as tables and formations number it.
enum class Line { None, Forward, Midfielder, Defender, Goalkeeper };

struct PlayerRow {
    std::int32_t id = 0, place = 0, quality = 0;

    Line line() const { return Line(place); }
    static void fields(auto field) {
        field("id", &PlayerRow::id);
        field("place", &PlayerRow::place);
        field("quality", &PlayerRow::quality);
    }
};

// What the server reads of the game tables. A table that is missing stays empty, with a warning.
struct Tables {
    explicit Tables(const std::filesystem::path& folder);

    const PlayerRow* player(std::int32_t id) const;

    std::vector<PlayerRow> players;
};

}  // namespace korvale::server
