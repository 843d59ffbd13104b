/*
 * Selects the overrides that apply to an answer, and removes the one-time ones it returns.
 */
#include "server/world/AnswerOverrides.h"

namespace korvale::server {

std::vector<AnswerOverride> AnswerOverrides::take(int command, const std::string& account) {
    std::vector<AnswerOverride> taken;
    std::erase_if(orders_, [&](const AnswerOverride& order) {
        const bool isMeant = (order.command == command || order.command == AnswerOverride::allCommands) &&
                             (order.account.empty() || order.account == account);
        // At 100 percent no number is drawn. An override that loses its draw stays stored, even if
        // marked `once`.
        if (!isMeant || (order.percent < 100 && int(dice_() % 100) >= order.percent)) return false;
        taken.push_back(order);
        return order.once;
    });
    return taken;
}

}  // namespace korvale::server
