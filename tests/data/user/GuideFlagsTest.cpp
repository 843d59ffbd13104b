/*
 * Checks flags that are kept on the server in two parts, a 32-bit word and a string with one digit
 * per guide, and the SyncedValue class that handles local changes still waiting for an answer. The
 * GuideFlags tests run against a small server that stores both parts, so they wait with until()
 * for a change to arrive there before they compare. The music setting is derived from the flags
 * and is announced through UserNotifier.
 */
#include "data/Functions.h"
#include "data/Notifiers.h"
#include "data/user/GuideFlags.h"
#include "data/user/SyncedValue.h"
#include "protocol/TestServer.h"

#include "account.pb.h"

#include <gmock/gmock.h>

namespace korvale {
namespace {

using testing::Each;
using testing::ElementsAre;
using namespace std::chrono_literals;

TEST(SyncedValueTest, IgnoresAnswersToEarlierWrites) {
    std::vector<int> sent;
    SyncedValue<int> value([&](int written) { sent.push_back(written); });
    value.received(0);
    for (const int wanted : {1, 2}) value.change([wanted](int& stored) { stored = wanted; });
    EXPECT_THAT(sent, ElementsAre(1, 2));
    // Two writes are open, so the answer to the first would bring back an old value and is
    // ignored. The second answer closes the last write and is taken over, even though 3 differs
    // from the 2 that was sent.
    value.written(1);
    EXPECT_EQ(*value.get(), 2);
    value.written(3);
    EXPECT_EQ(*value.get(), 3) << "the last answer contains the stored value";
}

// A server that stores the bit mask and the string of one account.
struct GuideFlagsTest : ConnectedTest {
    GuideFlags flags;
    std::uint32_t word = 0;
    std::string text;
    std::vector<std::string> asked;

    void SetUp() override {
        ConnectedTest::SetUp();
        peer.received = [this](PackageIn& package) { serve(package); };
    }
    // Code 140 reads or writes the word, 198 reads the string, and the remaining branch writes it.
    // Each answer carries the code of its request.
    void serve(PackageIn& package) {
        const int code = package.code();
        const auto request = CommandTable::instance().newRequest(code);
        package.readBody(*request);
        if (code == 140) {
            const auto value = static_cast<const wire::OneTimeReqMsg&>(*request).msg();
            asked.push_back(fmt::format("word {}", value));
            // Zero only asks for the word; other values replace it whole. The client therefore has
            // to send the bits it wants to keep along with the new one.
            if (value != 0) word = std::uint32_t(value);
            wire::OneTimeRspMsg answer;
            // The message field is signed, so the word is converted in both directions without
            // changing its bits.
            answer.set_msg(std::int32_t(word));
            peer.send(140, std::move(answer));
        } else if (code == 198) {
            asked.push_back("string?");
            wire::UserGuideRspMsg answer;
            answer.set_guide_str(text);
            peer.send(198, std::move(answer));
        } else {
            text = static_cast<const wire::UpdateUserGuideReqMsg&>(*request).guide_str();
            asked.push_back("string " + text);
            wire::UpdateUserGuideRspMsg answer;
            answer.set_err_code(0);
            answer.set_guide_str(text);
            peer.send(199, std::move(answer));
        }
    }
};

TEST_F(GuideFlagsTest, EarlyChangesAreMergedIntoTheStoredFlags) {
    word = 1u << 30 | 2;
    text = "1000000";
    // Set before anything was requested: the changes are remembered but can't be read yet, as the
    // check of journey shows.
    flags.setFlag(flags::sound);
    flags.setFlag(guides::journey);
    EXPECT_FALSE(flags.isFlagSet(guides::journey));
    flags.request();
    // Two reads and then two writes, one of each for the word and the string.
    EXPECT_TRUE(until([&] { return asked.size() == 4; }));
    // The stored bits 30 and 1 survive and the sound adds bit 29. In the string, journey sets the
    // last digit and leaves the first alone.
    EXPECT_EQ(word, 1u << 30 | 1u << 29 | 2);
    EXPECT_EQ(text, "1000001");
    EXPECT_TRUE(flags.isFlagSet(flags::sound));
    EXPECT_TRUE(flags.isFlagSet(guides::formations));
    EXPECT_TRUE(flags.isFlagSet(functions::recycling));  // unknown ids are always set
}

TEST_F(GuideFlagsTest, NewAccountsGetAnEmptyStringAndKeepTheirMusic) {
    std::vector<bool> music;
    UserNotifier::e().onMusicSwitched.connect(scope, [&](bool on) { music.push_back(on); });
    flags.request();
    EXPECT_TRUE(until([&] { return text == "0000000" && flags.isFlagSet(functions::recycling); }));
    flags.setFlag(flags::sound);
    flags.setFlag(functions::collection);
    // 536870914 is 1u << 29, the sound bit, plus 2.
    EXPECT_TRUE(until([&] { return !music.empty() && word == 536870914u; }));
    EXPECT_THAT(music, Each(true));  // once for each pending write of the string
}

TEST_F(GuideFlagsTest, OnlyCompletedGuidesSetTheMusicOfTheDevice) {
    std::vector<bool> music;
    int arrivals = 0;
    UserNotifier::e().onMusicSwitched.connect(scope, [&](bool on) { music.push_back(on); });
    flags.loaded.connect(scope, [&] { ++arrivals; });
    word = 1u << 30 | 2;
    // All guides are completed already. Loading this state announces no music; only the later
    // change of a flag does.
    text = "1111111";
    flags.request();
    EXPECT_TRUE(until([&] { return arrivals == 1; }));
    EXPECT_THAT(music, testing::IsEmpty()) << "the setting of another device";
    flags.setFlag(functions::collection);
    EXPECT_TRUE(until([&] { return !music.empty(); }));
    // Bit 29 isn't in the stored word, so the music is reported as off.
    EXPECT_THAT(music, ElementsAre(false));
}

TEST_F(GuideFlagsTest, FlagsAreSetAndCleared) {
    flags.request();
    EXPECT_TRUE(until([&] { return flags.isFlagSet(functions::recycling) && text == "0000000"; }));
    flags.setFlag(functions::bench);
    flags.setFlag(functions::eliteCopies);
    flags.setFlag(functions::formations);
    // Bench is set and cleared again before the check, so it must leave no bit behind in the final
    // word.
    flags.setFlag(functions::bench, false);
    EXPECT_TRUE(until([&] { return word == (1u << 3 | 1u << 4 | 2); }));
    flags.setFlag(flags::renamed);
    EXPECT_TRUE(until([&] { return word == (1u << 3 | 1u << 4 | 1u << 5 | 2); }));
}

TEST_F(GuideFlagsTest, GuidesAreStoredAtTheirLastStep) {
    int ended = 0;
    flags.stepEnded.connect(scope, [&] { ++ended; });
    flags.request();
    EXPECT_TRUE(until([&] { return text == "0000000"; }));
    flags.startFunctionGuide(functions::sponsorTalks, 8);
    flags.endGuideStep();
    // Ending a step at 8 keeps the guide running. Ending it at 9 finishes the guide, clears the
    // current id and stores the fourth digit. Both calls emit stepEnded.
    EXPECT_EQ(flags.currentGuideId(), functions::sponsorTalks);
    flags.currentGuideStep = 9;
    flags.endGuideStep();
    EXPECT_EQ(flags.currentGuideId(), "");
    EXPECT_EQ(ended, 2);
    EXPECT_TRUE(until([&] { return text == "0001000"; }));
}

}  // namespace
}  // namespace korvale
