#pragma once

#include "server/world/Game.h"

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

namespace korvale::server {

// The request that is being handled, and the messages to send after its answer.
struct RequestContext {
    Game& game;
    Account& account;
    int id;  // command id; some messages have two

    template <class M>
    M& part(int number = 0) const {
        return game.part<M>(account, number);
    }

    // Sends a message right after the answer.
    template <class M>
    void push(M message) {
        pushes.push_back(std::make_unique<M>(std::move(message)));
    }
    std::vector<std::unique_ptr<Message>> pushes{};

    std::int32_t diamondsSpent = 0;  // by this request
};

}  // namespace korvale::server
