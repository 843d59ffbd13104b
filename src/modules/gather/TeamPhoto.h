#pragma once

#include "modules/gather/GetherCollectCell.h"
#include "runtime/base/Signal.h"

#include <memory>
#include <vector>

namespace korvale {

struct ManualVo;

// A club's footballers as they line up for their photo: the best in the middle of the front row.
class TeamPhoto : public BaseView {
public:
    static constexpr std::size_t seats = 32;

    TeamPhoto();

    using State = GetherCollectCell::State;

    void show(const ManualVo& group);  // with the first one chosen
    void refresh() override;           // after somebody has joined or can join
    void fill(float height);           // in a higher frame they are larger

    const std::vector<const PlayerConfigInfo*>& players() const { return players_; }
    std::size_t chosen() const { return chosen_; }
    void choose(std::size_t seat);
    State stateOf(std::size_t seat) const;

    rt::Signal<std::size_t> tapped;

private:
    void lineUp();

    const ManualVo* group_ = nullptr;
    std::vector<const PlayerConfigInfo*> players_;
    std::vector<State> states_;
    std::vector<std::unique_ptr<GetherCollectCell>> seats_;  // made when they are first taken
    std::size_t chosen_ = 0;
    std::vector<rt::Point> places_;  // of the seats, as the skin has them
    float frame_ = height();         // the height of the frame
    rt::Scope flashing_;
};

}  // namespace korvale
