#pragma once

#include "data/badges/Badges.h"
#include "runtime/base/Current.h"
#include "runtime/base/Scope.h"

#include <map>
#include <memory>
#include <vector>

namespace rt {
class DisplayObject;
}

namespace korvale {

// Shows and hides badges on buttons, tabs and rows as the player's state changes:
//
//     CounterManager::instance().bindBadge(Badge::TASK, taskTag_);
//
// A binding ends when its object is destroyed. Badges are hidden while there is no Session.
class CounterManager : public rt::Current<CounterManager> {
public:
    CounterManager();
    static CounterManager& instance() { return current(); }

    bool hasTip(Badge badge);
    // Updates the badge, its parents and its children. Only needed for changes without a signal.
    void recheckTag(Badge badge);

    // Replaces an earlier binding of the same object.
    void bindBadge(Badge badge, rt::DisplayObject& mark);
    void unbindBadge(rt::DisplayObject& mark);  // also hides it
    Badge getBadgeTag(const rt::DisplayObject& mark) const;

private:
    struct Node {
        const BadgeRule* rule = nullptr;
        std::vector<Node*> children;
        rt::Scope timer;
    };
    struct Mark {
        Badge badge = Badge::None;
        std::weak_ptr<rt::DisplayObject> object;
        rt::Scope scope;
    };
    bool isLit(Node& node);
    bool isWithin(Badge inner, Badge outer) const;
    void show(const Mark& mark);

    std::map<Badge, Node> nodes_;
    std::vector<std::unique_ptr<Mark>> marks_;
    rt::Scope scope_;
};

}  // namespace korvale
