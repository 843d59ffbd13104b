/*
 * Plays the repair of a missed sign-in from the question to the request on the wire. The fixture
 * loads one day with its price and connects the client to a server on the loopback interface,
 * which parses incoming packages into a request. A case stocks diamonds, answers the question by
 * its button text, then steps both sides until the request names the day or the time is up.
 */
#include "data/activity/SignData.h"
#include "data/bags/BagData.h"
#include "data/tables/Load.h"
#include "data/tables/SmallTables.h"
#include "engine/TimerManager.h"
#include "modules/signin/RepairSign.h"
#include "protocol/TestServer.h"
#include "runtime/net/Loopback.h"
#include "ui/TestHud.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/SimpleTips.h"

#include "account.pb.h"

namespace korvale {
namespace {

// The members depend on each other in declaration order: the sockets need the host, the protocol
// needs both, and the net needs the protocol.
struct Repairing : TestHud {
    Repairing() {
        load(&SignConfig::init, "signs", "<sign id='1' repairPrice='180'/>");
        peer.received = [this](PackageIn& package) { package.readBody(request); };
        sockets.connect("127.0.0.1", peer.port());
        EXPECT_TRUE(until([&] { return sockets.socket().connected(); }));
    }
    // Serves the peer and moves the simulated clock by 1 ms before each check, so both ends of the
    // connection make progress in one thread.
    template <class F>
    bool until(F holds, rt::Millis timeout = rt::Millis{60'000}) {
        const auto step = [&] {
            peer.poll();
            clock.advance(rt::Millis{1});
            return holds();
        };
        return rt::stepUntil(frames, step, timeout);
    }
    // Searches depth first, a parent before its children, and returns the container that yields
    // the content text. Null means that no box is open.
    static const rt::Container* boxIn(const rt::Container& parent) {
        if (parent.find("contentTxt")) return &parent;
        for (const auto& child : parent.children())
            if (const auto* inner = dynamic_cast<const rt::Container*>(child.get()))
                if (const rt::Container* box = boxIn(*inner)) return box;
        return nullptr;
    }
    // Opens the question for a day and answers it.
    void answer(std::int32_t date, std::string_view button) {
        repairSign(scope, date);
        run(rt::Seconds(0.5));
        const rt::Container* box = boxIn(top());
        // A fatal assertion leaves only this method, so callers have to check for it themselves.
        ASSERT_TRUE(box);
        // Copied before the touch, since the box may be gone afterwards.
        question = box->findAs<rt::TextField>("contentTxt")->text();
        for (const auto& child : box->children())
            if (const auto* part = dynamic_cast<const rt::Container*>(child.get()))
                if (auto* label = part->findAs<rt::TextField>("labelTxt"); label && label->text() == button)
                    touch(*part);
        run(rt::Seconds(0.5));
    }

    GameTables tables;
    TimerManager timers{clock};
    NetHost host;
    SocketManager sockets{host, frames};
    ProtocolManager protocol{sockets, host};
    Net net{protocol, frames};
    MsgBox boxes;
    SimpleTips tips;
    BagData bags;
    SignData signs;
    TestServer peer;
    wire::SignReqMsg request;
    std::string question;
};

TEST(RepairSign, SignsOnlyIfConfirmedAndPayable) {
    const struct {
        std::uint32_t diamonds;
        const char* button;
        bool isSigned;
    } cases[]{{180, "确 定", true}, {180, "取 消", false}, {179, "确 定", false}};
    // With a price of 180, 179 diamonds are one too few, so even a confirmed question must send
    // nothing.
    for (const auto& c : cases) {
        SCOPED_TRACE(fmt::format("{} {}", c.diamonds, c.button));
        Repairing game;
        game.bags.gain(GoodsKind::Base, goods::Diamonds, c.diamonds);
        ASSERT_NO_FATAL_FAILURE(game.answer(1, c.button));
        EXPECT_EQ(game.question, "是否花费 180 钻石补签");
        // A case without a request has to wait out its whole timeout, hence the short one.
        const rt::Millis timeout{c.isSigned ? 60'000 : 100};
        EXPECT_EQ(game.until([&] { return game.request.date() == 1; }, timeout), c.isSigned);
    }
}

}  // namespace
}  // namespace korvale
