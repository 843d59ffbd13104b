#pragma once

#include "server/world/Account.h"

#include <nlohmann/json.hpp>

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace korvale::server {

// All accounts, and the file that keeps them. Besides those who log in there are some that the computer keeps, so that
// no list of managers is empty.
class Accounts {
public:
    explicit Accounts(std::filesystem::path file);  // an empty path keeps everything in memory

    // Checks name and password and gives the token with which the account may enter the game. A name that comes
    // for the first time founds the account. Nothing when the password is another one or the name is no text.
    std::optional<std::string> authenticate(const std::string& name, const std::string& password);

    // The account of that name. A new one belongs to who logs in first, with any password.
    Account& findOrCreate(const std::string& name);

    Account* byToken(const std::string& token);
    Account* byId(std::int32_t id);
    Account* byName(const std::string& name);
    const std::map<std::int32_t, std::unique_ptr<Account>>& all() const { return accounts_; }

    Account world;  // keeps what belongs to all

    void save() const;

private:
    void load();
    bool read(const nlohmann::json& entry);

    std::filesystem::path file_, last_;                // and the one before it, for when it gets damaged
    nlohmann::json unread_ = nlohmann::json::array();  // accounts that are no use to this server, kept as they came
    std::map<std::int32_t, std::unique_ptr<Account>> accounts_;
    std::map<std::string, std::int32_t> tokens_;  // never written down
};

}  // namespace korvale::server
