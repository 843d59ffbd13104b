/*
 * Sends real HTTP requests to a server on the loopback address and checks the request line it
 * receives and the result that reaches the callback. The helper answer() runs one request to its
 * end and returns what the callback reported.
 */
#include "data/device/HttpRequest.h"
#include "runtime/net/Loopback.h"
#include "runtime/net/UrlLoader.h"

#include <asio/read_until.hpp>
#include <asio/write.hpp>
#include <gtest/gtest.h>

using namespace korvale;

TEST(HttpRequest, SendsTheQueryAndCallsBackOnce) {
    rt::SystemClock clock;
    rt::Frames frames(clock);
    rt::UrlLoader loader;
    rt::Scope scope;
    std::string asked, heard;
    const auto answer = [&](const std::string& url, const std::string& data) {
        HttpRequest(url, data).load(
            scope, [&](bool failed, const std::string& text) { heard += failed ? "failed " : '"' + text + "\" "; });
        rt::stepUntil(frames, [&] { return !frames.hasExternalWork(); });
        // The text is handed over and emptied, so a callback that ran twice would show up as two
        // entries in one answer.
        return std::exchange(heard, "");
    };
    std::uint16_t port = 0;
    {
        rt::Loopback server(
            [&](rt::Loopback::Socket& socket) {
                std::string request;
                asio::read_until(socket, asio::dynamic_buffer(request), "\r\n\r\n");
                asked += request.substr(0, request.find(" HTTP")) + ' ';
                // A path with "gone" gets a 404, which the request must report as failed.
                const std::string status = request.find("gone") == request.npos ? "200 OK" : "404 Not Found";
                asio::write(socket,
                            asio::buffer("HTTP/1.1 " + status + "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"));
            },
            4);
        port = server.port();
        const std::string base = "http://127.0.0.1:" + std::to_string(port);
        // The data is already encoded, and %2B must arrive unchanged, not as %252B.
        EXPECT_EQ(answer(base + "/auth", "uid=a%2B"), "\"\" ");
        // The address has a query of its own, so the data is joined with & and not with a second
        // question mark.
        EXPECT_EQ(answer(base + "/auth?v=1", "uid=b"), "\"\" ");
        EXPECT_EQ(answer(base + "/notice", ""), "\"\" ");
        EXPECT_EQ(answer(base + "/gone", ""), "failed ");
    }
    EXPECT_EQ(asked, "GET /auth?uid=a%2B GET /auth?v=1&uid=b GET /notice GET /gone ");
    // The server ended with its block, so nothing listens on this port and the connection fails.
    EXPECT_EQ(answer("http://127.0.0.1:" + std::to_string(port), ""), "failed ");
}
