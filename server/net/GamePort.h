#pragma once

#include "server/net/Client.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace korvale::server {

// The game's TCP port on the loopback address. Clients that break the protocol are disconnected.
class GamePort {
public:
    struct Callbacks {
        std::function<void(const std::shared_ptr<Client>&, int id, const google::protobuf::Message&)> receive;
        std::function<void(const std::shared_ptr<Client>&)> left;
    };

    GamePort(asio::io_context& context, std::uint16_t port, Callbacks callbacks);  // port 0: any free one

    void setOpen(bool open);  // false: disconnects all clients and refuses new ones

    std::uint16_t port() const { return address_.port(); }

private:
    void accept();

    const Callbacks callbacks_;
    asio::ip::tcp::endpoint address_;
    std::vector<std::weak_ptr<Client>> clients_;
    asio::ip::tcp::acceptor acceptor_;
};

}  // namespace korvale::server
