#pragma once

#include "server/world/Game.h"

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace korvale::server {

// A manager's public data.
struct Manager {
    Account* account;
    std::int32_t id;
    std::string name, icon;
    std::int32_t level, vipLevel, power, formation;

    // Fills a message. Its field names differ between message types.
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

// All managers, players and bots. Features select rivals and recommended friends here.
class Managers {
public:
    explicit Managers(Game& game) : game_(game) {}

    Manager describe(Account& account) const;
    std::vector<Manager> strongest() const;  // all managers, the strongest first

    // Returns random managers of about the same power, without the account itself.
    std::vector<Manager> similarInPower(
        const Account& account, std::size_t count,
        const std::function<bool(Account&)>& fits = [](Account&) { return true; }) const;

private:
    Game& game_;
};

}  // namespace korvale::server
