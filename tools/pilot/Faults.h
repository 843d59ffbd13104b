#pragma once

#include "runtime/base/Log.h"

#include <memory>
#include <string>
#include <thread>
#include <utility>

namespace korvale::pilot {

// Listens for errors in the client's log: a client that reports one has failed, whatever its screen shows.
class Faults {
public:
    Faults() {
        rt::addLogSink(
            [first = first_, client = std::this_thread::get_id()](rt::LogLevel level, std::string_view line) {
                const bool ours = std::this_thread::get_id() == client;  // the stand-in server writes there too
                if (ours && level == rt::LogLevel::Error && first->empty()) *first = line;
            });
    }

    std::string take() { return std::exchange(*first_, {}); }  // the first one since; empty when there was none

private:
    std::shared_ptr<std::string> first_ = std::make_shared<std::string>();
};

}  // namespace korvale::pilot
