#include "server/world/AnswerOverrides.h"

namespace korvale::server {

std::vector<AnswerOverride> AnswerOverrides::take(int command, const std::string& account) {
    std::vector<AnswerOverride> taken;
    std::erase_if(orders_, [&](const AnswerOverride& order) {
        if (order.command != command || (!order.account.empty() && order.account != account)) return false;
        taken.push_back(order);
        return order.once;
    });
    return taken;
}

}  // namespace korvale::server
