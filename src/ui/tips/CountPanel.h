#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace korvale {

// Asks how many of a thing are bought, sold or used, and shows what that many cost or bring.
//
//     CountPanel::ask(scope_, {.action = "出售", .goods = id, .most = held, .currency = goods::Euro,
//                              .price = [each](int count) { return count * each; }},
//                     [this, id](int count) { return sell(id, count); });
class CountPanel : public rt::Current<CountPanel> {
public:
    CountPanel();
    ~CountPanel();

    struct Offer {
        std::string_view action = "使用";  // names the panel and its button
        std::int32_t goods = 0;
        std::int32_t portion = 1;  // so many come each time
        int most = 1;              // one leaves nothing to choose, none nothing to confirm
        std::string note{};        // markup under the name: how many there are, or may be bought
        std::int32_t currency = 0;
        std::function<std::int64_t(int count)> price{};  // without one no money is spoken of
        bool isPaid = false;                             // by the player, who sees when he has too little
    };
    // The panel closes when `confirm` says that this will do, and stays for another choice otherwise.
    static void ask(rt::Scope& scope, Offer offer, std::function<bool(int count)> confirm);
    static void close();

private:
    class View;
    std::unique_ptr<View> view_;
};

}  // namespace korvale
