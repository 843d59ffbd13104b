#pragma once

#include "server/world/Game.h"

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

namespace korvale::server {

// A request while it is answered: who has sent it, and what he will be told.
struct RequestContext {
    Game& game;
    Account& account;
    int id;  // the command: some messages travel under two

    template <class M>
    M& part(int number = 0) const {
        return game.part<M>(account, number);
    }

    // Sends a message right behind the answer.
    template <class M>
    void push(M message) {
        pushes.push_back(std::make_unique<M>(std::move(message)));
    }
    std::vector<std::unique_ptr<Message>> pushes{};

    std::int32_t diamondsSpent = 0;  // so far
};

}  // namespace korvale::server
