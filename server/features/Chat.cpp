/*
 * Takes a spoken line, rebuilds it with the sender's data as the server keeps it, pushes it to the
 * other accounts and appends it to a history stored with the world. A second request hands out
 * that history. A line on the club channel goes back to its speaker alone and leaves no trace in
 * the history.
 */
#include <nlohmann/json.hpp>

#include "account.pb.h"
#include "runtime/base/Utf8.h"
#include "server/Game.h"
#include "server/Replies.h"
#include "social.pb.h"

// Chat between all who are online.
namespace korvale::server {
namespace {

constexpr int kWorld = 1, kClub = 2, kHelp = 5;
constexpr int kKept = 30;
constexpr std::size_t kLongest = 300;

const Feature chat([](Replies& on) {
    // The speaker hears himself by the answer. Who speaks is for the server to say.
    on.request([](Visit& visit, const wire::SendMessageReqMsg& request, wire::AcceptMessageRspMsg& heard) {
        const int channel = request.message_info().message_type();
        heard.mutable_message_info()->set_message("{}");  // a client reads it in any case
        // With exceptions off, malformed text yields a discarded value; that is not an object, so
        // it leaves by the same return as an unknown channel.
        const auto said = nlohmann::json::parse(request.message_info().message(), nullptr, false);
        if ((channel != kWorld && channel != kClub && channel != kHelp) || !said.is_object()) return;
        const auto text = said.find("text");
        if (text == said.end() || !text->is_string()) return;

        const wire::Result_User& user = visit.part<wire::EnterGameRspMsg>().user();
        const nlohmann::json body{{"sendId", visit.account.id},
                                  {"sendName", user.nickname()},
                                  {"sendIcon", user.icon()},
                                  {"vipLv", 0},
                                  {"text", rt::utf8::cut(text->get<std::string>(), kLongest)}};
        // A reference into the answer, so filling it prepares both the reply and what is pushed
        // below.
        wire::AcceptMessageInfo& info = *heard.mutable_message_info();
        info.set_message_type(channel);
        info.set_message(body.dump());
        info.set_send_time(visit.game.now());
        if (channel == kClub) return;  // nobody has a club mate yet
        for (const auto& [id, account] : visit.game.accounts.all())
            if (id != visit.account.id) visit.game.push(*account, heard);

        auto& kept = *visit.game.part<wire::OffOnlineMessageRspMsg>(visit.game.accounts.world).mutable_message_infos();
        *kept.Add() = info;
        // The 31st message pushes out the oldest, which stands first.
        if (kept.size() > kKept) kept.erase(kept.begin());
    });
    on.request([](Visit& visit, const wire::OffOnlineMessageReqMsg&, wire::OffOnlineMessageRspMsg& answer) {
        answer = visit.game.part<wire::OffOnlineMessageRspMsg>(visit.game.accounts.world);
    });
});

}  // namespace
}  // namespace korvale::server
