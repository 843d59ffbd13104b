/*
 * Delivers messages to accounts, at once or later. notify() pushes to an online account and
 * otherwise stores the message as a name and JSON text in the account's kept::Waiting part.
 * sendQueued() runs after requests and, when the game is entered, turns these entries back into
 * messages and empties the queue. announce() keeps nothing for later.
 */
#include "server/rules/Notify.h"

#include "data/social/ChatMessageData.h"
#include "protocol/MessageJson.h"
#include "server/world/HandlerRegistry.h"
#include "server/world/RequestContext.h"

#include "account.pb.h"
#include "kept/world.pb.h"
#include "social.pb.h"

#include <nlohmann/json.hpp>

namespace korvale::server {
namespace {

constexpr int maxQueued = 100;

void sendQueued(RequestContext& context, const Message& request, const Message*) {
    if (request.GetDescriptor() != wire::EnterGameReqMsg::descriptor()) return;
    auto& waiting = context.part<kept::Waiting>();
    for (const kept::WaitingMessage& entry : waiting.messages()) {
        std::unique_ptr<Message> message = newMessage(entry.name());
        fromJson(nlohmann::json::parse(entry.says()), *message);
        // Pushed in queue order, so the oldest message comes first.
        context.pushes.push_back(std::move(message));
    }
    waiting.Clear();
}

const Feature waiting([](HandlerRegistry& on) { on.after(sendQueued); });

}  // namespace

void notify(Game& game, Account& account, const Message& message) {
    if (game.online(account)) return game.push(account, message);
    // A bot can't log in, so its queue would never be emptied.
    if (account.isBot()) return;
    auto& messages = *game.part<kept::Waiting>(account).mutable_messages();
    kept::WaitingMessage& entry = *messages.Add();
    entry.set_name(Account::keyOf(message, 0).first);
    // Invalid UTF-8 is replaced, because dump() would otherwise throw on it.
    entry.set_says(toJson(message).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
    // Each call adds one entry, so erasing one is enough to stay at 100; the oldest is lost.
    if (messages.size() > maxQueued) messages.erase(messages.begin());
}

void announce(Game& game, std::int32_t notice, std::initializer_list<std::string> words) {
    // The words are joined by commas, so commas within them become full-width ones.
    std::string text;
    for (const std::string& word : words) {
        if (!text.empty()) text += ',';
        // The words "a,b" and "c" give "a，b,c", which still splits into two.
        for (const char c : word) c == ',' ? text += "，" : text += c;
    }
    wire::AcceptMessageRspMsg push;
    wire::AcceptMessageInfo& info = *push.mutable_message_info();
    info.set_message_type(ChatMessageInfo::NOTICE);
    info.set_send_time(game.now());
    info.set_message(nlohmann::json{{"noticeType", notice}, {"text", text}, {"playNum", 1}, {"priority", 1}}.dump());
    for (const auto& [id, account] : game.accounts.all()) game.push(*account, push);
}

}  // namespace korvale::server
