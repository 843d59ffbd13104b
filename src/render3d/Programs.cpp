/*
 * Compiles shader programs on first request and keeps them in one cache per device.
 */
#include "render3d/Programs.h"

#include <map>
#include <memory>
#include <string>

namespace korvale {

rt::gpu::ProgramPtr programOf(rt::gpu::Device& device, const rt::gpu::ShaderSource& text) {
    struct Cache {
        std::weak_ptr<rt::Cancellable> connection;  // expires with the device
        std::map<std::string, rt::gpu::ProgramPtr> programs;
    };
    static std::map<rt::gpu::Device*, std::shared_ptr<Cache>> caches;
    // Done before the lookup, so that a new device at the address of a destroyed one does not find
    // the old programs.
    std::erase_if(caches, [](const auto& each) { return each.second->connection.expired(); });
    std::shared_ptr<Cache>& cache = caches[&device];
    if (!cache) {
        cache = std::make_shared<Cache>();
        // Runs before the other listeners, which create their programs again.
        cache->connection = device.restored.connect([own = cache.get()] { own->programs.clear(); }, 1);
    }
    // The name alone is the key: two sources with the same name share one program.
    rt::gpu::ProgramPtr& program = cache->programs[text.name];
    if (!program) program = device.makeProgram(text);
    return program;
}

}  // namespace korvale
