#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <random>
#include <string>
#include <utility>
#include <vector>

#include "data/tables/GameTables.h"
#include "server/Accounts.h"
#include "server/Battles.h"
#include "server/Orders.h"

namespace korvale::server {

using google::protobuf::Message;

// The way to one connected client.
class Client {
public:
    virtual ~Client() = default;
    virtual void send(int id, Message& message) = 0;
    virtual void close() = 0;  // after what was sent before

    Account* account = nullptr;  // once it has logged in
};

struct Visit;

// The world that all clients share. It lives on one thread and puts up the game tables there.
class Game {
public:
    struct Settings {
        std::filesystem::path configs;  // the game tables
        std::filesystem::path state;    // where accounts are kept; empty: in memory only
        int newbieStep = 0;             // of new accounts
    };
    using Later = std::function<void(std::int64_t millis, std::function<void()>)>;

    Game(Settings settings, Later later);

    void receive(const std::shared_ptr<Client>& client, int id, const Message& request);
    void left(const std::shared_ptr<Client>& client);

    Settings settings;
    GameTables tables;
    Accounts accounts;
    Orders orders;
    Battles battles;
    std::mt19937 random{std::random_device{}()};

    std::int64_t now() const;  // in ms, by the server's own clock
    void setClock(std::int64_t millis);
    // Days by the clock on the wall, as the client beside it counts them: their numbers and when they begin.
    std::int64_t today() const { return dayOf(now()); }
    static std::int64_t dayOf(std::int64_t millis);
    static std::int64_t beginningOf(std::int64_t day);

    // Lets something happen to an account that no request of its own brought about.
    void act(Account& account, const std::function<void(Visit&)>& f);

    // What the account keeps of this kind; made at first use. Where there are several, a number tells them apart.
    template <class M>
    M& part(Account& account, int number = 0) {
        return static_cast<M&>(part(account, M::default_instance(), number));
    }
    Message& part(Account& account, const Message& kind, int number = 0);

    bool online(const Account& account) const;

    // Sends a message that no one asked for, to one account or to all that are online.
    void push(const Account& account, const Message& message);
    void push(int id, const Message& message, const std::string& accountName = {});

    // Lets clients in, or cuts all off and refuses new ones; set by who holds the port.
    std::function<void(bool open)> setOpen = [](bool) {};

private:
    // The parts that a request has touched, as they were before.
    using Undo = std::map<std::pair<Account*, Account::PartKey>, std::unique_ptr<Message>>;

    void tellPresence(Account& account, bool online);
    void enter(const std::shared_ptr<Client>& client, Account& account);
    void answer(const std::shared_ptr<Client>& client, Account& account, int id, const Message& request);
    void play(Visit& visit, const Message& request, Message* answer);
    void saveSoon();

    Later later_;
    std::int64_t clockOffset_ = 0;
    bool saving_ = false;
    std::optional<Undo> undo_;                      // while a request is played
    std::vector<std::shared_ptr<Client>> clients_;  // those that have logged in
};

// One request while it is answered.
struct Visit {
    Game& game;
    Account& account;
    int id;  // the command: some messages travel under two

    template <class M>
    M& part(int number = 0) const {
        return game.part<M>(account, number);
    }

    // Sends a message right behind the answer.
    template <class M>
    void push(M message) {
        pushes.push_back(std::make_unique<M>(std::move(message)));
    }
    std::vector<std::unique_ptr<Message>> pushes{};

    std::int32_t diamondsSpent = 0;  // so far
};

}  // namespace korvale::server
