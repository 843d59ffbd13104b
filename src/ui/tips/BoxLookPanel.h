#pragma once

#include "runtime/base/Current.h"

#include <memory>
#include <span>
#include <string_view>

namespace korvale {

struct GoodsInfo;

// The panel that tells what an award box of a progress bar holds, under a line that says what must be reached for it.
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
