#pragma once

#include "modules/founding/ClubCreatedMovie.h"
#include "modules/founding/CreateClubNameView.h"
#include "modules/founding/FoundingScene.h"

#include <optional>

namespace korvale {

// The last scene: the club is named and registered, then presented until the manager taps.
class CreatePlayerView final : public FoundingScene {
public:
    explicit CreatePlayerView(ClubFounding& founding);

private:
    void celebrate();

    std::optional<CreateClubNameView> naming_;
    std::optional<ClubCreatedMovie> created_;
};

}  // namespace korvale
