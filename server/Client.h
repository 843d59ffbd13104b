#pragma once

#include <google/protobuf/message.h>

namespace korvale::server {

struct Account;

// The way to one connected client.
class Client {
public:
    virtual ~Client() = default;
    virtual void send(int id, google::protobuf::Message& message) = 0;
    virtual void close() = 0;  // after what was sent before

    Account* account = nullptr;  // once it has logged in
};

}  // namespace korvale::server
