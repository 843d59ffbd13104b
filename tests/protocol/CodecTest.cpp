/*
 * Checks the conversion between protobuf messages and the bytes the game server exchanges, and the
 * table that maps command numbers to message types. Bodies are written as hexadecimal text, which
 * small helpers convert in both directions. Encoding is tested for the values that are filled in
 * for unset fields, and decoding for the variants it accepts and the errors it raises. The
 * expected bytes follow the protobuf wire format: a tag holds the field number times 8 plus the
 * wire type.
 */
#include "protocol/Codec.h"
#include "protocol/CommandTable.h"

#include "account.pb.h"
#include "club.pb.h"
#include "league.pb.h"
#include "match.pb.h"
#include "shop.pb.h"
#include "social.pb.h"
#include "team.pb.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <cmath>

namespace korvale {
namespace {

using Hex = std::string;

// Takes two digits at every third position, so the bytes must be separated by exactly one
// character. An empty text gives no bytes.
std::vector<std::uint8_t> bytes(const Hex& hex) {
    std::vector<std::uint8_t> out;
    for (std::size_t i = 0; i + 1 < hex.size(); i += 3) out.push_back(std::stoi(hex.substr(i, 2), nullptr, 16));
    return out;
}

Hex hex(const std::string& body) {
    Hex out;
    for (const unsigned char byte : body) out += fmt::format("{}{:02X}", out.empty() ? "" : " ", byte);
    return out;
}

template <class M>
M decoded(const Hex& body) {
    M message;
    decodeBody(bytes(body), message);
    return message;
}

// An empty result means that the body was accepted. Exceptions other than WireError pass through
// and fail the test.
template <class M>
std::string decodingError(const Hex& body) {
    try {
        decoded<M>(body);
    } catch (const WireError& e) {
        return e.what();
    }
    return "";
}

// The message type has to be named by the caller, since it can't be deduced from a lambda.
template <class M>
M with(std::function<void(M&)> change) {
    M message;
    change(message);
    return message;
}

TEST(Codec, WritesRequests) {
    const auto body = [](auto message) { return hex(encodeRequest(message)); };
    // Tag 08 is field 1 as a number, and 64 is 100 in hexadecimal.
    EXPECT_EQ(body(wire::EnterGameReqMsg()), "08 64") << "an unset field with a fixed value";
    EXPECT_EQ(body(with<wire::EnterGameReqMsg>([](auto& m) { m.set_placeholder(0); })), "08 00")
        << "the same field set to 0";
    EXPECT_EQ(body(wire::LeagueSystemTimeReqMsg()), "") << "no field set, no fixed value";
    EXPECT_EQ(body(wire::PVPLeagueResultInfoReqMsg()), "08 00") << "an unset required number";
    EXPECT_EQ(body(wire::GetProvincesInfoReqMsg()), "08 01");
    EXPECT_EQ(body(with<wire::UpdateUserGuideReqMsg>([](auto& m) { m.set_guide_str("1100000"); })),
              "0A 07 31 31 30 30 30 30 30");
    // The list is written unpacked, with the tag 08 repeated before each of the values 7 and 9.
    EXPECT_EQ(body(with<wire::BuddyAffirmHandleReqMsg>([](auto& m) {
                  m.add_target_id(7);
                  m.add_target_id(9);
                  m.set_handle_type(1);
              })),
              "08 07 08 09 10 01");
    // 0A 05 opens an entry of five bytes: the id "a" as 0A 01 61 and its unset field 2 as 10 00.
    // The remaining 10 00 18 00 are the unset fields 2 and 3 of the request itself.
    EXPECT_EQ(body(with<wire::FormationPlayerReqMsg>([](auto& m) { m.add_player_ids()->set_player_id("a"); })),
              "0A 05 0A 01 61 10 00 10 00 18 00")
        << "an unset field with a fixed value, in an entry of a list";
}

// A missing number can be sent as 0, but a missing text has no such substitute, so encodeRequest
// refuses the message.
TEST(Codec, ThrowsForRequestsWithoutRequiredTexts) {
    wire::LoginReqMsg login;
    login.set_platform("p");
    EXPECT_THROW(encodeRequest(login), WireError);
    EXPECT_NO_THROW(encodeBody(login)) << "answers may omit texts";
}

TEST(Codec, WritesUnsetRequiredNumbersAsZero) {
    auto club = with<wire::ClubMsg>([](auto& m) {
        m.set_club_id(5);
        m.set_club_name("A");
        m.set_icon(1);
    });
    // The last two bytes, 28 00, are field 5, which was not set above.
    EXPECT_EQ(hex(encodeBody(club)), "10 05 1A 01 41 20 01 28 00");

    wire::LoginRspMsg failedLogin;
    failedLogin.set_err_code(-1);
    // A negative number is extended to 64 bits, so -1 takes ten bytes after its tag 10.
    EXPECT_EQ(hex(encodeBody(failedLogin)), "08 00 10 FF FF FF FF FF FF FF FF FF 01 20 00 28 00")
        << "the unset time is omitted";

    wire::LootUserInfoMsg target;
    encodeBody(target);
    // This field is an exception to the zeros above: unset, it reads as not a number.
    EXPECT_TRUE(std::isnan(target.probability()));
}

// A list may arrive as single values (18 05 18 07), packed (1A 02 05 07) or as a mixture of both,
// and before or after other fields. The order of its values is kept each time.
TEST(Codec, ReadsAllEncodingsOfTheServer) {
    for (const char* body : {"08 00 18 05 18 07", "08 00 1A 02 05 07", "1A 01 05 08 00 18 07"})
        EXPECT_THAT(decoded<wire::ScoutRspMsg>(body).player_ids(), testing::ElementsAre(5, 7)) << body;
    EXPECT_EQ(decoded<wire::LoginRspMsg>("10 FF FF FF FF FF FF FF FF FF 01").err_code(), -1);
    EXPECT_FALSE(decoded<wire::LoginRspMsg>("").has_err_code()) << "required fields may be missing";
    // A0 01 is the number 160, thus field 20 with wire type 0, which ClubMsg doesn't declare.
    auto club = decoded<wire::ClubMsg>("10 05 A0 01 05 1A 01 41 20 01 28 00");
    EXPECT_EQ(hex(encodeBody(club)), "10 05 1A 01 41 20 01 28 00 A0 01 05") << "undeclared fields are kept, at the end";
}

// The first two errors are compared word for word, the others just have to occur. The tag F8 07 is
// 1016, or field 127. A3 01 and A4 01 open and close a group in field 20. In "10 80" the top bit
// of the last byte announces another byte that doesn't follow, and in "12 03 08 01" three bytes
// are announced but two are left.
TEST(Codec, ThrowsForInvalidBodies) {
    EXPECT_EQ(decodingError<wire::LoginRspMsg>("10 00 10 00"),
              "Bad data format: LoginRspMsg.errCode cannot be set twice.");
    EXPECT_EQ(decodingError<wire::ClubMsg>("10 05 10 05"), "Bad data format: ClubMsg.clubId cannot be set twice.");
    EXPECT_NE(decodingError<wire::EnterGameRspMsg>("08 00 F8 07 05"), "") << "undeclared field in a closed message";
    EXPECT_NE(decodingError<wire::EnterGameRspMsg>("08 00 12 04 08 01 08 01"), "")
        << "a field set twice in a nested message";
    EXPECT_NE(decodingError<wire::ClubMsg>("A3 01 A4 01"), "") << "groups";
    EXPECT_NE(decodingError<wire::ClubMsg>("12 01 05"), "") << "another wire type than declared";
    EXPECT_NE(decodingError<wire::ClubMsg>("1A 05 41"), "") << "a text longer than the body";
    EXPECT_NE(decodingError<wire::ClubMsg>("1A FF FF FF FF 0F 41"), "") << "a length of 4 GB";
    EXPECT_NE(decodingError<wire::ClubMsg>("10 80"), "") << "a truncated number";
    EXPECT_NE(decodingError<wire::ClubMsg>("00"), "") << "field 0";
    EXPECT_NE(decodingError<wire::ScoutRspMsg>("08 00 1A 02 05 80"), "") << "a truncated packed field";
    EXPECT_NE(decodingError<wire::EnterGameRspMsg>("12 03 08 01"), "") << "a nested message longer than the body";
}

// Requests and answers are numbered separately: 11 is a club challenge as a request but
// ObtainRspMsg as an answer, and the challenge is answered by 12. An empty name stands for a
// number without a message in that direction, an empty answeredBy for a request without an answer.
TEST(CommandTable, ContainsAllCommandsOfTheServer) {
    const CommandTable& table = CommandTable::instance();
    EXPECT_GE(table.requests().size(), 180u);
    EXPECT_GE(table.answers().size(), 205u);

    const auto name = [](const std::unique_ptr<Message>& message) {
        return message ? message->GetDescriptor()->name() : "";
    };
    // The answer is the message with the same number as the request, which need not be the reply
    // to it.
    struct Row {
        int id;
        std::string request, answer;
        std::optional<int> answeredBy;
    };
    for (const Row& row :
         {Row{11, "ChallengeClubReqMsg", "ObtainRspMsg", 12}, Row{12, "", "ChallengeClubRspMsg", {}},
          Row{7, "FormationPlayerReqMsg", "FormationPlayerRspMsg", 7},
          Row{178, "FormationPlayerReqMsg", "FormationPlayerRspMsg", 178},
          Row{36, "SendMessageReqMsg", "AcceptMessageRspMsg", 36}, Row{54, "OtherClubSweepReqMsg", "", 53},
          Row{95, "FinishNewbieStepReqMsg", "", {}}, Row{137, "OneKeyFinishReqMsg", "", 138},
          Row{158, "LimitTimeMasterReqMsg", "ActivityStateUpdateRspMsg", 159},
          Row{159, "LimitTimeMasterCoreRankReqMsg", "LimitTimeMasterRspMsg", 169}, Row{210, "", "", {}}}) {
        EXPECT_EQ(name(table.newRequest(row.id)), row.request) << row.id;
        EXPECT_EQ(name(table.newAnswer(row.id)), row.answer) << row.id;
        EXPECT_EQ(table.answerTo(row.id), row.answeredBy) << row.id;
    }
}

// Servers send the largest number for "never". Days are added to such timestamps, so they must not overflow.
TEST(Codec, ClampsHugeTimestamps) {
    wire::LeagueSystemTimeRspMsg sent, read;
    for (const std::int64_t time :
         {std::numeric_limits<std::int64_t>::max(), std::numeric_limits<std::int64_t>::min()}) {
        sent.set_sys_time(time);
        read.Clear();
        // Uses protobuf's own serializer, so the extreme value reaches the decoder without passing
        // through the encoder under test.
        const std::string body = sent.SerializePartialAsString();
        decodeBody({reinterpret_cast<const std::uint8_t*>(body.data()), body.size()}, read);
        EXPECT_EQ(read.sys_time(), time > 0 ? std::int64_t{1} << 53 : -(std::int64_t{1} << 53));
    }
}

}  // namespace
}  // namespace korvale
