#pragma once

#include "ui/view/BaseView.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace korvale::gallery {

// A picture of widgets side by side in all their states, 1280 by 720, for looking at them:
//
//     static const Page page("buttons", [](Sheet& sheet) {
//         sheet.add<HButton>(24, 40, "assets.MsgBoxCancelBtnSkin").setEnabled(false);
//     });
class Sheet {
public:
    explicit Sheet(rt::Container& ground) : ground_(ground) {}

    template <class View, class... Args>
    View& add(float x, float y, Args&&... args) {
        auto view = std::make_shared<View>(std::forward<Args>(args)...);
        ground_.add(view->content().shared_from_this());
        view->setPosition(x, y);
        kept_.push_back(view);
        return *view;
    }
    void say(float x, float y, std::string_view text);
    rt::Container& ground() { return ground_; }
    // Whatever is no view lives as long as the sheet.
    void keep(std::shared_ptr<void> thing) { kept_.push_back(std::move(thing)); }

private:
    rt::Container& ground_;
    std::vector<std::shared_ptr<void>> kept_;
};

struct Page {
    Page(std::string name, std::function<void(Sheet&)> draw) { all().push_back({std::move(name), std::move(draw)}); }

    using Entry = std::pair<std::string, std::function<void(Sheet&)>>;
    static std::vector<Entry>& all() {
        static std::vector<Entry> pages;
        return pages;
    }
};

}  // namespace korvale::gallery
