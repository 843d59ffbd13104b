#include "server/world/Game.h"

#include "data/tables/ConfigLoader.h"
#include "protocol/Codec.h"
#include "protocol/CommandTable.h"
#include "runtime/base/Guard.h"
#include "runtime/base/Log.h"
#include "server/net/Texts.h"
#include "server/world/DefaultAnswer.h"
#include "server/world/HandlerRegistry.h"
#include "server/world/Refusal.h"
#include "server/world/RequestContext.h"

#include "account.pb.h"

#include <google/protobuf/descriptor.h>

#include <algorithm>
#include <stdexcept>

namespace korvale::server {

using namespace std::chrono_literals;

namespace {

int pushId(const Message& message) {
    return CommandTable::answerIds(*message.GetDescriptor()).front();
}

void setError(Message& answer, int code) {
    if (const auto* field = answer.GetDescriptor()->FindFieldByName("err_code"))
        answer.GetReflection()->SetInt32(&answer, field, code);
}

// A frame that can't be sent would cost the client its connection.
void refuseIfTooLong(Message& answer) {
    constexpr std::size_t longest = 64'000;  // bytes; a frame holds 65,535
    if (answer.ByteSizeLong() <= longest) return;
    rt::logError("{} has grown to {} bytes", answer.GetDescriptor()->name(), answer.ByteSizeLong());
    answer.Clear();
    setError(answer, errors::Fault);
}

// What the order says takes the place of what the answer said, lists as a whole.
void replace(Message& answer, const Message& order) {
    std::vector<const google::protobuf::FieldDescriptor*> fields;
    order.GetReflection()->ListFields(order, &fields);
    for (const auto* field : fields)
        if (field->is_repeated()) answer.GetReflection()->ClearField(&answer, field);
    answer.MergeFrom(order);
}

}  // namespace

Game::Game(Settings s, Scheduler::Later later)
    : settings(std::move(s)),
      drops(settings.configs),
      accounts(settings.state),
      battles(*this),
      calendar(*this, later),
      later_(std::move(later)) {
    ConfigLoader().loadAll(tablesInFolder(settings.configs), [](const std::string&) {});  // logs what is wrong
    calendar.runDue();
}

Message& Game::part(Account& account, const Message& kind, int number) {
    const Account::PartKey key = Account::keyOf(kind, number);
    auto& part = account.parts[key];
    const bool isNew = !part;
    if (isNew) {
        part.reset(kind.New());
        if (const auto* start = HandlerRegistry::instance().starter(kind)) (*start)(*this, account, *part);
        if (kind.GetDescriptor()->file()->package() == "wire") fillMissingFields(*part, nullptr, now());
    }
    if (undo_ && !undo_->contains({&account, key})) {
        std::unique_ptr<Message>& before = (*undo_)[{&account, key}];
        if (!isNew) (before = std::unique_ptr<Message>(part->New()))->CopyFrom(*part);
    }
    ++account.revision;
    return *part;
}

const Message& Game::readPart(Account& account, const Message& kind, int number) {
    const auto at = account.parts.find(Account::keyOf(kind, number));
    return at != account.parts.end() && at->second ? *at->second : part(account, kind, number);
}

bool Game::isChanging(const Account& account) const {
    return undo_ && std::ranges::any_of(*undo_, [&](const auto& touched) { return touched.first.first == &account; });
}

// An account that the answer to "enter game" can't hold would shut its owner out for good.
void Game::requireThatAllFits() const {
    constexpr std::size_t worthALook = 30'000, most = 62'000;  // bytes; a frame holds 65,535
    for (const auto& [at, before] : *undo_) {
        const auto* state = dynamic_cast<const wire::EnterGameRspMsg*>(at.first->parts.at(at.second).get());
        if (!state || state->ByteSizeLong() < worthALook || (before && before->ByteSizeLong() >= state->ByteSizeLong()))
            continue;
        wire::EnterGameRspMsg sent = *state;
        if (encodeBody(sent).size() > most) throw Refusal{errors::HoldsTooMuch};
    }
}

void Game::transact(const std::function<void()>& f) {
    if (undo_) return f();  // as a part of something greater
    undo_.emplace();
    try {
        f();
        requireThatAllFits();
    } catch (...) {
        for (auto& [at, before] : *undo_) {
            ++at.first->revision;
            if (before)
                at.first->parts[at.second] = std::move(before);
            else
                at.first->parts.erase(at.second);
        }
        undo_.reset();
        held_.clear();
        throw;
    }
    undo_.reset();
    for (const auto& send : std::exchange(held_, {})) send();
    saveSoon();
}

bool Game::online(const Account& account) const {
    for (const auto& client : clients_)
        if (client->account == &account) return true;
    return false;
}

void Game::push(const Account& account, const Message& message) {
    if (online(account)) push(pushId(message), message, account.name);
}

void Game::push(int id, const Message& message, const std::string& accountName) {
    const std::shared_ptr<Message> whole(message.New());
    whole->CopyFrom(message);
    fillMissingFields(*whole, nullptr, now());
    const auto send = [this, id, whole, accountName] {
        for (const auto& client : clients_)
            if (accountName.empty() || client->account->name == accountName) client->send(id, *whole);
    };
    if (undo_)
        held_.push_back(send);
    else
        send();
}

void Game::receive(const std::shared_ptr<Client>& client, int id, const Message& request) {
    Account* account = client->account;
    if (const auto* logIn = dynamic_cast<const wire::LoginReqMsg*>(&request)) {
        account = accounts.byToken(logIn->session());
        if (!account) {
            wire::LoginRspMsg refused;
            refused.set_err_code(errors::LoggedOut);
            fillMissingFields(refused, nullptr, now());
            return client->send(id, refused);
        }
    }
    if (!account) throw std::runtime_error("command " + std::to_string(id) + " before log-in");
    answer(client, *account, id, request);
}

void Game::act(Account& account, const std::function<void(RequestContext&)>& f) {
    RequestContext visit{*this, account, 0};
    transact([&] {
        f(visit);
        for (const auto& message : visit.pushes) push(account, *message);
    });
}

void Game::cutOff(const Account& account) {
    for (const auto& client : std::vector(clients_))
        if (client->account == &account) client->close();
}

void Game::breakDay() {
    for (const auto& client : std::vector(clients_)) beginDay(*client->account);
}

void Game::beginDay(Account& account) {
    if (std::exchange(account.lastDay, today()) == today()) return;
    for (const auto& dayBreak : HandlerRegistry::instance().dayBreaks())
        rt::guarded([&] { transact([&] { dayBreak(*this, account); }); });
}

// An account plays on one device: the older one hears of it and is cut off.
void Game::enter(const std::shared_ptr<Client>& client, Account& account) {
    std::erase_if(clients_, [&](const std::shared_ptr<Client>& other) {
        if (other == client) return true;
        if (other->account != &account) return false;
        wire::LogoutRspMsg elsewhere;
        other->send(pushId(elsewhere), elsewhere);
        other->close();
        return true;
    });
    client->account = &account;
    client->name = account.name;
    clients_.push_back(client);
    tellPresence(account, true);
}

void Game::tellPresence(Account& account, bool online) {
    for (const auto& presence : HandlerRegistry::instance().presences()) presence(*this, account, online);
}

void Game::left(const std::shared_ptr<Client>& client) {
    if (std::erase(clients_, client) > 0) tellPresence(*client->account, false);
}

// The answer of a refused request says nothing but the error code.
void Game::play(RequestContext& visit, const Message& request, Message* answer) {
    const HandlerRegistry& replies = HandlerRegistry::instance();
    int code = errors::Fault;
    try {
        if (!hasValidUtf8(request)) throw Refusal{errors::NameUnfit};
        return transact([&] {
            for (const auto& hook : replies.before()) hook(visit, request, nullptr);
            if (const HandlerRegistry::Handler* handler = replies.handler(request))
                (*handler)(visit, request, answer);
            else if (answer && replies.starter(*answer))
                answer->CopyFrom(part(visit.account, *answer));
            for (const auto& hook : replies.after()) hook(visit, request, answer);
        });
    } catch (const Refusal& refusal) {
        code = refusal.code;
    } catch (const std::exception& e) {
        rt::logError("{}: {}", request.GetDescriptor()->name(), e.what());
    }
    visit.pushes.clear();
    if (!answer) return;
    answer->Clear();
    setError(*answer, code);
}

void Game::answer(const std::shared_ptr<Client>& client, Account& account, int id, const Message& request) {
    const std::optional<int> answerId = CommandTable::instance().answerTo(id);
    std::shared_ptr<Message> answer = answerId ? CommandTable::instance().newAnswer(*answerId) : nullptr;
    RequestContext visit{*this, account, id};
    calendar.runDue();
    beginDay(account);

    const std::vector<AnswerOverride> ordered = orders.take(id, account.name);
    const auto order = [&](AnswerOverride::Kind kind) -> const AnswerOverride* {
        for (const AnswerOverride& o : ordered)
            if (o.kind == kind) return &o;
        return nullptr;
    };
    const AnswerOverride* refuse = order(AnswerOverride::Kind::Refuse);
    const bool hangsUp = order(AnswerOverride::Kind::Close);
    if (hangsUp && !refuse) return client->close();
    if (refuse) {
        setError(*answer, int(refuse->value));
    } else {
        if (request.GetDescriptor() == wire::LoginReqMsg::descriptor()) enter(client, account);
        play(visit, request, answer.get());
    }
    saveSoon();
    if (order(AnswerOverride::Kind::Drop)) return;

    if (answer) {
        refuseIfTooLong(*answer);
        fillMissingFields(*answer, &request, now());
        if (const AnswerOverride* say = order(AnswerOverride::Kind::Answer)) replace(*answer, *say->answer);
    }
    const auto send = [this, to = client.get(), answerId, answer,
                       pushes = std::make_shared<decltype(visit.pushes)>(std::move(visit.pushes))] {
        if (answer) to->send(*answerId, *answer);
        for (const auto& push : *pushes) {
            fillMissingFields(*push, nullptr, now());
            to->send(pushId(*push), *push);
        }
    };
    const auto leave = client->queue(answerId.value_or(0), send);
    if (const AnswerOverride* delay = order(AnswerOverride::Kind::Delay))
        calendar.after(delay->value, [client, leave] { leave(); });
    else
        leave();
    if (hangsUp) client->close();
}

// Players wait meanwhile, so a large world is saved less often. A disk that is full may have room again.
void Game::saveSoon() {
    if (settings.state.empty() || std::exchange(saving_, true)) return;
    later_(savePause_.count(), [this] {
        using std::chrono::steady_clock;
        const auto start = steady_clock::now();
        const bool saved = rt::guarded([this] { accounts.save(); });
        const auto took = std::chrono::duration_cast<std::chrono::milliseconds>(steady_clock::now() - start);
        savePause_ = saved ? std::max<std::chrono::milliseconds>(500ms, 20 * took) : 10s;
        saving_ = false;
        if (!saved) saveSoon();
    });
}

}  // namespace korvale::server
