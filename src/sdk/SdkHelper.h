#pragma once

namespace korvale {

// Fills the platform's records from the game's own state.
class SdkHelper {
public:
    // Starts the platform with the channel's settings and the chosen zone; answered by INIT_RESULT.
    static void initSDK();
};

}  // namespace korvale
