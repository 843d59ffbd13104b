#include "modules/lineup/PlayerFetterDescView.h"

#include "data/ThemeColour.h"
#include "modules/lineup/FetterLines.h"
#include "runtime/text/TextField.h"

namespace korvale {

PlayerFetterDescView::PlayerFetterDescView(Skin skin)
    : BaseView(std::move(skin)), scroll_(lines_, {lines_.width(), lines_.height()}) {
    lines_.setMiddle(false);
    lines_.setAutoSize(rt::AutoSize::Left);
}

void PlayerFetterDescView::show(const PlayerInfo& player, const LineupInfo& lineup) {
    const std::string lines = fetterLines(player.srcID, lineup.fieldAndBenchPlayerSrcID(),
                                          {themeColour("hi"), themeColour("text2"), themeColour("text2")}, "<br/>　　");
    lines_.setMarkup(lines.empty() ? "无" : lines);
    scroll_.scrollTo({0, 0}, false);
}

}  // namespace korvale
