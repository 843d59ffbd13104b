#pragma once

#include "ui/celebration/ConfettiBurst.h"
#include "ui/image/UserPortrait.h"
#include "ui/view/BaseView.h"

#include "match.pb.h"

#include <array>
#include <memory>

namespace korvale {

// The podium, shown when the player's club is first on the ladder. The clubs next to it are loaded from the ranking.
class LadderPodium : public BaseView {
public:
    explicit LadderPodium(Skin skin);

    void show(const wire::RankUserMsg& own);
    void rise();  // the steps rise from the outside in, then the lamp goes on
    void leave();

private:
    static constexpr int places = 5;

    void showClub(int place, const wire::RankUserMsg* club);
    void light();
    void flash();

    std::array<std::unique_ptr<UserPortrait>, places> icons_;
    std::array<float, places> homes_{};
    std::shared_ptr<ConfettiBurst> papers_ = rt::make<ConfettiBurst>();
    rt::Scope shown_;
};

}  // namespace korvale
