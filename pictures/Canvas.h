#pragma once

#include <filesystem>
#include <memory>
#include <string>

struct _cairo_surface;

namespace korvale::pictures {

// An image in memory.
class Canvas {
public:
    Canvas(int width, int height);  // transparent
    // Throws std::runtime_error if the file isn't a PNG image.
    static Canvas fromPng(const std::filesystem::path& file);

    int width() const;
    int height() const;
    std::string png() const;
    // Small images are a third smaller and decoded twice as fast, but take ten times as long to encode. The difference
    // isn't visible.
    enum class Packing { Fast, Small };
    std::string webp(Packing packing) const;

    _cairo_surface* surface() const { return surface_.get(); }

private:
    explicit Canvas(std::shared_ptr<_cairo_surface> surface);
    std::shared_ptr<_cairo_surface> surface_;
};

}  // namespace korvale::pictures
