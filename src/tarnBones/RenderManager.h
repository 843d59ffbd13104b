#pragma once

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
//     tree.draw(seconds, target);
class RenderManager {
public:
    explicit RenderManager(rt::gpu::Device& device)
        : textures(device), letters(textures), renderer(device, textures), device_(device) {}

    TextureTable textures;
    TextFieldManager letters;
    StreamRenderer renderer;
    Stage stage;
    TouchManager touches{stage};

    // A frame so much later than the last one: on a texture, or on the screen where there is none. Nothing happens
    // while the stage is empty or the GPU away.
    void draw(double seconds, const rt::gpu::TexturePtr& target = nullptr);

    struct Figures {
        int draws = 0;
        std::size_t quads = 0;
    };
    const Figures& figures() const { return figures_; }  // of the last frame

private:
    void update(DisplayObjectContainer& container, const DisplayObject::Around& around, float frames);
    void render(DisplayObjectContainer& container, bool touchable);
    bool isOnScreen(DisplayObject& node) const;

    rt::gpu::Device& device_;
    FrameBatches frame_;
    Figures figures_;
};

}  // namespace korvale::tarn
