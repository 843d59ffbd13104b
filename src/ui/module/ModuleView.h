#pragma once

#include "data/tables/texts/LanguageConfig.h"
#include "ui/control/HButton.h"
#include "ui/view/BaseView.h"

#include <fmt/format.h>

#include <optional>
#include <string>

namespace korvale {

// A view that comes and goes as a whole: a screen or a pop-up panel, with the button that closes it.
class ModuleView : public BaseView {
public:
    explicit ModuleView(Skin skin);
    ~ModuleView() override { openScope_.forget(); }  // its parts have gone by now

    HButton* closeBtn() { return closeBtn_ ? &*closeBtn_ : nullptr; }  // null: the skin has none

protected:
    virtual void onOpen() {}  // it lies on its layer, and the next frame shows it: fill it, and listen with openScope_
    virtual void onOpened() {}  // it stands, where it zooms in
    virtual void onClose() {}   // it has gone
    virtual void onCloseClick() = 0;

    // Between coming and going; what is connected to it hears nothing more once the view begins to close.
    rt::Scope openScope_;

    // A text of the language table as markup, with its placeholders filled in order.
    template <class... Values>
    static std::string getString(std::int32_t id, const Values&... values) {
        return LanguageConfig::instance().getHtmlText(id, std::vector<std::string>{fmt::format("{}", values)...});
    }

private:
    std::optional<HButton> closeBtn_;
};

}  // namespace korvale
