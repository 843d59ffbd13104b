#include "data/GameDefine.h"

#include "data/Functions.h"

#include <algorithm>
#include <utility>

namespace korvale {

std::string_view GameDefine::taskFunction(std::int32_t parentType) {
    using Place = std::pair<std::int32_t, std::string_view>;
    static constexpr std::array places{
        Place{1, functions::career},       Place{2, functions::sponsorTalks}, Place{3, functions::scouts},
        Place{4, functions::playerLevels}, Place{6, functions::buyEnergy},    Place{7, functions::club},
        Place{8, functions::chat},         Place{13, functions::itemStore},   Place{14, functions::chat},
        Place{15, functions::journey},     Place{16, functions::eliteCopies}, Place{17, functions::kingFeast},
        Place{18, functions::peakDuel},    Place{19, functions::ladder},      Place{20, functions::buyEuro},
        Place{21, functions::buyStamina}};
    const auto at = std::ranges::find(places, parentType, &Place::first);
    return at == places.end() ? std::string_view() : at->second;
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
