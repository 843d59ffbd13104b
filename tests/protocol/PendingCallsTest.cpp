#include "protocol/PendingCalls.h"

#include "social.pb.h"
#include "team.pb.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>
#include <sstream>

namespace korvale {
namespace {

// Requests are letters. "a" asks, "-a" has waited for too long, "=5" is an answer with that error code, "." is some
// time. What comes out is who got which answer.
struct Case {
    const char* what;
    const char* course;
    const char* answered;
};

constexpr Case cases[] = {
    {"in their order", "a b =1 =2", "a1 b2"},
    {"later than its time", "a -a =1", "a1"},
    {"late, with another one behind it", "a -a b =1 =2", "a1 b2"},
    {"late, with two behind it", "a -a b c =1 =2 =3", "a1 b2 c3"},
    {"dropped", "a -a b =1 . c =2", "b1 c2"},
    {"both silent, one dropped", "a b -a -b =1 .", "b1"},
    {"all dropped", "a b -a -b c =1 . d =2", "c1 d2"},
    {"given up, and late after all", "a -a b =1 . =2", "b1 a2"},
    {"given up, while others wait", "a -a b =1 . c =2 =3", "b1 c2 a3"},
    {"asked again in the same words", "a -a a =1 =2", "a1 a2"},
    {"nobody has asked", "=1 a =2 =3", "a2"},
};

TEST(PendingCallsTest, GivesAnswersToThoseWhoAsked) {
    for (const Case& c : cases) {
        PendingCalls line;
        std::map<char, PendingCalls::CallPtr> calls;
        std::string answered;
        const auto write = [&](const std::vector<PendingCalls::Answered>& given) {
            for (const auto& [call, answer] : given)
                answered += fmt::format("{}{}{}", answered.empty() ? "" : " ",
                                        char(static_cast<const wire::BuddyRemoveReqMsg&>(*call->request).target_id()),
                                        static_cast<const wire::BuddyRemoveRspMsg&>(*answer).err_code());
        };
        std::istringstream course(c.course);
        for (std::string step; course >> step;) {
            if (step == ".") {
                write(line.settle());
            } else if (step[0] == '-') {
                line.timeOut(*calls[step[1]]);
            } else if (step[0] == '=') {
                wire::BuddyRemoveRspMsg answer;
                answer.set_err_code(step[1] - '0');
                line.open();
                write(line.take(answer));
            } else {
                auto request = std::make_unique<wire::BuddyRemoveReqMsg>();
                request->set_target_id(step[0]);
                calls[step[0]] = std::make_shared<PendingCalls::Call>();
                calls[step[0]]->request = std::move(request);
                line.add(calls[step[0]]);
            }
        }
        EXPECT_EQ(answered, c.answered) << c.what;
    }
}

TEST(PendingCallsTest, MatchesAnswersByTheirFields) {
    PendingCalls line;
    std::vector<PendingCalls::CallPtr> calls;
    for (const char* player : {"7", "8", "9"}) {
        auto request = std::make_unique<wire::PlayerStageReqMsg>();
        request->set_player_id(player);
        line.add(calls.emplace_back(std::make_shared<PendingCalls::Call>()));
        calls.back()->request = std::move(request);
    }
    line.timeOut(*calls[0]);
    for (const int index : {1, 0, 2}) {
        wire::PlayerStageRspMsg answer;
        answer.set_err_code(0);
        answer.set_player_id(std::to_string(7 + index));
        line.open();
        const auto given = line.take(answer);
        ASSERT_EQ(given.size(), 1u);
        EXPECT_EQ(given[0].call, calls[std::size_t(index)]);
    }
}

}  // namespace
}  // namespace korvale
