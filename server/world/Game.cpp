/*
 * Serves the requests of clients and keeps account data as protobuf messages. A request goes from
 * receive() to answer(), which first catches up on due events and daily updates, and on to
 * handle(), which runs hooks and handler in one transact(). Code gets writable data from part(),
 * which notes the former state in undo_; an exception brings that state back, and messages pushed
 * meanwhile wait in queued_ until the transaction succeeds. undo_, queued_ and clients_ have no
 * locks, so calls have to stay on one thread.
 */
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

// Takes the first id of the type, so the type needs at least one answer id in the command table.
int pushId(const Message& message) {
    return CommandTable::answerIds(*message.GetDescriptor()).front();
}

void setError(Message& answer, int code) {
    if (const auto* field = answer.GetDescriptor()->FindFieldByName("err_code"))
        answer.GetReflection()->SetInt32(&answer, field, code);
}

// Replaces an answer that doesn't fit into a frame by an error; sending it would end the connection.
void refuseIfTooLong(Message& answer) {
    // The remaining 1,535 bytes leave room for the fields that answer() fills in after this check.
    constexpr std::size_t maxBytes = 64'000;  // bytes; a frame holds 65,535
    if (answer.ByteSizeLong() <= maxBytes) return;
    rt::logError("{} has {} bytes, too many for a frame", answer.GetDescriptor()->name(), answer.ByteSizeLong());
    answer.Clear();
    setError(answer, errors::Fault);
}

// Overwrites the fields that `source` has; lists are replaced as a whole.
void replace(Message& answer, const Message& source) {
    std::vector<const google::protobuf::FieldDescriptor*> fields;
    source.GetReflection()->ListFields(source, &fields);
    // MergeFrom() appends to lists: without this, [1, 2] and a source with [3] would give [1, 2,
    // 3].
    for (const auto* field : fields)
        if (field->is_repeated()) answer.GetReflection()->ClearField(&answer, field);
    answer.MergeFrom(source);
}

}  // namespace

// Members are initialised in the order of their declaration, so the scheduler copies `later`
// before later_ takes it. runDue() has to wait for the body: events run in transactions, and undo_
// is constructed after the scheduler.
Game::Game(Settings s, Scheduler::Later later)
    : settings(std::move(s)),
      drops(settings.configs),
      accounts(settings.state),
      battles(*this),
      scheduler(*this, later),
      later_(std::move(later)) {
    ConfigLoader().loadAll(tablesInFolder(settings.configs), [](const std::string&) {});  // errors are logged
    scheduler.runDue();
}

// In a transaction, the first access saves a copy for the rollback and later ones don't. A
// rollback exchanges the stored object, so a reference from here must not be used after it.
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
        // The entry stays null for new data, which makes transact() erase the data on a rollback.
        std::unique_ptr<Message>& before = (*undo_)[{&account, key}];
        if (!isNew) (before = std::unique_ptr<Message>(part->New()))->CopyFrom(*part);
    }
    // The caller can write through the reference, so each access counts as a change, even if
    // nothing is written.
    ++account.revision;
    return *part;
}

// Data that doesn't exist yet still goes through part(), which creates it, raises the revision
// and, in a transaction, marks the account as touched.
const Message& Game::readPart(Account& account, const Message& kind, int number) {
    const auto at = account.parts.find(Account::keyOf(kind, number));
    return at != account.parts.end() && at->second ? *at->second : part(account, kind, number);
}

bool Game::isChanging(const Account& account) const {
    return undo_ && std::ranges::any_of(*undo_, [&](const auto& touched) { return touched.first.first == &account; });
}

// Refuses changes after which an account no longer fits into the answer to "enter game", since its owner couldn't log
// in again.
void Game::requireStatesFitFrame() const {
    constexpr std::size_t uncheckedBytes = 30'000, maxBytes = 62'000;  // bytes; a frame holds 65,535
    for (const auto& [at, before] : *undo_) {
        // Data that hasn't grown passes even above the limit, so an account can still shrink from
        // 70,000 to 69,000 bytes. Below 30,000 bytes, the encoding is skipped.
        const auto* state = dynamic_cast<const wire::EnterGameRspMsg*>(at.first->parts.at(at.second).get());
        if (!state || state->ByteSizeLong() < uncheckedBytes ||
            (before && before->ByteSizeLong() >= state->ByteSizeLong()))
            continue;
        wire::EnterGameRspMsg sent = *state;
        if (encodeBody(sent).size() > maxBytes) throw Refusal{errors::HoldsTooMuch};
    }
}

