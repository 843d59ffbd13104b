/*
 * Runs the screen for the super league line-up around one shared draft. The eleven view and the
 * formation pop-up both work on that draft, and its change signal leads to refresh(), which
 * rewrites the texts. The buttons for the bench and the tactics leave for other modules.
 */
#include "data/Markup.h"
#include "modules/league/LeagueCondition.h"
#include "modules/lineup/ElevenView.h"
#include "modules/lineup/FormationChoosePopup.h"
#include "modules/lineup/LineupTab.h"
#include "runtime/text/TextField.h"
#include "ui/Screens.h"

namespace korvale {
namespace {

constexpr ModuleId<bool> bench{ModuleIds::BenchPlayerModule.name}, tactics{ModuleIds::LineupTactics.name};

// The screen of the super league line-up and its fatigue.
class SuperLeagueAdjustControl final : public FullScreenModuleControl {
public:
    explicit SuperLeagueAdjustControl(ModuleSetup setup) : FullScreenModuleControl(std::move(setup)) {
        draft_.changed.connect(scope_, [this] { refresh(); });
        eleven_.strengthened.connect(scope_, [this](const PlayerPtr& player) {
            leaveFor(LineupTab::module, {LineupTab::Players, player, true});
        });
        btnBench_.setPressScale(1.03f);
        btnBench_.clicked.connect(scope_, [this] { leaveFor(bench, true); });
        btnTactics_.clicked.connect(scope_, [this] { leaveFor(tactics, true); });
        btnChange_.clicked.connect(scope_, [this] {
            // The pop-up is built at the first click and then kept, tied to the same draft.
            if (!formations_) formations_.emplace(draft_);
            formations_->open();
        });
    }

private:
    std::string_view background() const override { return "team"; }
    void onOpen() override {
        // The draft is renewed first, so the screen has a line-up to work with while the request
        // is under way.
        draft_.renew();
        // The players' fatigue is only sent on request.
        FormationData::instance().requestSuperLeagueLineup();
    }

    void refresh() override {
        // Power and fatigue come from the line-up held by the server, but the formation name below
        // comes from the draft.
        const LeagueCondition condition(draft_.serverLineup());
        const std::string lost =
            condition.lost > 0 ? colorText(fmt::format("(-{})", condition.lost), themeColour("bad")) : "";
        // A loss follows the power in brackets, as in "5200(-300)".
        text("fight").setMarkup(std::to_string(condition.power) + lost);
        text("statu").setMarkup(condition.description());
        text("formation").setText(FormationData::formationName(draft_.formID()));
    }

    // Must stay ahead of the views that use it: members are built in this order and destroyed in
    // reverse.
    LineupDraft draft_{true};
    ElevenView eleven_{skin(), draft_};
    HButton btnBench_{clip("benchBtn")}, btnTactics_{clip("tacticsBtn")}, btnChange_{clip("btnChange")};
    std::optional<FormationChoosePopup> formations_;
};

const ModuleClass<SuperLeagueAdjustControl> adjust("SuperLeagueAdjustControl");

}  // namespace
}  // namespace korvale
