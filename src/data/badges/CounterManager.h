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

// Shows and hides the marks on buttons, tabs and rows as the player's state changes. A screen binds what it wants lit:
//
//     CounterManager::instance().bindBadge(Badge::TASK, taskTag_);
//
// The binding ends with the mark. Nobody is called before a Session stands.
class CounterManager : public rt::Current<CounterManager> {
public:
    CounterManager();
    static CounterManager& instance() { return current(); }

    bool hasTip(Badge badge);
    // With what sums it up and what it sums up; needed only where nobody announces the change.
    void recheckTag(Badge badge);

    // A mark that was bound to another badge leaves that one.
    void bindBadge(Badge badge, rt::DisplayObject& mark);
    void unbindBadge(rt::DisplayObject& mark);  // and hides it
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
