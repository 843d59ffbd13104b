#pragma once

#include "server/world/Game.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace korvale::server {

// A manager as others see him now.
struct Manager {
    Account* account;
    std::int32_t id;
    std::string name, icon;
    std::int32_t level, vipLevel, power, formation;

    // Messages that tell of managers have names of their own for the same things.
    template <class Message>
    void copyTo(Message& entry) const {
        entry.set_icon(icon);
        entry.set_level(level);
        if constexpr (requires { entry.set_user_name(name); })
            entry.set_user_name(name);
        else
            entry.set_name(name);

        if constexpr (requires { entry.set_user_id(id); })
            entry.set_user_id(id);
        else if constexpr (requires { entry.set_buddy_id(id); })
            entry.set_buddy_id(id);
        else
            entry.set_id(id);

        if constexpr (requires { entry.set_fight(power); })
            entry.set_fight(power);
        else if constexpr (requires { entry.set_fight_capacity(power); })
            entry.set_fight_capacity(power);
        else if constexpr (requires { entry.set_fighting_capacity(power); })
            entry.set_fighting_capacity(power);
        else
            entry.set_capacity(power);
    }
};

// All managers of the world, those who play and those whom the computer keeps: every feature takes its rivals,
// neighbours and friends from here.
class Managers {
public:
    explicit Managers(Game& game) : game_(game) {}

    Manager describe(Account& account) const;
    std::vector<Manager> strongest() const;  // all, in this order

    // Others whom an account may meet, in any order: mostly those who are about as strong.
    std::vector<Manager> similarInPower(
        const Account& account, std::size_t count,
        const std::function<bool(Account&)>& fits = [](Account&) { return true; }) const;

private:
    Game& game_;
};

}  // namespace korvale::server
