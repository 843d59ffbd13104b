/*
 * Times the loading of all game tables from the configs folder into newly made records. An empty
 * error text counts as success; a filled one is thrown as TableError.
 */
#include "data/tables/ConfigLoader.h"
#include "data/tables/GameTables.h"
#include "runtime/base/Log.h"
#include "runtime/base/SourceFolder.h"
#include "tools/bench/Bench.h"

namespace korvale::bench {
namespace {

void load() {
    GameTables tables;
    ConfigLoader loader;
    loader.loadAll(tablesInFolder(rt::sourceFolder() + "/configs"), [](const std::string& error) {
        if (!error.empty()) throw TableError(error);
    });
}

const Area tables("game tables", [] {
    rt::setLogEcho(rt::LogLevel::Warning);
    time("read all files into records", load);
});

}  // namespace
}  // namespace korvale::bench
