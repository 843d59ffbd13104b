/*
 * Carries out text orders that steer a running game, one line at a time. carryOut reads the
 * options and the verb from a Line, looks the verb up in a table and hands the same Line to its
 * function, which reads the operands from where the verb ended. Some verbs file an AnswerOverride
 * with the game, some change a setting, and others act on one account that accountOf finds or
 * creates. The functions work on the Game directly, so they have to run on its thread.
 */
#include "server/Orders.h"

#include "data/user/NewbieStep.h"
#include "protocol/CommandTable.h"
#include "protocol/MessageJson.h"
#include "runtime/base/Numbers.h"
#include "server/Rich.h"
#include "server/features/shop/Recharge.h"
#include "server/rivals/ClubFights.h"
#include "server/rules/Growth.h"
#include "server/rules/Inventory.h"
#include "server/world/Game.h"
#include "server/world/Refusal.h"

#include <google/protobuf/descriptor.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <iomanip>
#include <limits>
#include <sstream>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace korvale::server {
namespace {

// A parsed order line: its options, and the words after the verb.
struct Line {
    // The readers below share this one stream, so operands must be read in the order in which they
    // are written.
    std::istringstream words;
    std::string account{};  // empty: all accounts
    bool once = false, quietly = false;

    // Gives an empty string when no words are left; number turns that into an error.
    std::string word() {
        std::string next;
        words >> next;
        return next;
    }
    std::int64_t number() {
        const std::string next = word();
        const auto value = rt::parseInt(next);
        // Names the offending word if there is one: "refuse once 12 5" fails with "a number is
        // missing at once".
        if (!value) throw std::invalid_argument("a number is missing" + (next.empty() ? "" : " at " + next));
        return *value;
    }
    std::int32_t atLeastOne() {
        const std::int64_t count = number();
        // Checked in 64 bits, before the cast could cut a larger value.
        if (count < 1 || count > std::numeric_limits<std::int32_t>::max())
            throw std::invalid_argument("number out of range");
        return std::int32_t(count);
    }
    // Takes the whole rest of the line: spaces inside the JSON do no harm, but text behind the
    // value makes the parse fail.
    nlohmann::json json() {
        try {
            return nlohmann::json::parse(words);
        } catch (const nlohmann::json::exception& e) {
            throw std::invalid_argument(e.what());
        }
    }
};

// Builds an empty message of the type that is sent under this id. An absent id ends in the same
// error as an unknown one, so the result is never null.
std::unique_ptr<Message> newAnswer(std::optional<int> id) {
    auto message = id ? CommandTable::instance().newAnswer(*id) : nullptr;
    if (!message) throw std::invalid_argument("the server sends no message with this id");
    return message;
}

// Tries three notations in turn. "+90" gives now plus 90,000 ms; a signed text that isn't a number
// falls through to the phase names and then to the date.
std::int64_t clockTime(const std::string& text, std::int64_t now) {
    if (text.starts_with('+') || text.starts_with('-'))
        if (const auto seconds = rt::parseInt(text)) return now + *seconds * 1000;
    if (const auto time = ClubFights::next(text, now)) return *time;
    std::tm date{};
    std::istringstream in(text);
    in >> std::get_time(&date, "%Y-%m-%dT%H:%M:%S");
    if (!in) throw std::invalid_argument("invalid time: " + text);
    // timegm takes the fields as UTC, so the time zone of the machine doesn't matter.
    return std::int64_t(timegm(&date)) * 1000;
}

DownloadMode parseDownloadMode(const std::string& name) {
    // The position of a name becomes the enum value ("cut" gives 3), so this list must keep the
    // order of DownloadMode.
    constexpr std::array names{"whole", "late", "gone", "cut", "garbled"};
    const auto at = std::ranges::find(names, name);
    if (at == names.end()) throw std::invalid_argument("unknown download mode: " + name);
    return DownloadMode(at - names.begin());
}

// One body for the verbs that change the answers to one command. The kind decides what follows the
// command id: an error code, a delay, JSON or nothing. The override is added last, so a line that
// fails to parse changes nothing.
template <AnswerOverride::Kind kind>
void orderAnswers(Game& game, Line& line) {
    AnswerOverride order{.kind = kind, .answer = {}, .account = line.account, .once = line.once};
    order.command = int(line.number());
    const CommandTable& commands = CommandTable::instance();
    if (!commands.requests().contains(order.command))
        throw std::invalid_argument("clients send no command with this id");
    // newAnswer throws rather than return null, so order.answer can be dereferenced below for
    // these two kinds.
    if (kind == AnswerOverride::Kind::Refuse || kind == AnswerOverride::Kind::Answer)
        order.answer = newAnswer(commands.answerTo(order.command));
    if (kind == AnswerOverride::Kind::Refuse && !order.answer->GetDescriptor()->FindFieldByName("err_code"))
        throw std::invalid_argument("this answer has no error code");
    if (kind == AnswerOverride::Kind::Refuse || kind == AnswerOverride::Kind::Delay) order.value = line.number();
    if (kind == AnswerOverride::Kind::Answer) fromJson(line.json(), *order.answer);
    game.overrides.add(std::move(order));
}

// Leaves the command unset, since the share is taken of all answers. "lag 20 500" gives percent 20
// and value 500.
void delayShare(Game& game, Line& line) {
    AnswerOverride order{.kind = AnswerOverride::Kind::Delay, .answer = {}, .account = line.account};
    order.percent = line.atLeastOne();
    order.value = line.number();
    game.overrides.add(std::move(order));
}

// An empty account name is passed on as it is and stands for everyone online.
void push(Game& game, Line& line) {
    const int id = int(line.number());
    const auto message = newAnswer(id);
    fromJson(line.json(), *message);
    game.push(id, *message, line.account);
}

// Finds the account by name, or by user id ("#7"). Creates missing ones, with the tutorial finished.
Account& accountOf(Game& game, const Line& line) {
    const std::string& name = line.account;
    if (name.empty()) throw std::invalid_argument("\"for NAME\" is missing: " + line.words.str());
    const bool isId = name.starts_with('#');
    Account* account = isId ? game.accounts.byId(std::atoi(name.c_str() + 1)) : game.accounts.byName(name);
    if (account) return *account;
    if (isId) throw std::invalid_argument("no account has this id: " + name);
    // The state of a new account is made at first use, with the tutorial step that the settings
    // hold then. So the step is set to Done, part makes the state at once, and the old step is put
    // back for accounts that come later.
    const int previous = std::exchange(game.settings.newbieStep, NewbieStepEnum::Done);
    Account& created = game.accounts.findOrCreate(name);
    game.part<wire::EnterGameRspMsg>(created);
    game.settings.newbieStep = previous;
    return created;
}

// Gained goods are pushed to the client. After other changes it is disconnected, so that it loads the new state.
void give(Game& game, Line& line) {
    Account& account = accountOf(game, line);
    // These are two declarators, not arguments, so the id is sure to be read before the count.
    const std::int32_t goods = line.atLeastOne(), count = line.atLeastOne();
    const std::int32_t source =
        line.quietly ? ObtainSource::AUTO_ENERGY : ObtainSource::OTHER;  // AUTO_ENERGY opens no reward panel
    game.act(account, [&](RequestContext& context) { Inventory(context).gain(goods, count, source); });
}

void makeRich(Game& game, Line& line) {
    Account& account = accountOf(game, line);
    game.act(account, enrich);
    game.disconnect(account);
}

// Trains the players of the lineup but not the substitutes, and leaves their stars as they are. An
// id without a player is skipped.
void trainEleven(Game& game, Line& line) {
    Account& account = accountOf(game, line);
    const std::int32_t level = line.atLeastOne();
    game.act(account, [&](RequestContext& context) {
        auto& state = context.part<wire::EnterGameRspMsg>();
        for (const std::string& id : state.lineup().players())
            if (wire::Player* player = findPlayer(state, id)) train(*player, level, player->star());
    });
    game.disconnect(account);
}

// Stands in for the client of an offline account, and keeps the error code of the answer.
struct OfflineClient final : Client {
    void send(int, Message& message) override {
        const auto* field = message.GetDescriptor()->FindFieldByName("err_code");
        // Keeps the first code other than 0, so that later messages can't replace it.
        if (field && errCode == 0) errCode = message.GetReflection()->GetInt32(message, field);
    }
    void close() override {}
    std::int32_t errCode = 0;
};

// Sends the command through Game::receive, like one from a connected client. The account is set
// beforehand, which makes this client count as logged in.
void doAs(Game& game, Line& line) {
    const auto client = std::make_shared<OfflineClient>();
    client->account = &accountOf(game, line);
    const int id = int(line.number());
    const auto request = CommandTable::instance().newRequest(id);
    if (!request) throw std::invalid_argument("clients send no command with this id");
    fromJson(line.json(), *request);
    game.receive(client, id, *request);
    if (client->errCode != 0) throw std::invalid_argument("refused: " + std::to_string(client->errCode));
}

// The functions are plain pointers, so the lambdas in the table capture nothing and get all they
// need as parameters.
struct Verb {
    std::string_view name;
    void (*carryOut)(Game&, Line&);
};
constexpr Verb verbs[] = {
    {"refuse", orderAnswers<AnswerOverride::Kind::Refuse>},
    {"delay", orderAnswers<AnswerOverride::Kind::Delay>},
    {"drop", orderAnswers<AnswerOverride::Kind::Drop>},
    {"drop-answer", orderAnswers<AnswerOverride::Kind::DropAnswerOnly>},
    {"lag", delayShare},
    {"close", orderAnswers<AnswerOverride::Kind::Close>},
    {"answer", orderAnswers<AnswerOverride::Kind::Answer>},
    {"clear", [](Game& game, Line&) { game.overrides.clear(); }},
    {"push", push},
    {"down", [](Game& game, Line&) { game.setOpen(false); }},
    {"up", [](Game& game, Line&) { game.setOpen(true); }},
    {"clock", [](Game& game, Line& line) { game.scheduler.set(clockTime(line.word(), game.now())); }},
    {"luck", [](Game& game, Line& line) { game.luck = int(line.number()); }},
    {"segments", [](Game& game, Line& line) { game.battles.segmentMode = parseDownloadMode(line.word()); }},
    {"pictures", [](Game& game, Line& line) { game.pictures = parseDownloadMode(line.word()); }},
    {"tables", [](Game& game, Line& line) { game.tableFiles = parseDownloadMode(line.word()); }},
    {"newbie", [](Game& game, Line& line) { game.settings.newbieStep = int(line.number()); }},
    {"rich", makeRich},
    {"train", trainEleven},
    {"give", give},
    {"pay", [](Game& game, Line& line) { recharge(game, accountOf(game, line), line.atLeastOne()); }},
    {"do", doAs}};

}  // namespace

// Options may come in any order, but only before the verb. In "once for anna refuse 12 5" the loop
// sets once and the account, stops at "refuse" and leaves "12 5" for orderAnswers. An empty text
// gives an empty verb and ends as an unknown order.
void carryOut(const std::string& text, Game& game) {
    Line line{std::istringstream(text)};
    std::string word = line.word();
    for (;; word = line.word()) {
        if (word == "once")
            line.once = true;
        else if (word == "quietly")
            line.quietly = true;
        else if (word == "for")
            line.account = line.word();
        else
            break;
    }
    const auto verb = std::ranges::find(verbs, word, &Verb::name);
    if (verb == std::end(verbs)) throw std::invalid_argument("unknown order: " + text);
    // Game rules fail with a Refusal; turning it into std::invalid_argument leaves callers one
    // type to handle.
    try {
        verb->carryOut(game, line);
    } catch (const Refusal& refusal) {
        throw std::invalid_argument("refused: " + std::to_string(refusal.code));
    }
}

}  // namespace korvale::server
