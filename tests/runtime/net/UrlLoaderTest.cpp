/*
 * Tests UrlLoader against local servers that answer with handwritten HTTP, and two URL helpers
 * without a network. The fixture's load() makes the asynchronous loader blocking: it steps frames
 * until the callback has stored a result. It returns a reference to the fixture's only result, so
 * whatever is to be checked about one request must be checked before the next load().
 */
#include "runtime/base/SourceFolder.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"

#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <fmt/format.h>
#include <gmock/gmock.h>

namespace rt {
namespace {

using namespace std::chrono_literals;

struct UrlLoaderTest : testing::Test {
    SystemClock clock;
    Frames frames{clock};
    UrlLoader loader{frames};
    Scope scope;
    std::optional<UrlResult> result;

    UrlResult& load(const std::string& url, UrlOptions options = {}) {
        // Without this, a second load() would stop waiting at once because of the previous result.
        result.reset();
        loader.load(
            scope, url, [this](UrlResult& r) { result = std::move(r); }, std::move(options));
        // A pending request counts as external work of the frames until its result has been
        // delivered.
        EXPECT_TRUE(frames.hasExternalWork());
        EXPECT_TRUE(stepUntil(frames, [&] { return result.has_value(); }));
        EXPECT_FALSE(frames.hasExternalWork());
        return *result;
    }
};

// Reads up to the blank line that ends the HTTP head and returns just the first line, such as "GET
// / HTTP/1.1". It throws when the client disconnects before that, which ends the serving function.
std::string request(Loopback::Socket& socket) {
    std::string text;
    asio::read_until(socket, asio::dynamic_buffer(text), "\r\n\r\n");
    return text.substr(0, text.find("\r\n"));
}

TEST_F(UrlLoaderTest, ReportsDataProgressAndErrors) {
    const std::string large(500'000, 'x');
    std::vector<std::string> requests;
    Loopback server(
        [&](auto& socket) {
            requests.push_back(request(socket));
            // The request was added just before, so size() is 1 for the first one. The third
            // answer announces 5 bytes and sends none, which makes it a truncated response.
            const std::string head = requests.size() == 1   ? fmt::format("200 OK\r\nContent-Length: {}", large.size())
                                     : requests.size() == 2 ? "404 Not Found\r\nContent-Length: 0"
                                                            : "200 OK\r\nContent-Length: 5";
            // Loopback serves one request per connection, so the client is told not to reuse it.
            asio::write(socket, asio::buffer("HTTP/1.1 " + head + "\r\nConnection: close\r\n\r\n"));
            if (requests.size() == 1) asio::write(socket, asio::buffer(large));
        },
        3);
    const std::string base = fmt::format("http://127.0.0.1:{}/", server.port());
    std::uint64_t received = 0, total = 0;
    const UrlResult& fetched =
        load(base + "图 1.png?a=%26", {.progress = [&](auto r, auto t) { received = r, total = t; }});
    EXPECT_EQ(fetched.error, "");
    EXPECT_EQ(fetched.text(), large);
    EXPECT_EQ(received, large.size());
    EXPECT_EQ(total, large.size());
    EXPECT_EQ(load(base).status, 404);
    // This is still the 404: an HTTP error counts as a failure even though a complete answer
    // arrived.
    EXPECT_FALSE(*result);
    EXPECT_FALSE(load(base)) << "truncated response";
    // The space and the UTF-8 bytes of 图 are escaped, while the existing %26 stays and doesn't
    // become %2526.
    EXPECT_EQ(requests.front(), "GET /%E5%9B%BE%201.png?a=%26 HTTP/1.1");
}

TEST_F(UrlLoaderTest, AResponseAboveTheSizeLimitFails) {
    Loopback server([](auto& socket) {
        request(socket);
        // Without a Content-Length the body lasts until the connection closes, so the loader can
        // notice the excess only by counting what it receives.
        asio::write(socket, asio::buffer(std::string("HTTP/1.1 200 OK\r\n\r\n")));
        // Ends by the exception that write() throws once the client has disconnected, which
        // Loopback catches.
        for (const std::string piece(65536, 'x');;) asio::write(socket, asio::buffer(piece));
    });
    const UrlResult& endless = load(fmt::format("http://127.0.0.1:{}/", server.port()));
    EXPECT_EQ(endless.error, "服务器返回的数据过大");
    // What had arrived before the limit isn't handed out.
    EXPECT_TRUE(endless.data.empty());
}

// The redirected query may contain a password. "other.localhost" leads to this test's server, but isn't a safe host.
TEST_F(UrlLoaderTest, SecureUrlsAreNotRedirectedToInsecureOnes) {
    for (const bool secure : {true, false}) {
        std::string target;
        std::vector<std::string> requests;
        // Optional, so that the server can be ended before the requests are counted.
        std::optional<Loopback> server;
        server.emplace(
            [&](auto& socket) {
                requests.push_back(request(socket));
                const std::string head = requests.size() == 1 ? "302 Found\r\nLocation: " + target : "200 OK";
                asio::write(socket,
                            asio::buffer("HTTP/1.1 " + head + "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"));
            },
            2);
        // Contains the port, which is known only now. The server's thread reads it after the first
        // request, hence after this assignment.
        target = fmt::format("http://{}:{}/b?sid=secret", secure ? "127.0.0.1" : "other.localhost", server->port());
        load(fmt::format("http://127.0.0.1:{}/a?sid=secret", server->port()));
        EXPECT_EQ(result->error, secure ? "" : "无法与服务器建立安全连接");
        server.reset();  // waits for both connections
        // A single request means that the query was never sent to the insecure address.
        EXPECT_EQ(requests.size(), secure ? 2u : 1u);
    }
}

TEST_F(UrlLoaderTest, EndsWithItsScopeOrATimeout) {
    std::atomic<int> requests = 0;
    // The second request() blocks until the client disconnects and then throws, which frees the
    // server for its second client. The test thus also needs the loader to drop the connection
    // when the scope ends.
    Loopback server([&](auto& socket) { request(socket), ++requests, request(socket); }, 2);  // never answers
    const std::string url = fmt::format("http://127.0.0.1:{}/", server.port());
    {
        Scope shortLived;
        // The second load below steps the frames further, so a callback that comes after the end
        // of its scope would be noticed.
        loader.load(shortLived, url, [](UrlResult&) { FAIL(); });
        EXPECT_TRUE(stepUntil(frames, [&] { return requests == 1; }));
    }
    EXPECT_FALSE(load(url, {.idleTimeout = 100ms}));
}

TEST_F(UrlLoaderTest, ReadsLocalFiles) {
    const std::string path = rt::sourceFolder() + "/CMakeLists.txt";
    EXPECT_EQ(load(path).text().substr(0, 7), "cmake_m");
    // A plain path and a file URL lead to the same file.
    EXPECT_EQ(load("file://" + path).text().substr(0, 7), "cmake_m");
    EXPECT_FALSE(load("/no/such/file"));
    EXPECT_FALSE(load("ftp://127.0.0.1/"));
}

TEST_F(UrlLoaderTest, ConditionalRequestsReturnNotModified) {
    std::string requests;
    Loopback server([&](auto& socket) {
        // Keeps the whole head, unlike request(), because the header is checked below.
        asio::read_until(socket, asio::dynamic_buffer(requests), "\r\n\r\n");
        asio::write(socket, asio::buffer(std::string("HTTP/1.1 304 Not Modified\r\nConnection: close\r\n\r\n")));
    });
    const UrlResult& old = load(fmt::format("http://127.0.0.1:{}/a", server.port()), {.changedWithin = 24h});
    // A 304 brings no data and so counts as a failure; callers tell it from an error by its
    // status.
    EXPECT_FALSE(old);
    EXPECT_EQ(old.status, notModified);
    EXPECT_THAT(requests, testing::HasSubstr("If-Modified-Since: "));
}

TEST(IsSecureUrl, AcceptsOnlyHttpsAndLoopback) {
    for (const char* url : {"https://a.example/auth", "HTTPS://a.example", "http://127.0.0.1:8650/auth",
                            "http://localhost/auth?x=1", "http://[::1]/"})
        EXPECT_TRUE(isSecureUrl(url)) << url;
    for (const char* url : {"http://a.example/auth", "http://127.0.0.1@a.example/", "http://127.0.0.1.a.example/",
                            "http://a.example/https://", "ftp://127.0.0.1/", "a.example", ""})
        EXPECT_FALSE(isSecureUrl(url)) << url;
}

TEST(PercentEncoded, EscapesAllButUnreservedCharacters) {
    // A space becomes %20 rather than +, and 中 becomes one escape for each of its three UTF-8
    // bytes.
    EXPECT_EQ(percentEncoded("a-1 &+=中"), "a-1%20%26%2B%3D%E4%B8%AD");
}

}  // namespace
}  // namespace rt
