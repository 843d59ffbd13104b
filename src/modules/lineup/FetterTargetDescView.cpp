#include "modules/lineup/FetterTargetDescView.h"

#include "data/ThemeColour.h"
#include "modules/lineup/FetterLines.h"
#include "runtime/text/TextField.h"

namespace korvale {

FetterTargetDescView::FetterTargetDescView() : BaseView("assets.player.FetterInfoItemSkin") {
    text("fetterDescTxt").setMiddle(false);
}

void FetterTargetDescView::show(const PlayerInfo& player, const LineupInfo& lineup) {
    text("playerNameTxt").setText(player.config.name);
    text("fetterDescTxt")
        .setMarkup(fetterLines(player.srcID, lineup.fieldAndBenchPlayerSrcID(),
                               {themeColour("hi"), themeColour("text3"), themeColour("hi")}));
}

float FetterTargetDescView::textEnd() {
    rt::TextField& lines = text("fetterDescTxt");
    return lines.y() + lines.textHeight();
}

}  // namespace korvale
