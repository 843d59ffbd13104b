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
    std::string webp() const;  // lossless, a third smaller, and read twice as fast; takes longer to make

    _cairo_surface* surface() const { return surface_.get(); }

private:
    explicit Canvas(std::shared_ptr<_cairo_surface> surface);
    std::shared_ptr<_cairo_surface> surface_;
};

}  // namespace korvale::pictures
