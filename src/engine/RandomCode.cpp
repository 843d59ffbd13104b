/*
 * Builds a code from a prefix, the 14 digits of the server's UTC time and random characters.
 */
#include "engine/RandomCode.h"

#include "engine/TimerManager.h"

#include <fmt/chrono.h>

#include <random>

namespace korvale {

std::string RandomCode::makeCode(std::size_t length, const std::string& prefix) {
    static constexpr std::string_view characters = "QWERTYUIOPLKJHGFDSAZXCVBNM0123654789";
    static std::random_device device;
    std::uniform_int_distribution<std::size_t> any(0, characters.size() - 1);
    const std::time_t now = TimerManager::instance().timestamp() / 1000;
    // Prefix and time are never cut. With "AB" and a length of 20, four random characters follow;
    // with 16 or less, none.
    std::string code = fmt::format("{}{:%Y%m%d%H%M%S}", prefix, fmt::gmtime(now));
    while (code.size() < length) code += characters[any(device)];
    return code;
}

}  // namespace korvale
