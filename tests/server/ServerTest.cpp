/*
 * Tests the server from the outside, through the connections of TestClients, and from the inside,
 * through visit, orders and the Accounts it saves. The tests cover log-in and tokens, broken or
 * stalled connections, the orders that change answers and the clock, and the file that keeps the
 * accounts. Commands are often named by their number: 1 is the log-in and 37 the list of friends,
 * which also serves as a simple sign that a connection still works. Tests that write files put the
 * process id into the name and delete them at the end.
 */
#include "data/ErrorCodes.h"
#include "data/Goods.h"
#include "runtime/files/Folder.h"
#include "server/Server.h"
#include "server/TestClient.h"
#include "server/world/DefaultAnswer.h"
#include "server/world/Game.h"

#include "activity.pb.h"
#include "club.pb.h"
#include "match.pb.h"
#include "shop.pb.h"
#include "social.pb.h"

#include <fmt/format.h>
#include <google/protobuf/descriptor.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <set>
#include <thread>

using namespace korvale;
using namespace korvale::server;
using std::chrono::milliseconds;

// Returns false if no answer is delayed before the timeout.
static bool waitForDelayedAnswer(Server& server) {
    // The deadline uses the steady clock, which orders to the server's clock don't touch. Any
    // timer of the scheduler counts, so this is of use only where nothing but the delayed answer
    // is waiting.
    const auto end = std::chrono::steady_clock::now() + TestClient::defaultTimeout;
    for (bool hasTimers = false; std::chrono::steady_clock::now() < end; std::this_thread::sleep_for(milliseconds(1))) {
        server.visit([&](Game& game) { hasTimers = game.scheduler.hasTimers(); });
        if (hasTimers) return true;
    }
    return false;
}

TEST(Server, LogInReturnsTheNewAccount) {
    Server server;
    TestClient client(server);
    const auto logIn = client.logIn("anna");
    EXPECT_EQ(logIn.err_code(), 0);
    EXPECT_EQ(logIn.newbie_step(), 120);
    // The time is in milliseconds. A value in seconds would be smaller by a factor of 1000 and
    // fail here.
    EXPECT_GT(logIn.sys_time(), 1'600'000'000'000);
    // The list of clubs arrives after the log-in without being asked for.
    EXPECT_GT(client.receive<wire::LeagueClubListRspMsg>().league_clubs_size(), 0);

    const auto state = client.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg());
    EXPECT_EQ(state.user().nickname(), "anna");
    EXPECT_EQ(state.format_size(), 7);
    // A set drops duplicates, so equal sizes prove that each player has his own id. The line-up
    // may name only players from this set.
    std::set<std::string> owned;
    for (const auto& player : state.players()) owned.insert(player.id());
    EXPECT_EQ(owned.size(), std::size_t(state.players_size()));
    for (const auto& id : state.lineup().players()) EXPECT_TRUE(owned.contains(id));
}

TEST(Server, AnswersEveryRequest) {
    Server server;
    TestClient client(server);
    client.logIn("anna");
    const CommandTable& commands = CommandTable::instance();
    for (const auto& [id, type] : commands.requests()) {
        // The log-in is left out, as the client has already done it.
        if (id == 1) continue;
        const std::unique_ptr<Message> request(type->New());
        fillMissingFields(*request, nullptr, 0);
        client.send(*request, id);
        // Some commands have no answer. For those it is enough that the connection is still open
        // at the end.
        if (const auto answer = commands.answerTo(id)) {
            EXPECT_TRUE(client.receive(*answer)) << id << " " << type->GetDescriptor()->name();
        }
    }
    EXPECT_FALSE(client.closed(milliseconds(50)));
}

TEST(Server, RefusesWrongPasswordsAndTokens) {
    Server server;
    const auto first = TestClient::check(server, "anna", "secret");
    EXPECT_EQ(first["errCode"], 0);
    // The right password is accepted again but yields another token, since each is made for one
    // log-in. The first check has also fixed the password of the new account.
    EXPECT_NE(first["account"], TestClient::check(server, "anna", "secret")["account"]);
    const auto wrong = TestClient::check(server, "anna", "guess");
    EXPECT_NE(wrong["errCode"], 0);
    EXPECT_FALSE(wrong.contains("account"));

    // An account name isn't accepted as a token.
    wire::LoginReqMsg request;
    request.set_session("anna");
    request.set_platform("test");
    request.set_zone(1);
    TestClient client(server);
    EXPECT_NE(client.ask<wire::LoginRspMsg>(request).err_code(), 0);
    // After the refused log-in the connection is still there, but it counts as not logged in. Any
    // other command on it ends the connection.
    wire::EnterGameReqMsg enter;
    client.send(enter);
    EXPECT_TRUE(client.closed());
}

