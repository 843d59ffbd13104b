/*
 * Goes through the command table to find requests that look as if they only load a list, and
 * checks that they are marked for repetition. Repeating a request that changes something could
 * carry out the change twice, so those are listed by hand.
 */
#include "protocol/CommandIds.h"
#include "protocol/CommandTable.h"
#include "protocol/Net.h"

#include "options.pb.h"

#include <google/protobuf/descriptor.h>
#include <gtest/gtest.h>

#include <set>

namespace korvale {
namespace {

using google::protobuf::FieldDescriptor;

// Only repeated messages at the top level count as entries. Lists of plain numbers or texts don't.
bool hasEntries(const google::protobuf::Descriptor& answer) {
    for (int i = 0; i < answer.field_count(); ++i)
        if (answer.field(i)->is_repeated() && answer.field(i)->type() == FieldDescriptor::TYPE_MESSAGE) return true;
    return false;
}

// A new request whose answer has entries must have the option `retried` or be named here.
TEST(RetriedRequestsTest, RequestsOfListsAreRetried) {
    using R = RequestCmd;
    // These have entries in their answers but are exempt from the check.
    const std::set<int> changing{R::PLAYER_EQUIP_REQ,       R::LOOT_BATTLE_REQ,        R::LOOT_VIP_BATTLE_REQ,
                                 R::LEAGUE_MANY_SWEEP_REQ,  R::UPDATE_STATUS_REQ,      R::ONE_KEY_MESSION_REQ,
                                 R::EQUIP_UPDATE_LEVEL_REQ, R::EQUIP_REFINE_LEVEL_REQ, R::EQUIP_RESET_REQ,
                                 R::ADCARD_FIGHT_REQ,       R::ADCARD_TAKE_REWARD_REQ, R::GET_PROVINCES_INFO_REQ,
                                 R::ACTIVITY_FUND_BUY_REQ};
    const CommandTable& table = CommandTable::instance();
    for (const auto& [id, request] : table.requests()) {
        const auto& type = *request->GetDescriptor();
        // Empty for a request without an answer, which is skipped.
        const std::optional<int> answer = table.answerTo(id);
        if (answer && !changing.contains(id) && hasEntries(*table.answers().at(*answer)->GetDescriptor())) {
            EXPECT_TRUE(isRetried(*request)) << id << " " << type.name();
        }
    }
}

}  // namespace
}  // namespace korvale
