/*
 * Logs a client in over real local connections, from the account check by HTTP to the login
 * request at the game server. LoggingIn holds the client's services, a TestServer that plays the
 * game server and, where a test asks for it, a Loopback that plays the check server. Tests call
 * begin and then step frames, server and clock together with until. Promises hold back the check's
 * answer, so that a timeout or an event of the platform can fall between question and answer.
 */
#include "data/device/TestDevice.h"
#include "data/session/Session.h"
#include "data/tables/GameConfigManager.h"
#include "data/tables/ZoneTables.h"
#include "modules/login/ServerLogin.h"
#include "protocol/TestServer.h"
#include "runtime/base/Base64.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"
#include "sdk/AnalyticsPlatformSDK.h"
#include "sdk/Brindle.h"
#include "sdk/GameSDK.h"
#include "sdk/ScriptedExtension.h"
#include "sdk/SdkResultEvent.h"
#include "startup/LoadPanel.h"
#include "ui/TestHud.h"
#include "ui/image/ImageCache.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"

#include <asio/read_until.hpp>
#include <gmock/gmock.h>

#include <atomic>
#include <future>

namespace korvale {
namespace {

// A client with an account to log in, and a game server.
struct LoggingIn : TestHud {
    // The zone points at the test server's own port. It gets no authURL here, so a test that needs
    // the account check has to set one.
    explicit LoggingIn(const std::string& serverList = "") : sdk("android", serverList) {
        sdk.loginInfo = SdkLoginResult("anna", sdk.PlatformName(), "secret");
        zone.zoneId = 7;
        zone.address = "127.0.0.1";
        zone.port = peer.port();
        // Each package is read into the same message, so tests look at the last one or clear it
        // before a new round.
        peer.received = [this](PackageIn& package) { package.readBody(request); };
        login.accountRefused.connect(scope, [this](std::int32_t code) { refused = code; });
    }

