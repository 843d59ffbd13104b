/*
 * Wraps a cairo image surface and writes it as PNG or WebP. For WebP, a Coder turns cairo's
 * premultiplied pixels into plain RGBA and imports them into one libwebp picture, which its
 * encodings share. Fast packing takes the lossless file at once; Small packing first judges the
 * pixels, then takes a near-lossless file or the smaller of a near-lossless and a lossy one.
 * Failures reported by cairo or libwebp become exceptions.
 */
#include "pictures/Canvas.h"

#include <cairo.h>
#include <webp/encode.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>
#include <new>
#include <stdexcept>
#include <vector>

namespace korvale::pictures {
namespace {

// Multiplies a colour by its alpha with the rounding of the client's decoder.
std::uint8_t product(unsigned colour, unsigned alpha) {
    // Adding 127 rounds to the nearest value: 200 at alpha 128 gives 25727 / 255 = 100. At alpha 0
    // every colour gives 0.
    return std::uint8_t((colour * alpha + 127) / 255);
}

// Encodes an image as WebP with different methods.
class Coder {
public:
    explicit Coder(const Canvas& canvas) : width_(canvas.width()), height_(canvas.height()) {
        takeColours(canvas.surface());
        if (!WebPPictureInit(&picture_)) throw std::runtime_error("another version of WebP");
        // The import allocates its buffer by these three fields, so they must be set before it.
        picture_.use_argb = 1;
        picture_.width = width_;
        picture_.height = height_;
        if (!WebPPictureImportRGBA(&picture_, plain_.data(), width_ * 4)) throw std::bad_alloc();
    }
    ~Coder() { WebPPictureFree(&picture_); }
    Coder(const Coder&) = delete;
    Coder& operator=(const Coder&) = delete;

    std::string whole() { return write(lossless()); }
    // Near-lossless: edges are kept, and other colours change by at most 4 of 255. Trying all methods takes ten times
    // as long and only helps flat drawings.
    std::string sharp(bool allWays) {
        WebPConfig config = lossless();
        config.near_lossless = 60;
        // In lossless mode quality means effort, not loss, so 100 with method 6 is the slowest and
        // most thorough search.
        if (allWays) config.quality = 100, config.method = 6;
        return write(config);
    }
    // Lossy. Call it last, because it changes the image's colours.
    std::string painted() {
        WebPConfig config;
        WebPConfigInit(&config);
        config.quality = 95;
        config.use_sharp_yuv = 1;
        return write(config);
    }
    // Whether the image is a background that fills its area, or a light without edges. Dark ones don't count, because
    // lossy compression would be visible there.
    bool isGround() const {
        constexpr int edge = 30, dark = 60;  // both of 255
        const auto meet = [this](std::size_t a, std::size_t b) {
            // The fainter pixel weighs the difference. Between opaque pixels 31 is an edge and 30
            // isn't; at alpha 128 it takes 60, as 60 * 128 = 7680 exceeds 7650. Next to a fully
            // transparent pixel there is never an edge.
            const int alpha = std::min(plain_[a + 3], plain_[b + 3]);
            for (std::size_t c = 0; c < 3; ++c)
                if (std::abs(plain_[a + c] - plain_[b + c]) * alpha > edge * 255) return true;
            return false;
        };
        const std::size_t row = std::size_t(width_) * 4;
        bool filled = true, soft = true;
        std::size_t light = 0;
        // Stops once both flags are false; the sum in light is then incomplete, but the result no
        // longer depends on it.
        for (std::size_t i = 0; i < plain_.size() && (filled || soft); i += 4) {
            filled = filled && plain_[i + 3] == 255;
            light += plain_[i + 1];
            // Compares a pixel with its right and lower neighbours; the last column has none to
            // the right, the last row none below.
            soft = soft && !((i + 4) % row != 0 && meet(i, i + 4)) && !(i + row < plain_.size() && meet(i, i + row));
        }
        // Only green is summed as a measure of brightness, so a filled image needs an average
        // green above 60.
        return soft || (filled && light > plain_.size() / 4 * dark);
    }

private:
    static WebPConfig lossless() {
        WebPConfig config;
        WebPConfigInit(&config);
        config.lossless = 1;
        config.quality = 70;
        return config;
    }

