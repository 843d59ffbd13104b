/*
 * Holds the local copy of the player's club: its details, members, applicants, log and today's
 * donations. Requests fill it, and the push handlers registered in the constructor keep it
 * current; both announce changes through UnionNotifier. An empty info_ means that no club is
 * known, and handlers that need one return early. A full load runs requestInfo first and then the
 * details, while losing the club clears everything through reset.
 */
#include "data/club/UnionData.h"

#include "data/Entries.h"
#include "data/ErrorCodes.h"
#include "data/Markup.h"
#include "data/Notifiers.h"
#include "data/bags/BagData.h"
#include "data/bags/Gains.h"
#include "data/tables/league/ClubConfig.h"
#include "data/tasks/TaskData.h"
#include "data/user/UserData.h"
#include "protocol/ProtocolManager.h"
#include "runtime/base/Contains.h"
#include "runtime/base/Numbers.h"

#include "club.pb.h"

#include <fmt/format.h>

#include <algorithm>
#include <memory>

namespace korvale {
namespace {

// Used by maxMemberNum while no club is known or its limit isn't positive.
constexpr std::int32_t defaultMemberLimit = 35;
constexpr rt::Millis celebrationCheckInterval{300};

bool isSelf(std::int32_t userId) {
    return userId == UserData::instance().userInfo.id;
}

void showError(std::int32_t errCode) {
    ProtocolManager::instance().host().showErrorMsgBox(errCode);
}

}  // namespace

UnionData::UnionData() {
    auto& notifier = UnionNotifier::e();
    net().on<wire::ClubMemberActionPushRspMsg>(scope_, [this](const auto& push) { membersChanged(push); });
    net().on<wire::ClubOtherChannelContributionPushRspMsg>(scope_, [this, &notifier](const auto& push) {
        if (!info_) return;
        // Taken before the experience grows, for the comparison with the new level below.
        const std::int32_t level = info_->lv();
        info_->exp = rt::saturatingAdd(info_->exp, push.contribution());
        // The member can be missing, for example before the member list has arrived. The club's
        // experience counts anyway.
        if (UnionMemberInfo* member = info_->getMember(push.user_id()))
            member->contribution = rt::saturatingAdd(member->contribution, push.contribution());
        announce(notifier.onUnionExpAdd, push.contribution());
        // A new level brings a higher member limit and another rank.
        if (ClubConfig::instance().getClubLevel(info_->exp) > level) refresh();
    });
    net().on<wire::ClubContributionPushRspMsg>(scope_, [this, &notifier](const auto& push) {
        // Counts donations of the whole club, so today_.open, which concerns the player alone,
        // stays as it is.
        ++today_.count;
        today_.points = rt::saturatingAdd(today_.points, push.day_contribution());
        announce(notifier.onMemberDonate, push.day_contribution());
    });
    net().on<wire::ClubLogPushRspMsg>(scope_, [this, &notifier](const auto& push) {
        // An entry pushed before the first load is dropped, since requestLogs replaces the whole
        // list with its answer.
        if (!logsLoaded_) return;
        logs_.insert(logs_.begin(), UnionLogInfo(push.club_logs()));
        announce(notifier.onAddLog);
    });
    net().on<wire::ClubManifestoPushRspMsg>(scope_, [this, &notifier](const auto& push) {
        if (!info_) return;
        info_->desc = push.manifesto();
        announce(notifier.onUnionDescChange);
    });
    net().on<wire::ClubApplyMemberPushRspMsg>(scope_, [this, &notifier](const auto& push) {
        const UnionMemberInfo applicant(push.club_members());
        // Someone who applies again moves to the front instead of appearing twice.
        std::erase_if(applyList_, [&](const UnionMemberInfo& other) { return other.id == applicant.id; });
        applyList_.insert(applyList_.begin(), applicant);
        announce(notifier.onUserApplyJion, applicant);
    });
    net().on<wire::ClubApplyPassPushRspMsg>(scope_, [this, &notifier](const auto&) {
        // Survives the reload below because reset doesn't touch this flag. It stays set until
        // markSeen or left clears it.
        agreedUnseen_ = true;
        reload([this, &notifier](Outcome) {
            // The outcome can be ignored here: reload has emptied info_, so it has a value only if
            // a club was received.
            if (info_) showDecision(escapeMarkup(info_->name) + "欢迎你！");
            announce(notifier.onSelfApplyBeAgree);
        });
    });
}

void UnionData::membersChanged(const wire::ClubMemberActionPushRspMsg& push) {
    if (!info_) return;
    auto& notifier = UnionNotifier::e();
    const NotificationBatch batch;
    if (push.is_out()) {
        for (const wire::ClubMemberMsg& gone : push.members()) {
            // lost discards the club, so the loop has to end here and the remaining entries no
            // longer matter.
            if (isSelf(gone.user_id())) return lost();
            memberLeft(gone.user_id());
        }
        return;
    }
    for (const wire::ClubMemberMsg& entry : push.members()) {
        // Without is_out, a known member means a changed job and an unknown one means a new
        // member.
        if (UnionMemberInfo* member = info_->getMember(entry.user_id())) {
            member->job = entry.job();
            announce(notifier.onMemberJobChange, *member);
            if (isSelf(member->id)) requestApplyList({});  // members get no pushes of applications
        } else if (push.members_size() == 1) {
            // A new member is added only from a push with a single entry. Unknown members among
            // several entries are skipped.
            const UnionMemberInfo joined(entry);
            info_->addMember(joined);
            // Whoever has joined is no longer an applicant.
            std::erase_if(applyList_, [&](const UnionMemberInfo& applicant) { return applicant.id == joined.id; });
            announce(notifier.onAddMember, joined);
        }
    }
    info_->setMembers(info_->members());  // sorts them again
}

void UnionData::memberLeft(std::int32_t userId) {
    // Does nothing for an unknown member, so a dismissal reported both by the answer in act and by
    // a push is announced once.
    if (const UnionMemberInfo* member = getMember(userId)) {
        // Must come before the removal, since the pointer refers to an entry of info_.
        announce(UnionNotifier::e().onDelMember, *member);
        info_->removeMember(userId);
    }
}

// Leaves agreedUnseen_ alone, because reload also runs right after an application was accepted.
void UnionData::reset() {
    info_.reset();
    applyList_.clear();
    logs_.clear();
    logsLoaded_ = false;
    // Clears `taken` as well, so hasAward stays false until the donations are loaded again.
    today_ = {};
}

// Shows the tip after a running match, a celebration or the loading panel.
void UnionData::showDecision(const std::string& tip) {
    if (!TaskData::isHeld() && !Gains::isHeld()) return announce(TipNotifier::e().onTip, tip);
    // Checks again after 300 ms, as often as needed, until neither tasks nor gains are held.
    rt::frames().after(scope_, celebrationCheckInterval, [this, tip] { showDecision(tip); });
}

void UnionData::lost() {
    // Needs a club: the name has to be read before left clears info_.
    showDecision(fmt::format("你已不在{}，看看别的联盟吧", escapeMarkup(info_->name)));
    left();
}

// Shared end of leaving voluntarily and of losing the club. Only lost shows a tip as well.
void UnionData::left() {
    reset();
    agreedUnseen_ = false;
    announce(UnionNotifier::e().onSelfExitUnionSuccess);
}

const UnionMemberInfo* UnionData::self() const {
    return getMember(UserData::instance().userInfo.id);
}

bool UnionData::isLedByPlayer() const {
    // False as long as the player isn't found in the member list, so a list that hasn't arrived
    // grants no rights.
    const UnionMemberInfo* own = self();
    return own && own->job != UnionMemberInfo::JOB_Member;
}

std::int32_t UnionData::maxMemberNum() const {
    return info_ && info_->maxMemberNum > 0 ? info_->maxMemberNum : defaultMemberLimit;
}

bool UnionData::hasTaken(std::int32_t threshold) const {
    // Also false while the taken awards aren't loaded. hasAward therefore tests `taken` itself, or
    // it would offer awards that may have been taken.
    return today_.taken && rt::contains(*today_.taken, threshold);
}

bool UnionData::hasAward() const {
    return info_ && today_.taken && std::ranges::any_of(ClubConfig::getAwardThresholds(), [this](std::int32_t step) {
               return today_.points >= step && !hasTaken(step);
           });
}

void UnionData::markSeen() {
    // The exchange clears the flag and returns its old value, so further calls announce nothing
    // until another application is accepted.
    if (std::exchange(agreedUnseen_, false)) announce(UnionNotifier::e().onClickHallBtn);
}

void UnionData::requestInfo(Done done) {
    // lost tells the player that the club is gone. That makes sense only if one was known;
    // otherwise clearing the data is enough.
    const auto noClub = [this] { return info_ ? lost() : reset(); };  // the player has left the club, or never had one
    const auto tell = [this, noClub, done = std::move(done)](Outcome outcome) {
        // Other errors, such as a failed connection, say nothing about membership and keep the
        // present data.
        if (outcome.errCode() == errors::NoSuchClub || outcome.errCode() == errors::NoClub) noClub();
        announce(UnionNotifier::e().onGetUnionInitData, info_.has_value());
        if (done) done(outcome);
    };
    ask(wire::ClubInfoReqMsg(),
        [this, noClub](const wire::ClubInfoRspMsg& answer) {
            // A successful answer can also report that there is no club, with the id 0.
            if (answer.club_info().club_id() == 0) return noClub();
            // Keeps the members until their own answer replaces them.
            UnionDetailInfo club(answer.club_info());
            if (info_ && info_->id == club.id) club.setMembers(info_->members());
            info_ = std::move(club);
        },
        tell, {.errorBox = false});
}

void UnionData::requestDetail(Done done) {
    // The three requests get copies of this function, so the counter is shared by pointer. The
    // last one to finish calls `done`, which gets a success even if some of them failed.
    const auto one = [left = std::make_shared<int>(3), done = std::move(done)](Outcome) {
        if (--*left == 0 && done) done(Outcome::success());
    };
    requestMembers(one);
    requestApplyList(one);
    requestDayContribution(one);
}

void UnionData::refresh(Done done) {
    requestInfo([this, done = std::move(done)](Outcome outcome) {
        // A successful answer may still leave info_ empty. The details are skipped then and `done`
        // gets the outcome directly.
        if (outcome.succeeded() && info_)
            requestDetail(done);
        else if (done)
            done(outcome);
    });
}

void UnionData::reload(Done done) {
    // With info_ empty, requestInfo can't carry over old members, and an answer without a club
    // clears the data quietly instead of calling lost.
    reset();
    refresh(std::move(done));
}

void UnionData::requestMembers(Done done) {
    ask(wire::ClubMemberListReqMsg(),
        [this](const wire::ClubMemberListRspMsg& answer) {
            // The club may have been lost while the request was running.
            if (!info_) return;
            info_->setMembers(readAll<UnionMemberInfo>(answer.club_members()));
            announce(UnionNotifier::e().onGetMemberList);
        },
        std::move(done), {.errorBox = false});
}

void UnionData::requestApplyList(Done done) {
    ask(wire::ClubCheckApplyReqMsg(),
        [this](const wire::ClubCheckApplyRspMsg& answer) {
            applyList_ = readAll<UnionMemberInfo>(answer.applys());
            announce(UnionNotifier::e().onGetJoinApplyList);
        },
        std::move(done), {.errorBox = false});
}

void UnionData::requestDayContribution(Done done) {
    ask(wire::ClubDayContributionInfoReqMsg(),
        [this](const wire::ClubDayContributionInfoRspMsg& answer) {
            // Sets open, count, points and taken in the order of their declaration. `taken` has a
            // value from now on, even if the list is empty.
            today_ = {answer.is_contribution(), answer.contribution_count(), answer.contribution(),
                      std::vector(answer.take_award_num().begin(), answer.take_award_num().end())};
        },
        notifyWhenDone(UnionNotifier::e().onGetDonateInitData, std::move(done)), {.errorBox = false});
}

void UnionData::requestLogs(Done done) {
    if (logsLoaded_) {
        // Here `done` runs before requestLogs returns, not later as with a request.
        if (done) done(Outcome::success());
        return;
    }
    ask(wire::ClubLogReqMsg(),
        [this](const wire::ClubLogRspMsg& answer) {
            logs_ = readAll<UnionLogInfo>(answer.club_logs());
            std::ranges::reverse(logs_);  // the server sends the oldest first
            // Set only by an answer that was read, so a failed request can be repeated.
            logsLoaded_ = true;
        },
        std::move(done), {.errorBox = false});
}

void UnionData::takeContributionAward(std::int32_t threshold, Done done) {
    wire::ClubTakeContributionAwardReqMsg request;
    request.set_contribution(threshold);
    ask(
        request,
        [this, threshold](const wire::ClubTakeContributionAwardRspMsg&) {
            // Marks the award locally, so that hasAward stops offering it without another request.
            // If the list isn't loaded, there is nothing to extend.
            if (today_.taken) today_.taken->push_back(threshold);
        },
        reloadOnRefusal([this] { requestDayContribution(); },
                        notifyWhenDone(UnionNotifier::e().onTakeDonateGift, std::move(done))));
}

void UnionData::found(const std::string& name, const std::string& manifesto, std::int32_t icon, Done done) {
    wire::ClubCreateReqMsg request;
    request.set_name(name);
    request.set_manifesto(manifesto);
    request.set_icon(icon);
    ask(
        request,
        [this](const wire::ClubCreateRspMsg&) {
            // The price is deducted when the server has confirmed, so a refusal costs nothing.
            BagData::instance().spend(goods::Diamonds, UnionRules::foundingPrice);
            announce(TipNotifier::e().onTip, "联盟创建成功");
            // The answer's content isn't used; the new club is loaded like any other.
            reload();
        },
        std::move(done));
}

void UnionData::changeDesc(const std::string& manifesto, Done done) {
    wire::ClubUpdateManifestoReqMsg request;
    request.set_manifesto(manifesto);
    ask(
        request, [](const wire::ClubUpdateManifestoRspMsg&) {}, std::move(done));
}

void UnionData::act(std::int32_t userId, UnionRules::RoleAction action, Done done) {
    wire::ClubRoleActionReqMsg request;
    request.set_user_id(userId);
    request.set_role_id(std::int32_t(action));
    const auto apply = [this, userId, action](const wire::ClubRoleActionRspMsg&) {
        // Other actions change nothing here and wait for membersChanged.
        if (action == UnionRules::RoleAction::Dismiss) memberLeft(userId);
    };
    ask(request, apply, std::move(done));
}

void UnionData::answerApply(std::int32_t userId, bool agree, Done done) {
    wire::ClubApplyActionReqMsg request;
    request.set_user_id(userId);
    request.set_is_consent(agree);
    const auto answered = [this, userId, done = std::move(done)](Outcome outcome) {
        if (outcome.errCode() == errors::Withdrawn) showError(outcome.errCode());
        // The application is settled in all three cases, so the applicant leaves the list. Any
        // other refusal keeps him there and shows its error.
        if (outcome.succeeded() || outcome.errCode() == errors::InOtherClub || outcome.errCode() == errors::Withdrawn) {
            if (outcome.errCode() == errors::InOtherClub) announce(TipNotifier::e().onTip, "玩家已加入别的联盟");
            std::erase_if(applyList_, [userId](const UnionMemberInfo& applicant) { return applicant.id == userId; });
            announce(UnionNotifier::e().onDelApplyJoinLog);
        } else if (outcome.isRefusal()) {
            showError(outcome.errCode());
        }
        if (done) done(outcome);
    };
    // The error box is off because `answered` shows the errors itself, and InOtherClub gets a tip
    // instead.
    ask(request, [](const wire::ClubApplyActionRspMsg&) {}, answered, {.errorBox = false});
}

void UnionData::donate(std::int32_t option, Done done) {
    const ClubContributionVo* row = ClubConfig::instance().getContribution(option);
    if (!today_.open) showError(errors::DonatedToday);
    // The row is tested first because its consumer is read last. If one check fails, no request is
    // sent and `done` gets a refusal at once.
    if (!row || !today_.open || !BagData::instance().checkConsumes(row->consumer)) {
        if (done) done(Outcome::refusal());
        return;
    }
    wire::ClubContributionReqMsg request;
    // `row` is kept until the answer arrives, so the table entry has to stay in place that long.
    request.set_id(option);
    ask(
        request,
        [this, row](const wire::ClubContributionRspMsg&) {
            // Closes donating for today. The count and points grow in the handler of
            // ClubContributionPushRspMsg, so adding them here could count them twice.
            today_.open = false;
            BagData::instance().spend(row->consumer);
        },
        reloadOnRefusal([this] { requestDayContribution(); }, std::move(done)));
}

void UnionData::leave(Done done) {
    ask(
        wire::ClubOutReqMsg(), [this](const wire::ClubOutRspMsg&) { left(); }, std::move(done));
}

}  // namespace korvale
