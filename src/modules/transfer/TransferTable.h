#pragma once

#include "data/tables/squad/PlayerConfig.h"
#include "ui/Screens.h"
#include "ui/image/MoodPortrait.h"

#include <functional>
#include <string_view>

namespace korvale {

// The negotiation table: the player reads the contract that is pushed towards him, then a stamp shows the result.
class TransferTable {
public:
    explicit TransferTable(BaseView& skin);

    enum class Stamp { None, Signed, Failed };
    void seat(const PlayerConfigInfo* player, Stamp stamp);  // null: empty seat
    void showPrice(int price, int lowest, int highest);

    void push();  // pushes the contract to him
    void decide(bool agreed, std::function<void()> done);
    bool isTalking() const { return talking_; }
    void rest();  // ends the animation and resets the table

private:
    void look(std::string_view mood);
    void slide(float to, double seconds);
    void showButtons(bool visible);
    void answer();
    void show(Stamp stamp);

    BaseView desk_;
    rt::DisplayObject &paper_ = desk_.part("paper"), &result_ = desk_.part("mcResult"), &thinking_;
    const float near_ = paper_.y(), fullScale_ = desk_.part("paper/price/scale").width();
    MoodPortrait face_;
    const PlayerConfigInfo* player_ = nullptr;
    bool talking_ = false, hasRead_ = false, agreed_ = false;
    std::function<void()> done_;
    rt::Scope scope_, moving_;
};

}  // namespace korvale
