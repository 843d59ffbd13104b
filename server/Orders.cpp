#include "server/Orders.h"

#include "data/user/NewbieStep.h"
#include "protocol/CommandTable.h"
#include "protocol/MessageJson.h"
#include "runtime/base/Numbers.h"
#include "server/Rich.h"
#include "server/features/shop/Recharge.h"
#include "server/rivals/ClubFights.h"
#include "server/rules/Belongings.h"
#include "server/rules/Growth.h"
#include "server/world/Game.h"

#include <google/protobuf/descriptor.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <iomanip>
#include <limits>
#include <sstream>
#include <stdexcept>
#include <utility>

namespace korvale::server {
namespace {

struct Words {
    std::istringstream in;

    std::string next() {
        std::string word;
        in >> word;
        return word;
    }
    std::int64_t number() {
        const std::string word = next();
        const auto value = rt::wholeInt(word);
        if (!value) throw std::invalid_argument("a number is missing" + (word.empty() ? "" : " at " + word));
        return *value;
    }
    nlohmann::json rest() {
        try {
            return nlohmann::json::parse(in);
        } catch (const nlohmann::json::exception& e) {
            throw std::invalid_argument(e.what());
        }
    }
};

std::unique_ptr<Message> newAnswer(std::optional<int> id) {
    auto message = id ? CommandTable::instance().newAnswer(*id) : nullptr;
    if (!message) throw std::invalid_argument("the server sends nothing under this id");
    return message;
}

std::int64_t clockTime(const std::string& text, std::int64_t now) {
    if (text.starts_with('+') || text.starts_with('-'))
        if (const auto seconds = rt::wholeInt(text)) return now + *seconds * 1000;
    if (const auto time = ClubFights::next(text, now)) return *time;
    std::tm date{};
    std::istringstream in(text);
    in >> std::get_time(&date, "%Y-%m-%dT%H:%M:%S");
    if (!in) throw std::invalid_argument("no time: " + text);
    return std::int64_t(timegm(&date)) * 1000;
}

struct KindName {
    const char* name;
    Order::Kind kind;
};
constexpr std::array kinds{KindName{"refuse", Order::Kind::Refuse}, KindName{"delay", Order::Kind::Delay},
                           KindName{"drop", Order::Kind::Drop}, KindName{"close", Order::Kind::Close},
                           KindName{"answer", Order::Kind::Answer}};

Delivery deliveryCalled(const std::string& name) {
    constexpr std::array names{"whole", "late", "gone", "cut", "garbled"};
    const auto at = std::ranges::find(names, name);
    if (at == names.end()) throw std::invalid_argument("files don't arrive so: " + name);
    return Delivery(at - names.begin());
}

void addOrder(Order order, Words& words, Game& game) {
    order.command = int(words.number());
    const CommandTable& commands = CommandTable::instance();
    if (!commands.requests().contains(order.command)) throw std::invalid_argument("clients send nothing under this id");
    if (order.kind == Order::Kind::Refuse || order.kind == Order::Kind::Answer)
        order.answer = newAnswer(commands.answerTo(order.command));
    if (order.kind == Order::Kind::Refuse && !order.answer->GetDescriptor()->FindFieldByName("err_code"))
        throw std::invalid_argument("this answer has no error code");
    if (order.kind == Order::Kind::Refuse || order.kind == Order::Kind::Delay) order.value = words.number();
    if (order.kind == Order::Kind::Answer) fromJson(words.rest(), *order.answer);
    game.orders.add(std::move(order));
}

std::int32_t atLeastOne(Words& words) {
    const std::int64_t count = words.number();
    if (count < 1 || count > std::numeric_limits<std::int32_t>::max()) throw std::invalid_argument("no fitting number");
    return std::int32_t(count);
}

// By its name, or by the user's id: "#7".
Account& accountOf(Game& game, const std::string& name) {
    const bool isId = name.starts_with('#');
    Account* account = isId ? game.accounts.byId(std::atoi(name.c_str() + 1)) : game.accounts.byName(name);
    if (account) return *account;
    if (isId) throw std::invalid_argument("nobody has this id: " + name);
    // He has been in the game for a while.
    const int usual = std::exchange(game.settings.newbieStep, NewbieStepEnum::Done);
    Account& founded = game.accounts.found(name);
    game.part<wire::EnterGameRspMsg>(founded);
    game.settings.newbieStep = usual;
    return founded;
}

// What brings an account on. A client learns of goods at once, of all else when it logs in again.
void favour(Game& game, Account& account, const std::string& verb, Words& words, bool quietly) {
    if (verb == "rich") {
        game.act(account, enrich);
        return game.cutOff(account);
    }
    const std::int32_t first = atLeastOne(words);
    if (verb == "pay") return recharge(game, account, first);
    if (verb == "give") {
        const std::int32_t count = atLeastOne(words);
        const std::int32_t source =
            quietly ? ObtainSource::AUTO_ENERGY : ObtainSource::OTHER;  // the one opens no panel
        return game.act(account, [&](Visit& visit) { Belongings(visit).gain(first, count, source); });
    }
    game.act(account, [&](Visit& visit) {
        auto& state = visit.part<wire::EnterGameRspMsg>();
        for (const std::string& id : state.lineup().players())
            if (wire::Player* player = findPlayer(state, id)) train(*player, first, player->star());
    });
    game.cutOff(account);
}

// The client of an account that acts without being online.
struct Absent final : Client {
    void send(int, Message& message) override {
        const auto* field = message.GetDescriptor()->FindFieldByName("err_code");
        if (field && errCode == 0) errCode = message.GetReflection()->GetInt32(message, field);
    }
    void close() override {}
    std::int32_t errCode = 0;
};

void doAs(Game& game, Account& account, Words& words) {
    const int id = int(words.number());
    const auto request = CommandTable::instance().newRequest(id);
    if (!request) throw std::invalid_argument("clients send nothing under this id");
    fromJson(words.rest(), *request);
    const auto client = std::make_shared<Absent>();
    client->account = &account;
    game.receive(client, id, *request);
    if (client->errCode != 0) throw std::invalid_argument("refused: " + std::to_string(client->errCode));
}

}  // namespace

void carryOut(const std::string& line, Game& game) {
    Words words{std::istringstream(line)};
    Order order;
    bool quietly = false;
    std::string verb = words.next();
    for (;; verb = words.next()) {
        if (verb == "once")
            order.once = true;
        else if (verb == "for")
            order.account = words.next();
        else if (verb == "quietly")
            quietly = true;
        else
            break;
    }
    for (const KindName& kind : kinds)
        if (verb == kind.name) {
            order.kind = kind.kind;
            return addOrder(std::move(order), words, game);
        }
    if (verb == "push") {
        const int id = int(words.number());
        const auto message = newAnswer(id);
        fromJson(words.rest(), *message);
        game.push(id, *message, order.account);
    } else if (verb == "clock") {
        game.calendar.set(clockTime(words.next(), game.now()));
    } else if (verb == "down" || verb == "up") {
        game.setOpen(verb == "up");
    } else if (verb == "luck") {
        game.luck = int(words.number());
    } else if (verb == "segments") {
        game.battles.delivery = deliveryCalled(words.next());
    } else if (verb == "pictures") {
        game.pictures = deliveryCalled(words.next());
    } else if (verb == "newbie") {
        game.settings.newbieStep = int(words.number());
    } else if (verb == "pay" || verb == "give" || verb == "rich" || verb == "train") {
        if (order.account.empty()) throw std::invalid_argument("for whom? " + line);
        favour(game, accountOf(game, order.account), verb, words, quietly);
    } else if (verb == "do") {
        if (order.account.empty()) throw std::invalid_argument("for whom? " + line);
        doAs(game, accountOf(game, order.account), words);
    } else if (verb == "clear") {
        game.orders.clear();
    } else {
        throw std::invalid_argument("no order: " + line);
    }
}

}  // namespace korvale::server
