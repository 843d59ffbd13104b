#pragma once

#include <cstdint>

namespace korvale {

// The outcome of a model's request.
class Outcome {
public:
    static constexpr Outcome success() { return {Kind::Success}; }
    // The server has refused the request, or the client itself, which has no error code.
    static constexpr Outcome refusal(std::int32_t errCode = 0) { return {Kind::Refusal, errCode}; }
    // The server hasn't answered. By now, an account snapshot has shown what the request has changed, unless the
    // connection is lost, which ends the game.
    static constexpr Outcome noAnswer() { return {Kind::NoAnswer}; }

    constexpr bool succeeded() const { return kind_ == Kind::Success; }
    constexpr bool isRefusal() const { return kind_ == Kind::Refusal; }
    constexpr bool hasNoAnswer() const { return kind_ == Kind::NoAnswer; }

    // The server's error code; 0 unless it has refused the request.
    constexpr std::int32_t errCode() const { return errCode_; }

    constexpr bool operator==(const Outcome&) const = default;

private:
    enum class Kind : std::uint8_t { Success, Refusal, NoAnswer };

    constexpr Outcome(Kind kind, std::int32_t errCode = 0) : kind_(kind), errCode_(errCode) {}

    Kind kind_;
    std::int32_t errCode_;
};

}  // namespace korvale
