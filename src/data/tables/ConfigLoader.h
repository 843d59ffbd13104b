#pragma once

#include "runtime/base/Scope.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// The result of loading a file: its text, or an error.
struct TableAnswer {
    std::string text;
    std::string error = {};
};

// Loads a table by its file name and calls `answered` exactly once, immediately or later.
using TableSource = std::function<void(std::string_view file, std::function<void(TableAnswer)> answered)>;

TableSource tablesInFolder(std::string path);
// Loads tables from a zone's `configURL`: a web address, or a folder of the package. The loads end with the scope.
TableSource tablesAt(const std::string& configUrl, rt::Scope& scope);

// Loads all game tables in parallel and passes each to its manager when it arrives.
class ConfigLoader {
public:
    // `builtIn` loads the tables that are always packaged, and replaces damaged ones.
    explicit ConfigLoader(TableSource builtIn = {});

    // Calls back when all requests have ended, with the first error or an empty text. After an error, another call
    // loads only the missing tables. A destroyed loader doesn't call back.
    void loadAll(const TableSource& source, std::function<void(const std::string& error)> callback);

    const std::vector<std::string>& fileList() const { return fileList_; }  // tables not loaded yet

private:
    struct Round;
    void onTableLoaded(const std::string& file, const TableAnswer& answer);
    static std::string read(const std::string& file, std::string_view text);  // returns the error, or an empty text

    TableSource builtIn_;
    std::vector<std::string> fileList_;
    std::string error_;
    std::shared_ptr<Round> round_;
};

}  // namespace korvale
