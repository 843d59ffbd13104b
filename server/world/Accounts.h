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

// All accounts, and the file that stores them. Bots are included, so that no list of managers is empty.
class Accounts {
public:
    explicit Accounts(std::filesystem::path file);  // empty: in memory only

    // Returns a token for the log-in; creates the account if the name is new. Empty if the password is wrong or the
    // name is invalid.
    std::optional<std::string> authenticate(const std::string& name, const std::string& password);

    // The first log-in to a new account sets its password.
    Account& findOrCreate(const std::string& name);

    Account* redeem(const std::string& token);  // each token is valid once
    Account* byId(std::int32_t id);
    Account* byName(const std::string& name);
    const std::map<std::int32_t, std::unique_ptr<Account>>& all() const { return accounts_; }

    Account world;  // data of the whole world

    void save() const;

private:
    void load();
    bool read(const nlohmann::json& entry);

    std::filesystem::path file_, backup_;  // the file and its previous version
    std::map<std::int32_t, std::unique_ptr<Account>> accounts_;
    std::map<std::string, std::int32_t> tokens_;  // not saved
};

}  // namespace korvale::server
