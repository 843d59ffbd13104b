#pragma once

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <cstdint>

#include "server/Game.h"

namespace korvale::server {

// Lets clients in over TCP, on this machine only. A client that breaks the protocol is cut off; the others go on.
class GamePort {
public:
    GamePort(asio::io_context& context, Game& game, std::uint16_t port);  // port 0 takes a free one

    std::uint16_t port() const { return acceptor_.local_endpoint().port(); }

private:
    void accept();

    Game& game_;
    asio::ip::tcp::acceptor acceptor_;
};

}  // namespace korvale::server
