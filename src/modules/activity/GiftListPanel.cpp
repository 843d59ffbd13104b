/*
 * Shows the steps of an activity as a scrolling list, from a page that a reader function builds.
 * refresh() stores a new page and passes its rows to the list. A row view only signals a click;
 * the panel finds the row behind it, asks for payment if the action is Take or Buy, and sends the
 * request. The progress exists twice, in the page and as the animated value that the track is
 * drawn from, which catches up while no pop-up covers the panel.
 */
#include "data/bags/Gains.h"
#include "modules/activity/GiftList.h"
#include "modules/store/Purchase.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "runtime/text/TextField.h"
#include "ui/control/FillBar.h"
#include "ui/control/HButton.h"
#include "ui/control/TextFieldTool.h"
#include "ui/list/ScrollList.h"
#include "ui/module/PopLayerManager.h"
#include "ui/rewards/GoodsStrip.h"
#include "ui/util/Countdown.h"
#include "ui/util/DateUtil.h"

#include <algorithm>

namespace korvale {
namespace {

using ButtonAction = GiftRow::PressAction;

class GiftRowView : public BaseView {
public:
    rt::Signal<> pressed;

    GiftRowView() : BaseView("assets.activity.GiftRowSkin") {
        for (HButton* button : {&first_, &more_, &go_, &tell_})
            button->clicked.connect(scope_, [this] { pressed.emit(); });
        setSize(928, 124);
    }

    // `isFirst`: the first row with a reward to take. Only its button is green.
    void show(const GiftRow& row, bool isFirst) {
        const bool isTaken = row.mark == GiftRow::Mark::Taken, isMissed = row.mark == GiftRow::Mark::Missed;
        // A Take row is ready wherever it stands, a Buy row only if it is the first one that
        // opens. Ready then overrides the mark on the step.
        const bool isReady = row.action == ButtonAction::Take || isFirst;
        step_.show(row.id, row.goal, isReady ? RewardTrackStep::State::Ready : stateOf(row.mark));
        clip("ground").gotoAndStop(isReady ? 2 : 1);
        part("gift").setAlpha(isTaken ? 0.45f : 1);
        // With a kind and no bar, the three lines move down by 13: the kind to 18, the title to
        // 37, the note to 75. Without a kind the title is at 18; the note is at 62, or at 86 below
        // a bar.
        const float down = row.kind.empty() || row.fraction >= 0 ? 0 : 13;  // centres rows with three lines only
        text("gift/kindTxt").setText(row.kind);
        text("gift/kindTxt").setY(5 + down);
        showTitle(row, down);
        part("gift/progress").setVisible(row.fraction >= 0);
        bar_.show(row.fraction);
        text("gift/progressTxt").setY(row.fraction >= 0 ? 86 : 62 + down);
        text("gift/progressTxt").setMarkup(row.note);
        // The free space is measured from the title and the note, so both must have their text by
        // now.
        goods_.show(row.goods, freeBesideText(row));
        part("takeMark").setVisible(isTaken);
        part("timeoutMark").setVisible(isMissed);
        HButton* shown = buttonOf(row.action, isFirst);
        for (HButton* button : {&first_, &more_, &go_, &tell_}) button->setVisible(button == shown);
        if (shown) shown->setLabel(row.button);
    }
    RewardTrackStep& step() { return step_; }

private:
    static constexpr float gem = 28;  // space for the diamond before the title

    // Returns the free space between the text and the place of three goods.
    float freeBesideText(const GiftRow& row) {
        if (row.fraction >= 0) return 0;  // the progress bar fills it
        constexpr float gap = 12;
        const rt::TextField &title = text("gift/titleTxt"), &note = text("gift/progressTxt");
        // The longer of the two lines counts. If it ends at 300 and the goods begin at 400, 88
        // remain after the gap of 12.
        const float end = std::max(title.x() + title.textWidth(), note.x() + note.textWidth());
        return part("gift/mcContent").x() - end - gap;
    }

    void showTitle(const GiftRow& row, float down) {
        rt::TextField& title = text("gift/titleTxt");
        const float indent = row.goal.inDiamonds ? gem : 0;
        part("gift/gem").setVisible(row.goal.inDiamonds);
        // Starts from the place and width saved at construction, so repeated calls don't shift the
        // title further. With the diamond it begins 28 later and is 28 narrower, which keeps its
        // right edge in place.
        title.setX(titlePlace_ + indent);
        title.setWidth(titleWidth_ - indent);
        title.setY(row.kind.empty() ? 18 : 24 + down);
        part("gift/gem").setY(title.y() + 6);
        title.setMarkup(row.title);
        if (row.kind.empty())
            TextFieldTool::fitLine(title, {24, 21, 19});
        else
            TextFieldTool::fitLine(title, {21, 19});
    }

    static RewardTrackStep::State stateOf(GiftRow::Mark mark) {
        switch (mark) {
            case GiftRow::Mark::Taken:
                return RewardTrackStep::State::Taken;
            case GiftRow::Mark::Missed:
                return RewardTrackStep::State::Missed;
            default:
                return RewardTrackStep::State::Open;
        }
    }

    HButton* buttonOf(ButtonAction action, bool isFirst) {
        switch (action) {
            case ButtonAction::Take:
            case ButtonAction::Buy:
                return isFirst ? &first_ : &more_;
            case ButtonAction::Go:
                return &go_;
            case ButtonAction::Tell:
                return &tell_;
            default:
                return nullptr;
        }
    }

