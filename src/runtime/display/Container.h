#pragma once

#include "runtime/display/DisplayObject.h"

#include <span>
#include <string_view>
#include <vector>

namespace rt {

// A display object with children. The last one is on top.
class Container : public DisplayObject {
public:
    Container() = default;
    ~Container() override;

    // Removes the child from its previous parent. Adding an own child again moves it to the top.
    template <class T>
    T& add(std::shared_ptr<T> child) {
        T& object = *child;
        insert(std::move(child), count());
        return object;
    }
    void insert(std::shared_ptr<DisplayObject> child, std::size_t index);
    void remove(DisplayObject& child);  // ignored for objects that aren't its children
    void removeAll();

    std::size_t count() const { return children_.size(); }
    DisplayObject& at(std::size_t index) const { return *children_.at(index); }
    std::span<const std::shared_ptr<DisplayObject>> children() const { return children_; }
    int indexOf(const DisplayObject& child) const;  // -1: not a child
    void setIndex(DisplayObject& child, std::size_t index);
    void bringToTop(DisplayObject& child) { setIndex(child, count()); }

    // Returns a direct child by name, or null.
    DisplayObject* find(std::string_view name) const;
    // Returns a descendant by a path of names ("mcTimer/tfTime"), or null.
    DisplayObject* findPath(std::string_view path) const;
    template <class T>
    T* findAs(std::string_view path) const {
        return dynamic_cast<T*>(findPath(path));
    }

    // If false, the container itself receives the pointer events of its children.
    bool childrenTakePointer() const { return childrenTakePointer_; }
    void setInteractiveChildren(bool take) { childrenTakePointer_ = take; }

    Rect localBounds() const override;
    DisplayObject* hitTest(Point parentPoint) override;

protected:
    void paint(Painter& painter) override;
    bool containsLocal(Point) const override { return false; }
    void setStage(Stage* stage) override;

private:
    std::vector<std::shared_ptr<DisplayObject>> children_;
    bool childrenTakePointer_ = true;
};

}  // namespace rt
