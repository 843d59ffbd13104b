/*
 * Keeps an editable copy of a line-up next to the server's. A count of open requests decides which
 * one wins: while it is above zero, renew() leaves the user's edits alone.
 */
#include "modules/lineup/LineupDraft.h"

namespace korvale {

LineupDraft::LineupDraft(bool superLeague) : superLeague_(superLeague) {
    renew();
    LineupNotifier::e().onChangeLineup.connect(scope_, [this](const LineupInfo& lineup) {
        if (lineup.isSuperLeague() == superLeague_) renew();
    });
}

const LineupInfo& LineupDraft::serverLineup() const {
    return FormationData::instance().lineup(superLeague_);
}

void LineupDraft::renew() {
    if (awaited_ > 0) return;
    const LineupInfo& lineup = serverLineup();
    formID_ = lineup.formID;
    players_ = lineup.players;
    bench_ = lineup.benchPlayers;
    changed.emit();
}

void LineupDraft::change(const FormationLayout::Slots<PlayerPtr>& players, const std::vector<PlayerPtr>& bench,
                         std::int32_t formID, Done done, std::optional<std::int32_t> tacticsId) {
    players_ = players;
    bench_ = bench;
    formID_ = formID;
    ++awaited_;
    changed.emit();
    const auto answered = [this, done = std::move(done)](Outcome outcome) {
        // The count has to fall first, or renew() would return early. With two requests open, the
        // first answer lowers it to 1 and the draft stays; the second resets the draft, whatever
        // the outcome.
        --awaited_;
        renew();
        if (done) done(outcome);
    };
    FormationData::instance().changeLineup(players_, bench_, formID_, rt::bound(scope_, answered), superLeague_,
                                           tacticsId.value_or(superLeague_ ? serverLineup().tacticsId : 1));
}

}  // namespace korvale
