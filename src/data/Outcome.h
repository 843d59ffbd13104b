#pragma once

#include <cstdint>

namespace korvale {

// The outcome of a model's request.
class Outcome {
public:
    static constexpr Outcome success() { return {Kind::Success}; }
    // A success that is reported after the caller has been told that no answer came; see AskOptions::reportLateSuccess.
    static constexpr Outcome lateSuccess() { return {Kind::LateSuccess}; }
    static constexpr Outcome refusal(std::int32_t errCode) { return {Kind::Refusal, errCode}; }
    // No answer arrived in time, or the client didn't send the request.
    static constexpr Outcome noAnswer() { return {Kind::NoAnswer}; }

    constexpr bool succeeded() const { return succeededInTime() || isLate(); }
    constexpr bool succeededInTime() const { return kind_ == Kind::Success; }
    constexpr bool isLate() const { return kind_ == Kind::LateSuccess; }
    constexpr bool isRefusal() const { return kind_ == Kind::Refusal; }
    constexpr bool hasNoAnswer() const { return kind_ == Kind::NoAnswer; }

    // The server's error code; 0 unless the outcome is a refusal.
    constexpr std::int32_t errCode() const { return errCode_; }

    constexpr bool operator==(const Outcome&) const = default;

private:
    enum class Kind : std::uint8_t { Success, LateSuccess, Refusal, NoAnswer };

    constexpr Outcome(Kind kind, std::int32_t errCode = 0) : kind_(kind), errCode_(errCode) {}

    Kind kind_;
    std::int32_t errCode_;
};

}  // namespace korvale
