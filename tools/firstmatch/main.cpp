// korvale-first-match FOLDER: computes the scripted first match for the client's package. The player's team is behind
// by 0:1 at half time and wins by 2:1.
#include "data/tables/ConfigLoader.h"
#include "data/tables/GameTables.h"
#include "runtime/base/SourceFolder.h"
#include "server/match/Export.h"

#include <cstdlib>
#include <exception>
#include <fstream>
#include <iostream>
#include <stdexcept>
#include <string>

using namespace korvale;
using namespace korvale::server::match;

namespace {

// Tries seeds from 1 upwards until a match has the wanted course, and returns that whole record.
// There is no upper limit, so teams or rules that can't produce this score would keep it searching
// for ever.
Record playFirstMatch() {
    const Teams teams{{{.formation = 442, .strength = 1.1}, {.formation = 532}}};
    for (std::uint32_t seed = 1;; ++seed) {
        Record record = play({.seed = seed, .teams = teams});
        // The second argument is the half: 0:1 in the first and 2:0 in the second make 2:1.
        // Checking only the final score would also accept other courses.
        if (record.goals(homeSide, 0) == 0 && record.goals(awaySide, 0) == 1 && record.goals(homeSide, 1) == 2 &&
            record.goals(awaySide, 1) == 0)
            return record;
    }
}

}  // namespace

int main(int count, char** words) try {
    if (count != 2) return std::cerr << "korvale-first-match FOLDER\n", EXIT_FAILURE;
    GameTables tables;
    std::string fault;
    // The callback only stores an error, and a later one replaces it. It is checked before the
    // match is computed, so that no match is exported from faulty tables.
    ConfigLoader().loadAll(tablesInFolder(rt::sourceFolder() + "/configs"),
                           [&](const std::string& error) { fault = error; });
    if (!fault.empty()) throw std::runtime_error(fault);
    const std::filesystem::path folder = words[1];
    const nlohmann::json course = exportCourse(playFirstMatch(), folder, "guildAssets");
    if (!(std::ofstream(folder / "match.json") << course.dump())) throw std::runtime_error("can't write the match");
} catch (const std::exception& fault) {
    std::cerr << fault.what() << "\n";
    return EXIT_FAILURE;
}
