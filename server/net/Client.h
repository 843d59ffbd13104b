#pragma once

#include <google/protobuf/message.h>

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>

namespace korvale::server {

struct Account;

// A connected client.
class Client {
public:
    virtual ~Client() = default;
    virtual void send(int id, google::protobuf::Message& message) = 0;
    virtual void close() = 0;  // after sending what is queued

    Account* account = nullptr;  // null before log-in
    std::string name;            // of the account, for the log

    // Queues an answer. Answers with the same id are sent in the order of their requests. Call the returned function
    // when this one may be sent.
    std::function<void()> queue(int id, std::function<void()> sendAnswer) {
        auto& line = waiting_[id];
        const auto reply = std::make_shared<Reply>(Reply{std::move(sendAnswer)});
        line.push_back(reply);
        return [&line, reply] {
            reply->due = true;
            for (; !line.empty() && line.front()->due; line.pop_front()) line.front()->send();
        };
    }

private:
    struct Reply {
        std::function<void()> send;
        bool due = false;
    };
    std::map<int, std::deque<std::shared_ptr<Reply>>> waiting_;
};

}  // namespace korvale::server
