/*
 * Requests the missing table files from their sources, reads each answer into its manager and
 * reports once when the last one has ended. loadAll() counts the open answers in a Round,
 * onTableLoaded() reads a text or falls back on the built-in copy, and what was read leaves
 * fileList_. The answers hold their Round weakly, so they do nothing once the loader is destroyed
 * or loadAll() has begun a new round.
 */
#include "data/tables/ConfigLoader.h"

#include "data/device/ResPathUtil.h"
#include "data/tables/GameTables.h"
#include "runtime/base/Log.h"
#include "runtime/net/UrlLoader.h"

#include <algorithm>
#include <fstream>
#include <iterator>

namespace korvale {
namespace {

// The name must be one from tableFiles(), since the result of the search is dereferenced
// unchecked.
const TableFile& tableOf(const std::string& file) {
    return *std::ranges::find(tableFiles(), file, &TableFile::name);
}

}  // namespace

struct ConfigLoader::Round {
    std::size_t open = 0;
    std::function<void(const std::string&)> callback;
};

TableSource tablesInFolder(std::string path) {
    return [path = std::move(path)](std::string_view file, const std::function<void(TableAnswer)>& answered) {
        std::ifstream in(path + "/" + std::string(file), std::ios::binary);
        if (!in) return answered({.text = "", .error = "no such file"});
        answered({std::string(std::istreambuf_iterator<char>(in), {})});
    };
}

// The source keeps a reference to the scope, which must outlive it.
TableSource tablesAt(const std::string& configUrl, rt::Scope& scope) {
    return [base = configUrl + "/", &scope](std::string_view file, const auto& answered) {
        const std::string path = base + std::string(file);
        rt::UrlLoader::current().load(scope, rt::isLocalFile(path) ? ResPathUtil::instance().resolve(path) : path,
                                      [answered](rt::UrlResult& result) {
                                          answered({std::string(result.text()), result.error});
                                      });
    };
}

ConfigLoader::ConfigLoader(TableSource builtIn) : builtIn_(std::move(builtIn)) {
    for (const TableFile& file : tableFiles()) fileList_.emplace_back(file.name);
    rt::logInfo("合计配置表:{}", fileList_.size());
}

void ConfigLoader::loadAll(const TableSource& source, std::function<void(const std::string&)> callback) {
    error_.clear();
    // A copy, because an immediate answer erases its name from fileList_ during the loop.
    const auto files = fileList_;
    // The extra count belongs to loadAll() itself. With 3 files it starts at 4, so three immediate
    // answers leave 1 and the callback waits for the end() after the loop.
    round_ = std::make_shared<Round>(Round{files.size() + 1, std::move(callback)});
    const auto end = [this](const std::shared_ptr<Round>& round) {
        if (--round->open > 0) return;
        const auto callback = std::move(round->callback);
        // Copied out, since error_ is gone if the callback destroys the loader.
        const std::string error = error_;
        callback(error);  // may destroy this loader
    };
    for (const std::string& file : files) {
        const auto answered = [this, file, end, weak = std::weak_ptr(round_)](const TableAnswer& answer) {
            // Must come before any use of `this`, which may no longer exist.
            const auto round = weak.lock();
            if (!round) return;
            onTableLoaded(file, answer);
            end(round);
        };
        (builtIn_ && tableOf(file).isPackaged ? builtIn_ : source)(file, answered);
    }
    end(std::shared_ptr(round_));
}

void ConfigLoader::onTableLoaded(const std::string& file, const TableAnswer& answer) {
    const bool came = answer.error.empty();
    std::string fault = came ? read(file, answer.text) : answer.error;
    if (!fault.empty()) rt::logWarning("game table {}: {}", file, fault);
    // Only a text that came but couldn't be read is replaced. The lambda refers to locals, so
    // builtIn_ has to answer before it returns.
    if (!fault.empty() && came && builtIn_)
        builtIn_(file, [&](const TableAnswer& own) {
            if (own.error.empty() && read(file, own.text).empty()) fault.clear();
        });
    if (fault.empty())
        std::erase(fileList_, file);
    else if (error_.empty())
        error_ = fault;
}

std::string ConfigLoader::read(const std::string& file, std::string_view text) {
    try {
        readTable(file, text, tableOf(file).read);
        return {};
    } catch (const TableError& e) {
        return e.what();
    }
}

}  // namespace korvale
