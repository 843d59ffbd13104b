/*
 * Measures the protocol code in two ways: one large answer that is encoded, decoded and dispatched
 * in memory, and a million small frames that pass through a loopback connection. In the second, a
 * thread of its own writes while the calling thread steps the frame loop that feeds the socket.
 */
#include "protocol/Codec.h"
#include "protocol/Net.h"
#include "tools/bench/Bench.h"

#include "account.pb.h"
#include "match.pb.h"

#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>

#include <thread>

namespace korvale::bench {
namespace {

// Each player brings four pieces of equipment and one entry in either bag, so 200 players make 800
// pieces.
wire::EnterGameRspMsg snapshot(int players) {
    wire::EnterGameRspMsg answer;
    answer.mutable_user()->set_nickname("球队经理");
    for (int i = 0; i < players; ++i) {
        auto& player = *answer.add_players();
        player.set_id(fmt::format("player-{:08}", i));
        player.set_srcid(4000 + i);
        player.set_star(5);
        player.set_exp(123'456);
        for (int pos = 1; pos <= 4; ++pos) {
            auto& equip = *player.add_equips();
            equip.set_pos(pos);
            equip.set_id(fmt::format("equip-{:08}", i * 4 + pos));
            equip.set_srcid(70'000 + pos);
            equip.set_level(40);
        }
        answer.add_item_bag()->set_id(i);
        answer.add_prop_bag()->set_id(i);
    }
    return answer;
}

void snapshots() {
    auto answer = snapshot(200);
    const std::string body = encodeBody(answer);
    PackageOut out(3);
    out.writeText(body);
    out.pack();
    print("enter-game answer with 200 players", double(out.size()), "bytes");
    time("  write", [&] { encodeBody(answer); });

    rt::SystemClock clock;
    rt::Frames frames(clock);
    NetHost host;
    SocketManager sockets(host, frames);
    ProtocolManager protocol(sockets, host);
    Net net(protocol, frames);
    rt::Scope scope;
    // Summed over all runs, only to prove that the listener was reached.
    int players = 0;
    net.on<wire::EnterGameRspMsg>(scope, [&](const auto& message) { players += message.players_size(); });
    time("  decode and dispatch", [&] {
        PackageIn in;
        in.load(out.span());
        protocol.handlePackage(in.code(), in);
    });
    if (players == 0) throw std::logic_error("nothing was dispatched");
}

void smallFrames() {
    constexpr int count = 1'000'000;
    asio::io_context context;
    // Port 0 lets the system choose a free port, which is read back for connecting. The acceptor
    // listens before the thread starts, so the connection can't come too early.
    asio::ip::tcp::acceptor acceptor{context, {asio::ip::make_address("127.0.0.1"), 0}};
    std::thread peer([&] {
        asio::ip::tcp::socket socket = acceptor.accept();
        PackageOut frame(135);
        wire::LeagueSystemTimeRspMsg time;
        time.set_sys_time(1'700'000'000'000);
        frame.writeText(encodeBody(time));
        frame.pack();
        std::vector<std::uint8_t> hundred;
        // A hundred frames go out in one write, which makes 10,000 writes for the million and
        // keeps the sender's share of the work small.
        for (int i = 0; i < 100; ++i) hundred.insert(hundred.end(), frame.span().begin(), frame.span().end());
        for (int i = 0; i < count / 100; ++i) asio::write(socket, asio::buffer(hundred));
    });

    rt::SystemClock clock;
    rt::Frames frames(clock);
    ByteSocket socket(frames);
    int received = 0;
    socket.received.connect([&](PackageIn& package) {
        wire::LeagueSystemTimeRspMsg time;
        package.readBody(time);
        ++received;
    });
    socket.connect("127.0.0.1", acceptor.local_endpoint().port());
    // The connection may still be in progress here, so the measured time can include its last
    // part.
    const auto start = clock.now();
    while (received < count) frames.step();
    const double seconds = std::chrono::duration<double>(clock.now() - start).count();
    // A thread must be joined before its destruction, or the program terminates.
    peer.join();
    print("small frames over loopback, cut and decoded", count / seconds, "a second");
}

const Area wire("wire", [] {
    snapshots();
    smallFrames();
});

}  // namespace
}  // namespace korvale::bench
