#pragma once

#include "runtime/display/Picture.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace korvale {

// A league in the sign-up: its cup, its scarf, and a stand with a fan for each club that has signed up.
class SignCard : public BaseView {
public:
    SignCard(Skin skin, std::int32_t league);

    void show(std::int32_t division, int count, bool own);  // own: the player's club has signed up here
    void raiseScarf();
    void cheer();  // the last row only
    void wave();   // all rows

private:
    void fill(int count, bool own);
    void hop(std::size_t fan, float high, double delay, int times);

    std::int32_t league_;
    struct Fan {
        std::shared_ptr<rt::Picture> picture;
        float home = 0;
    };
    std::vector<Fan> fans_;
    bool own_ = false;
    rt::Scope moving_;
};

}  // namespace korvale
