#pragma once

#include <google/protobuf/message.h>

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>

namespace korvale::server {

struct Account;

// A connected client, to which messages are sent.
class Client {
public:
    virtual ~Client() = default;
    virtual void send(int id, google::protobuf::Message& message) = 0;
    virtual void close() = 0;  // after what was sent before

    Account* account = nullptr;  // once it has logged in
    std::string name;            // of the account, for the log

    struct Reply {
        std::function<void()> send;
        bool due = false;
    };
    // The answers that are still here, by their id: those of a kind leave in the order of their requests, however late
    // the first one is.
    std::map<int, std::deque<std::shared_ptr<Reply>>> replies;
};

}  // namespace korvale::server
