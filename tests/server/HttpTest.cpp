/*
 * Starts a real server for each test and talks to it through an HTTP client, checking status codes
 * and bodies. The server list leads on to the notice, pictures are compared by their bytes, and
 * orders posted as text must show in a later game login. The remaining tests cover what must be
 * turned away: paths outside the tables, a port already in use and requests from other origins.
 */
#include "server/TestClient.h"

#include <gtest/gtest.h>
#include <pugixml.hpp>

using namespace korvale::server;

namespace {

class HttpTest : public testing::Test {
protected:
    // Uses EXPECT since ASSERT can't leave a function that returns a value. Without an answer the
    // body is empty, so the caller's own checks go on and fail too.
    std::string get(const std::string& path, int status = 200) {
        const auto answer = http.Get(path);
        EXPECT_TRUE(answer);
        if (!answer) return {};
        EXPECT_EQ(answer->status, status) << path;
        return answer->body;
    }

    // Must stand before the client, which is built from it; members are initialised in this order.
    Server server;
    httplib::Client http = TestClient::http(server);
};

}  // namespace

TEST_F(HttpTest, ServerListNamesGamePortAndNotice) {
    pugi::xml_document list;
    ASSERT_TRUE(list.load_string(get("/resource/serverlist/servers.xml").c_str()));
    const pugi::xml_node zone = list.first_child().child("items").first_child();
    EXPECT_EQ(zone.attribute("port").as_int(), server.port());
    const std::string notice = zone.attribute("gameNoticeURL").value();
    const auto text = nlohmann::json::parse(rt::fromBase64(get(notice.substr(notice.rfind('/')))).value());
    EXPECT_FALSE(text["describes"].empty());
}

TEST_F(HttpTest, DrawsPicturesByPath) {
    // The escape ends after 89 because P is no hexadecimal digit.
    const auto isPng = [](const std::string& body) { return body.starts_with("\x89PNG"); };
    const std::string face = get("/imgAssets/player/4005.png");
    EXPECT_TRUE(isPng(face));
    EXPECT_EQ(face, get("/imgAssets/player/4005.png"));
    EXPECT_NE(face, get("/imgAssets/player/4006.png"));
    for (const char* path : {"club/101", "items/2000057", "equip/7", "userIcon/3", "userIcon/large/big3", "union/lm0",
                             "league/1", "bg/android/mainbgblur"})
        EXPECT_TRUE(isPng(get(std::string("/imgAssets/") + path + ".png"))) << path;
    get("/imgAssets/nothing.png", 404);
}

TEST_F(HttpTest, RefusesPathsOutsideTheTables) {
    for (const char* path : {"/configs/../CMakeLists.txt", "/configs/%2e%2e/CMakeLists.txt", "/CMakeLists.txt"})
        get(path, 404);
}

// Otherwise both would answer in turns, each with accounts of its own.
TEST_F(HttpTest, ASecondServerOnTheSamePortEndsWithAnError) {
    EXPECT_THROW(Server({.httpPort = server.httpPort()}), std::runtime_error);
}

TEST_F(HttpTest, RunsPostedOrders) {
    EXPECT_EQ(http.Post("/orders", "newbie 10\nrefuse 37 104\n", "text/plain")->status, 200);
    TestClient client(server);
    EXPECT_EQ(client.logIn("anna").newbie_step(), 10);
    EXPECT_EQ(http.Post("/orders", "fly away", "text/plain")->status, 400);
}

TEST_F(HttpTest, RefusesCrossOriginRequests) {
    const auto post = [&](const httplib::Headers& headers) {
        return http.Post("/orders", headers, "newbie 10\n", "text/plain")->status;
    };
    const std::string self = "127.0.0.1:" + std::to_string(server.httpPort());
    EXPECT_EQ(post({{"Origin", "https://example.com"}}), 403);
    EXPECT_EQ(post({{"Origin", "null"}}), 403);
    EXPECT_EQ(post({{"Host", "example.com:80"}}), 403);  // DNS rebinding
    EXPECT_EQ(post({{"Sec-Fetch-Site", "cross-site"}}), 403);
    // A matching pair of Origin and Host passes, and so does a request with neither header set.
    EXPECT_EQ(post({{"Origin", "http://" + self}, {"Host", self}}), 200);
    EXPECT_EQ(post({}), 200);
}