    RewardTrackStep step_{clip("step")};
    HButton first_{clip("drawBtn")}, more_{clip("moreBtn")}, go_{clip("gotoBtn")}, tell_{clip("tellBtn")};
    GoodsStrip goods_{clip("gift/mcContent"), 0.89f, GoodsStrip::Align::Centre};
    FillBar bar_{part("gift/progress/bar")};
    const float titlePlace_ = text("gift/titleTxt").x(), titleWidth_ = text("gift/titleTxt").width();
};

// The panel of an activity with steps.
class GiftListPanel final : public ActivityPanelBase {
public:
    explicit GiftListPanel(GiftPage (*read)()) : ActivityPanelBase("assets.activity.GiftListSkin"), read_(read) {
        button_.clicked.connect(scope_, [this] {
            // The request is copied into the callback, because a refresh can replace page_ before
            // the question is answered.
            askToPay(shown_, page_.cost.diamonds, page_.cost.purpose, [this, press = page_.press] { send(press); });
        });
        rows_.layoutChanged.connect(scope_, [this] { showTrack(); });
    }

private:
    void onEnter() override {
        isNew_ = true;
        PopLayerManager::instance().coveredChanged.connect(shown_, [this](bool) { animateProgress(); });
    }

    void onLeave() override { countdown_.stop(); }

    void refresh() override {
        page_ = read_();
        // Each refresh restarts the countdown with the time of the new page; when no seconds are
        // left, the page is read again.
        countdown_.start(double(DateUtil::remainingSeconds(page_.changes)), [this](int left) {
            if (left == 0) refresh();
        });
        // Must be set before rows_.update(), since the rows compare their index with it. Rows with
        // Go, Take and Buy give 1. If no row opens, it equals the number of rows: no button is
        // green, and showNext() scrolls only if the page names a row.
        first_ = int(std::ranges::find_if(page_.rows, &GiftRow::opens) - page_.rows.begin());
        text("txtTime").setMarkup(page_.period);
        text("txtRest").setMarkup(page_.about);
        TextFieldTool::fitLine(text("txtRest"), {20, 19, 18});
        button_.setVisible(!page_.button.empty());
        button_.setLabel(page_.button);
        button_.setUsable(page_.usable && !isBusy());
        rows_.update(page_.rows);
        // An empty page leaves isNew_ set, so the first page with rows still gets its jump.
        if (page_.rows.empty()) return;
        if (std::exchange(isNew_, false)) {
            // The first page after opening shows its progress at once. A tween that is still
            // running would overwrite the value.
            rt::tweens().stop(this);
            shownProgress_ = page_.progress;
            showNext();
        }
        showTrack();
        animateProgress();
    }

    // Moves the ball only while no pop-up covers the panel, such as the one for payments.
    void animateProgress() {
        if (shownProgress_ == page_.progress || PopLayerManager::instance().covered()) return;
        rt::tweens().to(shown_, this, 0.5, {rt::TweenedValue(shownProgress_, page_.progress)},
                        {.delay = rt::Seconds(0.3), .onStep = [this] { showTrack(); }});
    }

    void showNext() {
        const int next = page_.next.value_or(first_);
        if (next < rows_.count()) rows_.scrollToIndex(next, true);
    }

    void showTrack() {
        for (int i = 0; i < rows_.count(); ++i) {
            GiftRowView* row = rows_.rowAt(i);
            // A row can be without a view. The track is drawn again on layoutChanged, which
            // reaches views that appear later.
            if (!row) continue;
            if (page_.track == GiftPage::Track::None)
                row->step().hideTrack();
            else
                row->step().showTrack(i, rows_.count(), shownProgress_, page_.track == GiftPage::Track::Ball);
        }
    }

    void press(const GiftRow& row) {
        if (!row.opens()) return send(row.press);
        // The row is copied, because the list can be updated before the player answers.
        askToPay(shown_, row.cost.diamonds, row.cost.purpose, [this, row] { take(row); });
    }

    // Holds the reward back until the step's disc has turned over, then scrolls to the next one.
    void take(const GiftRow& row) {
        send([this, press = row.press, id = row.id](const Done& done) {
            press(rt::bound(shown_, [this, id, done, hold = Gains::instance().hold()](Outcome outcome) {
                done(outcome);
                // done() runs first and may change the rows, so the row is searched again by its
                // id. If it isn't marked as taken now, for example after a failure, nothing
                // scrolls.
                const int index = rows_.indexOf(id);
                if (index < 0 || rows_[index].mark != GiftRow::Mark::Taken) return;
                // The timer's copy of the hold keeps the reward back until the disc has turned.
                rt::frames().after(shown_, RewardTrackStep::turning, [this, hold] { showNext(); });
            }));
        });
    }

    GiftPage (*read_)();
    GiftPage page_;
    int first_ = 0;              // index of the first row with a reward to take
    double shownProgress_ = -1;  // the animated progress
    bool isNew_ = true;
    Countdown countdown_;
    HButton button_{clip("btnGet")};
    ScrollList<GiftRowView, GiftRow, &GiftRow::id> rows_{
        clip("listHolder"),
        {.padding = 4, .selectable = false},
        [this] {
            auto row = std::make_unique<GiftRowView>();
            row->pressed.connect(scope_, [this, view = row.get()] {
                // The index is looked up at the click, not stored with the view, as the rows may
                // have changed since the view was made. A negative index means that the view has
                // no row.
                if (const int index = rows_.indexOf(*view); index >= 0) press(rows_[index]);
            });
            return row;
        },
        [this](GiftRowView& view, const GiftRow& row, ListRowState place) { view.show(row, place.index == first_); }};
};

}  // namespace

std::unique_ptr<ActivityPanelBase> makeGiftListPanel(GiftPage (*read)()) {
    return std::make_unique<GiftListPanel>(read);
}

}  // namespace korvale
