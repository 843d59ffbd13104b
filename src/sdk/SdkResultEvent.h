#pragma once

#include "sdk/SdkLoginResult.h"

#include <nlohmann/json.hpp>

#include <optional>
#include <string>

namespace korvale {

// The result of a platform operation. Platforms can have further types.
struct SdkResultEvent {
    static constexpr const char* CALLBACK_RESULT = "Callback_Result";  // emitted for every result, after its own type
    static constexpr const char* EXIT_RESULT = "Exit_Result";          // the platform has asked the player
    static constexpr const char* EXIT_INSIDE_RESULT = "Exit_Inside_Result";  // the game has to ask the player
    static constexpr const char* INIT_RESULT = "Init_Result";
    static constexpr const char* LOGIN_RESULT = "Login_Result";
    static constexpr const char* LOGOUT_RESULT = "Logout_Result";
    static constexpr const char* PAY_RESULT = "Pay_Result";
    static constexpr const char* MUSIC_ENABLE_RESULT = "Music_Enable_Result";

    std::string type;
    std::string childType;  // the result's own type
    bool success = true;
    nlohmann::json data{};                  // the platform's report; may contain credentials: never log it
    std::optional<SdkLoginResult> login{};  // only for a login

    std::string toString() const;  // for logs
};

}  // namespace korvale
