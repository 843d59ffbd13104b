/*
 * Runs the game and its two ports on a thread of their own. That thread builds the Game, opens the
 * game port and then HTTP, and from then on works off one asio context. Other threads reach the
 * game through call, which posts a function to the context and waits for the result; only two
 * download modes are read directly. Timers run on the same context, so game code needs no locks
 * among itself.
 */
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
            // A thread must be joined before its object goes away, and the destructor doesn't run
            // when the constructor throws.
            thread.join();
            throw;
        }
    }

    ~Impl() {
        // HTTP goes first, while the game thread still answers: after stop, a callback waiting in
        // call would get no result. The join then waits for the last save.
        http.reset();
        context.stop();
        thread.join();
    }

    // Opens both ports before the first save: if another server uses a port, it may also use the file of the accounts.
    void run(const Options& options, std::promise<void>& ready) {
        // Built here so that the Game belongs to this thread. The lambdas below may refer to these
        // locals, as the function stays in the loop while the context runs.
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
            // openHttp uses both game and port, so they are set before it.
            game = &*localGame;
            port = gamePort->port();
            openHttp(options);
        } catch (...) {
            return ready.set_exception(std::current_exception());
        }
        ready.set_value();
        const auto work = asio::make_work_guard(context);  // keeps running while the port is closed
        // An exception from a handler leaves run, but asio allows it to be called again without a
        // restart. The loop ends when run returns normally, after stop.
        while (!rt::guarded([this] { context.run(); })) {
        }
        rt::guarded([&] { localGame->accounts.save(); });
    }

    // Runs f on the game thread and returns its result, or rethrows its exception.
    template <class F>
    auto call(F f) {
        // f may refer to the caller's variables, because the caller waits until it is done. Called
        // on the game thread, this would wait for itself forever.
        auto task = std::make_shared<std::packaged_task<decltype(f())()>>(std::move(f));
        auto result = task->get_future();
        asio::post(context, [task] { (*task)(); });
        return result.get();
    }

    void openHttp(const Options& options) {
        const Http::Callbacks callbacks{
            [this](const std::string& name, const std::string& password) {
                return call([&] { return game->accounts.authenticate(name, password); });
            },
            [this](const std::string& line) { order(line); },
            [this](const std::string& battleId, int segment) {
                const auto late = [&] { return game->battles.segmentMode == DownloadMode::late; };
                // Sleeps outside call, so the game goes on meanwhile.
                if (call(late)) std::this_thread::sleep_for(std::chrono::milliseconds(400));
                return call([&] { return game->battles.segmentFile(battleId, segment); });
            },
            [this] { return game->pictures.load(); }, [this] { return game->tableFiles.load(); }};
        http.emplace(options.httpPort, port, options.root, copyPictureTables(), callbacks);
        // The port is known only once HTTP is open. This already runs on the game thread, so it
        // writes directly.
        game->battles.address = "http://127.0.0.1:" + std::to_string(http->port());
    }

    void order(const std::string& line) {
        call([&] { carryOut(line, *game); });
    }

    void later(std::int64_t millis, std::function<void()> f) {
        // The handler holds the timer; otherwise it would be destroyed on return, which cancels
        // the wait.
        auto timer = std::make_shared<asio::steady_timer>(context, std::chrono::milliseconds(millis));
        timer->async_wait([timer, f = std::move(f)](std::error_code error) {
            if (!error) rt::guarded(f);
        });
    }
};

Server::Server() : Server(Options{}) {}

Server::Server(const Options& options) : impl_(new Impl(options)) {}

Server::~Server() = default;

// Needs no call: the port is set before the constructor returns and stays the same.
std::uint16_t Server::port() const {
    return impl_->port;
}
std::uint16_t Server::httpPort() const {
    return impl_->http->port();
}

void Server::order(const std::string& line) {
    impl_->order(line);
}

// look runs on the game thread, so it must not call order or visit itself.
void Server::visit(const std::function<void(Game&)>& look) {
    impl_->call([&] { look(*impl_->game); });
}

}  // namespace korvale::server
