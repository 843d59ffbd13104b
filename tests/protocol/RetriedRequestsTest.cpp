#include "protocol/CommandIds.h"
#include "protocol/CommandTable.h"
#include "protocol/Net.h"

#include "options.pb.h"

#include <gmock/gmock.h>
#include <google/protobuf/descriptor.h>

#include <set>

namespace korvale {
namespace {

using google::protobuf::FieldDescriptor;

bool hasEntries(const google::protobuf::Descriptor& answer) {
    for (int i = 0; i < answer.field_count(); ++i)
        if (answer.field(i)->is_repeated() && answer.field(i)->type() == FieldDescriptor::TYPE_MESSAGE) return true;
    return false;
}

// A new request whose answer has entries must have the option `retried` or be named here.
TEST(RetriedRequestsTest, RequestsOfListsAreRetried) {
    using R = RequestCmd;
    const std::set<int> changing{R::PLAYER_EQUIP_REQ,     R::LOOT_VIP_BATTLE_REQ,    R::UPDATE_STATUS_REQ,
                                 R::ONE_KEY_MESSION_REQ,  R::ADCARD_TAKE_REWARD_REQ, R::EQUIP_RESET_REQ,
                                 R::ACTIVITY_FUND_BUY_REQ};
    // Their models or screens send them again.
    const std::set<int> reloaded{R::ENTER_GAME_REQ,
                                 R::BATTLE_PROCESS_REQ,
                                 R::EURO_ENERGY_LIST_REQ,
                                 R::MISSION_REQ,
                                 R::ACTIVITY_PAY_TOTAL_AWARD_CONFIG_REQ,
                                 R::GET_PROVINCES_INFO_REQ,
                                 R::SUPER_LEAGUE_FORMATION_INFO_REQ};
    const CommandTable& table = CommandTable::instance();
    for (const auto& [id, request] : table.requests()) {
        const auto& type = *request->GetDescriptor();
        const std::optional<int> answer = table.answerTo(id);
        if (!answer || type.options().GetExtension(wire::costs) || changing.contains(id) || reloaded.contains(id))
            continue;
        if (hasEntries(*table.answers().at(*answer)->GetDescriptor())) {
            EXPECT_TRUE(isRetried(*request)) << id << " " << type.name();
        }
    }
}

}  // namespace
}  // namespace korvale
