#pragma once

#include "server/world/Recurrence.h"

#include <google/protobuf/message.h>

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace korvale::server {

class Game;
struct Account;
struct RequestContext;

// The list of what features do when something is asked or happens. An answer arrives complete and with error code 0; to
// refuse, throw Refusal. A request that only asks for a message which the account keeps needs no handler.
class HandlerRegistry {
public:
    using Message = google::protobuf::Message;
    using Handler = std::function<void(RequestContext&, const Message& request, Message* answer)>;
    using Hook = std::function<void(RequestContext&, const Message& request, const Message* answer)>;
    using DayBreak = std::function<void(Game&, Account&)>;
    using Presence = std::function<void(Game&, Account&, bool online)>;
    using Recharge = std::function<void(RequestContext&, std::int32_t yuan)>;
    using Starter = std::function<void(Game&, Account&, Message&)>;
    using Happening = std::function<void(Game&)>;
    using Event = std::function<void(Game&, std::int32_t number)>;

    static const HandlerRegistry& instance();

    const Handler* handler(const Message& request) const { return find(handlers_, request); }
    const Starter* starter(const Message& part) const { return find(starters_, part); }

    // A function of the visit, the request and, where it has more to say than that all is well, the answer.
    template <class Request, class Answer>
    void request(void (*handler)(RequestContext&, const Request&, Answer&)) {
        handlers_[Request::descriptor()] = [handler](RequestContext& visit, const Message& request, Message* answer) {
            handler(visit, static_cast<const Request&>(request), static_cast<Answer&>(*answer));
        };
    }
    template <class Request>
    void request(void (*handler)(RequestContext&, const Request&)) {
        handlers_[Request::descriptor()] = [handler](RequestContext& visit, const Message& request, Message*) {
            handler(visit, static_cast<const Request&>(request));
        };
    }
    template <class F>  // a lambda without captures
    requires std::is_class_v<F>
    void request(F handler) { request(+handler); }
    // Called before a request is played, with no answer yet, and after it has been played and not refused.
    void before(Hook f) { before_.push_back(std::move(f)); }
    void after(Hook f) { after_.push_back(std::move(f)); }
    const std::vector<Hook>& before() const { return before_; }
    const std::vector<Hook>& after() const { return after_; }

    // Called for an account once on each day that it is here: at midnight, or when it comes.
    void newDay(DayBreak f) { dayBreaks_.push_back(std::move(f)); }
    const std::vector<DayBreak>& dayBreaks() const { return dayBreaks_; }

    // Called at these times, for the world and whoever is there or not.
    void every(Recurrence times, Happening f) { repeated_.emplace_back(times, std::move(f)); }
    const std::vector<std::pair<Recurrence, Happening>>& repeated() const { return repeated_; }

    // Called when the time has come that Calendar::at() was given for an event of this name.
    void event(const std::string& name, Event f) { events_.emplace(name, std::move(f)); }
    const std::map<std::string, Event>& events() const { return events_; }

    // Called when an account comes and when it goes.
    void presence(Presence f) { presences_.push_back(std::move(f)); }
    const std::vector<Presence>& presences() const { return presences_; }

    // Called when an account has paid money.
    void recharge(Recharge f) { recharges_.push_back(std::move(f)); }
    const std::vector<Recharge>& recharges() const { return recharges_; }

    // What an account begins with.
    template <class Part>
    void start(void (*starter)(Game&, Account&, Part&)) {
        starters_[Part::descriptor()] = [starter](Game& game, Account& account, Message& part) {
            starter(game, account, static_cast<Part&>(part));
        };
    }
    template <class F>
    requires std::is_class_v<F>
    void start(F starter) { start(+starter); }

private:
    template <class T>
    static const T* find(const std::map<const google::protobuf::Descriptor*, T>& map, const Message& message) {
        const auto at = map.find(message.GetDescriptor());
        return at == map.end() ? nullptr : &at->second;
    }

    std::map<const google::protobuf::Descriptor*, Handler> handlers_;
    std::map<const google::protobuf::Descriptor*, Starter> starters_;
    std::vector<Hook> before_, after_;
    std::vector<DayBreak> dayBreaks_;
    std::vector<std::pair<Recurrence, Happening>> repeated_;
    std::map<std::string, Event> events_;
    std::vector<Presence> presences_;
    std::vector<Recharge> recharges_;
};

// A feature of the server. It adds itself at the start.
struct Feature {
    explicit Feature(void (*add)(HandlerRegistry&));
};

}  // namespace korvale::server
