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

// The tip that tells what a thing is: its picture, name, count and description, over everything that was there. Any
// screen calls it when one of its icons is tapped.
class ItemTips : public rt::Current<ItemTips> {
public:
    ItemTips();
    ~ItemTips();

    struct Options {
        std::int32_t count = 1;
        std::string description{};  // in place of the thing's own, as markup
        std::string_view title = "物品信息";
        std::string_view layerName = layer::pop;
        std::string_view leadsFrom{};  // this screen to those where more is to be had
    };
    static void show(std::int32_t propId, Options options);
    static void show(std::int32_t propId, std::int32_t count = 1) { show(propId, Options{.count = count}); }
    // A thing that this screen asks for: how many there are, and where to get more.
    static void showNeeded(std::int32_t propId, std::string_view screen);

    // Footballers have a card of their own, which their screens put up.
    std::function<void(const PlayerConfigInfo&)> showPlayer;

    static std::string describeProp(std::int32_t propId);  // as the tip has it, mostly a line lower
    static std::string about(std::int32_t propId);         // the same from its first line on
    static std::string fullName(std::int32_t propId);      // with whom it is made for

private:
    class View;
    std::unique_ptr<View> view_;
};

}  // namespace korvale
