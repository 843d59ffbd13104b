#pragma once

#include <sys/types.h>

#include <cstdio>
#include <filesystem>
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

    void run(const std::string& line);  // throws what went wrong there

    // What that process does: it obeys its input until that ends.
    static int serve(int httpPort, const std::filesystem::path& storage, const std::filesystem::path& shots);

private:
    pid_t process_ = -1;
    std::FILE *orders_ = nullptr, *answers_ = nullptr;
};

}  // namespace korvale::pilot
