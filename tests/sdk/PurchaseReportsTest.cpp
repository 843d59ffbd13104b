/*
 * Checks that a purchase reaches the payment server through PurchaseReports whatever happens in
 * between: a dead server, a restart, another account, a full disk or a damaged store. A local
 * server records the requests and answers as each test demands, and simulated time runs through
 * the pauses between attempts. SdkHelper::insideNotify hands a purchase to the PurchaseReports
 * that exists at that moment. Replacing that object with emplace() plays a restart, after which
 * resume() sends what the store still holds.
 */
#include "data/Notifiers.h"
#include "runtime/base/Base64.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"
#include "sdk/PurchaseReports.h"
#include "sdk/SdkHelper.h"
#include "sdk/TestPhone.h"

#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <gmock/gmock.h>

#include <atomic>
#include <filesystem>
#include <optional>
#include <set>

using namespace korvale;
using testing::HasSubstr;
using testing::Not;
using namespace std::string_view_literals;

TEST(PayNotification, IsRepeatedUntilTheServerAcceptsOrRefusesIt) {
    const struct {
        std::vector<const char*> answers;  // one for each request; null: the connection breaks
        bool box = false;                  // the player is notified
    } cases[] = {
        {{R"({"code":0})"}},
        {{R"({"code":1004})"}, true},
        {{nullptr, "<html>busy</html>", R"({"code":"0"})"}},
        {{R"({"code":5})", R"({"code":0})"}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.answers[0] ? c.answers[0] : "broken");
        TestPhone phone;
        rt::UrlLoader loader;
        std::string message;
        TipNotifier::e().onBox.connect(phone.scope, [&](const std::string& text) { message = text; });
        phone.publisher->answers = {{"hasFun(getUserInfo)", true}, {"getUserInfo", R"({"key":"openkey"})"}};
        std::vector<std::string> requests;
        rt::Loopback server(
            [&](rt::Loopback::Socket& socket) {
                std::string request;
                asio::read_until(socket, asio::dynamic_buffer(request), "\r\n\r\n");
                // Read before push_back, so the first request gets answer 0, the next one answer
                // 1, and so on.
                const char* answer = c.answers[requests.size()];
                requests.push_back(request.substr(0, request.find(" HTTP")));
                if (answer)
                    asio::write(socket, asio::buffer(fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n\r\n{}",
                                                                 std::strlen(answer), answer)));
            },
            int(c.answers.size()));
        phone.config.readServerList(
            fmt::format("<l><items><z notifyURL='http://127.0.0.1:{}/pay'/></items></l>", server.port()));

        PurchaseReports reports;
        SdkHelper::insideNotify(nullptr);
        SdkHelper::insideNotify({{"succ", true}, {"order", "secret"}});
        // The pause doubles after each attempt: 15, 30, 60 and 120 seconds. Each round stops half
        // a second early to see that nothing is sent yet, then goes 0.1 seconds past the end.
        // Cases with fewer answers show that a final answer stops the repeats.
        for (std::size_t i = 0; i < 4; ++i) {
            EXPECT_TRUE(rt::stepUntil(phone.frames, [&] { return !phone.frames.hasExternalWork(); }));
            EXPECT_EQ(requests.size(), std::min(i + 1, c.answers.size()));
            // The pause starts with the answer, which may arrive in any of the last frames.
            phone.run(rt::Seconds((15 << i) - 0.5));
            EXPECT_FALSE(phone.frames.hasExternalWork());
            phone.run(rt::Seconds(0.6));
        }
        // The purchase ID differs from case to case, so the comparison covers the request just up
        // to that parameter.
        for (const std::string& request : requests)
            EXPECT_THAT(request, testing::StartsWith(
                                     "GET /pay?platformName=default&data=eyJvcmRlciI6InNlY3JldCIsInN1Y2MiOnRydWV9"
                                     "&loginData=eyJrZXkiOiJvcGVua2V5In0%3D&purchaseId="));
        EXPECT_THAT(phone.helper->take(), Not(testing::AnyOf(HasSubstr("secret"), HasSubstr("eyJ"))));
        EXPECT_EQ(!message.empty(), c.box);
    }
}

