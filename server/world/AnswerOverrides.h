#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <memory>
#include <random>
#include <string>
#include <vector>

namespace korvale::server {

// Changes the answers of a command, for tests: refuses, delays, drops or overwrites them, or closes the connection.
struct AnswerOverride {
    enum class Kind { Refuse, Delay, Drop, DropAnswerOnly, Close, Answer };
    static constexpr int allCommands = 0;
    Kind kind{};
    int command = allCommands;
    int percent = 100;                                  // share of the answers, selected at random
    std::int64_t value = 0;                             // error code or ms
    std::shared_ptr<google::protobuf::Message> answer;  // its fields overwrite those of the answer
    std::string account;                                // empty: all accounts
    bool once = false;
};

class AnswerOverrides {
public:
    void add(AnswerOverride order) { orders_.push_back(std::move(order)); }
    void clear() { orders_.clear(); }

    // Returns the overrides for this answer, and removes those marked `once`.
    std::vector<AnswerOverride> take(int command, const std::string& account);

private:
    std::vector<AnswerOverride> orders_;
    std::minstd_rand dice_;
};

}  // namespace korvale::server
