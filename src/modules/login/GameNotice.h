#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// A paragraph of the notice; both texts are markup.
struct UpdateInfo {
    std::string title, content;
};

// The notice about changes in the game, from the selected zone.
struct GameNoticeInfo {
    std::int32_t id = 0;
    std::string version, updateUrl;
    std::int32_t updateStatus = 0;
    std::vector<UpdateInfo> updateInfos;

    static GameNoticeInfo read(std::string_view body);  // invalid input gives an empty notice
};

}  // namespace korvale
