#pragma once

#include "runtime/base/Signal.h"

#include <fmt/format.h>

#include <string>
#include <string_view>

namespace korvale {

// The game's log, with categories that can be switched off. Lines also go to the player's debug log.
//     GameLog::Data("updateStore: ", id, count);
class GameLog {
public:
    struct Category {
        std::string_view name;
        bool on;

        template <class... Values>
        void operator()(const Values&... values) const {
            if (!on) return;
            std::string text;
            ((text += fmt::format("{},", values)), ...);
            if (!text.empty()) text.pop_back();
            write(name, text);
        }
    };

    static inline Category Error{"Error", true}, Data{"Data", true};
    static inline Category OutPut{"OutPut", false}, Oss{"OSS", false}, Assets{"Assets", false};

    // A line of the log: the time, the category and the text.
    static std::string format(std::string_view category, std::string_view text);

    // Emitted with each complete line.
    static rt::Signal<const std::string&>& written();

private:
    static void write(std::string_view category, std::string_view text);
};

}  // namespace korvale
