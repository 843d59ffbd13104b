/*
 * Sends every known request over a real connection and waits until each expected answer has come
 * back.
 */
#include "protocol/TestServer.h"
#include "server/Server.h"
#include "server/TestClient.h"
#include "server/world/DefaultAnswer.h"

#include <gtest/gtest.h>

#include <set>

namespace korvale::server {
namespace {

using Connection = WireTest;

// Runs the client's connection classes against the server.
TEST_F(Connection, EveryRequestIsAnswered) {
    Server server;
    bool loggedIn = false;
    // The log-in can only be sent once the socket is open. The account check supplies the session
    // for it.
    sockets.opened.connect(scope, [&] {
        wire::LoginReqMsg request;
        request.set_session(TestClient::check(server, "anna", "secret").value("account", ""));
        request.set_platform("test");
        request.set_zone(1);
        net.call(scope, request, [&](const wire::LoginRspMsg&) { loggedIn = true; });
    });
    sockets.connect("127.0.0.1", server.port());
    ASSERT_TRUE(rt::stepUntil(frames, [&] { return loggedIn; }));

    // A multiset, because several requests may share one type of answer; each arrival removes a
    // single entry.
    std::multiset<int> awaited;
    protocol.handled.connect(scope, [&](int code, const Message&) {
        if (const auto at = awaited.find(code); at != awaited.end()) awaited.erase(at);
    });
    const CommandTable& commands = CommandTable::instance();
    for (const auto& [id, type] : commands.requests()) {
        if (id == 1) continue;
        const std::unique_ptr<Message> request(type->New());
        // Fills the required fields, without which a message can't be encoded.
        fillMissingFields(*request, nullptr, 0);
        if (const auto answer = commands.answerTo(id)) awaited.insert(*answer);
        protocol.sendMessage(id, *request);
    }
    // Without this lower bound the test would also pass if the command table were empty.
    EXPECT_GE(awaited.size(), 178u);
    // The message is evaluated only on failure, when at least one answer is still awaited.
    EXPECT_TRUE(rt::stepUntil(frames, [&] { return awaited.empty(); })) << "no answer with id " << *awaited.begin();
    EXPECT_TRUE(sockets.socket().connected());
}

}  // namespace
}  // namespace korvale::server
