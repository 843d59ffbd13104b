/*
 * Shows the best players of a group in up to 32 seats and animates those who join while the photo
 * is open. Choosing a group sorts its players, places their clips and works out a state for each
 * from GatherModel and FormationData. A later refresh compares the new states with the previous
 * ones to find who has just joined. Cells are created once per seat and reused by the groups that
 * follow.
 */
#include "modules/gather/TeamPhoto.h"

#include "data/collection/GatherModel.h"
#include "data/squad/FormationData.h"
#include "data/tables/squad/ManualConfig.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/motion/Tweens.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

namespace korvale {
namespace {
constexpr double flashTime = 0.3;
constexpr float flashLight = 0.7f;
}  // namespace

TeamPhoto::TeamPhoto() : BaseView("assets.gether.Photo") {
    // Read before lineUp() moves the clips. It starts from these positions each time, so repeated
    // calls don't add up.
    for (std::size_t i = 0; i < seats; ++i) places_.push_back(clip(fmt::format("player{}", i + 1)).position());
}

void TeamPhoto::show(const ManualVo& group) {
    group_ = &group;
    players_.clear();
    for (const std::int32_t id : group.players)
        if (const PlayerConfigInfo* player = PlayerConfig::instance().getPlayerConfig(id)) players_.push_back(player);
    // Quality decides before fame, so (4, 10) comes before (3, 90). Equal players keep the order
    // of the group.
    std::ranges::stable_sort(players_, std::greater{}, [](const PlayerConfigInfo* player) {
        return std::tuple(player->quality, player->famous);
    });
    if (players_.size() > seats) players_.resize(seats);
    // Without earlier states, refresh() lets nobody step forward when a group is opened.
    states_.clear();
    chosen_ = 0;
    lineUp();
    refresh();
}

void TeamPhoto::fill(float height) {
    frame_ = height;
    part("flash").setHeight(height);
    lineUp();
}

// Places the players on the stand, as large as the widest row allows.
void TeamPhoto::lineUp() {
    constexpr float edge = 10;
    const float stand = frame_ / height(), middle = width() / 2;
    content().setScrollRect(rt::Rect{0, 0, width(), frame_});  // a taller stand is also wider
    part("stand").setScale(stand);
    part("stand").setX(middle * (1 - stand));
    // Starts at 1 so that the division below can't be by zero.
    float widest = 1;
    for (std::size_t i = 0; i < players_.size(); ++i) widest = std::max(widest, middle - places_[i].x);
    // With a middle of 320 and a widest distance of 155, the rows allow (320 - 10) / 155 = 2, and
    // a stand of 1.2 limits this to 1.2.
    const float scale = std::min(stand, (middle - edge) / widest);
    for (std::size_t i = 0; i < players_.size(); ++i) {
        rt::Clip& place = clip(fmt::format("player{}", i + 1));
        place.setScale(scale);
        // The cell's lower edge follows the stand and its top follows from the cell's own scale.
        // For y 105, stand 1.2 and scale 1.1 this gives 200 * 1.2 - 95 * 1.1 = 135.5.
        place.setPosition(middle + (places_[i].x - middle) * scale,
                          (places_[i].y + GetherCollectCell::side) * stand - GetherCollectCell::side * scale);
    }
}

void TeamPhoto::refresh() {
    if (!group_) return;
    const auto& joined = GatherModel::instance().getManual(group_->id).player_id();
    const auto& own = FormationData::instance().players();
    const std::vector<State> before = std::exchange(states_, {});
    for (std::size_t i = 0; i < players_.size(); ++i) {
        const std::int32_t id = players_[i]->configId;
        const bool owned = std::ranges::any_of(own, [id](const PlayerPtr& player) { return player->srcID == id; });
        states_.push_back(std::ranges::count(joined, id) ? State::Joined : owned ? State::CanJoin : State::Missing);
        if (i == seats_.size()) {
            rt::Clip& place = clip(fmt::format("player{}", i + 1));
            seats_.push_back(std::make_unique<GetherCollectCell>(place));
            // The cell outlives its group, so the handler checks that the current group still
            // fills this seat.
            place.clicked.connect(scope_, [this, i](rt::PointerEvent&) {
                if (i < players_.size()) tapped.emit(i);
            });
        }
        seats_[i]->show(*players_[i], states_[i]);
        // The old states match the players by index, because show() clears them whenever it
        // changes the players.
        if (!before.empty() && before[i] != State::Joined && states_[i] == State::Joined) {
            seats_[i]->stepForward();
            part("flash").setVisible(true);
            part("flash").setAlpha(flashLight);
            rt::tweens().to(flashing_, part("flash"), flashTime, {{rt::Property::Alpha, 0}},
                            {.onEnd = [this] { part("flash").setVisible(false); }});
        }
    }
    for (std::size_t i = 0; i < seats_.size(); ++i) seats_[i]->setVisible(i < players_.size());
    // New cells need their highlight set too, so the choice is applied again.
    choose(chosen_);
}

void TeamPhoto::choose(std::size_t seat) {
    chosen_ = seat;
    for (std::size_t i = 0; i < seats_.size(); ++i) seats_[i]->setSelected(i == seat);
    if (seat >= seats_.size()) return;
    rt::Clip& place = clip(fmt::format("player{}", seat + 1));
    place.parent()->add(place.shared_from_this());  // draws its highlight above the neighbours
    // Added after the chosen player, so that the flash stays above it.
    part("flash").parent()->add(part("flash").shared_from_this());
}

TeamPhoto::State TeamPhoto::stateOf(std::size_t seat) const {
    return states_.at(seat);
}

}  // namespace korvale
