#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>

namespace korvale {

// Fills the platform's records from the game's own state.
class SdkHelper {
public:
    // Starts the platform with the channel's settings and the chosen zone; answered by INIT_RESULT.
    static void initSDK();

    // Occasions on which the platform and the statistics hear how the player stands.
    static constexpr const char* SUBMIT_EXTEND_ENTER = "enterServer";
    static constexpr const char* SUBMIT_EXTEND_LVL_UP = "levelUp";
    static constexpr const char* SUBMIT_EXTEND_CREATE_ROLE = "createRole";
    static constexpr const char* SUBMIT_EXTEND_EXIT = "exitServer";
    static void submitExtendData(const std::string& kind = SUBMIT_EXTEND_ENTER);

    // Tells the game's own payment address of a purchase, where the channel settles its payments there.
    static void insideNotify(const nlohmann::json& data);
};

}  // namespace korvale
