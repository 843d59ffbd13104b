/*
 * Collects the orders for a command and an account in the order they were added, and removes the
 * one-time ones it returns.
 */
#include "server/world/AnswerOrders.h"

namespace korvale::server {

std::vector<Order> Orders::take(int command, const std::string& account) {
    std::vector<Order> taken;
    std::erase_if(orders_, [&](const Order& order) {
        if (order.command != command || (!order.account.empty() && order.account != account)) return false;
        taken.push_back(order);
        return order.once;
    });
    return taken;
}

}  // namespace korvale::server
