#include "server/Server.h"

#include <asio/executor_work_guard.hpp>
#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <asio/steady_timer.hpp>
#include <future>
#include <optional>
#include <thread>

#include "runtime/base/Guard.h"
#include "server/Game.h"
#include "server/GamePort.h"
#include "server/Http.h"

namespace korvale::server {

struct Server::Parts {
    asio::io_context context;
    Game game;
    GamePort gamePort;
    std::thread thread;
    std::optional<Http> http;

    explicit Parts(const Options& options)
        : game({options.root / "configs", options.state, options.newbieStep},
               [this](std::int64_t millis, std::function<void()> f) { later(millis, std::move(f)); }),
          gamePort(context, game, options.port) {}

    ~Parts() {
        http.reset();
        context.stop();
        if (thread.joinable()) thread.join();
        rt::guarded([this] { game.accounts.save(); });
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
        std::packaged_task<decltype(f())()> task(std::move(f));
        auto result = task.get_future();
        asio::post(context, [&task] { task(); });
        return result.get();
    }
};

Server::Server() : Server(Options{}) {}

Server::Server(const Options& options) : parts_(new Parts(options)) {
    Parts& p = *parts_;
    p.thread = std::thread([&p] {
        while (!rt::guarded([&p] { p.context.run(); })) {
        }
    });
    const Http::Doors doors{[&p](const std::string& name, const std::string& password) {
                                return p.ask([&] { return p.game.accounts.admit(name, password); });
                            },
                            [this](const std::string& line) { order(line); }};
    p.http.emplace(options.httpPort, p.gamePort.port(), options.root, doors);
}

Server::~Server() = default;

std::uint16_t Server::port() const {
    return parts_->gamePort.port();
}
std::uint16_t Server::httpPort() const {
    return parts_->http->port();
}

void Server::order(const std::string& line) {
    parts_->ask([&] { carryOut(line, parts_->game); });
}

void Server::visit(const std::function<void(Game&)>& look) {
    parts_->ask([&] { look(parts_->game); });
}

}  // namespace korvale::server
