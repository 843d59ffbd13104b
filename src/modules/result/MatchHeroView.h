#pragma once

#include "modules/result/MatchStats.h"
#include "runtime/text/TextField.h"
#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <optional>
#include <string>
#include <vector>

namespace korvale {

// Who has scored most of a side's goals; of several, who began.
struct BestScorer {
    std::string name, icon;
    std::vector<std::string> minutes{};  // 7'

    static std::optional<BestScorer> of(const std::vector<MatchStats::Goal>& goals);
};

// Whom a match is about: he jumps up from behind the scoreboard. Without a scorer it's the club's badge.
class MatchHeroView : public BaseView {
public:
    explicit MatchHeroView(Skin skin) : BaseView(std::move(skin)) {}

    void show(const std::optional<BestScorer>& man, const std::string& badge);  // not to be seen yet
    void jump();

private:
    rt::Clip &standing_ = clip("place/standing"), &words_ = clip("words");
    rt::DisplayObject& halo_ = part("place/standing/halo");
    PictureSlot face_{picture("place/standing/face")}, badge_{picture("place/standing/badge")};
    rt::Scope jumping_;
};

}  // namespace korvale
