#pragma once

#include "ui/control/HButton.h"

#include <array>

namespace korvale {

// The first page of the fight: the club as one team, each battlefield a button on the pitch.
class UnionFightView final : public BaseView {
public:
    enum Button { Substitutes, HugeStars, Master, Stars, Rules };

    explicit UnionFightView(Skin skin);

    void refresh() override;

    std::array<HButton, 5> buttons{HButton(clip("mc0")), HButton(clip("mc1")), HButton(clip("mc2")),
                                   HButton(clip("mc3")), HButton(clip("mc4"))};
    HButton btnRecord{clip("mcRecord")}, btnRank{clip("mcRank")}, btnTrailer{clip("mcTrailer")};
};

}  // namespace korvale