    // Starts an account check server that answers when `when` is ready.
    void answerCheck(const std::string& body, std::shared_future<void> when) {
        // The body and the future are captured by value because the handler runs after this method
        // has returned.
        check = std::make_unique<rt::Loopback>([this, body, when](rt::Loopback::Socket& client) {
            std::string asked;
            // An empty line ends the headers of an HTTP request, so the answer isn't sent before
            // they have all arrived.
            asio::read_until(client, asio::dynamic_buffer(asked), "\r\n\r\n");
            // Set before the wait, so a test can tell that the question has arrived while the
            // answer is still held back.
            checkIsAsked = true;
            when.wait();
            const std::string text = rt::toBase64(body);
            // The length is that of the encoded text, which is longer than the body.
            asio::write(client, asio::buffer(
                                    fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n\r\n{}", text.size(), text)));
        });
        // The port is known only once the server exists.
        zone.authURL = fmt::format("http://127.0.0.1:{}/auth", check->port());
    }
    // Each check also polls the game server and moves the clock by one millisecond. Without that,
    // requests would stay unread and timeouts would never come.
    template <class F>
    bool until(F holds) {
        return rt::stepUntil(frames, [&] {
            peer.poll();
            clock.advance(rt::Millis{1});
            return holds();
        });
    }

    // The order of the members matters: the sockets take the host, the protocol takes the sockets,
    // and the net takes the protocol. The login comes after all of them, so it is destroyed first.
    TestDevice device;
    GameTables tables;
    ZoneTables zoneTables{"", {}};
    rt::UrlLoader loader{frames};
    GameConfigManager config{"1.0.0"};
    rt::Extensions extensions;
    std::shared_ptr<ScriptedExtension> helper = ScriptedExtension::install(Brindle::extensionId);
    std::shared_ptr<ScriptedExtension> analytics = ScriptedExtension::install(AnalyticsPlatformSDK::extensionId);
    GameSDK sdk;  // without a publisher's platform
    NetHost host;
    SocketManager sockets{host, frames};
    ProtocolManager protocol{sockets, host};
    Net net{protocol, frames};
    ImageCache images;
    MsgBox boxes;
    SimpleTips tips;
    std::shared_ptr<const rt::Bundle> movie = bundle("LoaderMovie.swf");
    LoadPanel loadPanel;

    TestServer peer;
    // Written by the check server's handler while the test's thread reads it, hence atomic.
    std::atomic<bool> checkIsAsked = false;
    std::unique_ptr<rt::Loopback> check;
    ServerZoneVo zone;
    ServerLogin login;
    wire::LoginReqMsg request;
    std::int32_t refused = 0;
};

// The shared state outlives the promise, so the returned future stays ready.
std::shared_future<void> atOnce() {
    std::promise<void> now;
    now.set_value();
    return now.get_future();
}

TEST(ServerLogin, LogsInWithTheAccountFromTheCheck) {
    LoggingIn client;
    client.answerCheck(R"({"errCode":0,"account":"t0ken"})", atOnce());
    client.login.begin(client.zone);
    EXPECT_TRUE(client.until([&] { return client.request.has_session(); }));
    // The session is the account that the check returned, not the "secret" from the platform's
    // login.
    EXPECT_EQ(client.request.session(), "t0ken");
    EXPECT_EQ(client.request.zone(), 7);
    EXPECT_FALSE(client.request.has_imei()) << "the device has no id";
    // The log has to show how far the login came, but no account id, password or session.
    const std::string log = client.helper->take();
    for (const char* step : {"AuthURL:", "httpLoginCallback error:false", "IP:127.0.0.1 Port:", "connectHandler end"})
        EXPECT_THAT(log, testing::HasSubstr(step));
    for (const char* credential : {"anna", "secret", "t0ken"})
        EXPECT_THAT(log, testing::Not(testing::HasSubstr(credential)));
    EXPECT_EQ(client.analytics->take(), "accountLogin(anna) ") << "the platform's id, not the credential";
}

TEST(ServerLogin, RefusedAccountsAreNotConnected) {
    LoggingIn client;
    client.answerCheck(R"({"errCode":3})", atOnce());
    client.login.begin(client.zone);
    // The code from the answer is passed on unchanged, and the connection to the game server isn't
    // opened.
    EXPECT_TRUE(client.until([&] { return client.refused != 0; }));
    EXPECT_EQ(client.refused, 3);
    EXPECT_FALSE(client.sockets.socket().connected());
}

// Anybody in the network can read an unencrypted request, and replace the URLs in an unencrypted server list.
TEST(ServerLogin, PasswordsAreSentOnlyToSafeUrls) {
    // Both ends count. The first row fails for its unencrypted check URL, and the second for its
    // list, although the check runs on this device. A list from https or from a local path passes
    // when the check URL is a loopback address.
    const struct {
        const char *serverList, *auth;
        bool sent;
    } cases[] = {
        {"https://game.example/servers.xml", "http://auth.localhost", false},
        {"http://game.example/servers.xml", "http://127.0.0.1", false},
        {"https://game.example/servers.xml", "http://127.0.0.1", true},
        {"/storage/servers.xml", "http://127.0.0.1", true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.serverList) + " " + c.auth);
        asio::io_context context;
        // Port 0 lets the system choose a free one. The server never answers, since it only
        // matters whether somebody connects.
        asio::ip::tcp::acceptor accountServer(context, {asio::ip::make_address("127.0.0.1"), 0});
        // Without this, accept would block the test in the cases where nothing is sent.
        accountServer.non_blocking(true);
        const auto isAsked = [&] {
            asio::error_code none;
            accountServer.accept(none);
            return !none;
        };
        // The SDK gets the address of the server list when it is constructed, so each case needs a
        // client of its own.
        LoggingIn client(c.serverList);
        client.zone.authURL = fmt::format("{}:{}/auth", c.auth, accountServer.local_endpoint().port());
        client.login.begin(client.zone);
        const rt::DisplayObject* message = nullptr;
        bool sent = false;
        // Ends with whichever comes first, a connection or the message box. The assignment inside
        // the condition keeps the result for the comparison below.
        EXPECT_TRUE(client.until([&] {
            message = client.top().findPath("MessageTipsBoxSkin/contentTxt");
            return (sent = isAsked()) || message;
        }));
        EXPECT_EQ(sent, c.sent);
        // The message has to say that the connection isn't encrypted.
        if (message) {
            EXPECT_THAT(dynamic_cast<const rt::TextField&>(*message).text(), testing::HasSubstr("没有加密"));
        }
        EXPECT_EQ(client.refused, 0) << "not refused by the server";
    }
}

// The game would start with an account that the player has left.
TEST(ServerLogin, EndsWhenThePlatformChangesTheAccount) {
    for (const char* change : {SdkResultEvent::LOGOUT_RESULT, SdkResultEvent::LOGIN_RESULT}) {
        SCOPED_TRACE(change);
        LoggingIn client;
        bool loggedIn = false;
        client.login.loggedIn.connect(client.scope, [&](const auto&) { loggedIn = true; });
        // Takes the login to one of two points: the request has been sent and the answer is still
        // open, or the answer has arrived and loggedIn was emitted. No check server is needed for
        // it.
        const auto logIn = [&](bool answered) {
            loggedIn = false;
            // Otherwise the session from the round before would satisfy the first wait at once.
            client.request.Clear();
            client.login.begin(client.zone);
            EXPECT_TRUE(client.until([&] { return client.request.has_session(); }));
            if (answered) client.peer.send(1, wire::LoginRspMsg());
            EXPECT_TRUE(client.until([&] { return loggedIn == answered; }));
        };
        for (const bool answered : {false, true}) {
            logIn(answered);
            // The event carries no login data, so a login result doesn't match the account in use.
            client.sdk.on(change).emit({change, change});
            EXPECT_FALSE(client.sockets.socket().connected()) << answered;
            EXPECT_FALSE(client.loadPanel.content().onStage()) << answered;
        }
        logIn(true);
        // From here on a session exists, and the same event must leave the connection alone.
        const Session session{wire::EnterGameRspMsg()};
        client.sdk.on(change).emit({change, change});
        EXPECT_TRUE(client.sockets.socket().connected()) << "in the game, GameSDK handles a logout";
    }
}

TEST(ServerLogin, ContinuesAfterARefusedLogoutOrARepeatedLogin) {
    // The platform and the credential differ from those in use, but the account is the same, so
    // this login changes nothing.
    const SdkLoginResult same("anna", "mi", "renewed");
    for (const SdkResultEvent& event :
         {SdkResultEvent{.type = SdkResultEvent::LOGOUT_RESULT, .childType = "", .success = false},
          SdkResultEvent{.type = SdkResultEvent::LOGIN_RESULT, .childType = "", .login = same}}) {
        SCOPED_TRACE(event.type);
        LoggingIn client;
        // Keeps the check open until the first event has been emitted.
        std::promise<void> later;
        client.answerCheck(R"({"errCode":0,"account":"t0ken"})", later.get_future());
        bool loggedIn = false;
        client.login.loggedIn.connect(client.scope, [&](const auto&) { loggedIn = true; });
        client.login.begin(client.zone);
        EXPECT_TRUE(client.until([&] { return client.checkIsAsked.load(); }));
        // The event comes twice: here during the account check, and later between the login
        // request and its answer. Neither may end the login.
        client.sdk.on(event.type).emit(event);
        later.set_value();
        EXPECT_TRUE(client.until([&] { return client.request.has_session(); }));
        client.sdk.on(event.type).emit(event);
        client.peer.send(1, wire::LoginRspMsg());
        EXPECT_TRUE(client.until([&] { return loggedIn; }));
    }
}

// The player has seen the timeout message, and may have chosen another server since.
TEST(ServerLogin, AnswersAfterTheTimeoutAreIgnored) {
    LoggingIn client;
    std::promise<void> late;
    client.answerCheck(R"({"errCode":0,"account":"t0ken"})", late.get_future());
    client.login.begin(client.zone);
    EXPECT_TRUE(client.until([&] { return client.checkIsAsked.load(); }));
    // Moves the client past the time limit while the check server is still waiting.
    client.run(ServerLogin::connectTimeout);
    // The message is a tip on top of the screen, not a box that has to be closed.
    const auto* tip = dynamic_cast<const rt::Container*>(&client.top().at(0));
    EXPECT_TRUE(tip && tip->findPath("SimpleTxtSkin/txt"));
    late.set_value();
    client.check.reset();  // waits for its answer
    // Gives the late answer 300 milliseconds of the client's clock to do harm. The result of the
    // wait doesn't matter, as only the time has to pass.
    const rt::Nanos end = client.clock.now() + rt::Millis{300};
    client.until([&] { return client.clock.now() > end; });
    EXPECT_FALSE(client.request.has_session());
}

}  // namespace
}  // namespace korvale
