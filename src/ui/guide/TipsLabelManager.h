#pragma once

#include "engine/LayerManager.h"
#include "runtime/base/Current.h"
#include "ui/guide/GuideLabel.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <variant>

namespace korvale {

// Bubbles of the guide, with texts of the language table.
class TipsLabelManager : public rt::Current<TipsLabelManager> {
public:
    static TipsLabelManager& instance() { return current(); }

    // Returns a bubble that is shown until it is destroyed.
    static std::unique_ptr<GuideLabel> show(rt::DisplayObject& target, std::int32_t textId,
                                            GuideLabel::Side side = GuideLabel::Side::Left, float ratio = 0.5f);

    // Position of the single bubble that showFixed() uses. An entry of the guide table for the text has priority.
    struct Place {
        GuideLabel::Side side = GuideLabel::Side::Left;
        float ratio = 0.5f;
        rt::Point offset{};
        std::string_view layerName = layer::top;
    };
    using Target = std::variant<rt::DisplayObject*, rt::Rect>;  // a rectangle is in design coordinates
    void showFixed(const Target& target, std::int32_t textId, Place place);
    void showFixed(const Target& target, std::int32_t textId) { showFixed(target, textId, {}); }
    void hideFixed() { label_.reset(); }

private:
    std::unique_ptr<GuideLabel> label_;
};

}  // namespace korvale
