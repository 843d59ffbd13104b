#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// One paragraph of the notice; both texts are markup.
struct UpdateInfo {
    std::string title, content;
};

// The notice of what is new in the game, as the chosen zone tells it.
struct GameNoticeInfo {
    std::int32_t id = 0;
    std::string version, updateUrl;
    std::int32_t updateStatus = 0;
    std::vector<UpdateInfo> updateInfos;

    static GameNoticeInfo read(std::string_view body);  // what is no notice gives an empty one
};

}  // namespace korvale
