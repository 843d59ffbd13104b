#pragma once

#include "modules/result/MatchStats.h"
#include "ui/image/MoodPortrait.h"
#include "ui/view/BaseView.h"

#include <optional>
#include <string>
#include <vector>

namespace korvale {

// The player with the most goals of a side; of several, the one who scored first.
struct BestScorer {
    std::string name, icon;
    std::vector<std::string> minutes{};  // e.g. 7'

    static std::optional<BestScorer> of(const std::vector<MatchStats::Goal>& goals);
};

// The portrait of the best scorer, who jumps up from behind the scoreboard. Without a scorer, the club badge is shown.
class MatchHeroView : public BaseView {
public:
    explicit MatchHeroView(Skin skin) : BaseView(std::move(skin)) {}

    void show(const std::optional<BestScorer>& man, const std::string& badge);  // hidden until jump()
    void jump();

private:
    rt::Clip &standing_ = clip("place/standing"), &words_ = clip("words");
    rt::DisplayObject& halo_ = part("place/standing/halo");
    MoodPortrait face_{picture("place/standing/face"), MoodPortrait::Size::Wide};
    PictureSlot badge_{picture("place/standing/badge")};
    rt::Scope jumping_;
};

}  // namespace korvale
