/*
 * Presents the star players in an animation and then lets the manager sign one. shownId_ separates
 * the two phases: while it is 0 the presenter's button leads to openChoice(), afterwards to
 * sign(). In the second phase each new player in the middle of the list goes through
 * showCentred(), which updates price, fund and description. List indices equal positions in
 * PlayerSignConfig, so centred() can look up the player directly.
 */
#include "modules/founding/SelectPlayerView.h"

#include "data/tables/SmallTables.h"
#include "data/tables/texts/LanguageConfig.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"
#include "ui/control/ClickSound.h"

#include <fmt/format.h>

#include <array>
#include <utility>

namespace korvale {
namespace {

using namespace std::chrono_literals;
using rt::Property;

constexpr std::int32_t playerPrompt = 2020014;
// Pairs a player's id with the id of his description.
constexpr std::array<std::pair<std::int32_t, std::int32_t>, 6> descriptions{
    {{993005, 2020007}, {993002, 2020008}, {993003, 2020009}, {993024, 2020010}, {993006, 2020011}, {993004, 2020012}}};

rt::ImageRegion portrait(std::int32_t signId) {
    return rt::library().picture(fmt::format("imgAssets.player.newplayer.{}", signId));
}

std::string descriptionOf(std::int32_t signId) {
    for (const auto& [player, words] : descriptions)
        if (player == signId) return LanguageConfig::instance().getHtmlText(words);
    // A player without a pair gets an empty description, but can still be signed.
    return {};
}

// A player's picture, with the same bounds for each player.
class Player final : public rt::Container {
public:
    explicit Player(std::int32_t signId) {
        const auto man = rt::make<rt::Picture>(portrait(signId));
        // Centres the picture in the fixed width of 248: one that is 200 wide starts at x = 24,
        // and a wider one sticks out equally on both sides.
        man->setPosition((size.x - man->width()) / 2, 0);
        add(man);
    }
    rt::Rect localBounds() const override { return {0, 0, size.x, size.y}; }

private:
    static constexpr rt::Point size{248, 552};
};

}  // namespace

SelectPlayerView::SelectPlayerView(ClubFounding& founding)
    : FoundingScene("assets.guide.view.selectPlayer", founding), intro_(rt::library().skin("assets.guide.view.anim")) {
    for (const char* later : {"playerList", "mcLeft", "mcRight", "mcCost", "txtPlayer"}) part(later).setVisible(false);
    players_.look = {
        .minScale = 0.8f, .minBrightness = 0, .showPageDots = false, .align = HDisplayObjectList::Align::Bottom};
    // Stays off until openChoice() makes the list visible.
    players_.scrollEnabled = false;
    const auto& offered = PlayerSignConfig::instance().entries();
    players_.show(int(offered.size()),
                  [](int index) { return rt::make<Player>(PlayerSignConfig::instance().entries().begin()[index].id); });
    players_.clickItem.connect(scope_, [this](int index) { players_.centerOnIndex(index); });
    onTap(scope_, part("mcLeft"), [this] { players_.prev(); });
    onTap(scope_, part("mcRight"), [this] { players_.next(); });
    players_.changeItem.connect(scope_, [this] {
        // Ignores changes before the choice opens, and a return to the player already shown, which
        // would only replay the rise of price and button.
        if (shownId_ != 0 && centred().id != shownId_) showCentred();
    });
    presenter_.next.connect(scope_, [this] { shownId_ == 0 ? openChoice() : sign(); });
    playIntro();
}

void SelectPlayerView::playIntro() {
    rt::Container& stage = clip("mcBg");
    stage.add(intro_);
    int place = 0;
    // place advances for each player, even if the animation has no such picture, so man0 belongs
    // to the first entry, man1 to the second, and so on.
    for (const PlayerSignVo& player : PlayerSignConfig::instance().entries())
        if (auto* man = intro_->findAs<rt::Picture>(fmt::format("man{}/icon", place++)))
            man->setImage(portrait(player.id));
    content().setAlpha(0);
    rt::tweens().to(
        scope_, content(), 0.4, {{Property::Alpha, 1}}, {.onEnd = [this] {
            // The presenter comes only after the animation has ended, so its button can't open the
            // choice earlier.
            intro_->playOnce([this] { presenter_.enter(LanguageConfig::instance().getHtmlText(playerPrompt), 0.4); });
        }});
}

// Hides the presenter to make space for the players.
void SelectPlayerView::openChoice() {
    presenter_.dropButton(0.2);
    // The list and its arrows wait until the figure has left, because they take its space.
    presenter_.leave(0.4, [this] {
        part("txtPlayer").setVisible(true);
        part("mcLeft").setVisible(true);
        part("mcRight").setVisible(true);
        part("playerList").setVisible(true);
        intro_->removeFromParent();
        players_.scrollEnabled = true;
        swing(part("mcLeft"), -8);
        swing(part("mcRight"), 8);
        presenter_.setLabel("签约");
        // Sets shownId_ for the first time, which switches the button to sign() and lets
        // changeItem take effect.
        showCentred();
    });
}

void SelectPlayerView::showCentred() {
    // Has to be read before shownId_ is set below: the first rise takes 0.4 seconds, later ones
    // 0.1.
    const double slide = shownId_ == 0 ? 0.4 : 0.1;
    const PlayerSignVo& player = centred();
    shownId_ = player.id;
    text("mcCost/txtCost").setText(std::to_string(player.price()));
    // Shows what the province has left of the fund, without subtracting this player's price: a
    // fund of 1000 and a province for 300 show 700 for every player.
    text("mcCost/txtGold").setText(std::to_string(founding_.left()));
    text("txtPlayer").setMarkup(descriptionOf(player.id));
    cost_.setVisible(true);
    // Starts as far below its place as the button does and takes the same time, so both rise
    // together.
    cost_.setY(costAt_ + Presenter::below);
    rt::tweens().to(scope_, cost_, slide, {{Property::Y, costAt_}});
    presenter_.raiseButton(slide);
}

// Ignores the button while the list is still moving.
void SelectPlayerView::sign() {
    // The two conditions ensure that the player signed is the one whose price is on the screen.
    if (players_.isMoving() || centred().id != shownId_) return;
    players_.scrollEnabled = false;
    founding_.playerId = shownId_;
    presenter_.dropButton(0.2);
    done.emit();
}

void SelectPlayerView::swing(rt::DisplayObject& arrow, float way) {
    // Read once before the first swing, so repeated swings return to the same place and don't
    // drift.
    const float rest = arrow.x();
    // The period equals the way out and back, 0.4 seconds each.
    rt::frames().repeat(scope_, 800ms, [this, &arrow, rest, way] {
        rt::tweens().to(scope_, arrow, 0.4, {{Property::X, rest + way}},
                        {.ease = rt::Ease::QuadInOut, .onEnd = [=, this, &arrow] {
                             rt::tweens().to(scope_, arrow, 0.4, {{Property::X, rest}}, {.ease = rt::Ease::QuadInOut});
                         }});
    });
}

const PlayerSignVo& SelectPlayerView::centred() const {
    return PlayerSignConfig::instance().entries().begin()[players_.centerIndex()];
}

}  // namespace korvale
