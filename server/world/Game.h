#pragma once

#include "data/tables/GameTables.h"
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

// The world that all clients share. It lives on one thread and puts up the game tables there.
class Game {
public:
    struct Settings {
        std::filesystem::path configs;          // the game tables
        std::filesystem::path state;            // where accounts are kept; empty: in memory only
        int newbieStep = NewbieStepEnum::Done;  // of new accounts
        std::function<std::int64_t()> clock{};  // in ms; empty: the system's
    };

    Game(Settings settings, Scheduler::Later later);

    void receive(const std::shared_ptr<Client>& client, int id, const Message& request);
    void left(const std::shared_ptr<Client>& client);

    Settings settings;
    GameTables tables;
    Drops drops;
    Accounts accounts;
    AnswerOverrides orders;
    Battles battles;
    Scheduler calendar;
    std::mt19937 random{std::random_device{}()};
    std::atomic<DownloadMode> pictures = DownloadMode::whole;  // those who deliver them have threads of their own
    std::optional<int> luck;                                   // the chance of whatever may fail, in place of its own

    // Something succeeds in so many cases of a hundred.
    bool succeeds(int percent) { return int(random() % 100) < luck.value_or(percent); }

    std::int64_t now() const { return calendar.now(); }  // in ms, by the server's own clock
    std::int64_t today() const { return dayOf(now()); }

    // The part of an account that is kept in a message of this kind; made at first use. Where there are several, a
    // number tells them apart.
    template <class M>
    M& part(Account& account, int number = 0) {
        return static_cast<M&>(part(account, M::default_instance(), number));
    }
    Message& part(Account& account, const Message& kind, int number = 0);

    // The same to look at only, which costs nothing when a request looks at everybody.
    template <class M>
    const M& readPart(Account& account, int number = 0) {
        return static_cast<const M&>(readPart(account, M::default_instance(), number));
    }
    const Message& readPart(Account& account, const Message& kind, int number = 0);
    bool isChanging(const Account& account) const;  // the request at hand has laid hands on what he has

    // The same for what belongs to nobody.
    template <class M>
    M& world(int number = 0) {
        return part<M>(accounts.world, number);
    }

    // Does f whole or not at all: what it throws undoes the changes of all parts, and nobody hears of them.
    void transact(const std::function<void()>& f);

    // Lets something happen to an account that no request of its own brought about.
    void act(Account& account, const std::function<void(RequestContext&)>& f);

    bool online(const Account& account) const;
    void breakDay();                      // for all who are online
    void cutOff(const Account& account);  // its client logs in anew and learns what has changed

    // Sends a message that no one asked for, to one account or to all that are online. See also tell().
    void push(const Account& account, const Message& message);
    void push(int id, const Message& message, const std::string& accountName = {});

    // Lets clients in, or cuts all off and refuses new ones; set by who holds the port.
    std::function<void(bool open)> setOpen = [](bool) {};

private:
    // The parts that something has touched, as they were before; null: it has made them.
    using Undo = std::map<std::pair<Account*, Account::PartKey>, std::unique_ptr<Message>>;

    void requireThatAllFits() const;
    void tellPresence(Account& account, bool online);
    void enter(const std::shared_ptr<Client>& client, Account& account);
    void beginDay(Account& account);
    void answer(const std::shared_ptr<Client>& client, Account& account, int id, const Message& request);
    void play(RequestContext& visit, const Message& request, Message* answer);
    void saveSoon();

    Scheduler::Later later_;
    bool saving_ = false;
    std::chrono::milliseconds savePause_{500};
    std::optional<Undo> undo_;                      // while something is done whole
    std::vector<std::function<void()>> held_;       // what others hear of it afterwards
    std::vector<std::shared_ptr<Client>> clients_;  // those that have logged in
};

}  // namespace korvale::server
