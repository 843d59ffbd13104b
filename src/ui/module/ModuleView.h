#pragma once

#include "data/tables/texts/LanguageConfig.h"
#include "ui/control/HButton.h"
#include "ui/view/BaseView.h"

#include <fmt/format.h>

#include <optional>
#include <string>

namespace korvale {

// A view that opens and closes as a whole: a screen or a pop-up panel, with its close button.
class ModuleView : public BaseView {
public:
    explicit ModuleView(Skin skin);
    ~ModuleView() override { openScope_.forget(); }  // its parts are already destroyed

    HButton* closeBtn() { return closeBtn_ ? &*closeBtn_ : nullptr; }  // null: the skin has none

protected:
    virtual void onOpen() {}    // on its layer, but not drawn yet: fill it, and connect signals with openScope_
    virtual void onOpened() {}  // the opening animation has ended
    virtual void onClose() {}   // the closing animation has ended
    virtual void onCloseClick() = 0;

    // Lasts from opening until the view begins to close. Connect the signals that the view needs while it is open with
    // it.
    rt::Scope openScope_;

    // Returns a text of the language table as markup, with its placeholders replaced in order.
    template <class... Values>
    static std::string getString(std::int32_t id, const Values&... values) {
        return LanguageConfig::instance().getHtmlText(id, std::vector<std::string>{fmt::format("{}", values)...});
    }

private:
    std::optional<HButton> closeBtn_;
};

}  // namespace korvale