// The payment server is down for five minutes. Meanwhile the game restarts, and another account logs in. Later the
// buyer returns.
TEST(PayNotification, SurvivesADeadServerAndARestart) {
    TestPhone phone;
    rt::UrlLoader loader;
    std::vector<std::string> requests;
    // Set by the test and read by the server's handler, which may run at the same time. While it
    // is true, requests are recorded but get no answer.
    std::atomic<bool> down = true;
    rt::Loopback server(
        [&](rt::Loopback::Socket& socket) {
            std::string request;
            asio::read_until(socket, asio::dynamic_buffer(request), "\r\n\r\n");
            requests.push_back(request.substr(0, request.find(" HTTP")));
            if (!down) asio::write(socket, asio::buffer("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n{\"code\":0}"sv));
        },
        9);
    phone.config.readServerList(
        fmt::format("<l><items><z notifyURL='http://127.0.0.1:{}/pay'/></items></l>", server.port()));
    // Lets open requests end before each simulated second, because a pause starts when its attempt
    // has failed. Running on during a request would shift the following attempts. The loop waits
    // once more after the last second, so that a request started there is counted too.
    const auto requestsAfter = [&](int seconds) {
        for (int i = 0; i <= seconds; ++i) {
            EXPECT_TRUE(rt::stepUntil(phone.frames, [&] { return !phone.frames.hasExternalWork(); }));
            if (i < seconds) phone.run(rt::Seconds(1));
        }
        return requests.size();
    };
    const auto stored = [&] { return phone.device.files.getValue("purchases", true).value_or(""); };

    // An optional lets emplace() destroy the old object before it builds the new one, as in a
    // restart, while the stored purchases stay on the phone.
    std::optional<PurchaseReports> reports(std::in_place);
    phone.sdk.loginInfo = SdkLoginResult("anna", "mi", "s3cret", R"({"token":"t0ken"})");
    SdkHelper::insideNotify({{"order", "77"}});
    // The store must reveal neither buyer nor purchase, not even the token in its Base64 form.
    EXPECT_THAT(stored(), Not(testing::AnyOf(HasSubstr("anna"), HasSubstr("t0ken"), HasSubstr("order"),
                                             HasSubstr(rt::toBase64(R"({"token":"t0ken"})")))));
    // Attempts come at 0, 15, 45 and 105 seconds, so four fit into 110.
    EXPECT_EQ(requestsAfter(110), 4u);
    reports.emplace();
    phone.sdk.loginInfo = SdkLoginResult("ben", "mi", "other", R"({"token":"bens"})");
    // Resuming twice must not send the purchase twice. The pauses start over at 15 seconds, so 190
    // seconds again hold four attempts.
    reports->resume();
    reports->resume();
    EXPECT_EQ(requestsAfter(190), 8u);
    // Ben is logged in by now, but the purchase still carries the login data of Anna, who made it.
    EXPECT_EQ(std::set(requests.begin(), requests.end()).size(), 1u) << "the same purchase and buyer each time";
    down = false;
    // When the buyer returns, the next attempt takes her new login data, as the old token may have
    // expired. That attempt is due 225 seconds after the restart, about 35 seconds from here.
    phone.sdk.loginInfo = SdkLoginResult("anna", "mi", "s3cret", "renewed");
    EXPECT_EQ(requestsAfter(60), 9u);
    EXPECT_THAT(requests.back(),
                HasSubstr("&loginData=" + rt::percentEncoded(rt::toBase64("renewed")) + "&purchaseId="));
    // The purchase ID is the last parameter, so the text from the last '=' is the ID. It has to
    // stay the same for the server to recognise the purchase.
    EXPECT_EQ(requests.back().substr(requests.back().rfind('=')), requests[0].substr(requests[0].rfind('=')));
    reports.emplace().resume();
    EXPECT_FALSE(phone.frames.hasExternalWork()) << "the purchase has been accepted";
}

TEST(PayNotification, PurchaseMadeWithAFullDiskSurvivesARestart) {
    TestPhone phone;
    rt::UrlLoader loader;
    std::vector<std::string> requests;
    rt::Loopback server(
        [&](rt::Loopback::Socket& socket) {
            std::string request;
            asio::read_until(socket, asio::dynamic_buffer(request), "\r\n\r\n");
            requests.push_back(request);
            // The size already includes this request, so the second one is accepted, while the
            // first and third get no answer.
            if (requests.size() == 2)
                asio::write(socket, asio::buffer("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\n{\"code\":0}"sv));
        },
        3);
    phone.config.readServerList(
        fmt::format("<l><items><z notifyURL='http://127.0.0.1:{}/pay'/></items></l>", server.port()));
    const auto idle = [&] { return rt::stepUntil(phone.frames, [&] { return !phone.frames.hasExternalWork(); }); };

    std::optional<PurchaseReports> reports(std::in_place);
    const auto file = phone.device.storage.root() / "files/lasting/purchases.cache";
    // A directory that isn't empty takes the place of the file, so writing fails as on a full
    // disk. Once it is removed, writing works again.
    std::filesystem::create_directories(file / "blocked");  // the purchases can't be written
    SdkHelper::insideNotify({{"order", "77"}});
    std::filesystem::remove_all(file);
    EXPECT_TRUE(idle());
    SdkHelper::insideNotify({{"order", "78"}});  // is accepted, which doesn't affect the first one
    EXPECT_TRUE(idle());
    // Purchase 77 was held in memory alone while the disk was full. It can be resumed here because
    // the store was written again later, when 78 was handled.
    reports.emplace().resume();
    EXPECT_TRUE(idle());
    // Stops the test here if a request is missing, since requests[2] below would read past the
    // end.
    ASSERT_EQ(requests.size(), 3u);
    EXPECT_THAT(requests[2], HasSubstr(rt::percentEncoded(rt::toBase64(R"({"order":"77"})"))));
}

// Tries an empty value, broken JSON, a number and an array of unusable entries. None of them may
// start a request, and a purchase made afterwards must still be stored and resumed by the next
// object.
TEST(PayNotification, DamagedStoreLosesNoOtherPurchase) {
    TestPhone phone;
    rt::UrlLoader loader;
    // No server is started here, because the test asks only whether a request begins, not how it
    // ends.
    phone.config.readServerList("<l><items><z notifyURL='http://127.0.0.1:9/pay'/></items></l>");
    for (const char* damaged : {"", "{", "7", R"([7, "x", "sealed:AAAA", null, {}])"}) {
        SCOPED_TRACE(damaged);
        phone.device.files.setValue("purchases", damaged, true);
        std::optional<PurchaseReports> reports(std::in_place);
        reports->resume();
        EXPECT_FALSE(phone.frames.hasExternalWork());
        SdkHelper::insideNotify({{"order", "77"}});
        reports.emplace().resume();
        EXPECT_TRUE(phone.frames.hasExternalWork());
    }
}
