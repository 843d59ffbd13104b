#include "data/GameDefine.h"

#include <algorithm>
#include <utility>

namespace korvale {

std::string_view GameDefine::taskFunction(std::int32_t parentType) {
    constexpr std::array<std::string_view, 22> TASK_MODULE_LIST{
        "", "XT00401", "XT00504", "XT00600", "XT00105", "",        "XT01502", "XT00701", "XT01400", "",       "", "",
        "", "XT00302", "XT01400", "XT01901", "XT00402", "XT00403", "XT00404", "XT00505", "XT01501", "XT01503"};
    const auto at = static_cast<std::size_t>(parentType);
    return at < TASK_MODULE_LIST.size() ? TASK_MODULE_LIST[at] : std::string_view();
}

std::string_view GameDefine::currencyName(std::int32_t id) {
    using Name = std::pair<std::int32_t, std::string_view>;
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
