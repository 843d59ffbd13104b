#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace korvale::server {

// A password as it is kept: salted and hashed.
struct Secret {
    std::string salt, hash;

    static Secret of(const std::string& password);
    bool matches(const std::string& password) const;
};

// The computer's managers have the ids from 1 to 30, those who log in have higher ones.
inline constexpr std::int32_t kComputers = 30, kFirstOfPlayers = 1001;

// What an account has, kept as the messages that tell the client about it: one of each kind.
struct Account {
    std::int32_t id = 0;
    std::string name;
    Secret secret;
    std::int32_t lastId = 0;
    std::int64_t lastDay = 0;                     // on which it was here
    using PartKey = std::pair<std::string, int>;  // the message's name, and a number where there are several
    using Parts = std::map<PartKey, std::unique_ptr<google::protobuf::Message>>;
    Parts parts{};

    bool computer() const { return id < kFirstOfPlayers; }  // nobody can log in to it
    std::string newId();                                    // for a player, a piece of equipment, a card
};

// Besides those who log in there are some that the computer keeps, so that no list of managers is empty.
class Accounts {
public:
    explicit Accounts(std::filesystem::path file);  // an empty path keeps everything in memory

    // Checks name and password and gives the token with which the account may enter the game. A name that comes
    // for the first time founds the account. Nothing when the password is another one.
    std::optional<std::string> admit(const std::string& name, const std::string& password);

    Account* byToken(const std::string& token);
    Account* byId(std::int32_t id);
    Account* byName(const std::string& name);
    const std::map<std::int32_t, std::unique_ptr<Account>>& all() const { return accounts_; }

    Account world;  // keeps what belongs to all

    void save() const;

private:
    void load();

    std::filesystem::path file_;
    std::map<std::int32_t, std::unique_ptr<Account>> accounts_;
    std::map<std::string, std::int32_t> tokens_;  // never written down
};

}  // namespace korvale::server
