#pragma once

#include "data/tables/LanguageConfig.h"
#include "startup/PopLayerManager.h"
#include "ui/control/HButton.h"
#include "ui/view/BaseView.h"

#include <fmt/format.h>

#include <optional>
#include <string>

namespace korvale {

// The view of a whole screen or pop-up, with the button that closes it.
class ModuleView : public BaseView, public IModuleTarget {
public:
    explicit ModuleView(Skin skin);

    HButton* closeBtn() { return closeBtn_ ? &*closeBtn_ : nullptr; }  // null: the skin has none

    rt::DisplayObject& target() override { return content(); }

protected:
    // A text of the language table as markup, with its placeholders filled in order.
    template <class... Values>
    static std::string getString(std::int32_t id, const Values&... values) {
        return LanguageConfig::instance().getHtmlText(id, std::vector<std::string>{fmt::format("{}", values)...});
    }

private:
    std::optional<HButton> closeBtn_;
};

}  // namespace korvale
