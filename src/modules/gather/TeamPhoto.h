#pragma once

#include "modules/gather/GetherCollectCell.h"
#include "runtime/base/Signal.h"

#include <memory>
#include <vector>

namespace korvale {

struct ManualVo;

// The team photo of a club, with the best players in the middle of the front row.
class TeamPhoto : public BaseView {
public:
    static constexpr std::size_t seats = 32;

    TeamPhoto();

    using State = GetherCollectCell::State;

    void show(const ManualVo& group);  // selects the first player
    void refresh() override;           // after a player has joined or can join
    void fill(float height);           // enlarges the players to fit a taller frame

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
    std::vector<std::unique_ptr<GetherCollectCell>> seats_;  // created on demand
    std::size_t chosen_ = 0;
    std::vector<rt::Point> places_;  // positions of the seats in the skin
    float frame_ = height();         // current height of the frame
    rt::Scope flashing_;
};

}  // namespace korvale
