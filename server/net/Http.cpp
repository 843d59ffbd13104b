/*
 * Answers web requests on the loopback address: fixed texts, log-in, orders, pictures, tables and
 * match segments. The constructor does the set-up in order: it binds the port, builds the fixed
 * texts, registers the handlers and then starts the listening thread. Handlers run on the threads
 * of a pool, so the callbacks and the `Pictures` have to cope with several calls at once. A
 * request that comes from another origin is turned away before a handler is chosen.
 */
#include "server/net/Http.h"

#include "data/ErrorCodes.h"
#include "runtime/base/Base64.h"
#include "runtime/base/Guard.h"
#include "runtime/base/Log.h"
#include "runtime/files/Folder.h"
#include "server/pictures/Pictures.h"

#include <fmt/format.h>
#include <httplib.h>
#include <nlohmann/json.hpp>

#include <atomic>
#include <chrono>
#include <sstream>
#include <stdexcept>
#include <thread>

namespace korvale::server {
namespace {

using httplib::Request;
using httplib::Response;

// Lists this server twice, to offer a choice; the first entry has game tables of its own. New clients preselect the
// last entry.
constexpr const char* zone =
    R"(<z zoneId="{0}" zoneName="{1}" address="127.0.0.1" port="{2}" status="1" resourceURL="{3}/" )"
    R"(gameNoticeURL="{3}/notice" authURL="{3}/auth" configURL="{4}" notifyURL="{3}/notify"/>)";

std::string serverList(std::uint16_t port, const std::string& self) {
    return "<r><items>" + fmt::format(zone, 2, "荣耀之路", port, self, self + "/configs") +
           fmt::format(zone, 1, "绿茵之巅", port, self, "") + "</items></r>\n";
}

constexpr const char* legal =
    "抵制不良游戏，拒绝盗版游戏。注意自我保护，谨防受骗上当。<br/>"
    "适度游戏益脑，沉迷游戏伤身。合理安排时间，享受健康生活。";

std::string notice() {
    // nlohmann::json makes an object of a braced list only if each element is a pair that begins
    // with a string. The list under `describes` doesn't fit that, so it becomes an array of two
    // objects.
    const nlohmann::json text{
        {"id", 1},
        {"version", "1"},
        {"updateUrl", ""},
        {"updateStatus", 0},
        {"describes",
         {{{"title", "欢迎来到Korvale"}, {"content", "从街边水泥地，踢到万人唱歌的夜晚。签下你的第一位球星吧！"}},
          {{"title", "本地服务器"}, {"content", "这是开发用的服务器。新的账号名会直接建立，请记住你输入的密码。"}}}}};
    return rt::toBase64(text.dump());
}

// Decodes a Base64 parameter. An unescaped plus sign arrives as a space.
std::string decoded(const Request& request, const char* name) {
    std::string value = request.get_param_value(name);
    // An unescaped `q83+` arrives as `q83` and a space. Base64 has no spaces of its own, so
    // turning them back loses nothing.
    for (char& c : value)
        if (c == ' ') c = '+';
    return rt::fromBase64(value).value_or("");
}

// The parameter `token` selects the form: with it, name and password are plain text; without it,
// `uid` and `sid` are Base64. A refusal is told by `errCode` in the body, while the HTTP status
// stays 200.
std::string checkAccount(const Request& request, const Http::Callbacks& callbacks) {
    const bool plain = request.has_param("token");
    const std::string name = plain ? request.get_param_value("uid") : decoded(request, "uid");
    const std::string password = plain ? request.get_param_value("token") : decoded(request, "sid");
    const std::optional<std::string> token = callbacks.admit(name, password);
    const nlohmann::json answer = token ? nlohmann::json{{"errCode", 0}, {"account", *token}}
                                        : nlohmann::json{{"errCode", int(errors::WrongPassword)}};
    return rt::toBase64(answer.dump());
}

// Whether a web page of another origin sent the request, by the headers that browsers add. Protects against CSRF and
// DNS rebinding.
bool isCrossOrigin(const Request& request) {
    const std::string host = request.get_header_value("Host");
    const std::string name = host.substr(0, host.find(':'));
    const std::string from = request.get_header_value("Sec-Fetch-Site");
    return (!name.empty() && name != "127.0.0.1" && name != "localhost") ||
           (request.has_header("Origin") && request.get_header_value("Origin") != "http://" + host) ||
           (!from.empty() && from != "none" && from != "same-origin");
}

// Runs the body line by line and stops at the first invalid order with status 400. The orders
// before it aren't undone: if the third of five is invalid, two have been carried out.
void runOrders(const Request& request, Response& response, const Http::Callbacks& callbacks) {
    std::istringstream lines(request.body);
    std::string line;
    try {
        while (std::getline(lines, line))
            if (!line.empty()) callbacks.order(line);
        response.set_content("ok\n", "text/plain");
    } catch (const std::invalid_argument& e) {
        response.status = 400;
        response.set_content(std::string(e.what()) + "\n", "text/plain");
    }
}

// Answers with a file, or simulates a download error. Blocks while the mode is `late`, until an order changes it.
void sendFile(Response& response, const std::string* file, const char* type,
              const std::function<DownloadMode()>& currentMode, const std::atomic<bool>& closing) {
    constexpr std::chrono::milliseconds pause{50};
    DownloadMode mode = currentMode();
    // The mode is read afresh every 50 ms, and the one that ends the wait decides the answer: a
    // switch from `late` to `gone` gives a 404. If the wait ends because the server closes, the
    // mode is still `late` and the file goes out whole.
    for (; mode == DownloadMode::late && !closing; mode = currentMode()) std::this_thread::sleep_for(pause);
    if (const auto sent = file ? simulateDownload(*file, mode) : std::nullopt)
        response.set_content(*sent, type);
    else
        response.status = 404;
}

}  // namespace

struct Http::Impl {
    httplib::Server server;
    Pictures pictures;
    Callbacks callbacks;
    std::uint16_t port = 0;
    std::thread thread;
    std::atomic<bool> closing = false;  // ends the delay of late files, because stop() waits for their answers
};

Http::Http(std::uint16_t port, std::uint16_t gamePort, const std::filesystem::path& root, PictureTables tables,
           Callbacks callbacks)
    : impl_(new Impl{{}, Pictures(root / "art/library", std::move(tables)), std::move(callbacks), port, {}, false}) {
    httplib::Server& server = impl_->server;
    // Each kept-alive connection and each delayed picture occupies a thread.
    server.new_task_queue = [] { return new httplib::ThreadPool(128); };
    server.set_keep_alive_timeout(2);
    // Replaces the library's SO_REUSEPORT, with which two servers can listen on the same port.
    server.set_socket_options([](socket_t socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    // Binding comes before the thread starts, so a taken port throws in the caller's thread. The
    // number has to be known before the texts below are built, because the server list contains
    // it.
    if (port == 0) {
        const int taken = server.bind_to_any_port("127.0.0.1");
        if (taken > 0) impl_->port = std::uint16_t(taken);
    }
    if (impl_->port == 0 || (port != 0 && !server.bind_to_port("127.0.0.1", port)))
        throw std::runtime_error(fmt::format("HTTP port {} is not free", port));

    server.set_pre_routing_handler([](const Request& request, Response& response) {
        if (!isCrossOrigin(request)) return httplib::Server::HandlerResponse::Unhandled;
        response.status = 403;
        return httplib::Server::HandlerResponse::Handled;
    });
    const auto text = [&server](const char* path, const char* type, std::string body) {
        server.Get(path, [type, body](const Request&, Response& response) { response.set_content(body, type); });
    };
    const std::string self = fmt::format("http://127.0.0.1:{}", impl_->port);
    text("/resource/serverlist/servers.xml", "text/xml", serverList(gamePort, self));
    text("/notice", "text/plain", notice());
    text("/legal", "text/html", legal);
    // Payment notifications, sent by a publisher or, without one, by the client itself.
    server.Get("/notify", [this](const Request& request, Response& response) {
        // User 12 and shop 3 become the order `for #12 pay 3`. Without `shop`, nothing is ordered
        // and the answer is the same.
        if (request.has_param("shop"))
            impl_->callbacks.order(
                fmt::format("for #{} pay {}", request.get_param_value("user"), request.get_param_value("shop")));
        response.set_content(R"({"code":0})", "application/json");
    });
    server.Get("/auth", [this](const Request& request, Response& response) {
        response.set_content(checkAccount(request, impl_->callbacks), "text/plain");
    });
    server.Post("/orders",
                [this](const Request& request, Response& response) { runOrders(request, response, impl_->callbacks); });
    server.Get("/imgAssets/.*", [this](const Request& request, Response& response) {
        // Pictures have twice their design size, as the client expects, except for backgrounds.
        const int scale = request.path.starts_with("/imgAssets/bg/") ? 1 : 2;
        const Picture picture = impl_->pictures.draw(request.path.substr(1), scale);
        sendFile(response, picture.get(), "image/png", impl_->callbacks.pictures, impl_->closing);
    });
    // `\w+` admits neither slashes nor dots, so the name can't lead out of the folder.
    server.Get(R"(/configs/(\w+\.xml))", [this, folder = root / "configs"](const Request& request, Response& response) {
        const auto data = rt::readFile(folder / request.matches[1].str());
        const std::string table(data ? rt::textOf(*data) : "");
        sendFile(response, data ? &table : nullptr, "text/xml", impl_->callbacks.tables, impl_->closing);
    });
    // At most three digits keep `std::stoi` within its range; a longer number matches no route and
    // gets a 404. The first number is passed on as text, so its length doesn't matter here.
    server.Get(R"(/battle/(\d+)/(\d{1,3})\.bin)", [this](const Request& request, Response& response) {
        if (const auto file = impl_->callbacks.segment(request.matches[1], std::stoi(request.matches[2])))
            response.set_content(*file, "application/octet-stream");
        else
            response.status = 404;
    });
    server.set_exception_handler([](const Request& request, Response& response, std::exception_ptr error) {
        // Doesn't log the query, which may contain a password.
        rt::guarded([&] { std::rethrow_exception(error); });
        rt::logWarning("{} failed", request.path);
        response.status = 500;
    });
    // Comes last, since the listening thread uses the routes and settings without a lock.
    impl_->thread = std::thread([&server] { server.listen_after_bind(); });
}

// Waits for the server to run first, because `stop()` has no effect before that and `join()` would
// then never return.
Http::~Http() {
    while (!impl_->server.is_running()) std::this_thread::yield();
    impl_->closing = true;
    impl_->server.stop();
    impl_->thread.join();
}

std::uint16_t Http::port() const {
    return impl_->port;
}

}  // namespace korvale::server
