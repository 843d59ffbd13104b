/*
 * Loads web URLs through libcurl's multi interface, and local files by reading them directly, on
 * one background thread. load() makes a shared Load, adds it to the scope and queues it in
 * `waiting`; the thread moves web loads to `running`, collects the body and ends the load with
 * Load::finish(), which posts the outcome to the frame thread. Cancelling drops the callbacks and
 * sets `ended`; the thread frees the transfer when it next sees that flag. `waiting` is shared
 * under a mutex, the flags and progress numbers as atomics.
 */
#include "runtime/net/UrlLoader.h"

#include <curl/curl.h>
#include <fmt/format.h>

#include <atomic>
#include <ctime>
#include <filesystem>
#include <map>
#include <mutex>
#include <thread>
#include <utility>

namespace rt {

using RealClock = std::chrono::steady_clock;

namespace {

// 64 << 20 is 67,108,864 bytes. A body of exactly this size still passes; local files aren't
// checked against it.
constexpr std::size_t maxBytes = 64 << 20;  // of an HTTP response
constexpr std::string_view filePrefix = "file://";
constexpr const char* unchanged = "not modified";

// Bytes that `keeps` rejects become a percent sign and two hex digits, so "中" in UTF-8 becomes
// %E4%B8%AD.
template <class F>
std::string escaped(std::string_view text, F keeps) {
    std::string out;
    for (const char c : text)
        if (keeps(c))
            out += c;
        else
            out += fmt::format("%{:02X}", std::uint8_t(c));
    return out;
}

// The error text for players.
std::string reasonOf(CURLcode code) {
    switch (code) {
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_RESOLVE_PROXY:
            return "找不到服务器，请检查网络";
        case CURLE_COULDNT_CONNECT:
            return "无法连接服务器，请检查网络";
        case CURLE_SSL_CONNECT_ERROR:
        case CURLE_PEER_FAILED_VERIFICATION:
        case CURLE_ABORTED_BY_CALLBACK:  // checkRedirect
            return "无法与服务器建立安全连接";
        case CURLE_WRITE_ERROR:
            return "服务器返回的数据过大";
        default:
            return fmt::format("网络连接中断 ({})", int(code));
    }
}

// Escapes blanks and Chinese characters, which resource names may contain but URLs may not.
std::string escapedUrl(std::string_view url) {
    // Percent signs pass, so a URL that is already escaped isn't escaped twice. Bytes from 0x80
    // fail one of the comparisons whether char is signed or unsigned.
    return escaped(url, [](char c) { return c > ' ' && c < 0x7F; });
}

}  // namespace

// One load. The loader's thread fills the result and posts it. `done` and `progress` are called and destroyed only on
// the frame thread.
struct UrlLoader::Load final : Cancellable, std::enable_shared_from_this<Load> {
    Load(Frames& on, const std::string& address, Done then, UrlOptions with)
        : frames(on),
          url(address),
          idleTimeout(with.idleTimeout),
          changedWithin(with.changedWithin),
          wantsProgress(bool(with.progress)),
          done(std::move(then)),
          progress(std::move(with.progress)),
          externalWork(on.beginExternalWork()) {}

    void cancel() override {
        // Read by the loader's thread, which owns the curl handles and therefore has to stop the
        // transfer itself.
        ended = true;
        // Moved out first: destroying `done` may end its scope, which cancels this load again.
        const Done destroyed = std::exchange(done, nullptr);
        progress = nullptr;
        externalWork.reset();
    }

    // Runs on the loader's thread. The result must be complete before the post, because the frame
    // thread reads it afterwards. There `done` is taken out before cancel() clears it, so the load
    // has already ended when the callback runs. If it was cancelled meanwhile, `done` is empty and
    // nothing is called.
    void finish(std::string error, int status = 0) {
        result.error = std::move(error);
        result.status = status;
        if (!result) result.data.clear();
        frames.post([self = shared_from_this()] {
            const Done then = std::exchange(self->done, nullptr);
            self->cancel();
            if (then) then(self->result);
        });
    }

    void postProgress(std::uint64_t now, std::uint64_t ofAll) {
        received = now;
        total = ofAll;
        // At most one progress call is pending; chunks that arrive before it runs just update the
        // numbers it will read.
        if (!wantsProgress || progressPosted.exchange(true)) return;
        frames.post([self = shared_from_this()] {
            // Cleared before the numbers are read, so that a chunk arriving from here on posts
            // another call.
            self->progressPosted = false;
            // Called through a copy, because the callback may cancel this load, which would
            // destroy the function while it runs.
            if (const auto tell = self->progress) tell(self->received, self->total);
        });
    }

