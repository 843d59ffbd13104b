/*
 * Fetches every table file for a zone and replaces the former GameTables only if all of them could
 * be read. load() starts the first requests, each good answer in requestNext() asks for the next
 * file, and the last one hands the collected texts to use(). All requests share one Download,
 * whose emptied callback marks the end.
 */
#include "data/tables/ZoneTables.h"

#include "runtime/base/Log.h"

#include <fmt/format.h>

#include <map>
#include <utility>

namespace korvale {
namespace {
// Some servers drop connections if a client opens more at once.
constexpr std::size_t maxRequests = 8;
}  // namespace

// The files are read when all have arrived, because screens need complete tables meanwhile.
struct ZoneTables::Download {
    std::string url;
    TableSource source;
    std::function<void(bool succeeded)> done;  // empty after an error
    std::size_t requested = 0;
    std::map<std::string_view, std::string> texts{};
};

ZoneTables::ZoneTables(std::string packageUrl, TableSource builtIn)
    : packageUrl_(std::move(packageUrl)), builtIn_(std::move(builtIn)) {}

void ZoneTables::load(rt::Scope& scope, const std::string& url, std::function<void(bool)> done) {
    if (url == packageUrl_) {
        tables_.reset();
        // Nothing is fetched in this case, so the callback runs before load() returns.
        return done(true);
    }
    const auto download = std::make_shared<Download>(Download{url, tablesAt(url, scope), std::move(done)});
    for (std::size_t i = 0; i < maxRequests; ++i) requestNext(download);
}

void ZoneTables::requestNext(const std::shared_ptr<Download>& download) {
    if (!download->done || download->requested == tableFiles().size()) return;
    // The index advances before the request is made, so a source that answers at once, from inside
    // the call, cannot fetch the same file twice.
    const TableFile& file = tableFiles()[download->requested++];
    const TableSource& source = file.isPackaged ? builtIn_ : download->source;
    source(file.name, [this, download, name = file.name](const TableAnswer& answer) {
        if (!download->done) return;
        download->texts[name] = answer.text;
        if (answer.error.empty() && download->texts.size() < tableFiles().size()) return requestNext(download);
        const std::string error = answer.error.empty() ? use(*download) : fmt::format("{}: {}", name, answer.error);
        if (!error.empty()) rt::logWarning("game tables of {}: {}", download->url, error);
        // Emptying the callback first makes later answers return early, so the result is reported
        // once: at the first error or after the last file.
        std::exchange(download->done, nullptr)(error.empty());
    });
}

std::string ZoneTables::use(const Download& download) {
    auto tables = std::make_unique<GameTables>();
    try {
        for (const TableFile& file : tableFiles()) readTable(file.name, download.texts.at(file.name), file.read);
    } catch (const TableError& e) {
        return e.what();
    }
    tables_ = std::move(tables);
    return {};
}

}  // namespace korvale
