#pragma once

#include "server/net/Client.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace korvale::server {

// The port of the game lets clients in over TCP, on this machine only. A client that breaks the protocol is cut off;
// the others go on.
class GamePort {
public:
    struct Callbacks {
        std::function<void(const std::shared_ptr<Client>&, int id, const google::protobuf::Message&)> receive;
        std::function<void(const std::shared_ptr<Client>&)> left;
    };

    GamePort(asio::io_context& context, std::uint16_t port, Callbacks doors);  // port 0 takes a free one

    void setOpen(bool open);  // lets clients in, or cuts all off and refuses new ones

    std::uint16_t port() const { return address_.port(); }

private:
    void accept();

    const Callbacks doors_;
    asio::ip::tcp::endpoint address_;
    std::vector<std::weak_ptr<Client>> clients_;
    asio::ip::tcp::acceptor acceptor_;
};

}  // namespace korvale::server