    static std::size_t receive(const char* bytes, std::size_t, std::size_t count, void* context) {
        auto& load = *static_cast<Load*>(context);
        if (load.result.data.size() + count > maxBytes) return CURL_WRITEFUNC_ERROR;
        load.result.data.insert(load.result.data.end(), bytes, bytes + count);
        load.lastActivity = RealClock::now();
        curl_off_t all = 0;
        curl_easy_getinfo(load.easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &all);
        // curl gives -1 if the server stated no length; that becomes 0, the value for an unknown
        // total.
        load.postProgress(load.result.data.size(), std::uint64_t(std::max<curl_off_t>(all, 0)));
        return count;
    }

    // Refuses redirects from a secure URL to an insecure one, because the query may contain a password. Called before
    // each request is sent.
    static int checkRedirect(void* context, char*, char*, int, int) {
        const auto& load = *static_cast<Load*>(context);
        const char* target = nullptr;
        curl_easy_getinfo(load.easy, CURLINFO_EFFECTIVE_URL, &target);
        return isSecureUrl(load.url) && !isSecureUrl(target) ? CURL_PREREQFUNC_ABORT : CURL_PREREQFUNC_OK;
    }

    Frames& frames;
    const std::string url;
    const Millis idleTimeout;
    const std::chrono::seconds changedWithin;
    // Lets the loader's thread test for a callback without touching `progress`, which the frame
    // thread may be clearing.
    const bool wantsProgress;
    std::atomic<bool> ended = false, progressPosted = false;
    std::atomic<std::uint64_t> received = 0, total = 0;
    CURL* easy = nullptr;
    RealClock::time_point lastActivity;
    UrlResult result;
    Done done;
    std::function<void(std::uint64_t, std::uint64_t)> progress;
    std::shared_ptr<void> externalWork;
};

// The loader's thread and its pending loads.
struct UrlLoader::Transfers {
    using LoadPtr = std::shared_ptr<Load>;

    // The thread must have ended before `running` is touched, since no lock guards it. Remaining
    // loads are cancelled without calling `done`, but it is destroyed here, so this belongs on the
    // frame thread.
    ~Transfers() {
        stopping = true;
        curl_multi_wakeup(multi);
        thread.join();
        for (const auto& [easy, load] : running) {
            close(easy);
            load->cancel();
        }
        for (const LoadPtr& load : waiting) load->cancel();
        curl_multi_cleanup(multi);
    }

    void add(LoadPtr load) {
        {
            const std::lock_guard lock(mutex);
            waiting.push_back(std::move(load));
        }
        curl_multi_wakeup(multi);
    }

    void run() {
        while (!stopping) {
            std::vector<LoadPtr> fresh;
            {
                // Swapped out to hold the lock only briefly: begin() may read a whole file, and
                // add() shouldn't wait for that.
                const std::lock_guard lock(mutex);
                fresh.swap(waiting);
            }
            for (const LoadPtr& load : fresh) begin(load);
            int left = 0;
            curl_multi_perform(multi, &left);
            while (const CURLMsg* message = curl_multi_info_read(multi, &left))
                if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
            endTimedOut();
            // Waking after 50 ms at the latest lets endTimedOut() notice silent and cancelled
            // transfers. With none running, the thread sleeps for up to a minute unless add() or
            // the destructor wakes it; a wake-up sent before the poll starts isn't lost.
            curl_multi_poll(multi, nullptr, 0, running.empty() ? 60'000 : 50, nullptr);
        }
    }

    void begin(const LoadPtr& load) {
        if (load->ended) return;
        if (isLocalFile(load->url)) return readLocal(*load);
        // Set before connecting, so the idle timeout also covers the name look-up and the
        // connection, when receive() isn't called yet.
        load->lastActivity = RealClock::now();
        CURL* easy = load->easy = curl_easy_init();
        curl_easy_setopt(easy, CURLOPT_URL, escapedUrl(load->url).c_str());
        if (load->changedWithin.count() > 0) {
            curl_easy_setopt(easy, CURLOPT_TIMECONDITION, long(CURL_TIMECOND_IFMODSINCE));
            curl_easy_setopt(easy, CURLOPT_TIMEVALUE_LARGE,
                             curl_off_t(std::time(nullptr) - load->changedWithin.count()));
        }
        curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
        curl_easy_setopt(easy, CURLOPT_PREREQFUNCTION, &Load::checkRedirect);
        // curl keeps a bare pointer to the load; the entry in `running` keeps the load alive until
        // close() has freed the handle.
        curl_easy_setopt(easy, CURLOPT_PREREQDATA, load.get());
        curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // doesn't wait for name look-ups when it is destroyed
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Load::receive);
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, load.get());
        curl_multi_add_handle(multi, easy);
        running.emplace(easy, load);
    }

