/*
 * Tells by a message's type whether it belongs to a fixed set of commands. The field values play
 * no part, so two messages of one type get the same result. The type's ids come from CommandTable,
 * which reads them from the .proto options, but the set itself is kept by hand here: a new command
 * counts as a list only after it has been added.
 */
#include "protocol/ListRequests.h"

#include "protocol/CommandIds.h"
#include "protocol/CommandTable.h"

#include <algorithm>
#include <set>

namespace korvale {

bool isList(const google::protobuf::Message& message) {
    using R = RequestCmd;
    // Built at the first call and shared by later ones. The entries are ids of requests, and their
    // order has no meaning.
    static const std::set<int> lists{
        R::SHOP_GET_REQ,
        R::RANK_CHALLENGELIST_REQ,
        R::RANK_LIST_REQ,
        R::RANK_RECORD_REQ,
        R::SIGN_LIST_REQ,
        R::MAIL_LIST_REQ,
        R::BUDDY_LIST_REQ,
        R::MESSAGE_OFFONLINE_REQ,
        R::BUDDY_RECOMMEND_REQ,
        R::BUDDY_APPLY_LIST_REQ,
        R::FIND_TARGET_USERINFO_REQ,
        R::NEW_SERVER_SIGN_STATUS_REQ,
        R::OTHER_CLUB_LIST_REQ,
        R::FIGHTINGCAPACITY_RANK_REQ,
        R::PLAYER_RANK_REQ,
        R::LOOT_LIST_REQ,
        R::LOOT_RECORD_REQ,
        R::CLUB_APPLYLIST_REQ,
        R::CLUB_FIND_REQ,
        R::CLUB_MEMBERLIST_REQ,
        R::CLUB_CHECK_APPLY_REQ,
        R::CLUB_RANK_REQ,
        R::CLUB_LOG_REQ,
        R::CLUB_DAY_CONTRIBUTION_INFO_REQ,
        R::BUFF_STATUS_REQ,
        R::LEAGUE_STAR_AWARD_REQ,
        R::ACTIVITY_VIP_GIFT_HISTORY_REQ,
        R::ACTIVITY_ENERGY_HISTORY_REQ,
        R::ACTIVITY_TAKE_LEVEL_GIFT_HISTORY_REQ,
        R::ACTIVITY_REDENVELOPES_HISTORY_RANK_REQ,
        R::ACTIVITY_PAY_TOTAL_AWARD_HISTORY_REQ,
        R::SHOP_RMB_HISTORY_REQ,
        R::ACTIVITY_FIRST_PAY_STATUS_REQ,
        R::LOOT_SAFE_REQ,
        R::TACTICS_INFOS_REQ,
        R::CLUB_SIGNUP_INFO_REQ,
        R::CLUB_FIGHT_RST_REQ,
        R::CLUB_SCORE_RANK_REQ,
        R::ACTIVITY_RECHARGE_FEED_BACK_REQ,
        R::ACTIVITY_TOTAL_CONSUMPTION_REQ,
        R::ACTIVITY_EVERY_DAY_RECHARGE_REQ,
        R::ACTIVITY_LIMIT_TIME_SHOP_REQ,
        R::ACTIVITY_SINGLE_CHARGET_FEED_BACK_REQ,
        R::ACTIVITY_LIMIT_TIME_MASTER_REQ,
        R::ACTIVITY_LIMIT_TIME_MASTER_RANK_REQ,
        R::SUPER_lEAGUE_INFO_REQ,
        R::SUPER_LEAGUE_PRE_INFO_REQ,
        R::SUPER_LEAGUE_CURRENT_MATCH_REQ,
        R::SUPER_LEAGUE_OBTAIN_NEWS_REQ,
        R::SUPER_LEAGUE_FIVE_INFO_REQ,
        R::SUPER_LEAGUE_PRE_RANK_LIST_INFO_REQ,
        R::SUPER_LEAGUE_CUP_INFO_REQ,
        R::SUPER_LEAGUE_CUP_TEAM_REQ,
        R::SUPER_LEAGUE_DRAW_RESULT_REQ,
        R::SUPER_LEAGUE_SHOOT_OR_ASSISTS_RANK_LIST_REQ,
        R::SUPER_LEAGUE_RANK_LIST_INFO_REQ,
        R::SUPER_LEAGUE_RECORD_LIST_REQ,
        R::SUPER_LEAGUE_CUP_RECORD_REQ,
        R::TRANSFE_INFO_REQ,
        R::CURRENT_LEAGUE_INFO_REQ,
        R::CLUB_PREPARATION_REQ,
        R::ADCARD_PROCESS_REQ,
        R::MANUAL_INFO_REQ,
        R::ACTIVITY_FUND_INFO_REQ,
        R::ACTIVITY_DIAL_INFO_REQ,
        R::ACTIVITY_ONEYUAN_INFO_REQ,
    };
    const google::protobuf::Descriptor& type = *message.GetDescriptor();
    const auto isIn = [](int id) { return lists.contains(id); };
    // One matching id is enough for a type that has several. The ids of answers are looked up
    // among the same numbers, so an answer matches if it shares its id with a request in the set.
    // A type without ids in either direction gives false, as any_of does for an empty list.
    return std::ranges::any_of(CommandTable::requestIds(type), isIn) ||
           std::ranges::any_of(CommandTable::answerIds(type), isIn);
}

}  // namespace korvale
