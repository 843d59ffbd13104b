#pragma once

#include "ui/control/HButton.h"

#include <array>
#include <cstdint>

namespace korvale {

// The overview of the fight: a pitch with a button for each battlefield.
class UnionFightView final : public BaseView {
public:
    explicit UnionFightView(Skin skin);

    void refresh() override;

    rt::Signal<std::int32_t> chosen;  // type of the battlefield
    HButton btnRules{clip("mc4")}, btnRecord{clip("mcRecord")}, btnRank{clip("mcRank")}, btnTrailer{clip("mcTrailer")};

private:
    std::array<HButton, 4> buttons_{HButton(clip("mc0")), HButton(clip("mc1")), HButton(clip("mc2")),
                                    HButton(clip("mc3"))};
};

}  // namespace korvale
