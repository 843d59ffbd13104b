#pragma once

#include "tarnBones/DisplayObject.h"

#include <utility>

namespace korvale::tarn {

// A node that shows any display data: an image, a text, particles.
//     auto& label = stage.make<DataNode<TextFileldData>>(tree.letters, tree.textures);
//     label.data.setText("球");
template <class Data>
class DataNode final : public DisplayObject {
public:
    template <class... Args>
    explicit DataNode(Args&&... args) : data(std::forward<Args>(args)...) {
        data.changed.connect([this] {
            setSize({data.boundRect().width, data.boundRect().height});
            setContent(data.boundRect(), &data.triangles());
        });
    }
    void render(FrameBatches& frame) override { data.write(frame, look()); }

    Data data;
};

}  // namespace korvale::tarn
