#pragma once

#include <nlohmann/json_fwd.hpp>

namespace korvale {

// Fills the platform's records from the game's own state.
class SdkHelper {
public:
    // Starts the platform with the channel's settings and the chosen zone; answered by INIT_RESULT.
    static void initSDK();

    // Tells the game's own payment address of a purchase, where the channel settles its payments there.
    static void insideNotify(const nlohmann::json& data);
};

}  // namespace korvale
