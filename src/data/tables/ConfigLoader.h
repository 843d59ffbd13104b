#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// The answer of a source: the file's text, or why there is none.
struct TableAnswer {
    std::string text;
    std::string error = {};
};

// Fetches one table by its file name and answers once, at once or later.
using TableSource = std::function<void(std::string_view file, std::function<void(TableAnswer)> answered)>;

TableSource tablesInFolder(std::string path);

// Asks for all game tables together and hands each to its readers as it arrives.
class ConfigLoader {
public:
    // A table that comes but is none (damaged, or the page of a network's portal) gives way to the built-in one.
    explicit ConfigLoader(TableSource builtIn = {});

    // Calls back once every request has ended: with an empty text, or with what was wrong first. After a failure,
    // another call asks only for the tables that are still missing. A loader that goes calls nobody back.
    void loadAll(const TableSource& source, std::function<void(const std::string& error)> callback);

    const std::vector<std::string>& fileList() const { return fileList_; }  // still to be handed over

private:
    struct Round;
    void onTableLoaded(const std::string& file, const TableAnswer& answer);
    static std::string read(const std::string& file, std::string_view text);  // says what is wrong with it

    TableSource builtIn_;
    std::vector<std::string> fileList_;
    std::string error_;
    std::shared_ptr<Round> round_;
};

}  // namespace korvale