TEST(Server, TokensAreValidOnce) {
    Server server;
    wire::LoginReqMsg request;
    request.set_session(TestClient::check(server, "anna", "secret").value("account", ""));
    request.set_platform("test");
    request.set_zone(1);
    // Both connections present the same token. The second is refused, and this mustn't disconnect
    // the first, as a valid second log-in would.
    TestClient client(server), replay(server);
    EXPECT_EQ(client.ask<wire::LoginRspMsg>(request).err_code(), 0);
    EXPECT_NE(replay.ask<wire::LoginRspMsg>(request).err_code(), 0);
    EXPECT_EQ(client.ask<wire::BuddyListRspMsg>(wire::BuddyListReqMsg()).err_code(), 0) << "still connected";
}

TEST(Server, SecondLogInDisconnectsTheFirst) {
    Server server;
    TestClient old(server), other(server), newer(server);
    old.logIn("anna");
    other.logIn("bert");
    newer.logIn("anna");
    // The older connection is told about the log-out before it is closed, so the message has to be
    // received first.
    old.receive<wire::LogoutRspMsg>();
    EXPECT_TRUE(old.closed());
    EXPECT_EQ(other.ask<wire::BuddyListRspMsg>(wire::BuddyListReqMsg()).err_code(), 0);
}

TEST(Server, RefusedLogInKeepsTheOldConnection) {
    Server server;
    TestClient old(server), newer(server);
    old.logIn("anna");
    // Refuses the next log-in with error 5. The older connection may be dropped only once the new
    // log-in has succeeded, otherwise a failed attempt would throw the player out.
    server.order("once refuse 1 5");
    EXPECT_EQ(newer.logIn("anna").err_code(), 5);
    EXPECT_EQ(old.ask<wire::BuddyListRspMsg>(wire::BuddyListReqMsg()).err_code(), 0);
    EXPECT_EQ(newer.logIn("anna").err_code(), 0);  // again on the same connection
    EXPECT_TRUE(old.closed());
}

TEST(Server, DisconnectsOnlyClientsThatBreakTheProtocol) {
    Server server;
    TestClient good(server);
    good.logIn("anna");
    const std::vector<std::uint8_t> broken[] = {
        {0x71, 0xAC, 0, 8, 0, 0x78, 0, 1},                  // magic
        {0x71, 0xAB, 0, 7, 0, 0x78, 0, 1},                  // length
        {0x71, 0xAB, 0, 8, 0, 0x78, 0, 2},                  // checksum
        {0x71, 0xAB, 0, 8, 0x01, 0x4D, 0, 0xD6},            // an id that only the server sends
        {0x71, 0xAB, 0, 10, 0x00, 0x0F, 0, 1, 0x12, 0x05},  // a text longer than the body
        {0x71, 0xAB, 0, 10, 0x00, 0x66, 0, 3, 0x08, 0x64},  // a command before log-in
    };
    // Each case gets a new connection, because the server closes it. The three bytes printed on
    // failure differ from case to case and tell which one it was.
    for (const auto& bytes : broken) {
        TestClient bad(server);
        bad.sendBytes(bytes);
        EXPECT_TRUE(bad.closed()) << int(bytes[1]) << " " << int(bytes[3]) << " " << int(bytes[7]);
    }
    EXPECT_EQ(good.ask<wire::BuddyListRspMsg>(wire::BuddyListReqMsg()).err_code(), 0);
}

