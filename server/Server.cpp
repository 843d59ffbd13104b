#include "server/Server.h"

#include "runtime/base/Guard.h"
#include "server/Orders.h"
#include "server/net/GamePort.h"
#include "server/net/Http.h"
#include "server/world/Game.h"

#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <asio/steady_timer.hpp>

#include <future>
#include <optional>
#include <thread>

namespace korvale::server {

struct Server::Impl {
    asio::io_context context;
    Game* game = nullptr;  // lives on `thread`, as do the game tables
    std::uint16_t port = 0;
    std::thread thread;
    std::optional<Http> http;

    explicit Impl(const Options& options) {
        std::promise<void> promise;
        auto ready = promise.get_future();
        thread = std::thread([this, options, promise = std::move(promise)]() mutable { run(options, promise); });
        try {
            ready.get();
        } catch (...) {
            thread.join();
            throw;
        }
    }

    ~Impl() {
        http.reset();
        context.stop();
        thread.join();
    }

    void run(const Options& options, std::promise<void>& ready) {
        std::optional<Game> localGame;
        std::optional<GamePort> gamePort;
        try {
            localGame.emplace(
                Game::Settings{options.root / "configs", options.state, options.newbieStep, options.clock},
                [this](std::int64_t millis, std::function<void()> f) { later(millis, std::move(f)); });
            gamePort.emplace(context, options.port,
                             GamePort::Callbacks{[&localGame](const auto& client, int id, const auto& request) {
                                                     localGame->receive(client, id, request);
                                                 },
                                                 [&localGame](const auto& client) { localGame->left(client); }});
            localGame->setOpen = [&gamePort](bool open) { gamePort->setOpen(open); };
            game = &*localGame;
            port = gamePort->port();
        } catch (...) {
            return ready.set_exception(std::current_exception());
        }
        ready.set_value();
        const auto work = asio::make_work_guard(context);  // keeps running while the port is closed
        while (!rt::guarded([this] { context.run(); })) {
        }
        rt::guarded([&] { localGame->accounts.save(); });
    }

    void later(std::int64_t millis, std::function<void()> f) {
        auto timer = std::make_shared<asio::steady_timer>(context, std::chrono::milliseconds(millis));
        timer->async_wait([timer, f = std::move(f)](std::error_code error) {
            if (!error) rt::guarded(f);
        });
    }

    // Runs f on the game thread and returns its result, or rethrows its exception.
    template <class F>
    auto call(F f) {
        auto task = std::make_shared<std::packaged_task<decltype(f())()>>(std::move(f));
        auto result = task->get_future();
        asio::post(context, [task] { (*task)(); });
        return result.get();
    }
};

Server::Server() : Server(Options{}) {}

Server::Server(const Options& options) : impl_(new Impl(options)) {
    Impl& p = *impl_;
    const Http::Callbacks callbacks{
        [&p](const std::string& name, const std::string& password) {
            return p.call([&] { return p.game->accounts.authenticate(name, password); });
        },
        [this](const std::string& line) { order(line); },
        [&p](const std::string& battleId, int segment) {
            const auto late = [&] { return p.game->battles.segmentMode == DownloadMode::late; };
            if (p.call(late)) std::this_thread::sleep_for(std::chrono::milliseconds(400));
            return p.call([&] { return p.game->battles.segmentFile(battleId, segment); });
        },
        [&p] { return p.game->pictures.load(); }, [&p] { return p.game->tableFiles.load(); }};
    p.http.emplace(options.httpPort, p.port, options.root, p.call(footballersOfTables), callbacks);
    visit([&p](Game& game) { game.battles.address = "http://127.0.0.1:" + std::to_string(p.http->port()); });
}

Server::~Server() = default;

std::uint16_t Server::port() const {
    return impl_->port;
}
std::uint16_t Server::httpPort() const {
    return impl_->http->port();
}

void Server::order(const std::string& line) {
    impl_->call([&] { carryOut(line, *impl_->game); });
}

void Server::visit(const std::function<void(Game&)>& look) {
    impl_->call([&] { look(*impl_->game); });
}

}  // namespace korvale::server
