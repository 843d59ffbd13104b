#pragma once

#include "runtime/Frames.h"
#include "runtime/files/Folder.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace rt {

struct UrlResult {
    std::string error;  // empty on success
    int status = 0;     // the HTTP status, if there was a response
    Data data;

    explicit operator bool() const { return error.empty(); }
    std::string_view text() const { return textOf(data); }
};

inline constexpr int notModified = 304;

struct UrlOptions {
    std::function<void(std::uint64_t received, std::uint64_t total)> progress = {};  // total 0: unknown
    Millis idleTimeout{30'000};  // fails when no data arrives for this long
    // Conditional request: returns the file only if it was modified within this period, otherwise the status
    // `notModified`. 0: always.
    std::chrono::seconds changedWithin{0};
};

// Loads "http://" and "https://" URLs (verifies certificates, follows redirects except from secure to insecure URLs),
// "file://" URLs and plain paths. `done` and `progress` are called on the frame thread, and never after the scope has
// ended.
class UrlLoader : public Current<UrlLoader> {
public:
    using Done = std::function<void(UrlResult&)>;

    explicit UrlLoader(Frames& frames = rt::frames());
    ~UrlLoader();

    std::weak_ptr<Cancellable> load(Scope& scope, const std::string& url, Done done, UrlOptions options = {});

private:
    struct Load;
    struct Transfers;

    Frames& frames_;
    std::unique_ptr<Transfers> transfers_;
};

// Whether the loader reads this URL from a file.
bool isLocalFile(std::string_view url);

// Whether requests to this URL are safe from eavesdropping: HTTPS, or a loopback address.
bool isSecureUrl(const std::string& url);

// Encodes a text as a value in a URL's query.
std::string percentEncoded(std::string_view text);

}  // namespace rt
