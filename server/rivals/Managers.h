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

// Fills a message with the public data of a footballer: his progress and his gear.
void describePlayer(const auto& own, auto& player) {
    player.set_id(own.id());
    player.set_srcid(own.srcid());
    player.set_star(own.star());
    player.set_exp(own.exp());
    player.set_stage(own.stage());
    player.set_evolve(own.evolve());
    const auto describeGear = [](const auto& worn, auto& out) {
        for (const auto& piece : worn) {
            auto& entry = *out.Add();
            entry.set_pos(piece.pos());
            entry.set_id(piece.id());
            entry.set_srcid(piece.srcid());
            entry.set_level(piece.level());
            entry.set_refine_level(piece.refine_level());
        }
    };
    describeGear(own.equips(), *player.mutable_equips());
    describeGear(own.ad_cards(), *player.mutable_ad_cards());
}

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
