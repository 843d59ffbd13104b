#pragma once

#include "engine/LayerManager.h"
#include "runtime/base/Current.h"
#include "ui/guide/GuideLabel.h"

#include <cstdint>
#include <memory>
#include <string_view>
#include <variant>

namespace korvale {

// Labels of the guide with the texts of the language table.
class TipsLabelManager : public rt::Current<TipsLabelManager> {
public:
    static TipsLabelManager& instance() { return current(); }

    // A label for as long as the screen keeps it.
    static std::unique_ptr<GuideLabel> show(rt::DisplayObject& target, std::int32_t textId,
                                            GuideLabel::Side side = GuideLabel::Side::Left, float ratio = 0.5f);

    // The place of the label that all guides share. Where the guide table has one for the text, that holds.
    struct Place {
        GuideLabel::Side side = GuideLabel::Side::Left;
        float ratio = 0.5f;
        rt::Point offset{};
        std::string_view layerName = layer::top;
    };
    using Target = std::variant<rt::DisplayObject*, rt::Rect>;  // a rectangle of the design
    void showFixed(const Target& target, std::int32_t textId, Place place);
    void showFixed(const Target& target, std::int32_t textId) { showFixed(target, textId, {}); }
    void hideFixed() { label_.reset(); }

private:
    std::unique_ptr<GuideLabel> label_;
};

}  // namespace korvale