// A nested call rolls back nothing by itself: its exception has to reach the outermost call. Only
// data accessed through part() is restored.
void Game::transact(const std::function<void()>& f) {
    if (undo_) return f();  // nested: part of the outer transaction
    undo_.emplace();
    try {
        f();
        // Inside the try block, so that a state that is too large is rolled back like any other
        // refusal.
        requireStatesFitFrame();
    } catch (...) {
        for (auto& [at, before] : *undo_) {
            ++at.first->revision;
            if (before)
                at.first->parts[at.second] = std::move(before);
            else
                at.first->parts.erase(at.second);
        }
        undo_.reset();
        queued_.clear();
        throw;
    }
    // Cleared before sending, so that a transaction started from here on is a new one with its own
    // queue.
    undo_.reset();
    for (const auto& send : std::exchange(queued_, {})) send();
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
    // The message is copied, because the caller's may be gone when the transaction ends.
    // Recipients are chosen at sending, not at queueing.
    const std::shared_ptr<Message> whole(message.New());
    whole->CopyFrom(message);
    fillMissingFields(*whole, nullptr, now());
    const auto send = [this, id, whole, accountName] {
        for (const auto& client : clients_)
            if (accountName.empty() || client->account->name == accountName) client->send(id, *whole);
    };
    if (undo_)
        queued_.push_back(send);
    else
        send();
}

