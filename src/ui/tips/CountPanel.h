#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"
#include "ui/guide/GuideTrigger.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace korvale {

// Asks how many goods to buy, sell or use, and shows the total price.
//
//     CountPanel::ask(scope_, {.action = "出售", .goods = id, .most = held, .currency = goods::Euro,
//                              .price = [each](int count) { return count * each; }},
//                     [this, id](int count) { return sell(id, count); });
class CountPanel : public rt::Current<CountPanel> {
public:
    CountPanel();
    ~CountPanel();

    struct Offer {
        std::string_view action = "使用";  // title of the panel and label of its button
        std::int32_t goods = 0;
        std::int32_t portion = 1;  // number of goods per unit
        int most = 1;              // maximum count; 1 hides the stepper, 0 disables the button
        std::string note{};        // markup below the name, e.g. how many the user owns
        std::int32_t currency = 0;
        std::function<std::int64_t(int count)> price{};  // total price; null: no price is shown
        bool isPaid = false;                         // by the user; the price is red if that is more than the user has
        GuideTrigger guide = GuideTrigger::Nothing;  // reported when the panel has opened
    };
    // The panel closes if `confirm` returns true, and when the scope ends.
    static void ask(rt::Scope& scope, Offer offer, std::function<bool(int count)> confirm);
    static void close();

private:
    class View;
    std::unique_ptr<View> view_;
    int asked_ = 0;  // number of calls of ask()
};

}  // namespace korvale
