/*
 * Turns a player's bonds into coloured text for two views. linesOf() builds one line per bond with
 * fetterLine(), judging presence by the field and bench of the line-up. One view scrolls the
 * result in a fixed window; the other puts it under the player's name and reports where it ends.
 */
#include "modules/lineup/FetterViews.h"

#include "data/Markup.h"
#include "data/tables/FetterConfig.h"
#include "data/tables/PropConfigUtil.h"
#include "runtime/text/TextField.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

namespace korvale {

namespace {

// In the pale set present members share the grey of the inactive line; in the dark set they have
// the colour of an active bond.
constexpr FetterColours paleColours{0xF9E266, 0xD2D2D2, 0xD2D2D2}, darkColours{0xFBE00B, 0x838181, 0xFBE00B};

std::string linesOf(const PlayerInfo& player, const LineupInfo& lineup, const FetterColours& colours) {
    const std::vector<std::int32_t> present = lineup.fieldAndBenchPlayerSrcID();
    std::vector<std::string> lines;
    for (const FetterVo* fetter : FetterConfig::instance().getPlayerFetters(player.srcID, true))
        lines.push_back(fetterLine(*fetter, present, colours));
    return fmt::format("{}", fmt::join(lines, "<br/>"));
}

}  // namespace

std::string fetterLine(const FetterVo& fetter, std::span<const std::int32_t> present, const FetterColours& colours) {
    const bool active = fetter.isComplete(present);
    const std::uint32_t colour = active ? colours.active : colours.inactive;
    std::vector<std::string> members = PropConfigUtil::getNames(fetter.groups);
    // Members are coloured one by one only while the bond is incomplete; the inner colour lies
    // within that of the whole line.
    for (std::size_t i = 0; !active && i < members.size(); ++i)
        if (std::ranges::find(present, fetter.groups[i]) != present.end())
            members[i] = colorText(members[i], colours.present);
    return colorText(fmt::format("【{}】 {}  {}", fetter.name, fmt::join(members, "、"),
                                 fmt::join(fetter.getBonusTexts(colour), "、")),
                     colour);
}

PlayerFetterDescView::PlayerFetterDescView(Skin skin)
    : BaseView(std::move(skin)), scroll_(lines_, {lines_.width(), lines_.height()}) {
    lines_.setMiddle(false);
    lines_.setAutoSize(rt::AutoSize::Left);
}

void PlayerFetterDescView::show(const PlayerInfo& player, const LineupInfo& lineup) {
    const std::string lines = linesOf(player, lineup, paleColours);
    lines_.setMarkup(lines.empty() ? "无" : lines);
    // Goes back to the top, as the view may still be scrolled from the player shown before.
    scroll_.scrollTo({0, 0}, false);
}

FetterTargetDescView::FetterTargetDescView() : BaseView("assets.player.FetterInfoItemSkin") {
    text("fetterDescTxt").setMiddle(false);
}

void FetterTargetDescView::show(const PlayerInfo& player, const LineupInfo& lineup) {
    text("playerNameTxt").setText(player.config.name);
    text("fetterDescTxt").setMarkup(linesOf(player, lineup, darkColours));
}

// Depends on the current text, so call it after show(). A field at y 40 with text 60 high ends at
// 100.
float FetterTargetDescView::textEnd() {
    rt::TextField& lines = text("fetterDescTxt");
    return lines.y() + lines.textHeight();
}

}  // namespace korvale
