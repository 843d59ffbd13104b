#pragma once

#include "data/tables/GameTables.h"
#include "data/user/GameDays.h"
#include "data/user/NewbieStep.h"
#include "server/net/Client.h"
#include "server/world/Accounts.h"
#include "server/world/AnswerOverrides.h"
#include "server/world/Battles.h"
#include "server/world/Drops.h"
#include "server/world/Scheduler.h"

#include <google/protobuf/message.h>

#include <atomic>
#include <chrono>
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

namespace korvale::server {

using google::protobuf::Message;

struct RequestContext;

// The state that all clients share. Lives on one thread and loads the game tables there.
class Game {
public:
    struct Settings {
        std::filesystem::path configs;          // the game tables
        std::filesystem::path state;            // account file; empty: in memory only
        int newbieStep = NewbieStepEnum::Done;  // tutorial step of new accounts
        std::function<std::int64_t()> clock{};  // in ms; empty: the system's
    };

    Game(Settings settings, Scheduler::Later later);

    void receive(const std::shared_ptr<Client>& client, int id, const Message& request);
    void left(const std::shared_ptr<Client>& client);

    Settings settings;
    GameTables tables;
    Drops drops;
    Accounts accounts;
    AnswerOverrides overrides;
    Battles battles;
    Scheduler scheduler;
    std::mt19937 random{std::random_device{}()};
    // Atomic, because HTTP threads read them.
    std::atomic<DownloadMode> pictures = DownloadMode::whole, tableFiles = DownloadMode::whole;
    std::optional<int> luck;  // overrides the success rate of all random attempts, in percent

    // Draws a random success with this probability.
    bool succeeds(int percent) { return int(random() % 100) < luck.value_or(percent); }

    std::int64_t now() const { return scheduler.now(); }  // ms, by the server's clock
    std::int64_t today() const { return dayOf(now()); }

    // Write access to an account's data of a message type; created at first use. `number` distinguishes several
    // messages of a type.
    template <class M>
    M& part(Account& account, int number = 0) {
        return static_cast<M&>(part(account, M::default_instance(), number));
    }
    Message& part(Account& account, const Message& kind, int number = 0);

    // Read-only access, without the undo copy that part() makes.
    template <class M>
    const M& readPart(Account& account, int number = 0) {
        return static_cast<const M&>(readPart(account, M::default_instance(), number));
    }
    const Message& readPart(Account& account, const Message& kind, int number = 0);
    bool isChanging(const Account& account) const;  // whether the current transaction has touched the account

    // Data of the whole world.
    template <class M>
    M& world(int number = 0) {
        return part<M>(accounts.world, number);
    }

    // Runs f as a transaction: if it throws, all changes are rolled back and no messages are sent.
    void transact(const std::function<void()>& f);

    // Runs f as a transaction for an account, outside of a request.
    void act(Account& account, const std::function<void(RequestContext&)>& f);

    bool online(const Account& account) const;
    void beginDay(Account& account);          // runs the daily updates, unless they have run today
    void breakDay();                          // the same for all online accounts
    void disconnect(const Account& account);  // the client logs in again and loads the new state

    // Sends an unsolicited message to one account or to all, if online. See also notify().
    void push(const Account& account, const Message& message);
    void push(int id, const Message& message, const std::string& accountName = {});

    // Opens the game port, or closes it and disconnects all clients. Set by Server.
    std::function<void(bool open)> setOpen = [](bool) {};

private:
    // The data that a transaction has accessed, as it was before; null: it didn't exist.
    using Undo = std::map<std::pair<Account*, Account::PartKey>, std::unique_ptr<Message>>;

    void requireStatesFitFrame() const;
    void notifyPresence(Account& account, bool online);
    void enter(const std::shared_ptr<Client>& client, Account& account);
    void answer(const std::shared_ptr<Client>& client, Account& account, int id, const Message& request);
    void handle(RequestContext& context, const Message& request, Message* answer);
    void saveSoon();

    Scheduler::Later later_;
    bool saving_ = false;
    std::chrono::milliseconds savePause_{500};
    std::optional<Undo> undo_;                      // during a transaction
    std::vector<std::function<void()>> queued_;     // messages to send after the transaction
    std::vector<std::shared_ptr<Client>> clients_;  // logged in
};

}  // namespace korvale::server
