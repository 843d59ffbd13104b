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
    std::string error;  // empty when all went well
    int status = 0;     // of the HTTP answer, if there was one
    Data data;

    explicit operator bool() const { return error.empty(); }
    std::string_view text() const { return textOf(data); }
};

inline constexpr int notModified = 304;

struct UrlOptions {
    std::function<void(std::uint64_t received, std::uint64_t total)> progress = {};  // total 0: not known
    Millis idleTimeout{30'000};  // a load fails when nothing arrives for so long
    // Fetches only what has changed within so long; of the rest comes no more than the status `notModified`.
    std::chrono::seconds changedWithin{0};
};

// Fetches addresses: "http://" and "https://" (checked certificates, redirects followed), "file://" and plain
// paths. Answers come on the frame thread; a load that ends with its scope tells nothing more.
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

// Whether nobody on the way can read what is sent there: it goes encrypted, or doesn't leave this machine.
bool isSecureUrl(const std::string& url);

// A text as the value in an address's query part.
std::string percentEncoded(std::string_view text);

}  // namespace rt
