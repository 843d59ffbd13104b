/*
 * Builds a gallery sheet of interface controls, set to different states, with lists and a grid of
 * buttons that open message boxes, tips and notices. The table of actions fills the grid, and a
 * click looks up the entry by its index and runs it with the scope of the view. Controls take
 * their clips from the view's skin by name. showWidgets() adds the view and then gives the notice
 * bar its clip, which the notice button relies on.
 */
#include "data/tables/texts/ErrorCodeConfig.h"
#include "runtime/skin/Library.h"
#include "startup/ErrorPanel.h"
#include "tools/pilot/gallery/Gallery.h"
#include "ui/control/AutoButton.h"
#include "ui/control/HNumberStepper.h"
#include "ui/control/RadioGroup.h"
#include "ui/control/SelectButton.h"
#include "ui/control/TabBar.h"
#include "ui/list/ScrollList.h"
#include "ui/msgbox/MsgBox.h"
#include "ui/tips/FightChangeTips.h"
#include "ui/tips/RollNotice.h"
#include "ui/tips/SimpleTips.h"
#include "ui/util/AppUtil.h"

namespace korvale::pilot {
namespace {

// The action of a button at the lower right.
struct Action {
    const char* name;
    // A plain function pointer, so the lambdas in the table can't capture; what they need from the
    // view comes in through the scope.
    void (*run)(rt::Scope&);
};

// Shared callback of the boxes: shows the number it receives, so that one can see which button was
// reported.
void answer(int button) {
    SimpleTips::showTips(fmt::format("回答 {}", button));
}

// The order here is the order of the buttons. A new entry needs no other change, as the list takes
// its length and labels from this table.
const std::vector<Action> actions{
    {"一个按钮", [](rt::Scope& s) { MsgBox::showMsgBox(s, {.message = "余额不足,请联系客服!"}, answer); }},
    {"两个按钮",
     [](rt::Scope& s) {
         MsgBox::showMsgBox(s,
                            {.title = "训练",
                             .message = "是否花费<font color='#FFFF00'>100钻石</font>重新训练?",
                             .buttonLabels = {"取 消", "确 定"}},
                            answer);
     }},
    {"三个按钮",
     [](rt::Scope& s) {
         MsgBox::showMsgBox(s,
                            {.message = "今日抢红包次数已用尽，提升VIP等级能获得更多的次数",
                             .buttonLabels = {"取 消", "充 值", "查看VIP"}},
                            answer);
     }},
    {"倒计时",
     [](rt::Scope& s) {
         MsgBox::showMsgBox(
             s, {.message = "比赛即将开始", .buttonLabels = {"取 消", "确 定"}, .countdown = 5, .countdownButton = 1},
             answer);
     }},
    {"不再提示",
     [](rt::Scope& s) {
         MsgBox::showMemoryBox(s, "gallery", {.message = "确定重置关卡？", .buttonLabels = {"重 置", "取 消"}}, answer);
     }},
    {"不能关闭",
     [](rt::Scope& s) { MsgBox::showMsgBox(s, {.message = "您的帐号在别处登录", .closable = false}, answer); }},
    {"缺少体力", [](rt::Scope&) { MsgBox::showErrorMsgBox(errors::NoEnergy); }},
    {"断线", [](rt::Scope&) { AppUtil::showSocketMsg("服务器断开连接"); }},
    {"等待", [](rt::Scope&) { MsgBox::showWaiting(); }},
    {"提示",
     [](rt::Scope&) {
         // Four tips in direct succession, from very short to long, show how they follow each
         // other and how they cope with length.
         for (const char* text : {"次数不足", "需要VIP2", "相同位置才可以调换位置!",
                                  "对方正在参加比赛，暂时无法挑战，请稍后再来或者选择其他对手"})
             SimpleTips::showTips(text);
     }},
    {"战力",
     [](rt::Scope&) {
         // Static, so the value keeps growing from click to click: the first shows 13023 and
         // 13701, the second 14379 and 15057.
         static int power = 12345;
         FightChangeTips::showTips(power += 678);
         FightChangeTips::showTips(power += 678);
     }},
    {"公告",
     [](rt::Scope&) { RollNotice::instance().showNotice("联盟<font color='#FFFF00'>2级</font>开启联盟商店", 1); }},
    {"长消息",
     [](rt::Scope&) {
         // This call passes neither a scope nor a callback, so no answer is reported.
         MsgBox::showMsgBox(
             {.message = "每天12点和18点可以领取体力，错过的体力可以用钻石补领。联盟等级越高，每次领取的体力越多；"
                         "VIP等级达到5级以后，每天还可以多领取一次。体力达到上限时不能领取，请先完成几场比赛再来。"});
     }},
    {"故障",
     [](rt::Scope&) {
         // Created at the first click and kept until the program ends, because the panel must
         // outlive this call; later clicks reuse it.
         static ErrorPanel panel;
         panel.showError("no service of this kind stands", "BagControl.cpp:42");
     }},
};

// The base class is constructed with the skin before the fields are, which is why their
// initializers can already call clip().
class Widgets final : public BaseView {
public:
    Widgets() : BaseView("sheet.widgets") {
        greyed_.setGreyed(true);
        unusable_.setUsable(false);
        disabled_.setEnabled(false);
        ticked_.setSelected(true);
        // The two switches are made from pictures and have no place in the skin, so their contents
        // are added to a clip here. Both would lie at the same spot without the shift of off_
        // below.
        for (AutoButton* button : {&on_, &off_}) clip("switches").add(button->content().shared_from_this());
        off_.setPosition(112, 0);

        tabs_.setLockedTabs({2});
        tabs_.lockedClicked.connect(scope_, [](int) { SimpleTips::showTips("20级解锁"); });
        radios_.setSelectIndex(0);
        // The range is set before the number. full_ stands at the upper end and stepper_ at the
        // lower, so each can move in one direction only.
        full_.setRange(1, 99);
        full_.setNum(99);
        stepper_.setRange(1, 99);
        stepper_.setNum(1);
        closed_.setNum(0);
        closed_.setEnabled(false);

        std::vector<std::string> names;
        for (int i = 1; i <= 30; ++i) names.push_back(fmt::format("球员{}", i));
        rows_.setData(names);
        // The filler of cells_ ignores its value, so just the count of ten matters here.
        cells_.setData(std::vector<int>{0, 1, 2, 3, 4, 5, 6, 0, 1, 2});
        buttons_.setData(actions);
        // Runs the action with the scope of this view, so whatever it ties to the scope is bound
        // to the view and not to the click.
        buttons_.clicked.connect(scope_, [this](int i) { buttons_[i].run(scope_); });
        rows_.clicked.connect(scope_, [this](int i) { SimpleTips::showTips(rows_[i]); });
    }

private:
    struct Row final : BaseView {
        Row() : BaseView("sheet.widgetRow") {
            // take is initialized before this body runs, so it can be connected here. Each row has
            // its own button and connection.
            take.clicked.connect(scope_, [] { SimpleTips::showTips("已领取"); });
        }
        HButton take{clip("take")};
    };

