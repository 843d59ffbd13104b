#pragma once

#include "data/league/PVPLeagueData.h"
#include "ui/image/PictureSlot.h"
#include "ui/util/Countdown.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <functional>
#include <string>
#include <utility>

namespace korvale {

// Options for requests whose refusal shows an error box, but not after an announcement of the server.
inline CallOptions pageRequest() {
    return {.errorBox = !ProtocolManager::instance().isInBackground()};
}

// Options for requests whose refusal shows no error box.
inline CallOptions silentRefusal(std::function<void(int errCode)> refused = {}) {
    const auto failed = [refused = std::move(refused)](const CallFailure& failure) {
        if (failure.kind == CallFailure::Kind::Refused && refused) refused(failure.errCode);
    };
    return {.failed = failed, .errorBox = false};
}

// Shows the last five results as dots: won, drawn, lost or not played.
template <class Results>
void showForm(BaseView& view, const std::string& dots, const Results& results) {
    for (int i = 0; i < SuperLeague::formShown; ++i)
        view.clip(dots + std::to_string(i)).gotoAndStop(i < results.size() ? 2 - results[i] : 4);
}

// A row with the portraits of both managers.
class TwoFacesRow : public BaseView {
public:
    explicit TwoFacesRow(Skin skin) : BaseView(std::move(skin)) {}
    PictureSlot left{picture("iconL")}, right{picture("iconR")};
};
class FaceRow : public BaseView {
public:
    explicit FaceRow(Skin skin) : BaseView(std::move(skin)) {}
    PictureSlot icon{picture("icon")};
};

// A page of the season, which requests its own data.
class LeaguePanel : public BaseView {
public:
    rt::Signal<SuperLeague::Challenge, std::int32_t> challenged;  // with the opponent's user id

    using BaseView::BaseView;
    virtual void enter() = 0;
    void leave() {
        shown_.end();
        seconds_.stop();
    }

protected:
    rt::Scope shown_;  // connections and requests while the page is shown
    Countdown seconds_;
};

}  // namespace korvale