    static void readLocal(Load& load) {
        std::string_view path = load.url;
        if (path.starts_with(filePrefix)) path.remove_prefix(filePrefix.size());
        // The path is taken as UTF-8. A plain char string would be read in the platform's own
        // encoding, which on Windows may not be UTF-8.
        const std::filesystem::path file(std::u8string(path.begin(), path.end()));
        auto data = readFile(file);
        if (!data) return load.finish(fmt::format("no such file: {}", path));
        if (load.changedWithin.count() > 0) {
            std::error_code e;
            const auto age = std::filesystem::file_time_type::clock::now() - std::filesystem::last_write_time(file, e);
            // With changedWithin at 3600, a file written 7200 seconds ago gives `notModified`, as
            // a server would.
            if (age > load.changedWithin) return load.finish(unchanged, notModified);
        }
        load.result.data = std::move(*data);
        load.postProgress(load.result.data.size(), load.result.data.size());
        load.finish("");
    }

    // The copied pointer keeps the load alive past remove(), and the status must be read before
    // remove() frees the handle.
    void finish(CURL* easy, CURLcode code) {
        const LoadPtr load = running.at(easy);
        long status = 0, old = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        curl_easy_getinfo(easy, CURLINFO_CONDITION_UNMET, &old);
        remove(easy);
        // An unmet time condition arrives as CURLE_OK, so it is tested before the status.
        // Otherwise 200 to 299 succeed, while 404 gives an error together with its status.
        if (code == CURLE_OK && old != 0) return load->finish(unchanged, notModified);
        if (code != CURLE_OK)
            load->finish(reasonOf(code), int(status));
        else
            load->finish(status / 100 == 2 ? "" : fmt::format("服务器返回错误 {}", status), int(status));
    }

    void endTimedOut() {
        const auto now = RealClock::now();
        for (auto it = running.begin(); it != running.end();) {
            // Copied, and the iterator advanced, before remove() erases this entry.
            const auto [easy, load] = *it++;
            const bool timedOut = now - load->lastActivity > load->idleTimeout;
            if (!timedOut && !load->ended) continue;
            remove(easy);
            if (!load->ended) load->finish("服务器没有响应");
        }
    }

    void remove(CURL* easy) {
        close(easy);
        running.erase(easy);
    }
    void close(CURL* easy) {
        curl_multi_remove_handle(multi, easy);
        curl_easy_cleanup(easy);
    }

    CURLM* const multi = curl_multi_init();
    std::atomic<bool> stopping = false;
    std::map<CURL*, LoadPtr> running;
    std::mutex mutex;  // guards `waiting`
    std::vector<LoadPtr> waiting;
    // Declared last: the thread starts at once and uses the members above, so they must already
    // exist.
    std::thread thread{[this] { run(); }};
};

UrlLoader::UrlLoader(Frames& frames) : frames_(frames), transfers_(std::make_unique<Transfers>()) {}
UrlLoader::~UrlLoader() = default;

std::weak_ptr<Cancellable> UrlLoader::load(Scope& scope, const std::string& url, Done done, UrlOptions options) {
    auto load = std::make_shared<Load>(frames_, url, std::move(done), std::move(options));
    scope.add(load);
    transfers_->add(load);
    return load;
}

bool isLocalFile(std::string_view url) {
    return !url.starts_with("http://") && !url.starts_with("https://");
}

bool isSecureUrl(const std::string& url) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parts(curl_url(), &curl_url_cleanup);
    // curl refuses a text without a scheme here, so plain paths count as insecure.
    if (curl_url_set(parts.get(), CURLUPART_URL, escapedUrl(url).c_str(), 0) != CURLUE_OK) return false;
    const auto part = [&](CURLUPart which) {
        char* text = nullptr;
        curl_url_get(parts.get(), which, &text, 0);
        const std::unique_ptr<char, decltype(&curl_free)> held(text, &curl_free);
        return std::string(text ? text : "");
    };
    const std::string scheme = part(CURLUPART_SCHEME), host = part(CURLUPART_HOST);
    return scheme == "https" || (scheme == "http" && (host == "127.0.0.1" || host == "localhost" || host == "[::1]"));
}

std::string percentEncoded(std::string_view text) {
    // Unlike escapedUrl(), this also encodes characters that have a meaning in URLs: "a&b=1"
    // becomes a%26b%3D1.
    return escaped(text, [](char c) {
        return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') ||
               std::string_view("-_.~").find(c) != std::string_view::npos;
    });
}

}  // namespace rt
