#pragma once

#include "sdk/SdkLoginResult.h"

#include <nlohmann/json.hpp>

#include <optional>
#include <string>

namespace korvale {

// The outcome of a platform operation. Types that aren't listed are the platform's own.
struct SdkResultEvent {
    static constexpr const char* CALLBACK_RESULT = "Callback_Result";        // repeats every other result, after it
    static constexpr const char* EXIT_RESULT = "Exit_Result";                // the platform asked the player
    static constexpr const char* EXIT_INSIDE_RESULT = "Exit_Inside_Result";  // the game is to ask
    static constexpr const char* INIT_RESULT = "Init_Result";
    static constexpr const char* LOGIN_RESULT = "Login_Result";
    static constexpr const char* LOGOUT_RESULT = "Logout_Result";
    static constexpr const char* PAY_RESULT = "Pay_Result";
    static constexpr const char* MUSIC_ENABLE_RESULT = "Music_Enable_Result";

    std::string type;
    std::string childType;  // the result's own type
    bool success = true;
    nlohmann::json data{};                  // the platform's report: may hold credentials, never logged
    std::optional<SdkLoginResult> login{};  // of a log-in

    std::string toString() const;  // for logs
};

}  // namespace korvale
