#pragma once

#include "runtime/base/Current.h"

#include <memory>
#include <span>
#include <string_view>

namespace korvale {

struct GoodsInfo;

// Shows the content of a reward box, and the condition for getting it.
class BoxLookPanel : public rt::Current<BoxLookPanel> {
public:
    BoxLookPanel();
    ~BoxLookPanel();

    static void showAwards(std::span<const GoodsInfo> items, std::string_view markup);
    static void closeAwards();

private:
    class View;
    std::unique_ptr<View> view_;
};

}  // namespace korvale
