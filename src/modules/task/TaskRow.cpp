/*
 * Fills one row of a task list and draws the progress ring, which the rows of the main tasks use
 * too. The bar is looked up once at construction and the sign at each showing, so one class serves
 * skins with and without them.
 */
#include "modules/task/TaskRow.h"

#include "data/ThemeColour.h"
#include "ui/image/Sector.h"

#include <fmt/format.h>

namespace korvale {

void drawTaskRing(rt::Shape& ring, const TaskInfo& task, float radius) {
    // Drawing adds to the shape, so without this the sectors of earlier calls would remain.
    ring.clear();
    drawSector(ring, {}, radius, task.fraction(),
               rt::Colour(task.isComplete() ? themeColour("hi") : themeColour("turf")));
}

TaskRow::TaskRow(const char* skin) : BaseView(skin) {
    if (auto* bar = find<rt::DisplayObject>("bar")) bar_.emplace(*bar);
}

void TaskRow::show(const TaskInfo& task, ListRowState place) {
    text("nameTxt").setText(task.name);
    text("stepTxt").setText("进度:" + task.progress());
    const std::uint32_t score = task.scoreReward();
    const char* label = task.type == TaskInfo::TYPE_UNION ? "联盟经验" : "积分";
    // A score of 0 empties the field, so that no text of a task shown before is left.
    text("scoreTxt").setText(score > 0 ? fmt::format("{}:{}", label, score) : "");
    part("completeMark").setVisible(task.isComplete());
    part("selectMark").setVisible(place.selected);
    // Rows 1, 3, 5 and so on are tinted, unless the selection mark takes the place of the tint.
    part("bg").setVisible(place.index % 2 == 1 && !place.selected);
    const bool onPaper = place.selected || task.type == TaskInfo::TYPE_UNION;
    for (const char* field : {"nameTxt", "stepTxt", "scoreTxt"})
        text(field).setTextColour(onPaper ? themeColour("night") : themeColour("text2"));
    if (bar_) bar_->show(task.fraction());
    // What follows needs the sign; anything meant for all skins belongs above this line.
    if (!find("deed")) return;
    constexpr float radius = 41;
    drawTaskRing(shape("deed/ring"), task, radius);
    clip("deed/sign").gotoAndStop(task.parentType);
}

}  // namespace korvale
