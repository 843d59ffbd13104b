#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace korvale::server {

// An order about the answers of one command: they are refused, late or lost, or say something else.
struct AnswerOverride {
    enum class Kind { Refuse, Delay, Drop, Close, Answer };
    Kind kind{};
    int command = 0;
    std::int64_t value = 0;                             // error code or ms
    std::shared_ptr<google::protobuf::Message> answer;  // what it says replaces what the answer says
    std::string account;                                // empty: all accounts
    bool once = false;
};

class AnswerOverrides {
public:
    void add(AnswerOverride order) { orders_.push_back(std::move(order)); }
    void clear() { orders_.clear(); }

    // The orders that hold for this answer; those given for one time are used up.
    std::vector<AnswerOverride> take(int command, const std::string& account);

private:
    std::vector<AnswerOverride> orders_;
};

}  // namespace korvale::server
