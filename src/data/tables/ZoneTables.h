#pragma once

#include "data/tables/ConfigLoader.h"
#include "data/tables/GameTables.h"
#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"

#include <functional>
#include <memory>
#include <string>

namespace korvale {

// Replaces the package's game tables while the player is in a zone that has its own. The package's tables stay loaded
// below them: the log-in screen uses them, and so do all other zones.
class ZoneTables : public rt::Current<ZoneTables> {
public:
    // `packageUrl` is the `configURL` of zones without tables of their own.
    ZoneTables(std::string packageUrl, TableSource builtIn);
    static ZoneTables& instance() { return current(); }

    // Loads the tables at a zone's `configURL` and uses them from then on. The package's tables are used immediately.
    // After an error the former tables stay in use.
    void load(rt::Scope& scope, const std::string& url, std::function<void(bool succeeded)> done);

private:
    struct Download;
    void requestNext(const std::shared_ptr<Download>& download);
    std::string use(const Download& download);  // returns the error, or an empty text

    const std::string packageUrl_;
    const TableSource builtIn_;
    std::unique_ptr<GameTables> tables_;  // of the zone
};

}  // namespace korvale
