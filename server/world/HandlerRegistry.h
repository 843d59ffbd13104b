#pragma once

#include "server/world/Recurrence.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <cstdint>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace korvale::server {

class Game;
struct Account;
struct RequestContext;

// The handlers that features register for requests and events. To refuse a request, handlers throw Refusal; missing
// fields of an answer, like error code 0, are filled in afterwards. A request for a message that is stored with the
// account needs no handler.
class HandlerRegistry {
public:
    using Message = google::protobuf::Message;
    using Handler = std::function<void(RequestContext&, const Message& request, Message* answer)>;
    using Hook = std::function<void(RequestContext&, const Message& request, const Message* answer)>;
    using DayBreak = std::function<void(Game&, Account&)>;
    using Presence = std::function<void(Game&, Account&, bool online)>;
    using Recharge = std::function<void(RequestContext&, std::int32_t yuan)>;
    using Starter = std::function<void(Game&, Account&, Message&)>;
    using RecurringTask = std::function<void(Game&)>;
    using Event = std::function<void(Game&, std::int32_t number)>;

    static const HandlerRegistry& instance();

    const Handler* handler(const Message& request) const { return find(handlers_, request); }
    const Starter* starter(const Message& part) const { return find(starters_, part); }

    // Registers a request handler. The parameter for the answer can be omitted if it has no contents.
    template <class Request, class Answer>
    void request(void (*handler)(RequestContext&, const Request&, Answer&)) {
        add(handlers_, Request::descriptor(),
            [handler](RequestContext& context, const Message& request, Message* answer) {
                handler(context, static_cast<const Request&>(request), static_cast<Answer&>(*answer));
            });
    }
    template <class Request>
    void request(void (*handler)(RequestContext&, const Request&)) {
        add(handlers_, Request::descriptor(), [handler](RequestContext& context, const Message& request, Message*) {
            handler(context, static_cast<const Request&>(request));
        });
    }
    template <class F>  // a lambda without captures
    requires std::is_class_v<F>
    void request(F handler) { request(+handler); }
    // Hooks before the handler, with a null answer, and after it, unless the request was refused.
    void before(Hook f) { before_.push_back(std::move(f)); }
    void after(Hook f) { after_.push_back(std::move(f)); }
    const std::vector<Hook>& before() const { return before_; }
    const std::vector<Hook>& after() const { return after_; }

    // Called once a day for an account that is online: at midnight, or with its first request.
    void newDay(DayBreak f) { dayBreaks_.push_back(std::move(f)); }
    const std::vector<DayBreak>& dayBreaks() const { return dayBreaks_; }

    // Called at these times, whether clients are connected or not.
    void every(Recurrence times, RecurringTask f) { repeated_.emplace_back(times, std::move(f)); }
    const std::vector<std::pair<Recurrence, RecurringTask>>& repeated() const { return repeated_; }

    // Called for events of this name, scheduled by Scheduler::scheduleAt().
    void event(const std::string& name, Event f) {
        if (!events_.emplace(name, std::move(f)).second) throw std::logic_error("two handlers for event " + name);
    }
    const std::map<std::string, Event>& events() const { return events_; }

    // Called when an account goes online or offline.
    void presence(Presence f) { presences_.push_back(std::move(f)); }
    const std::vector<Presence>& presences() const { return presences_; }

    // Called when an account has paid money.
    void recharge(Recharge f) { recharges_.push_back(std::move(f)); }
    const std::vector<Recharge>& recharges() const { return recharges_; }

    // Initialises the data of a message type, at its first use in an account.
    template <class Part>
    void start(void (*starter)(Game&, Account&, Part&)) {
        add(starters_, Part::descriptor(), [starter](Game& game, Account& account, Message& part) {
            starter(game, account, static_cast<Part&>(part));
        });
    }
    template <class F>
    requires std::is_class_v<F>
    void start(F starter) { start(+starter); }

private:
    template <class T>
    using ByMessage = std::map<const google::protobuf::Descriptor*, T>;

    template <class T>
    static void add(ByMessage<T>& map, const google::protobuf::Descriptor* message, std::type_identity_t<T> f) {
        if (!map.emplace(message, std::move(f)).second)
            throw std::logic_error("two handlers for " + message->full_name());
    }
    template <class T>
    static const T* find(const ByMessage<T>& map, const Message& message) {
        const auto at = map.find(message.GetDescriptor());
        return at == map.end() ? nullptr : &at->second;
    }

    ByMessage<Handler> handlers_;
    ByMessage<Starter> starters_;
    std::vector<Hook> before_, after_;
    std::vector<DayBreak> dayBreaks_;
    std::vector<std::pair<Recurrence, RecurringTask>> repeated_;
    std::map<std::string, Event> events_;
    std::vector<Presence> presences_;
    std::vector<Recharge> recharges_;
};

// Registers the handlers of a feature when the program starts.
struct Feature {
    explicit Feature(void (*add)(HandlerRegistry&));
};

}  // namespace korvale::server
