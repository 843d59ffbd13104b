#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>

namespace korvale {

// Fills the platform's records with the state of the game.
class SdkHelper {
public:
    // Initialises the platform with the channel's settings and the selected zone. It reports INIT_RESULT.
    static void initSDK();

    // Events at which the player's data is sent to the platform and the statistics.
    static constexpr const char* SUBMIT_EXTEND_ENTER = "enterServer";
    static constexpr const char* SUBMIT_EXTEND_LVL_UP = "levelUp";
    static constexpr const char* SUBMIT_EXTEND_CREATE_ROLE = "createRole";
    static constexpr const char* SUBMIT_EXTEND_EXIT = "exitServer";
    static void submitExtendData(const std::string& kind = SUBMIT_EXTEND_ENTER);

    // Reports a purchase to the game's payment server, for channels that need it.
    static void insideNotify(const nlohmann::json& data);
};

}  // namespace korvale
