#pragma once

#include "data/tables/squad/FetterConfig.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace korvale {

// A bond that a player gains by, and who is missing from it.
struct FetterInfo {
    enum Status { Inactive, Possible, Active };  // possible: the club owns all of its players

    // In the table's order. Those who are present may be a line-up's men and its bench, or all whom the club owns.
    static std::vector<FetterInfo> of(std::int32_t playerId, std::span<const std::int32_t> present);

    std::int32_t id() const { return fetter->id; }
    bool isActive() const { return missing.empty(); }
    std::string wants() const;  // "已激活", "还差2人"

    const FetterVo* fetter = nullptr;
    Status status = Inactive;
    std::vector<std::int32_t> missing{};

    friend bool operator==(const FetterInfo&, const FetterInfo&) = default;
};

// A bond as a pass: its men stand apart, and the line between them is the ball's way. When all are there it is gold,
// and the ball runs. The skin has the places of three men ("man0" to "man2"); names stand with them or in a row
// ("member0"…), gains in a line ("addtionTxt") or in two columns.
class FetterView : public BaseView {
public:
    enum class Pair { Apart, Close };  // places that two men take: the first and the last, or the first ones
    explicit FetterView(Skin skin = "assets.player.FetterRowSkin", Pair pair = Pair::Apart);

    // A bond that has become complete since it was shown last fills its line first.
    void show(const FetterInfo& info);

private:
    static constexpr std::size_t maxPlayers = 3;
    struct Man {
        explicit Man(rt::Clip& place) : view(place) {}
        BaseView view;
        PictureSlot face{view.picture("icon")};
        bool there = false;
    };
    void showMan(std::size_t place, std::int32_t playerId, bool there);
    void showGains(const FetterInfo& info);
    void drawLine(float filled);
    void start();
    void pass(std::size_t from, int way);
    void receive(Man& man);

    const Pair pair_;
    FetterInfo info_;
    std::array<Man, maxPlayers> men_{Man{clip("man0")}, Man{clip("man1")}, Man{clip("man2")}};
    std::vector<Man*> members_;
    rt::DisplayObject& ball_ = part("ball");
    rt::Shape& line_ = shape("line");
    float filled_ = 1;
    rt::Scope running_;
};

}  // namespace korvale
