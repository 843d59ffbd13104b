/*
 * Shows notable footballers as an album of double pages, with those the club owns in colour. The
 * constructor rates and sorts the players once; showGroup() filters them by the selected tabs, and
 * showPage() fills the twelve cells from the current page. Swipes and the curls go through turn(),
 * which moves page_ first and animates afterwards. The cells are reused for all pages, so
 * showPage() has to set everything that depends on the player.
 */
#include "data/squad/FightCapacityUtil.h"
#include "data/squad/FormationData.h"
#include "modules/players/PlayerDetailView.h"
#include "runtime/display/Stage.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"
#include "ui/image/Silhouette.h"

#include <algorithm>
#include <array>

namespace korvale {
namespace {

// Two facing pages of six stickers each.
constexpr std::size_t pageSize = 12;
constexpr int famousTabs = 5;
// A shorter horizontal movement counts as a tap.
constexpr float swipe = 20;
constexpr double foldTime = 0.15;
constexpr float fold = 459;  // x of the album's fold in the content
constexpr float restScale = 0.85f, tabWidth = 106, tabHeight = 76;

// A slot of the album: a sticker, or a silhouette if the club doesn't own the player.
class HandbookCell final : public BaseView {
public:
    HandbookCell() : BaseView("assets.pokedex.HandbookCell") {}

    void show(const PlayerConfigInfo& player, bool has) {
        // Frame 1 is for players the club doesn't own; for the others the frame is the quality
        // plus 1.
        clip("ground").gotoAndStop(has ? player.quality + 1 : 1);
        icon_.show(player.bigIconUrl());
        // The plain transform is needed for owned players too, since the cell may have shown a
        // silhouette before.
        picture("icon").setColour(has ? rt::ColourTransform() : silhouette);
        clip("MaxQuality2").setVisible(player.famous > 0);
        clip("MaxQuality2").gotoAndStop(player.famous);
        clip("MaxQuality2").setAlpha(has ? 1 : 0.35f);
        clip("posMark").gotoAndStop(player.pos);
        text("nameTxt").setText(cutName(player.name, 4));
        part("strip").setAlpha(has ? 1 : 0.55f);
        clip("posMark").setAlpha(has ? 1 : 0.75f);
    }

private:
    PictureSlot icon_{picture("icon")};
};

// The album of notable footballers.
class PokedexControl final : public FullScreenModuleControl {
public:
    explicit PokedexControl(ModuleSetup setup);

private:
    std::string_view background() const override { return "teamblur"; }
    void onOpen() override { showGroup(); }

    void arrange(float higher);
    void showGroup();
    void showPage();
    void turn(int by);
    // Rounds up: 25 players give 36 / 12 = 3 pages. An empty group gives 0, which makes
    // showGroup() return to page 0 and turn() refuse to move.
    std::size_t pageCount() const { return (group_.size() + pageSize - 1) / pageSize; }

    // players_ keeps the sorted whole and group_ the part that passes the tabs.
    std::vector<const PlayerConfigInfo*> players_, group_;  // strongest first
    std::size_t page_ = 0;
    TabBar positions_{clip("tabBtns0"), TabBar::Orientation::Vertical}, titles_{clip("tabBtns1")};
    TabBar kinds_{clip("tabBtns2"), TabBar::Orientation::Vertical};
    HButton curl_{clip("curl")}, curlBack_{clip("curlBack")};
    rt::Clip& content_ = clip("mcContent");
    std::array<std::shared_ptr<rt::Container>, 2> pages_{rt::make<rt::Container>(), rt::make<rt::Container>()};
    std::array<HandbookCell, pageSize> cells_;
    std::vector<rt::Point> places_;  // original positions of the position tabs
    float pressedAt_ = 0;
    // Set on release and read by the cells' click handlers, so that a swipe ending on a sticker
    // doesn't open it.
    bool swiped_ = false;
    rt::Scope turning_;
};

PokedexControl::PokedexControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
    const LineupInfo& lineup = FormationData::instance().lineup();
    players_ = PlayerConfig::instance().getPlacedPlayers(quality::purple);
    // Players that aren't open are removed before rating, so they never reach a group.
    std::erase_if(players_, [](const PlayerConfigInfo* player) { return !player->open; });
    // The power is computed once per player and stored beside him, not in each comparison of the
    // sort. It is that of a new PlayerInfo made from the table, not of the club's own player.
    // Equal powers keep their order from the table.
    std::vector<std::pair<std::int32_t, const PlayerConfigInfo*>> rated;
    for (const PlayerConfigInfo* player : players_)
        rated.emplace_back(FightCapacityUtil::playerFightPower(PlayerInfo(player->configId), lineup), player);
    std::ranges::stable_sort(rated, std::greater{}, [](const auto& entry) { return entry.first; });
    std::ranges::transform(rated, players_.begin(), [](const auto& entry) { return entry.second; });

