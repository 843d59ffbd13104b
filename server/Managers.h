#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "server/Game.h"

namespace korvale::server {

// What others see of a manager, as he is now.
struct Manager {
    Account* account;
    std::int32_t id;
    std::string name, icon;
    std::int32_t level, vipLevel, power, formation;
};

// All managers of the world, those who play and those whom the computer keeps: every feature takes its rivals,
// neighbours and friends from here.
class Managers {
public:
    explicit Managers(Game& game) : game_(game) {}

    Manager describe(Account& account) const;
    std::vector<Manager> strongest() const;  // all, in this order

    // Others whom an account may meet, in any order: mostly those who are about as strong.
    std::vector<Manager> around(
        const Account& account, std::size_t count,
        const std::function<bool(Account&)>& fits = [](Account&) { return true; }) const;

private:
    Game& game_;
};

}  // namespace korvale::server
