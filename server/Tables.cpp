/*
 * Parses the player table from a folder once, at construction, and from then on answers lookups by
 * id from memory.
 */
#include "server/Tables.h"

#include <algorithm>
#include <fstream>
#include <iterator>

#include "data/tables/RowReader.h"
#include "data/tables/TableDocument.h"
#include "runtime/base/Log.h"

namespace korvale::server {
namespace {

void read(const std::filesystem::path& file, const std::function<void(const XmlElement&)>& reader) {
    std::ifstream in(file, std::ios::binary);
    if (!in) return rt::logWarning("no table {}", file.filename().string());
    const std::string text(std::istreambuf_iterator<char>(in), {});
    readTable(file.filename().string(), text, reader);
}

}  // namespace

Tables::Tables(const std::filesystem::path& folder) {
    read(folder / "player.xml", [this](const XmlElement& root) {
        for (const XmlElement& row : rowsOf(root)) players.push_back(readRow<PlayerRow>(row, Rule::Copied));
    });
}

// A linear search, so the first row wins if an id occurs twice, and an unknown id gives nullptr.
// The pointer leads into players and is good only until that vector changes or the Tables object
// goes.
const PlayerRow* Tables::player(std::int32_t id) const {
    const auto at = std::find_if(players.begin(), players.end(), [id](const PlayerRow& row) { return row.id == id; });
    return at == players.end() ? nullptr : &*at;
}

}  // namespace korvale::server