    HButton normal_{clip("normal")}, greyed_{clip("greyed")}, unusable_{clip("unusable")}, disabled_{clip("disabled")};
    SelectButton check_{clip("check")}, ticked_{clip("ticked")};
    AutoButton on_{rt::library().picture("assets.bitmap.OFF"), rt::library().picture("assets.bitmap.ON")},
        off_{rt::library().picture("assets.bitmap.OFF"), rt::library().picture("assets.bitmap.ON"), false};
    TabBar tabs_{clip("tabs")};
    RadioGroup radios_{clip("radios")};
    HNumberStepper stepper_{clip("stepper")}, full_{clip("full")}, closed_{clip("closed")};
    // The filler writes everything that depends on the item or its state. The index starts at 0,
    // so the first row shows rank 1. The mark is set in both cases, so a row filled again after
    // losing the selection hides it.
    ScrollList<Row, std::string> rows_{
        clip("rows"), {.padding = 4}, [](Row& row, const std::string& name, ListRowState place) {
            row.text("rank").setText(std::to_string(place.index + 1));
            row.text("name").setText(name);
            row.part("chosen").setVisible(place.selected);
        }};
    // Needs no class of its own: plain views are made from the named skin, and the empty filler
    // leaves them as they are.
    ScrollList<BaseView, int> cells_{
        clip("cells"),
        {.orientation = ListOptions::Orientation::Horizontal, .padding = 10, .selectable = false, .snaps = true},
        "assets.unify.benchLockMark",
        [](BaseView&, int) {}};
    // The filler sets the label only; the click is handled through buttons_.clicked in the
    // constructor. Three columns, and no button stays selected.
    ScrollList<BaseView, Action> buttons_{
        clip("actions"),
        {.colNum = 3, .padding = 6, .selectable = false},
        "sheet.widgetAction",
        [](BaseView& row, const Action& action) { row.text("labelTxt").setText(action.name); }};
};

}  // namespace

void showWidgets(Sheet& sheet) {
    const auto& widgets = sheet.add<Widgets>(0, 0);
    // The skin must contain a clip of this name, as the result is dereferenced at once.
    rt::Clip& line = *widgets.find("marqueeHolder");
    RollNotice::instance().init(line);
    line.setVisible(true);
}

}  // namespace korvale::pilot
