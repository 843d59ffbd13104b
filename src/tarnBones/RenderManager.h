#pragma once

#include "tarnBones/BoneSoundManager.h"
#include "tarnBones/Stage.h"
#include "tarnBones/StreamRenderer.h"
#include "tarnBones/TextFieldManager.h"
#include "tarnBones/TouchManager.h"

namespace korvale::tarn {

// Runs the display tree: owns its stage, textures and glyphs, and draws its frames.
//
//     RenderManager tree(device);
//     tree.stage.reSize(1280, 720);
//     tree.stage.make<Quad>(100, 40, 0xFF8000).setPosition(20, 20);
//     tree.advance(seconds);
//     tree.draw(target);
class RenderManager {
public:
    explicit RenderManager(rt::gpu::Device& device)
        : textures(device), letters(textures), renderer(device, textures), device_(device) {}

    TextureTable textures;
    TextFieldManager letters;
    StreamRenderer renderer;
    Stage stage;
    TouchManager touches{stage};
    BoneSoundManager sounds;
    std::optional<std::uint32_t> stageColor;  // 0xRRGGBB; without it, nodes are drawn on the existing content

    // While the stage is empty or the GPU context is lost, the following functions do nothing, and no time passes.

    // Advances the animations and updates the transforms of all nodes.
    void advance(double seconds);
    // Draws the nodes to a texture or, if it is null, to the screen. Then sends the pointer events.
    void draw(const rt::gpu::TexturePtr& target = nullptr);
    // Copies the next frame into an image, starting at the upper left corner. Replaces a pending call.
    void drawBitmapData(rt::ImagePtr image, std::function<void()> done = {});

    struct Stats {
        int draws = 0;
        std::size_t quads = 0;
        FrameBatches::Seen seen;
    };
    const Stats& stats() const { return stats_; }  // of the last frame

private:
    void update(DisplayObjectContainer& container, const DisplayObject::InheritedState& around, float frames);
    void render(DisplayObjectContainer& container, bool touchable);
    bool isOnScreen(DisplayObject& node) const;
    bool isIdle() const { return stage.numChildren() == 0 || device_.lost(); }
    void copyPicture();

    rt::gpu::Device& device_;
    FrameBatches frame_;
    Stats stats_;
    rt::ImagePtr copy_;
    std::function<void()> copied_;
};

}  // namespace korvale::tarn
