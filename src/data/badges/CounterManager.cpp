/*
 * Builds a tree of nodes from badgeRules() and keeps the bound objects in step with it. A signal
 * or a timer calls recheckTag(), which passes the affected marks to show(), and that asks hasTip()
 * for the state. The state is worked out anew each time and not stored.
 */
#include "data/badges/CounterManager.h"

#include "data/session/Session.h"
#include "data/user/ServerClock.h"
#include "runtime/Frames.h"
#include "runtime/display/DisplayObject.h"

#include <algorithm>
#include <iterator>

namespace korvale {

CounterManager::CounterManager() {
    for (const BadgeRule& rule : badgeRules()) {
        Node& node = nodes_[rule.badge];
        node.rule = &rule;
        // A map does not move its nodes as it grows, so these pointers stay valid, even to a
        // parent whose own rule comes later.
        if (rule.parent != Badge::None) nodes_[rule.parent].children.push_back(&node);
        for (const AnySignal& signal : rule.triggers)
            signal.connect(scope_, [this, badge = rule.badge] { recheckTag(badge); });
    }
}

bool CounterManager::hasTip(Badge badge) {
    const auto at = nodes_.find(badge);
    return at != nodes_.end() && Session::exists() && isLit(at->second);
}

bool CounterManager::isLit(Node& node) {
    const BadgeRule& rule = *node.rule;
    if (rule.nextChangeAt) {
        // Ending the old timer first leaves at most one per node, however often the badge is
        // tested. A moment already past gives 0 and sets none.
        node.timer.end();
        const rt::Millis left(std::max<std::int64_t>(rule.nextChangeAt() - ServerClock::time(), 0));
        if (left.count() > 0) rt::frames().after(node.timer, left, [this, &rule] { recheckTag(rule.badge); });
    }
    if (rule.isLit) return rule.isLit();
    return std::ranges::any_of(node.children, [this](Node* child) { return isLit(*child); });
}

// Climbs through the parents, so TASK_DAILY is within TASK but not within TASK_MAIN. The climb
// ends at None, which has no node.
bool CounterManager::isWithin(Badge inner, Badge outer) const {
    for (auto at = nodes_.find(inner); at != nodes_.end(); at = nodes_.find(at->second.rule->parent))
        if (at->first == outer) return true;
    return false;
}

void CounterManager::recheckTag(Badge badge) {
    std::erase_if(marks_, [](auto& mark) { return mark->object.expired(); });
    for (const auto& mark : marks_)
        if (isWithin(badge, mark->badge) || isWithin(mark->badge, badge)) show(*mark);
}

void CounterManager::show(const Mark& mark) {
    // Objects off the stage are skipped, because entering it calls show() again.
    if (const auto object = mark.object.lock(); object && object->onStage()) object->setVisible(hasTip(mark.badge));
}

void CounterManager::bindBadge(Badge badge, rt::DisplayObject& object) {
    // A badge must not block taps on the object below it.
    object.setInteractive(false);

    auto at = std::ranges::find_if(marks_, [&](auto& mark) { return mark->object.lock().get() == &object; });
    if (at == marks_.end()) {
        // Each mark is allocated by itself because the handler below keeps a pointer to it, which
        // must survive growth of the vector.
        marks_.push_back(std::make_unique<Mark>());
        at = std::prev(marks_.end());
        (*at)->object = object.weak_from_this();
        object.enteredStage.connect((*at)->scope, [this, mark = at->get()] { show(*mark); });
    }
    (*at)->badge = badge;
    show(**at);
}

// An object that was not bound keeps its visibility.
void CounterManager::unbindBadge(rt::DisplayObject& object) {
    if (std::erase_if(marks_, [&](auto& mark) { return mark->object.lock().get() == &object; }) > 0)
        object.setVisible(false);
}

Badge CounterManager::getBadgeTag(const rt::DisplayObject& object) const {
    const auto at = std::ranges::find_if(marks_, [&](auto& mark) { return mark->object.lock().get() == &object; });
    return at == marks_.end() ? Badge::None : (*at)->badge;
}

}  // namespace korvale
