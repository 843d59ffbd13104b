/*
 * Answers two lookups from small constant tables: which function a task's button leads to, and
 * what a currency is called. Both search from the front and return an empty view when the number
 * isn't listed, so callers have to expect an empty result.
 */
#include "data/GameDefine.h"

#include "data/Functions.h"
#include "data/tasks/TaskInfo.h"

#include <algorithm>
#include <utility>

namespace korvale {

std::string_view GameDefine::taskFunction(std::int32_t parentType) {
    using Place = std::pair<std::int32_t, std::string_view>;
    // Types may share a function: Talk and 14 both lead to chat. A type without a row gives a
    // button that opens nothing, so a new task type with a target needs one here. The array's size
    // follows its rows.
    static constexpr std::array places{Place{TaskInfo::Career, functions::career},
                                       Place{TaskInfo::Sponsor, functions::sponsorTalks},
                                       Place{TaskInfo::Recruit, functions::scouts},
                                       Place{TaskInfo::Train, functions::playerLevels},
                                       Place{TaskInfo::BuyEnergy, functions::buyEnergy},
                                       Place{TaskInfo::ClubWork, functions::club},
                                       Place{TaskInfo::Talk, functions::chat},
                                       Place{TaskInfo::Shopping, functions::itemStore},
                                       Place{14, functions::chat},
                                       Place{TaskInfo::Journey, functions::journey},
                                       Place{TaskInfo::Elite, functions::eliteCopies},
                                       Place{TaskInfo::King, functions::kingFeast},
                                       Place{TaskInfo::Peak, functions::peakDuel},
                                       Place{TaskInfo::Ladder, functions::ladder},
                                       Place{TaskInfo::BuyEuro, functions::buyEuro},
                                       Place{TaskInfo::BuyStamina, functions::buyStamina}};
    const auto at = std::ranges::find(places, parentType, &Place::first);
    // The default view has a null data(), so pass it on as a view and not as a C string.
    return at == places.end() ? std::string_view() : at->second;
}

std::string_view GameDefine::currencyName(std::int32_t id) {
    using Name = std::pair<std::int32_t, std::string_view>;
    // Keyed by the full id, so goods::isCurrency() doesn't promise a name: 9000017 passes there,
    // since 9000017 / 1000 is 9000, but it has no row here and yields an empty view.
    static constexpr std::array names{
        Name{goods::Diamonds, "钻石"},        Name{goods::Euro, "金币"},
        Name{goods::Energy, "体力"},          Name{goods::ScoutScore, "球探积分"},
        Name{goods::LadderScore, "天梯积分"}, Name{goods::UserExp, "经验"},
        Name{goods::VipExp, "VIP经验"},       Name{goods::TaskScore, "任务积分"},
        Name{goods::Stamina, "耐力"},         Name{goods::UnionContribution, "联盟个人贡献"},
        Name{goods::MonthCard, "月卡"},       Name{goods::ContractGold, "签约资金"}};
    const auto at = std::ranges::find(names, id, &Name::first);
    return at == names.end() ? std::string_view() : at->second;
}

}  // namespace korvale
