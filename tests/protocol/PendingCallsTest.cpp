/*
 * Checks how answers are assigned to requests when some answers are late or never come. The first
 * test runs small scripts in which an answer may have to be held back until it is clear whose it
 * is. The second uses messages that carry a player id, which settles the question at once.
 */
#include "protocol/PendingCalls.h"

#include "social.pb.h"
#include "team.pb.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>
#include <sstream>

namespace korvale {
namespace {

// Each letter is a request. "a" sends it, "-a" makes it late, "=5" is an answer with error code 5, "." ends the settle
// time. The result lists each request with its answer.
struct Case {
    const char* name;
    const char* steps;
    const char* answered;
};

// After "a -a b =1" the answer may belong to the late "a" or to "b". A second answer shows that
// both were answered, giving "a1 b2". If the settle time ends first, "a" counts as dropped and "b"
// gets the 1. Such a request isn't forgotten, though: with no other call open, a further answer
// still goes to it, as in "b1 a2".
constexpr Case cases[] = {
    {"in order", "a b =1 =2", "a1 b2"},
    {"late", "a -a =1", "a1"},
    {"late, with another call waiting", "a -a b =1 =2", "a1 b2"},
    {"late, with two calls waiting", "a -a b c =1 =2 =3", "a1 b2 c3"},
    {"dropped", "a -a b =1 . c =2", "b1 c2"},
    {"both late, one dropped", "a b -a -b =1 .", "b1"},
    {"all dropped", "a b -a -b c =1 . d =2", "c1 d2"},
    {"treated as dropped, but answered later", "a -a b =1 . =2", "b1 a2"},
    {"treated as dropped, but answered after others", "a -a b =1 . c =2 =3", "b1 c2 a3"},
    {"sent again unchanged", "a -a a =1 =2", "a1 a2"},
    {"sent again unchanged, then another", "a -a a =1 b =2 =3", "a1 a2 b3"},
    {"dropped and sent again, then another", "a -a a =1 b =2 .", "a1 b2"},
    {"an answer without a request", "=1 a =2 =3", "a2"},
};

TEST(PendingCallsTest, AssignsAnswersDespiteTimeoutsAndDroppedRequests) {
    for (const Case& c : cases) {
        PendingCalls pending;
        std::map<char, PendingCalls::TransmissionPtr> calls;
        std::string answered;
        // Writes an entry such as "a1" for each assignment, with the letter taken from the request
        // and the digit from the answer. One step may yield none or several.
        const auto write = [&](const std::vector<PendingCalls::Assignment>& given) {
            for (const auto& [call, answer] : given)
                answered += fmt::format("{}{}{}", answered.empty() ? "" : " ",
                                        char(static_cast<const wire::BuddyRemoveReqMsg&>(*call->request).target_id()),
                                        static_cast<const wire::BuddyRemoveRspMsg&>(*answer).err_code());
        };
        std::istringstream steps(c.steps);
        for (std::string step; steps >> step;) {
            if (step == ".") {
                write(pending.assignQueued());
            } else if (step[0] == '-') {
                pending.markLate(*calls[step[1]]);
            } else if (step[0] == '=') {
                wire::BuddyRemoveRspMsg answer;
                answer.set_err_code(step[1] - '0');
                // Comes before each `assign`, so that the pending calls know that a new answer is
                // being handled.
                pending.beginAnswer();
                write(pending.assign(answer));
            } else {
                auto request = std::make_unique<wire::BuddyRemoveReqMsg>();
                request->set_target_id(step[0]);
                // A repeated letter replaces the map entry, so "-a" marks the latest "a".
                calls[step[0]] = std::make_shared<PendingCalls::Transmission>();
                calls[step[0]]->request = std::move(request);
                pending.add(calls[step[0]]);
            }
        }
        EXPECT_EQ(answered, c.answered) << c.name;
    }
}

TEST(PendingCallsTest, MatchesAnswersByTheirFields) {
    PendingCalls pending;
    std::vector<PendingCalls::TransmissionPtr> calls;
    for (const char* player : {"7", "8", "9"}) {
        auto request = std::make_unique<wire::PlayerStageReqMsg>();
        request->set_player_id(player);
        pending.add(calls.emplace_back(std::make_shared<PendingCalls::Transmission>()));
        calls.back()->request = std::move(request);
    }
    pending.markLate(*calls[0]);
    // Player 8 is answered first although the request for player 7 is older and late. Each answer
    // must be assigned immediately to the request with its id, without waiting for a settle time
    // or going by order.
    for (const int index : {1, 0, 2}) {
        wire::PlayerStageRspMsg answer;
        answer.set_err_code(0);
        answer.set_player_id(std::to_string(7 + index));
        pending.beginAnswer();
        const auto given = pending.assign(answer);
        ASSERT_EQ(given.size(), 1u);
        EXPECT_EQ(given[0].transmission, calls[std::size_t(index)]);
    }
}

}  // namespace
}  // namespace korvale
