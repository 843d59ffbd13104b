#pragma once

#include "runtime/base/Log.h"

#include <memory>
#include <string>
#include <thread>
#include <utility>

namespace korvale::pilot {

// Collects errors in the client's log. A script fails if the client logs one, even if the screen looks right.
class Faults {
public:
    Faults() {
        rt::addLogSink(
            [first = first_, client = std::this_thread::get_id()](rt::LogLevel level, std::string_view line) {
                const bool ours = std::this_thread::get_id() == client;  // the server logs on other threads
                if (ours && level == rt::LogLevel::Error && first->empty()) *first = line;
            });
    }

    std::string take() { return std::exchange(*first_, {}); }  // the first error since the last call, or empty

private:
    std::shared_ptr<std::string> first_ = std::make_shared<std::string>();
};

}  // namespace korvale::pilot
