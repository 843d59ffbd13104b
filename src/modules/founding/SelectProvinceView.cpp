/*
 * Lets the manager choose his home province from a list or on the map. The presenter's button
 * leads through the steps Welcome, Task and Choice, and a searchlight wanders over the map until
 * openList() ends it. Clicks on list and map both end in choose(), which moves the highlight and
 * shows the price. The last press of the button copies current_ to founding_ and emits done.
 */
#include "modules/founding/SelectProvinceView.h"

#include "data/Markup.h"
#include "data/tables/SmallTables.h"
#include "runtime/Frames.h"
#include "runtime/base/Random.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/control/ClickSound.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <tuple>

namespace korvale {
namespace {

using namespace std::chrono_literals;
using rt::Property;

const std::string welcome =
    "欢迎来到Korvale，准备好" + highlight("创造") + "属于" + highlight("你的足球王朝") + "了吗？";
// The blanks leave space for an icon and a number.
const std::string task =
    "首先请" + highlight("设立") + "您的" + highlight("主场位置") + "，在不同的位置建立，花费      不一样";
const std::string fund = "您的初始建队基金有          ，在此区域" + highlight("建立") + "球队需要" + highlight("消耗");

constexpr float listWidth = 344;
constexpr auto searchPause = 3s;
constexpr double searchTime = 2.4;
constexpr rt::Point pool{176, 104};  // half the size of the light spot
// Far enough to darken all letters: a panel at x = 0 is more than five times the spot's half width
// away.
constexpr rt::Point nowhere{-1000, 0};
constexpr float lamps = 8, beam = 260;

std::string area(std::int32_t id) {
    return fmt::format("mcMap/CN_{}", id);
}
std::string panelOf(std::int32_t id) {
    return fmt::format("mcMap/panel_{}", id);
}

rt::Point middleOf(const rt::DisplayObject& panel) {
    return {panel.x() + 49.5f, panel.y() + 39.9f};
}

void fillRow(BaseView& row, const ProvinceData& province, ListRowState place) {
    const auto write = [&](const char* name, const std::string& text, std::uint32_t colour) {
        row.text(name).setText(text);
        // On the selected row one colour replaces the three separate ones.
        row.text(name).setTextColour(place.selected ? themeColour("night") : colour);
    };
    write("nameTxt", province.name, themeColour("text"));
    write("numberTxt", std::to_string(province.number), themeColour("text2"));
    write("moneyTxt", std::to_string(province.money), themeColour("hi"));
    row.part("stripe").setVisible(place.index % 2 == 0);
    row.part("select").setVisible(place.selected);
    row.clip("people").gotoAndStop(place.selected ? 2 : 1);
}

}  // namespace

std::vector<ProvinceData> ProvinceData::all(const wire::GetProvincesInfoRspMsg& figures) {
    std::vector<ProvinceData> provinces;
    // Starts from the table, so a province that the server leaves out keeps the table's number and
    // price.
    for (const ProvinceVo& province : ProvinceConfig::instance().map())
        provinces.push_back({province.id, province.name, province.number, province.gold});
    for (const wire::ProvinceInfo& info : figures.privince_info()) {
        const auto at = std::ranges::find(provinces, info.id(), &ProvinceData::id);
        // An id that the table doesn't know has no name to show, so it is skipped.
        if (at == provinces.end()) continue;
        at->number = info.number();
        at->money = info.gold();
    }
    // Lowest number first, then lowest price: (3, 200) comes before (3, 500), and that before (5,
    // 100). Full ties keep the order of the table.
    std::ranges::stable_sort(provinces, {}, [](const ProvinceData& p) { return std::tuple(p.number, p.money); });
    return provinces;
}

SelectProvinceView::SelectProvinceView(ClubFounding& founding, const wire::GetProvincesInfoRspMsg& figures)
    : FoundingScene("assets.guide.view.selectProvince", founding),
      list_(clip("mcList/provinceList"), {.padding = 4, .showScrollBar = false}, "assets.guide.view.provinceItem",
            fillRow) {
    for (const char* later : {"mcList", "mcName", "mcGold", "txtGold"}) part(later).setVisible(false);
    text("txtGold").setText(std::to_string(NewbieStepEnum::foundingFund));
    // Must come before the loop below and before enter(), which both go through list_.data().
    list_.setData(ProvinceData::all(figures));
    list_.clicked.connect(scope_, [this](int row) {
        if (step_ == Step::Choice) choose(list_[row]);
    });
    // A province can also be chosen on the map.
    for (const ProvinceData& province : list_.data()) {
        // Keeps the area from taking taps that are meant for the panel.
        part(area(province.id)).setInteractive(false);
        part(panelOf(province.id)).clicked.connect(scope_, [this, id = province.id](rt::PointerEvent&) {
            // Selecting in the list as well keeps the marked row and the map in step.
            if (step_ != Step::Choice || !list_.select(id)) return;
            playClickSound();
            choose(*list_.selected());
        });
    }
    presenter_.next.connect(scope_, [this] { next(); });
    enter();
}

void SelectProvinceView::enter() {
    content().setAlpha(0);
    rt::tweens().to(scope_, content(), 0.2, {{Property::Alpha, 1}});
    rt::frames().after(scope_, 400ms, [this] { presenter_.enter(welcome); });
    // Places the light at once, since the first move starts only after searchPause.
    aimSearchlight(spot_);
    // search_ is separate from scope_, so openList() can stop the light without stopping other
    // animations. A move takes 2.4 of the 3 seconds, which leaves a rest of 0.6.
    rt::frames().repeat(search_, searchPause, [this] { moveSearchlight(); });
}

// Until the player can choose, a searchlight moves from province to province.
void SelectProvinceView::moveSearchlight() {
    const std::int32_t id = rt::randomElement(list_.data()).id;
    const rt::Point to = middleOf(part(panelOf(id)));
    // Tweens the coordinates in spot_ itself, so the next move starts where this one ended.
    rt::tweens().to(search_, &spot_, searchTime, {{spot_.x, to.x}, {spot_.y, to.y}},
                    {.ease = rt::Ease::QuadInOut, .onStep = [this] { aimSearchlight(spot_); }});
}

void SelectProvinceView::aimSearchlight(rt::Point spot) {
    part("mcMap/light").setX(spot.x);
    // Stretches the beam from the lamps at y = 8 down to the spot: for y = 138 the scale is (138 -
    // 8) / 260 = 0.5.
    part("mcMap/light/beam").setScaleY((spot.y - lamps) / beam);
    // The pool is placed by its upper edge, so half its height is subtracted.
    part("mcMap/light/pool").setY(spot.y - pool.y);
    for (const ProvinceData& province : list_.data()) {
        const std::string panel = panelOf(province.id);
        const rt::Point away = middleOf(part(panel)) - spot;
        // Falls from 1 in the middle of the spot to 0 at its elliptical edge. A panel 88 to the
        // side gets 0.5 and is lightened by 55. Beyond the edge the value would be negative, so it
        // is cut off at 0.
        const float lit = std::max(0.f, 1 - std::hypot(away.x / pool.x, away.y / pool.y));
        part(panel + "/letter").setColour(rt::ColourTransform::lighten(std::round(110 * lit)));
    }
}

void SelectProvinceView::next() {
    switch (step_) {
        case Step::Welcome:
            step_ = Step::Task;
            presenter_.say(task);
            clip("mcGold").gotoAndStop(1);
            part("mcGold").setVisible(true);
            return;
        case Step::Task:
            return openList();
        case Step::Choice:
            founding_.provinceId = current_.id;
            founding_.provinceGold = current_.money;
            // Blocks further clicks on the button, so done is emitted once.
            presenter_.dropButton(0.2);
            return done.emit();
    }
}

void SelectProvinceView::openList() {
    presenter_.say(fund);
    clip("mcGold").gotoAndStop(2);
    part("txtGold").setVisible(true);
    // Ends the running move before the letters are darkened. Its next step would light them again.
    search_.end();
    aimSearchlight(nowhere);
    part("mcMap/light").setVisible(false);

    rt::DisplayObject& list = part("mcList");
    const float rest = list.x();
    // The list slides in from 344 to the right of its place.
    list.setX(rest + listWidth);
    list.setVisible(true);
    rt::tweens().to(scope_, list, 0.5, {{Property::X, rest}});
    step_ = Step::Choice;
    list_.selectIndex(0);
    part("mcName").setVisible(true);
    // Chooses the first row of the sorted list right away, so current_ holds a province whenever
    // the button ends the Choice step.
    choose(list_[0]);
}

void SelectProvinceView::choose(const ProvinceData& province) {
    // Choosing the same province again would only replay its animation.
    if (province.id == current_.id) return;
    // An id of 0 means that nothing has been chosen yet, so there is no highlight to remove.
    if (current_.id != 0) light(current_.id, false);
    current_ = province;
    light(current_.id, true);
    text("mcName/nameTxt").setText(province.name);
    text("mcName/costTxt").setText(std::to_string(province.money));
}

// Names of provinces that have been selected stay on the map.
void SelectProvinceView::light(std::int32_t provinceId, bool current) {
    // Only the current province shows its area, and the animation in it plays just when it becomes
    // current.
    part(area(provinceId)).setVisible(current);
    if (current) clip(area(provinceId) + "/show").playOnce();
    rt::TextField& name = text(fmt::format("mcMap/txt_CN_{}", provinceId));
    name.setTextColour(current ? themeColour("night") : themeColour("text"));
    name.setVisible(true);
}

}  // namespace korvale
