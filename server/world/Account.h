#pragma once

#include "server/net/PasswordHash.h"

#include <google/protobuf/message.h>

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <utility>

namespace korvale::server {

// The computer's managers have the ids from 1 on, those who log in have higher ones.
inline constexpr std::int32_t botCount = 200, firstHumanId = 1001;

// An account with all that it has, kept as messages: one of each kind, or several with a number each.
struct Account {
    std::int32_t id = 0;
    std::string name;
    PasswordHash secret;
    std::int32_t lastId = 0;
    std::int64_t lastDay = 0;                     // on which it was here
    using PartKey = std::pair<std::string, int>;  // the message's name and its number
    using Parts = std::map<PartKey, std::unique_ptr<google::protobuf::Message>>;
    Parts parts{};
    std::uint64_t revision = 0;  // grows whenever something may have changed

    // What was last reckoned from all that he has; see rules/Power.h.
    template <class T>
    struct Cached {
        std::uint64_t revision = ~0ull;  // changes
        T value{};
    };
    struct BestPlayer {
        int index = -1;  // among his players; -1: he has none
        double strength = 0;
    };
    Cached<std::int32_t> power{}, leaguePower{};
    Cached<BestPlayer> bestPlayer{};

    bool isBot() const { return id < firstHumanId; }  // nobody can log in to it
    std::string newId();                              // for a player, a piece of equipment, a card

    static PartKey keyOf(const google::protobuf::Message& kind, int number);
};

// An empty message, by the name under which accounts keep its kind.
std::unique_ptr<google::protobuf::Message> newMessage(const std::string& name);

}  // namespace korvale::server