    // Converts premultiplied colours to plain ones. If several colours give the same product, takes that of the
    // previous pixel, which compresses best.
    void takeColours(cairo_surface_t* surface) {
        // Pending drawing must reach the memory before the pixels are read directly.
        cairo_surface_flush(surface);
        const unsigned char* rows = cairo_image_surface_get_data(surface);
        const int stride = cairo_image_surface_get_stride(surface);
        plain_.reserve(std::size_t(width_) * std::size_t(height_) * 4);
        std::array<std::uint8_t, 3> last{};
        for (int y = 0; y < height_; ++y) {
            const auto* row = reinterpret_cast<const std::uint32_t*>(rows + std::ptrdiff_t(y) * stride);
            for (int x = 0; x < width_; ++x) {
                const std::uint32_t pixel = row[x], alpha = pixel >> 24;
                for (std::size_t c = 0; c < last.size(); ++c) {
                    // The shifts 16, 8 and 0 fetch red, green and blue, the order that the RGBA
                    // import expects.
                    const std::uint32_t colour = pixel >> (16 - 8 * c) & 255;
                    // At alpha 128 a stored 100 becomes (100 * 255 + 64) / 128 = 199, and a
                    // following 100 keeps it. At alpha 0 the stored colour and the product are
                    // both 0, so nothing is divided by zero.
                    if (product(last[c], alpha) != colour) last[c] = std::uint8_t((colour * 255 + alpha / 2) / alpha);
                    plain_.push_back(last[c]);
                }
                plain_.push_back(std::uint8_t(alpha));
            }
        }
    }

    std::string write(const WebPConfig& config) {
        std::string file;
        // The pointer leads to a local string, so each encoding sets it anew. libwebp delivers the
        // file in pieces, and the writer's 1 tells it to go on.
        picture_.custom_ptr = &file;
        picture_.writer = [](const std::uint8_t* data, std::size_t size, const WebPPicture* picture) {
            static_cast<std::string*>(picture->custom_ptr)->append(reinterpret_cast<const char*>(data), size);
            return 1;
        };
        if (!WebPEncode(&config, &picture_)) throw std::runtime_error("a picture can't be written as WebP");
        return file;
    }

    int width_, height_;
    std::vector<std::uint8_t> plain_;
    WebPPicture picture_;
};

}  // namespace

// cairo answers a failed creation with a surface in an error state, not with null, so this check
// serves new images and PNG files alike. Copies of a Canvas share one surface.
Canvas::Canvas(std::shared_ptr<_cairo_surface> surface) : surface_(std::move(surface)) {
    if (const cairo_status_t status = cairo_surface_status(surface_.get()))
        throw std::runtime_error(cairo_status_to_string(status));
}

Canvas::Canvas(int width, int height)
    : Canvas(std::shared_ptr<_cairo_surface>(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height),
                                             cairo_surface_destroy)) {}

Canvas Canvas::fromPng(const std::filesystem::path& file) {
    return Canvas(
        std::shared_ptr<_cairo_surface>(cairo_image_surface_create_from_png(file.c_str()), cairo_surface_destroy));
}

int Canvas::width() const {
    return cairo_image_surface_get_width(surface_.get());
}
int Canvas::height() const {
    return cairo_image_surface_get_height(surface_.get());
}

std::string Canvas::png() const {
    std::string out;
    const auto append = [](void* to, const unsigned char* data, unsigned int length) {
        static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(data), length);
        return CAIRO_STATUS_SUCCESS;
    };
    if (const cairo_status_t status = cairo_surface_write_to_png_stream(surface_.get(), append, &out))
        throw std::runtime_error(cairo_status_to_string(status));
    return out;
}

std::string Canvas::webp(Packing packing) const {
    Coder coder(*this);
    if (packing == Packing::Fast) return coder.whole();
    if (!coder.isGround()) return coder.sharp(true);
    std::string sharp = coder.sharp(false), painted = coder.painted();
    // With equal sizes the near-lossless file wins.
    return painted.size() < sharp.size() ? painted : sharp;
}

}  // namespace korvale::pictures
