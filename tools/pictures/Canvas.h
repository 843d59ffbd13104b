#pragma once

#include <filesystem>
#include <memory>
#include <string>

struct _cairo_surface;

namespace korvale::pictures {

// A picture in memory that others are laid on.
class Canvas {
public:
    Canvas(int width, int height);  // empty
    // Throws std::runtime_error when the file isn't a PNG picture.
    static Canvas fromPng(const std::filesystem::path& file);

    int width() const;
    int height() const;
    void lay(const Canvas& picture, int x, int y);
    std::string png() const;
    // A third smaller, and read twice as fast. A small one takes ten times as long to make, and differs by what nobody
    // sees.
    enum class Packing { Fast, Small };
    std::string webp(Packing packing) const;

    _cairo_surface* surface() const { return surface_.get(); }

private:
    explicit Canvas(std::shared_ptr<_cairo_surface> surface);
    std::shared_ptr<_cairo_surface> surface_;
};

}  // namespace korvale::pictures