    kinds_.setLockedTabs({1, 2});
    kinds_.lockedClicked.connect(scope_, [](int) { SimpleTips::showTips("功能尚未开启"); });
    positions_.changed.connect(scope_, [this](int) { showGroup(); });
    titles_.changed.connect(scope_, [this](int) { showGroup(); });
    for (TabBar* tabs : {&positions_, &titles_, &kinds_}) tabs->select(0);

    for (int i = 0; i < positions_.tabCount(); ++i) places_.push_back(positions_.tab(i).position());
    for (const auto& page : pages_) {
        // Both pages have their origin at the fold, so that scaling them in turn() narrows them
        // towards it. arrange() subtracts the fold from the stickers' x to match.
        page->setX(fold);
        content_.add(page);
    }
    for (std::size_t i = 0; i < pageSize; ++i) {
        // Cells 0 to 5 go on the left page and 6 to 11 on the right.
        pages_[i / 6]->add(cells_[i].content().shared_from_this());
        cells_[i].content().clicked.connect(scope_, [this, i](rt::PointerEvent&) {
            const std::size_t at = page_ * pageSize + i;
            // Ignores the click that follows a swipe, and cells past the end of the group.
            if (swiped_ || at >= group_.size()) return;
            playClickSound();
            leaveFor(ModuleIds::PlayerDetailModule, group_[at]->configId);
        });
    }
    arrange(0);
    content_.extraHeightChanged.connect(scope_, [this](float by) { arrange(by); });
    content_.pressed.connect(scope_, [this](rt::PointerEvent&) {
        pressedAt_ = rt::stage().pointer().x;
        swiped_ = false;
    });
    content_.released.connect(scope_, [this](rt::PointerEvent&) {
        // Positive when the pointer has moved left. Pressed at 600 and released at 560 gives 40,
        // which is over 20 and turns forward.
        const float way = pressedAt_ - rt::stage().pointer().x;
        swiped_ = std::abs(way) > swipe;
        if (swiped_) turn(way > 0 ? 1 : -1);
    });
    curl_.clicked.connect(scope_, [this] { turn(1); });
    curlBack_.clicked.connect(scope_, [this] { turn(-1); });
}

// Arranges each page in two rows of three stickers. On taller screens they are larger.
void PokedexControl::arrange(float higher) {
    constexpr float designHeight = 430, maxScale = 1.15f, columnWidth = 157, rowHeight = 208, firstRow = 102;
    // `higher` is the extra height: 43 gives 1.1 for both values, while 86 gives 1.2 for the rows
    // but only 1.15 for the stickers. Past the limit only the spacing grows.
    const float grown = 1 + higher / designHeight, scale = std::min(grown, maxScale);
    for (std::size_t i = 0; i < pageSize; ++i) {
        HandbookCell& cell = cells_[i];
        // Columns 0 to 2 lie on the left page and 3 to 5 on the right. Cell 7 gets column 4 and
        // row 0, cell 11 column 5 and row 1.
        const float column = float(i % 3 + i / 6 * 3), row = float(i % 6 / 3);
        cell.content().setScale(scale);
        cell.setPosition(columnWidth * column - fold + cell.width() * (1 - scale) / 2,
                         (firstRow + rowHeight * row) * grown - cell.height() * scale / 2);
    }
}

void PokedexControl::showGroup() {
    turning_.end();
    // A turn that was interrupted may have left a page narrowed.
    for (const auto& page : pages_) page->setScaleX(1);
    for (int i = 0; i < positions_.tabCount(); ++i) {
        rt::DisplayObject& tab = positions_.tab(i);
        const float scale = i == std::max(positions_.selected(), 0) ? 1 : restScale;
        tab.setScale(scale);
        // Computed from the stored positions, so repeated calls don't add up. The right edge and
        // the vertical middle stay in place: at 0.85 the tab moves 15.9 to the right and 5.7 down.
        tab.setPosition(places_[std::size_t(i)].x + tabWidth * (1 - scale),
                        places_[std::size_t(i)].y + tabHeight * (1 - scale) / 2);
    }
    // A selection below 0 counts as the first tab. Position 0 lets all positions through. The
    // titles run downwards, so tab 0 shows famous 4 and tab 4 shows famous 0.
    const int pos = std::max(positions_.selected(), 0), famous = famousTabs - 1 - std::max(titles_.selected(), 0);
    group_ = players_;
    std::erase_if(group_, [&](const PlayerConfigInfo* player) {
        return player->famous != famous || (pos > 0 && player->pos != pos);
    });
    // The page number is kept if the new group has that page, otherwise the album opens at its
    // start.
    if (page_ >= pageCount()) page_ = 0;
    showPage();
}

void PokedexControl::showPage() {
    const std::vector<std::int32_t> owned = FormationData::instance().playerSrcIDs();
    for (std::size_t i = 0; i < pageSize; ++i) {
        // With 25 players, page 2 starts at index 24, so its first cell is filled and the other
        // eleven are hidden.
        const std::size_t at = page_ * pageSize + i;
        cells_[i].setVisible(at < group_.size());
        if (at < group_.size()) cells_[i].show(*group_[at], std::ranges::count(owned, group_[at]->configId) > 0);
    }
    text("txtPage").setText(std::to_string(page_ + 1));
    text("txtMaxPage").setText(std::to_string(pageCount()));
    curl_.setVisible(page_ + 1 < pageCount());
    curlBack_.setVisible(page_ > 0);
}

// Turns the page: it narrows towards the fold, and the next one widens on the other side.
void PokedexControl::turn(int by) {
    if (by < 0 ? page_ == 0 : page_ + 1 >= pageCount()) return;
    // For -1 the unsigned addition wraps around and subtracts 1; the check above ensures that
    // page_ isn't 0 then. Moving page_ before the animation lets a second turn during it count
    // from the new page.
    page_ += std::size_t(by);
    turning_.end();
    for (const auto& page : pages_) page->setScaleX(1);
    // Forward, the right page narrows and the left one widens; backward, the other way round.
    rt::Container &from = *pages_[by > 0 ? 1 : 0], &to = *pages_[by > 0 ? 0 : 1];
    rt::tweens().to(
        turning_, from, foldTime, {{rt::Property::ScaleX, 0}},
        {.ease = rt::Ease::QuadIn, .onEnd = [&, this] {
             // The contents change while the first page has no width. That page then returns to
             // full width with its new stickers, and the other starts from zero.
             showPage();
             from.setScaleX(1);
             to.setScaleX(0);
             rt::tweens().to(turning_, to, foldTime, {{rt::Property::ScaleX, 1}}, {.ease = rt::Ease::QuadOut});
         }});
}

// Makes the album available under its module name.
const ModuleClass<PokedexControl> pokedex("PokedexControl");

}  // namespace
}  // namespace korvale
