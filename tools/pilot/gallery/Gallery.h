#pragma once

#include "ui/view/BaseView.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace korvale::pilot {

// A page of the gallery: widgets side by side in their states.
class Sheet {
public:
    explicit Sheet(rt::Container& ground) : ground_(ground) {}

    template <class View, class... Args>
    View& add(float x, float y, Args&&... args) {
        auto view = std::make_shared<View>(std::forward<Args>(args)...);
        ground_.add(view->content().shared_from_this());
        view->setPosition(x, y);
        keep(view);
        return *view;
    }
    void say(float x, float y, std::string_view words);  // adds a caption
    rt::Container& ground() { return ground_; }
    void keep(std::shared_ptr<void> thing) {
        kept_.push_back(std::move(thing));
    }  // keeps the object as long as the page exists

private:
    rt::Container& ground_;
    std::vector<std::shared_ptr<void>> kept_;
};

// A page is a function with a row in Gallery.cpp.
void showWidgets(Sheet& sheet);
void showLists(Sheet& sheet);
void showThings(Sheet& sheet);
void showPlayers(Sheet& sheet);
void showRecords(Sheet& sheet);
void showShops(Sheet& sheet);
void showThingTips(Sheet& sheet);
void showAwardBox(Sheet& sheet);
void showRewards(Sheet& sheet);
void showOneReward(Sheet& sheet);
void showManyRewards(Sheet& sheet);
void showGuideLabels(Sheet& sheet);
void showPlayerCard(Sheet& sheet);
void showLargeCards(Sheet& sheet);
void showPitch(Sheet& sheet);
void showChoices(Sheet& sheet);
void showMatch(Sheet& sheet);
void showTree(Sheet& sheet);

// Shows an interactive page instead of the game, until the returned object is destroyed. `server` is the address for
// images. Throws std::invalid_argument with the names of all pages if the page doesn't exist.
std::shared_ptr<void> showGallery(std::string_view page, const std::string& server);

}  // namespace korvale::pilot
