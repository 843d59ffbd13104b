#pragma once

#include "data/PrintOutcome.h"
#include "data/session/Session.h"
#include "data/tables/Load.h"
#include "engine/TimerManager.h"
#include "protocol/TestServer.h"

#include "account.pb.h"

#include <optional>

namespace korvale {

// A logged-in account, and a server that accepts every request, or refuses all if `refusal` is set.
struct AccountTest : ConnectedTest {
    GameTables tables;
    TimerManager timers{clock};
    std::optional<Session> session;
    std::int32_t refusal = 0;
    std::unique_ptr<Message> asked;  // the last request

    void SetUp() override {
        ConnectedTest::SetUp();
        peer.received = [this](PackageIn& package) {
            const CommandTable& commands = CommandTable::instance();
            asked = commands.newRequest(package.code());
            package.readBody(*asked);
            const auto answer = commands.newAnswer(commands.answerTo(package.code()).value());
            if (const auto* errCode = answer->GetDescriptor()->FindFieldByName("err_code"))
                answer->GetReflection()->SetInt32(answer.get(), errCode, refusal);
            peer.send(package.code(), std::move(*answer));
        };
    }

    // Sends a model's request and waits for its outcome: outcomeOf([&](Done done) { bags.sell(goods, done); }).
    template <class Ask>
    Outcome outcomeOf(Ask ask) {
        std::optional<Outcome> outcome;
        ask([&](Outcome result) { outcome = result; });
        EXPECT_TRUE(until([&] { return outcome.has_value(); }));
        return outcome.value_or(Outcome::noAnswer());
    }
};

}  // namespace korvale
