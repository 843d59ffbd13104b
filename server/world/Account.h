#pragma once

#include "server/net/PasswordHash.h"

#include <google/protobuf/message.h>

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <utility>

namespace korvale::server {

// Bots have the ids 1 to botCount, players have ids from firstHumanId on.
inline constexpr std::int32_t botCount = 200, firstHumanId = 1001;

// An account. Its data is stored as messages, identified by type and, if there are several of a type, by a number.
struct Account {
    std::int32_t id = 0;
    std::string name;
    PasswordHash secret;
    std::int32_t lastId = 0;
    std::int64_t lastDay = 0;                     // last day online
    using PartKey = std::pair<std::string, int>;  // message name and number
    using Parts = std::map<PartKey, std::unique_ptr<google::protobuf::Message>>;
    Parts parts{};
    std::uint64_t revision = 0;  // incremented by each write access

    // Values computed from the account's data; see cached() in rules/Power.h.
    template <class T>
    struct Cached {
        std::uint64_t revision = ~0ull;
        T value{};
    };
    struct BestPlayer {
        int index = -1;  // index in the account's players; -1: none
        std::int32_t power = 0;
    };
    Cached<std::int32_t> power{}, leaguePower{};
    Cached<BestPlayer> bestPlayer{};

    bool isBot() const { return id < firstHumanId; }  // can't log in
    std::string newId();                              // unique; for a player, a piece of equipment, a card

    static PartKey keyOf(const google::protobuf::Message& kind, int number);
};

// Creates an empty message by the name in a PartKey.
std::unique_ptr<google::protobuf::Message> newMessage(const std::string& name);

}  // namespace korvale::server
