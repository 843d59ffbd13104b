#pragma once

#include "tarnBones/BoneSoundManager.h"
#include "tarnBones/Stage.h"
#include "tarnBones/StreamRenderer.h"
#include "tarnBones/TextFieldManager.h"
#include "tarnBones/TouchManager.h"

namespace korvale::tarn {

// The display tree at work: its stage, textures and letters, and the frames that it draws.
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
    std::optional<std::uint32_t> stageColor;  // 0xRRGGBB, behind all nodes; without one they are drawn on what is there

    // Nothing happens while the stage is empty or the GPU away, and no time passes then.

    // Animations go on, and all nodes go to their places.
    void advance(double seconds);
    // There they are drawn: on a texture, or on the screen where there is none. Then the pointer tells them its news.
    void draw(const rt::gpu::TexturePtr& target = nullptr);
    // Copies the next picture into an image, from the upper left corner on. Takes the place of a call that still waits.
    void drawBitmapData(rt::ImagePtr image, std::function<void()> done = {});

    struct Figures {
        int draws = 0;
        std::size_t quads = 0;
        FrameBatches::Seen seen;
    };
    const Figures& figures() const { return figures_; }  // of the last frame

private:
    void update(DisplayObjectContainer& container, const DisplayObject::InheritedState& around, float frames);
    void render(DisplayObjectContainer& container, bool touchable);
    bool isOnScreen(DisplayObject& node) const;
    bool isIdle() const { return stage.numChildren() == 0 || device_.lost(); }
    void copyPicture();

    rt::gpu::Device& device_;
    FrameBatches frame_;
    Figures figures_;
    rt::ImagePtr copy_;
    std::function<void()> copied_;
};

}  // namespace korvale::tarn
