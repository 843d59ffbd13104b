/*
 * Holds messages back for accounts that are offline. tell() appends them to the account's
 * kept::Waiting part as a name and JSON text. The handler registered here runs after requests and,
 * if the request was EnterGameReqMsg, rebuilds them in order into visit.pushes and clears the
 * part.
 */
#include "server/rules/Tell.h"

#include "protocol/MessageJson.h"
#include "server/features/Feature.h"

#include "kept/world.pb.h"

#include <nlohmann/json.hpp>

namespace korvale::server {
namespace {

constexpr int kMostWaiting = 100;

const Feature waiting([](Replies& on) {
    on.after([](Visit& visit, const Message& request, const Message*) {
        if (request.GetDescriptor() != wire::EnterGameReqMsg::descriptor()) return;
        auto& waiting = visit.part<kept::Waiting>();
        for (const kept::WaitingMessage& entry : waiting.messages()) {
            // keyOf() may have shortened the name for storage; newMessage() completes it again.
            std::unique_ptr<Message> message = newMessage(entry.name());
            fromJson(nlohmann::json::parse(entry.says()), *message);
            visit.pushes.push_back(std::move(message));
        }
        waiting.Clear();
    });
});

}  // namespace

void tell(Game& game, Account& account, const Message& message) {
    if (game.online(account)) return game.push(account, message);
    if (account.computer()) return;
    auto& messages = *game.part<kept::Waiting>(account).mutable_messages();
    kept::WaitingMessage& entry = *messages.Add();
    entry.set_name(Account::keyOf(message, 0).first);
    entry.set_says(toJson(message).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
    // The 101st entry pushes out the oldest, so a long absence costs the earliest messages.
    if (messages.size() > kMostWaiting) messages.erase(messages.begin());
}

}  // namespace korvale::server