TEST(Server, DisconnectsClientsThatDontRead) {
    Server server;
    TestClient good(server), stalled(server);
    good.logIn("anna");
    stalled.logIn("bert");
    wire::MailListRspMsg mails;
    // One message has about 60 kB, so 2000 of them make some 120 MB, far more than the buffers of
    // a connection hold. The loop ends as soon as the server gives up on the client, which never
    // reads.
    mails.add_mail_infos()->set_text(std::string(60'000, 'a'));
    server.visit([&](Game& game) {
        const Account& bert = *game.accounts.byName("bert");
        for (int i = 0; i < 2000 && game.online(bert); ++i) game.push(bert, mails);
    });
    EXPECT_TRUE(stalled.closed());
    server.visit([](Game& game) { EXPECT_FALSE(game.online(*game.accounts.byName("bert"))); });
    EXPECT_EQ(good.ask<wire::BuddyListRspMsg>(wire::BuddyListReqMsg()).err_code(), 0);
}

TEST(Server, OrdersChangeAnswersClockAndAccess) {
    Server server;
    TestClient client(server), other(server);
    client.logIn("anna");
    other.logIn("bert");
    const auto friends = [](TestClient& c) { return c.ask<wire::BuddyListRspMsg>(wire::BuddyListReqMsg()); };

    // The order is meant for anna and for one request. The other client asks first and must not
    // use it up; afterwards her second request is answered normally.
    server.order("once for anna refuse 37 104");
    EXPECT_EQ(friends(other).err_code(), 0);
    EXPECT_EQ(friends(client).err_code(), 104);
    EXPECT_EQ(friends(client).err_code(), 0);

    server.order("delay 37 3600000");
    wire::BuddyListReqMsg request;
    client.send(request);
    // The answer must be waiting before the clock moves. Otherwise the hour of delay would only
    // begin after the jump, and the answer wouldn't come in time. The delay is given in
    // milliseconds, the clock in seconds: 3600000 and 3600 are the same hour.
    ASSERT_TRUE(waitForDelayedAnswer(server));
    EXPECT_FALSE(client.receive(37, milliseconds(50)));
    server.order("clock +3600");
    EXPECT_TRUE(client.receive(37));

    // Answers keep the order of their requests.
    server.order("clear");
    server.order(R"(once answer 37 {"errCode":1})");
    // The first request gets the special answer 200 ms late, the second an ordinary one at once.
    // The second must wait all the same, so error 1 arrives before 0.
    server.order("once delay 37 200");
    client.send(request);
    client.send(request);
    EXPECT_EQ(client.receive<wire::BuddyListRspMsg>().err_code(), 1);
    EXPECT_EQ(client.receive<wire::BuddyListRspMsg>().err_code(), 0);

    server.order("drop 37");
    client.send(request);
    EXPECT_FALSE(client.receive(37, milliseconds(300)));

    server.order("clear");
    server.order(R"(answer 37 {"buddyInfo":[{"buddyId":7,"name":"Carl"}]})");
    EXPECT_EQ(friends(client).buddy_info(0).name(), "Carl");

    server.order(R"(for anna push 44 {"targetId":7,"isOnline":true})");
    EXPECT_EQ(client.receive<wire::BuddyOnlieStatusRspMsg>().target_id(), 7);
    EXPECT_FALSE(other.receive(44, milliseconds(50)));

    server.order("clock 2030-01-01T00:00:00");
    const auto time = client.ask<wire::LeagueSystemTimeRspMsg>(wire::LeagueSystemTimeReqMsg()).sys_time();
    // The order's time is read as UTC: 1893456000 seconds after 1970 is the start of 2030. The
    // answer may be up to a minute off, as the clock goes on running.
    EXPECT_NEAR(double(time), 1893456000e3, 60'000);

    // Sets the step at which new accounts begin, so a name that hasn't been used yet is needed
    // here.
    server.order("newbie 10");
    TestClient newer(server);
    EXPECT_EQ(newer.logIn("carl").newbie_step(), 10);

    // While the server is down it drops its clients and accepts no connection, which a TestClient
    // reports by throwing from its constructor.
    server.order("down");
    EXPECT_TRUE(other.closed());
    EXPECT_THROW(TestClient{server}, std::system_error);
    server.order("up");
    client.reconnect();
    client.logIn("anna");

    server.order("close 37");
    client.send(request);
    EXPECT_TRUE(client.closed());

    // An invalid order throws to its caller, whether it is empty, incomplete, unfit for the
    // command or has bad JSON or a bad time.
    for (const char* line :
         {"", "refuse", "refuse 22 1", "refuse 135 1", "push 1 {", "push 44 {\"x\":1}", "clock soon"})
        EXPECT_THROW(server.order(line), std::invalid_argument) << line;
}

TEST(Server, RestoresAccountsAfterARestart) {
    const auto file = std::filesystem::temp_directory_path() / fmt::format("korvale-server-test-{}.json", getpid());
    // A file left by an earlier run with the same process id would otherwise be loaded as the
    // state.
    std::filesystem::remove(file);
    Server::Options options;
    options.state = file;
    std::set<std::string> players;
    wire::SignReqMsg sign;
    sign.set_date(1);
    {
        // The inner scope destroys the client and then the server before the second server opens
        // the same file.
        Server server(options);
        EXPECT_FALSE(TestClient::check(server, "\xFF\xFE", "secret").contains("account"));
        TestClient client(server);
        client.logIn("anna");
        // Invalid UTF-8 is refused. If the state contains some anyway, it can still be saved.
        wire::UpdateUserNameReqMsg broken;
        broken.set_name("\xC3(");
        EXPECT_EQ(client.ask<wire::UpdateUserNameRspMsg>(broken).err_code(), errors::NameUnfit);
        // Goes around the check of the request and puts the invalid name into the state directly.
        // Saving must cope with it, or everything else would be lost as well.
        server.visit([](Game& game) {
            game.part<wire::EnterGameRspMsg>(*game.accounts.byId(1)).mutable_user()->set_nickname("\xC3(");
        });
        wire::UpdateUserGuideReqMsg guide;
        guide.set_guide_str("1010101");
        client.ask<wire::UpdateUserGuideRspMsg>(guide);
        wire::ClubCreateReqMsg club;
        club.set_name("晨星会");
        club.set_manifesto("早");
        club.set_icon(3);
        EXPECT_EQ(client.ask<wire::ClubCreateRspMsg>(club).err_code(), 0);
        EXPECT_EQ(client.ask<wire::SignRspMsg>(sign).err_code(), 0);
        const auto state = client.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg());
        for (const wire::Player& player : state.players()) players.insert(player.id());
    }
    Server server(options);
    EXPECT_NE(TestClient::check(server, "anna", "guess")["errCode"], 0);
    TestClient client(server);
    client.logIn("anna");
    // Another date doesn't help: what counts is the day on which anna last signed, and that must
    // have survived the restart.
    sign.set_date(2);
    EXPECT_EQ(client.ask<wire::SignRspMsg>(sign).err_code(), errors::SignedToday) << "the same day";
    // The new player's id must differ from all those noted before the restart, so the numbering
    // has to go on where it stopped.
    server.order("for anna give 6001 1");
    EXPECT_FALSE(players.contains(client.receive<wire::ObtainRspMsg>().player_and_equips(0).id())) << "a new id";
    wire::UserGuideReqMsg guide;
    EXPECT_EQ(client.ask<wire::UserGuideRspMsg>(guide).guide_str(), "1010101");
    EXPECT_EQ(client.ask<wire::ClubInfoRspMsg>(wire::ClubInfoReqMsg()).club_info().club_name(), "晨星会");
    std::filesystem::remove(file);
}

// If saving was interrupted or an account can't be read, the previous version of the file is loaded.
TEST(Server, LoadsThePreviousVersionOfADamagedFile) {
    const auto file = std::filesystem::temp_directory_path() / fmt::format("korvale-damaged-{}.json", getpid());
    std::filesystem::path last = file, damaged = file;
    // Appending with += adds to the file name itself, without a separator, so the three files lie
    // side by side.
    last += ".last", damaged += ".damaged";
    const auto write = [](const std::filesystem::path& to, std::string_view text) { std::ofstream(to) << text; };
    const auto entry = [](int id, const char* name) {
        return fmt::format(R"({{"id":{},"name":"{}","salt":"","hash":"","lastId":0,"lastDay":0,"parts":[]}})", id,
                           name);
    };
    // Carl's entry is complete and dora's lacks fields. One unreadable account makes the whole
    // file count as damaged, so carl mustn't be loaded either.
    const std::string unreadable = R"({"accounts":[)" + entry(1002, "carl") + R"(,{"id":1003,"name":"dora"}]})";
    for (const std::string& text : {std::string(R"({"accounts": [{"id": 1001, "na)"), unreadable}) {
        write(file, text);
        write(last, R"({"accounts":[)" + entry(1001, "anna") + "]}");
        std::filesystem::remove(damaged);
        // The first run falls back on the previous version, keeps the damaged text in a copy and
        // saves a good file. The second run loads that file and must leave the copy as it is.
        for (int run = 0; run < 2; ++run) {
            Accounts accounts(file);
            EXPECT_TRUE(accounts.byName("anna"));
            EXPECT_FALSE(accounts.byName("carl")) << "from the damaged file";
            EXPECT_EQ(rt::textOf(rt::readFile(damaged).value()), text);
            accounts.save();
        }
    }
    const auto previous = rt::readFile(file).value();
    Accounts accounts(file);
    accounts.findOrCreate("bert");
    accounts.save();
    // Saving turns the file that was there into the previous version, byte for byte.
    EXPECT_EQ(rt::readFile(last).value(), previous);
    // Now neither version can be read. The error must name the account at fault in the main file,
    // and the file itself has to stay where it is.
    write(file, unreadable);
    write(last, "{");
    try {
        Accounts accounts(file);
        ADD_FAILURE() << "there is no readable version";
    } catch (const std::runtime_error& e) {
        EXPECT_NE(std::string(e.what()).find(R"(account "dora")"), std::string::npos) << e.what();
    }
    EXPECT_TRUE(std::filesystem::exists(file));
    for (const auto& gone : {file, last, damaged}) std::filesystem::remove(gone);
}

// Unreadable parts, e.g. of another version, stay in a copy. An unreadable file is an error.
TEST(Server, KeepsUnreadableParts) {
    const auto file = std::filesystem::temp_directory_path() / fmt::format("korvale-older-{}.json", getpid());
    std::filesystem::path last = file, older = file;
    last += ".last", older += ".older";
    // The stream is a temporary, so the file is written and closed at the end of the statement,
    // before Accounts opens it.
    std::ofstream(file) << R"({"accounts":[{"id":1001,"name":"anna","salt":"","hash":"","lastId":0,"lastDay":0,)"
                        << R"("parts":[{"name":"kept.Gone","number":0,"says":{"gold":7}}]}]})";
    // The part belongs to no known type. The account is loaded without it, and after the second
    // run, which reads what the first has saved, the copy must still contain it.
    for (int run = 0; run < 2; ++run) {
        Accounts accounts(file);
        EXPECT_TRUE(accounts.byName("anna"));
        accounts.save();
        EXPECT_NE(rt::textOf(rt::readFile(older).value()).find("kept.Gone"), std::string::npos);
    }
    std::filesystem::remove(file);
    // A directory in place of the file exists but can't be read as one. Starting with no accounts
    // would be wrong here, so an exception is expected.
    std::filesystem::create_directory(file);
    EXPECT_THROW(Accounts{file}, std::runtime_error);
    for (const auto& gone : {file, last, older}) std::filesystem::remove(gone);
}

// All data of an account must fit into one frame, the answer to "enter game".
TEST(Server, RefusesGrowthBeyondOneFrame) {
    Server server;
    server.order("for anna rich");
    int cards = 0;
    // Cards are given by the hundred until an order is refused. The exception skips the increment,
    // so the counter holds only successful orders. The limit of 100 ends the loop if no refusal
    // comes.
    EXPECT_THROW(
        for (; cards < 100; ++cards) server.order(fmt::format("quietly for anna give {} 100", goods::SmallExpCard)),
        std::invalid_argument);
    // At least six orders of 100 cards succeeded, which is why the answer below must hold more
    // than 500 players and still arrive in one piece.
    EXPECT_GT(cards, 5);
    TestClient client(server);
    client.logIn("anna");
    EXPECT_GT(client.ask<wire::EnterGameRspMsg>(wire::EnterGameReqMsg()).players_size(), 500);
}

TEST(Server, RefusedRequestsAddNoData) {
    Server server;
    TestClient client(server);
    client.logIn("anna");
    std::size_t before = 0, after = 0;
    // Counts the parts stored for the account, before and after the refused requests.
    const auto parts = [&](std::size_t& count) {
        server.visit([&](Game& game) { count = game.accounts.byName("anna")->parts.size(); });
    };
    parts(before);
    wire::BuyShopReqMsg request;
    request.set_item_count(1);
    // None of these twenty shops is accepted. If a part were created while a request is looked up,
    // each refusal could make the saved account grow.
    for (int shop = 1000; shop < 1020; ++shop) {
        request.set_shop_type(shop);
        EXPECT_NE(client.ask<wire::BuyShopRspMsg>(request).err_code(), 0);
    }
    parts(after);
    EXPECT_EQ(after, before);
}
