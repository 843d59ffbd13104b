#include "render3d/Programs.h"

#include <map>
#include <memory>
#include <string>

namespace korvale {

rt::gpu::ProgramPtr programOf(rt::gpu::Device& device, const rt::gpu::ShaderSource& text) {
    struct Shelf {
        std::weak_ptr<rt::Cancellable> standing;  // expires with the device
        std::map<std::string, rt::gpu::ProgramPtr> programs;
    };
    static std::map<rt::gpu::Device*, std::shared_ptr<Shelf>> shelves;
    std::erase_if(shelves, [](const auto& each) { return each.second->standing.expired(); });
    std::shared_ptr<Shelf>& shelf = shelves[&device];
    if (!shelf) {
        shelf = std::make_shared<Shelf>();
        // Runs before the other listeners, which create their programs again.
        shelf->standing = device.restored.connect([own = shelf.get()] { own->programs.clear(); }, 1);
    }
    rt::gpu::ProgramPtr& program = shelf->programs[text.name];
    if (!program) program = device.makeProgram(text);
    return program;
}

}  // namespace korvale
