#pragma once

#include "engine/LayerManager.h"
#include "runtime/base/Current.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace korvale {

class BaseView;
struct PlayerConfigInfo;

// Shows details of goods over all screens: icon, name, count and description. Screens call it when an icon is tapped.
class ItemTips : public rt::Current<ItemTips> {
public:
    ItemTips();
    ~ItemTips();

    struct Options {
        std::int32_t count = 1;
        std::string description{};  // markup; empty: the goods' own description
        std::string_view title = "物品信息";
        std::string_view layerName = layer::pop;
        // The current screen. If given, the tip has buttons to screens where more can be obtained.
        std::string_view leadsFrom{};
    };
    static void show(std::int32_t propId, Options options);
    static void show(std::int32_t propId, std::int32_t count = 1) { show(propId, Options{.count = count}); }
    // For goods that `screen` requires: shows how many the user has, and where to get more.
    static void showNeeded(std::int32_t propId, std::string_view screen);

    // Shows the card of a player, instead of this tip. Set by the module that contains it.
    std::function<void(const PlayerConfigInfo&)> showPlayer;

    static std::string describeProp(std::int32_t propId);  // mostly begins with a line break
    static std::string about(std::int32_t propId);         // the same without line breaks at its start
    static std::string fullName(std::int32_t propId);  // includes the player, club or position that it is exclusive to

private:
    class View;
    std::unique_ptr<View> view_;
};

}  // namespace korvale
