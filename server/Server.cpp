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
    Game* game = nullptr;  // lives on its thread, with the tables that it reads there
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
        std::optional<Game> here;
        std::optional<GamePort> door;
        try {
            here.emplace(Game::Settings{options.root / "configs", options.state, options.newbieStep, options.clock},
                         [this](std::int64_t millis, std::function<void()> f) { later(millis, std::move(f)); });
            door.emplace(context, options.port,
                         GamePort::Callbacks{[&here](const auto& client, int id, const auto& request) {
                                                 here->receive(client, id, request);
                                             },
                                             [&here](const auto& client) { here->left(client); }});
            here->setOpen = [&door](bool open) { door->setOpen(open); };
            game = &*here;
            port = door->port();
        } catch (...) {
            return ready.set_exception(std::current_exception());
        }
        ready.set_value();
        const auto work = asio::make_work_guard(context);  // runs on when nobody is let in
        while (!rt::guarded([this] { context.run(); })) {
        }
        rt::guarded([&] { here->accounts.save(); });
    }

    void later(std::int64_t millis, std::function<void()> f) {
        auto timer = std::make_shared<asio::steady_timer>(context, std::chrono::milliseconds(millis));
        timer->async_wait([timer, f = std::move(f)](std::error_code error) {
            if (!error) rt::guarded(f);
        });
    }

    // Runs f on the game's thread and waits for it; what it throws comes here.
    template <class F>
    auto ask(F f) {
        auto task = std::make_shared<std::packaged_task<decltype(f())()>>(std::move(f));
        auto result = task->get_future();
        asio::post(context, [task] { (*task)(); });
        return result.get();
    }
};

Server::Server() : Server(Options{}) {}

Server::Server(const Options& options) : impl_(new Impl(options)) {
    Impl& p = *impl_;
    const Http::Callbacks doors{[&p](const std::string& name, const std::string& password) {
                                    return p.ask([&] { return p.game->accounts.authenticate(name, password); });
                                },
                                [this](const std::string& line) { order(line); },
                                [&p](const std::string& battleId, int segment) {
                                    const auto late = [&] { return p.game->battles.delivery == DownloadMode::late; };
                                    if (p.ask(late)) std::this_thread::sleep_for(std::chrono::milliseconds(400));
                                    return p.ask([&] { return p.game->battles.segmentFile(battleId, segment); });
                                },
                                [&p] { return p.game->pictures.load(); }};
    p.http.emplace(options.httpPort, p.port, options.root, p.ask(footballersOfTables), doors);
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
    impl_->ask([&] { carryOut(line, *impl_->game); });
}

void Server::visit(const std::function<void(Game&)>& look) {
    impl_->ask([&] { look(*impl_->game); });
}

}  // namespace korvale::server
