#pragma once

#include "runtime/base/Clock.h"

#include <sys/types.h>

#include <cstdio>
#include <filesystem>
#include <functional>
#include <string>

namespace korvale::pilot {

// Another player's client beside ours, on the same stand-in server: a pilot in a process of its own, which is told one
// line after the other.
class OtherClient {
public:
    OtherClient(int httpPort, const std::filesystem::path& shots);
    ~OtherClient();
    OtherClient(const OtherClient&) = delete;
    OtherClient& operator=(const OtherClient&) = delete;

    // Throws what went wrong there. Both clients share a clock: the other's begins at `now` and calls `advance` as it
    // goes on.
    void run(const std::string& line, rt::Nanos now, const std::function<void(rt::Nanos)>& advance);

    // What that process does: it obeys its input until that ends.
    static int serve(int httpPort, const std::filesystem::path& storage, const std::filesystem::path& shots);

private:
    pid_t process_ = -1;
    std::FILE *orders_ = nullptr, *answers_ = nullptr;
};

}  // namespace korvale::pilot