void Game::receive(const std::shared_ptr<Client>& client, int id, const Message& request) {
    Account* account = client->account;
    if (const auto* logIn = dynamic_cast<const wire::LoginReqMsg*>(&request)) {
        // Only a log-in may come from a client without an account. The client gets its account
        // later, in enter().
        account = accounts.redeem(logIn->session());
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
    RequestContext context{*this, account, 0};
    transact([&] {
        f(context);
        // Pushed within the transaction, so the messages are queued and dropped if it fails.
        for (const auto& message : context.pushes) push(account, *message);
    });
}

void Game::disconnect(const Account& account) {
    // Loops over a copy, so that left() may remove clients from clients_ meanwhile.
    for (const auto& client : std::vector(clients_))
        if (client->account == &account) client->close();
}

void Game::breakDay() {
    for (const auto& client : std::vector(clients_)) beginDay(*client->account);
}

void Game::beginDay(Account& account) {
    // The day is noted before the updates run, so an update that gets back here doesn't start them
    // again, and a failed one isn't repeated on the same day.
    if (std::exchange(account.lastDay, today()) == today()) return;
    for (const auto& dayBreak : HandlerRegistry::instance().dayBreaks())
        rt::guarded([&] { transact([&] { dayBreak(*this, account); }); });
}

// Registers a client after log-in. An older client of the same account is notified and disconnected.
void Game::enter(const std::shared_ptr<Client>& client, Account& account) {
    // Removing the older client here means that a later left() for it finds no entry and doesn't
    // report the account as offline. The client itself is removed too, so a second log-in doesn't
    // list it twice.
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
    notifyPresence(account, true);
}

void Game::notifyPresence(Account& account, bool online) {
    for (const auto& presence : HandlerRegistry::instance().presences()) presence(*this, account, online);
}

void Game::left(const std::shared_ptr<Client>& client) {
    // A client that never logged in isn't in clients_, so its null account isn't dereferenced.
    if (std::erase(clients_, client) > 0) notifyPresence(*client->account, false);
}

// Runs the handler of a request. The answer to a refused request contains only the error code.
void Game::handle(RequestContext& context, const Message& request, Message* answer) {
    const HandlerRegistry& registry = HandlerRegistry::instance();
    int code = errors::Fault;
    try {
        if (!hasValidUtf8(request)) throw Refusal{errors::NameUnfit};
        // Hooks and handler share one transaction, so a refusal by a hook that runs after the
        // handler also undoes the handler's changes.
        return transact([&] {
            for (const auto& hook : registry.before()) hook(context, request, nullptr);
            // Without a handler, an answer type that has a starter is served from the account's
            // stored data; other answers stay empty.
            if (const HandlerRegistry::Handler* handler = registry.handler(request))
                (*handler)(context, request, answer);
            else if (answer && registry.starter(*answer))
                answer->CopyFrom(part(context.account, *answer));
            for (const auto& hook : registry.after()) hook(context, request, answer);
        });
    } catch (const Refusal& refusal) {
        code = refusal.code;
    } catch (const std::exception& e) {
        rt::logError("{}: {}", request.GetDescriptor()->name(), e.what());
    }
    // These messages were collected for changes that have been rolled back.
    context.pushes.clear();
    if (!answer) return;
    answer->Clear();
    setError(*answer, code);
}

void Game::answer(const std::shared_ptr<Client>& client, Account& account, int id, const Message& request) {
    const std::optional<int> answerId = CommandTable::instance().answerTo(id);
    std::shared_ptr<Message> answer = answerId ? CommandTable::instance().newAnswer(*answerId) : nullptr;
    RequestContext context{*this, account, id};
    // Overdue events and daily updates come first, so that the request works with current data.
    scheduler.runDue();
    beginDay(account);

    const std::vector<AnswerOverride> active = overrides.take(id, account.name);
    const auto find = [&](AnswerOverride::Kind kind) -> const AnswerOverride* {
        for (const AnswerOverride& o : active)
            if (o.kind == kind) return &o;
        return nullptr;
    };
    const AnswerOverride* refuse = find(AnswerOverride::Kind::Refuse);
    const bool closes = find(AnswerOverride::Kind::Close);
    // Without Refuse, the request isn't handled at all. With it, closing waits until the error
    // answer has been queued.
    if (closes && !refuse) return client->close();
    if (refuse) {
        setError(*answer, int(refuse->value));
    } else {
        if (request.GetDescriptor() == wire::LoginReqMsg::descriptor()) enter(client, account);
        handle(context, request, answer.get());
    }
    saveSoon();
    // The request has been handled by now: Drop withholds answer and pushes, DropAnswerOnly just
    // the answer.
    if (find(AnswerOverride::Kind::Drop)) return;
    if (find(AnswerOverride::Kind::DropAnswerOnly)) answer.reset();

    if (answer) {
        refuseIfTooLong(*answer);
        fillMissingFields(*answer, &request, now());
        // Comes last, so that the override wins over the handler's values and the filled-in
        // fields.
        if (const AnswerOverride* say = find(AnswerOverride::Kind::Answer)) replace(*answer, *say->answer);
    }
    // A vector of unique_ptr can't be copied; sharing it keeps the lambda copyable.
    const auto send = [this, to = client.get(), answerId, answer,
                       pushes = std::make_shared<decltype(context.pushes)>(std::move(context.pushes))] {
        if (answer) to->send(*answerId, *answer);
        for (const auto& push : *pushes) {
            fillMissingFields(*push, nullptr, now());
            to->send(pushId(*push), *push);
        }
    };
    const auto leave = client->queue(answerId.value_or(0), send);
    // The timer holds the client, which keeps the raw pointer in `send` valid until then.
    if (const AnswerOverride* delay = find(AnswerOverride::Kind::Delay))
        scheduler.after(delay->value, [client, leave] { leave(); });
    else
        leave();
    if (closes) client->close();
}

// Saving blocks the game thread, so the interval grows with its duration. Failed saves are retried after 10 s.
void Game::saveSoon() {
    // saving_ stays set while a save is pending, so all changes until then share that save.
    if (settings.state.empty() || std::exchange(saving_, true)) return;
    later_(savePause_.count(), [this] {
        using std::chrono::steady_clock;
        const auto start = steady_clock::now();
        const bool saved = rt::guarded([this] { accounts.save(); });
        const auto took = std::chrono::duration_cast<std::chrono::milliseconds>(steady_clock::now() - start);
        // After a save of 100 ms the next pause is 2 s; 10 ms would give 200 ms, which is raised
        // to 500 ms.
        savePause_ = saved ? std::max<std::chrono::milliseconds>(500ms, 20 * took) : 10s;
        // Has to precede the retry, since saveSoon() returns at once while this is set.
        saving_ = false;
        if (!saved) saveSoon();
    });
}

}  // namespace korvale::server
