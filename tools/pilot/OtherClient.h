#pragma once

#include "runtime/base/Clock.h"

#include <sys/types.h>

#include <cstdio>
#include <filesystem>
#include <functional>
#include <string>

namespace korvale::pilot {

// The client of a second player on the same server: a pilot in a process of its own that receives one command at a
// time.
class OtherClient {
public:
    OtherClient(int httpPort, const std::filesystem::path& shots);
    ~OtherClient();
    OtherClient(const OtherClient&) = delete;
    OtherClient& operator=(const OtherClient&) = delete;

    // Throws the error of the other pilot. Both clients share a clock: the other's starts at `now` and calls `advance`
    // as it runs.
    void run(const std::string& line, rt::Nanos now, const std::function<void(rt::Nanos)>& advance);

    // The main loop of that process: runs commands from its input until the input ends.
    static int serve(int httpPort, const std::filesystem::path& storage, const std::filesystem::path& shots);

private:
    pid_t process_ = -1;
    std::FILE *orders_ = nullptr, *answers_ = nullptr;
};

}  // namespace korvale::pilot
