/*
 * Plays the payment server on a local port and checks how often, when and with what content a
 * purchase is reported to it. For each case the handler gives the prepared answers in order and
 * records the request lines, while the test steps the frames and compares the number of requests
 * before and after each pause of 15 seconds. It also checks that the player sees a box for a
 * refusal and that the log shows no purchase data.
 */
#include "data/Notifiers.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"
#include "sdk/SdkHelper.h"
#include "sdk/TestPhone.h"

#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <gmock/gmock.h>

using namespace korvale;
using testing::HasSubstr;
using testing::Not;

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
                // The number of requests recorded so far is the index of the answer, so it must be
                // read before push_back.
                const char* answer = c.answers[requests.size()];
                requests.push_back(request.substr(0, request.find(" HTTP")));
                if (answer)
                    asio::write(socket, asio::buffer(fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n\r\n{}",
                                                                 std::strlen(answer), answer)));
            },
            int(c.answers.size()));
        phone.config.readServerList(
            fmt::format("<l><items><z notifyURL='http://127.0.0.1:{}/pay'/></items></l>", server.port()));

        // A null result must send nothing; otherwise the first count below would be 2 instead of
        // 1.
        SdkHelper::insideNotify(nullptr);
        SdkHelper::insideNotify({{"succ", true}, {"order", "secret"}});
        // Five rounds are more than any case has answers, so the later ones show that nothing is
        // sent after the final answer.
        for (std::size_t i = 0; i < 5; ++i) {
            EXPECT_TRUE(rt::stepUntil(phone.frames, [&] { return !phone.frames.hasExternalWork(); }));
            EXPECT_EQ(requests.size(), std::min(i + 1, c.answers.size()));
            // The 15 seconds start with the answer, which may arrive in any of the last frames.
            phone.run(rt::Seconds(14.5));
            EXPECT_FALSE(phone.frames.hasExternalWork());
            phone.run(rt::Seconds(0.6));
        }
        for (const std::string& request : requests)
            EXPECT_EQ(request,
                      "GET /pay?platformName=default&data=eyJvcmRlciI6InNlY3JldCIsInN1Y2MiOnRydWV9"
                      "&loginData=eyJrZXkiOiJvcGVua2V5In0%3D");
        // Base64 turns a JSON object whose first key starts with a letter into text beginning with
        // "eyJ", so encoded data in the log is found as well.
        EXPECT_THAT(phone.helper->take(), Not(testing::AnyOf(HasSubstr("secret"), HasSubstr("eyJ"))));
        EXPECT_EQ(!message.empty(), c.box);
    }
}
