#pragma once

#include "server/world/Game.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>

#include <cstdint>
#include <memory>
#include <vector>

namespace korvale::server {

// Lets clients in over TCP, on this machine only. A client that breaks the protocol is cut off; the others go on.
class GamePort {
public:
    GamePort(asio::io_context& context, Game& game, std::uint16_t port);  // port 0 takes a free one

    std::uint16_t port() const { return address_.port(); }

private:
    void accept();
    void setOpen(bool open);

    Game& game_;
    asio::ip::tcp::endpoint address_;
    std::vector<std::weak_ptr<Client>> clients_;
    asio::ip::tcp::acceptor acceptor_;
};

}  // namespace korvale::server
