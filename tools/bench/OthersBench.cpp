/*
 * Times SDL and SFML at the same two jobs, crowds of moving pictures in several sizes and the
 * rotating pictures of the main screen, and SFML also at changing text. Textures, sprites and the
 * font are made before the timed parts, so that these hold only the work of a frame. Both
 * libraries get the main screen's corners from one template, eachCorner, which keeps geometry and
 * colours equal. Each timed frame ends by reading back one pixel, because drawing calls may only
 * queue work and the read has to wait for its result. SDL is shut down before SFML opens its
 * target.
 */
#include "tools/bench/Bench.h"
#include "tools/bench/Crowd.h"
#include "tools/bench/MainPictures.h"

#include <SDL.h>
#include <SFML/Graphics.hpp>
#include <SFML/OpenGL.hpp>
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <vector>

namespace korvale::bench {
namespace {

// Clamps first, because converting a float beyond the range of a byte is undefined. The conversion
// cuts off the fraction: 0.5 gives 127.5 and thus 127.
std::uint8_t part(float share) {
    return std::uint8_t(std::clamp(share, 0.f, 1.f) * 255);
}

// Writes the corners of a rotating image with its colour; pixels are premultiplied.
template <class Corner>
void eachCorner(const Shown& picture, float time, Corner corner) {
    const rt::Rect& area = picture.image.pixels;
    const rt::Matrix matrix = swayed(picture, time);
    const auto& f = picture.factor;
    // Colour is multiplied by opacity here, as the blending of both callers expects. A factor of
    // 1, 0.5, 0 with opacity 0.5 gives the bytes 127, 63, 0, 127.
    const std::array<std::uint8_t, 4> colour{part(f[0] * f[3]), part(f[1] * f[3]), part(f[2] * f[3]), part(f[3])};
    // The corners run round the rectangle, and both callers depend on that order: SDL's indices
    // split it along the diagonal from 0 to 2, and SFML's quads join neighbours. Positions start
    // at the picture's own origin, while the second point adds the offset of its area within the
    // image.
    for (const rt::Point at : {rt::Point{0, 0}, {area.width, 0}, {area.width, area.height}, {0, area.height}})
        corner(matrix * at, rt::Point{area.x + at.x, area.y + at.y}, colour);
}

void drawMainPictures(SDL_Renderer* renderer, const std::vector<Shown>& shown) {
    std::map<const rt::Image*, SDL_Texture*> images;
    // Adds the source as it is to the target times one minus the source's alpha. SDL's usual
    // blending would multiply the colour by alpha a second time.
    const SDL_BlendMode premultiplied =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    for (const Shown& picture : shown) {
        const rt::Image& image = *picture.image.image;
        // Pictures can share an image, so the map uploads each one once.
        if (images.contains(&image)) continue;
        SDL_Texture* texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC,
                                                 image.pixelWidth(), image.pixelHeight());
        // The pitch is in bytes, four for each pixel.
        SDL_UpdateTexture(texture, nullptr, image.pixels().data(), image.pixelWidth() * 4);
        SDL_SetTextureBlendMode(texture, premultiplied);
        images[&image] = texture;
    }
    float time = 0;
    timeDrawing("SDL: the main screen's pictures", [&] {
        time += 0.02f;
        SDL_RenderClear(renderer);
        for (const Shown& picture : shown) {
            const rt::Image& image = *picture.image.image;
            std::vector<SDL_Vertex> corners;
            eachCorner(picture, time, [&](rt::Point at, rt::Point pixel, const auto& c) {
                // SDL wants texture coordinates from 0 to 1, so pixel 64 of an image 256 wide
                // becomes 0.25.
                corners.push_back({{at.x, at.y},
                                   {c[0], c[1], c[2], c[3]},
                                   {pixel.x / float(image.pixelWidth()), pixel.y / float(image.pixelHeight())}});
            });
            constexpr int indices[] = {0, 1, 2, 0, 2, 3};
            SDL_RenderGeometry(renderer, images[&image], corners.data(), 4, indices, 6);
        }
        const SDL_Rect one{0, 0, 1, 1};
        std::uint32_t pixel = 0;
        SDL_RenderReadPixels(renderer, &one, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
    });
}

void drawMainPictures(sf::RenderTexture& screen, const std::vector<Shown>& shown, const std::function<void()>& show) {
    std::map<const rt::Image*, sf::Texture> images;
    for (const Shown& picture : shown) {
        const rt::Image& image = *picture.image.image;
        if (images.contains(&image)) continue;
        sf::Texture& texture = images[&image];
        texture.create(unsigned(image.pixelWidth()), unsigned(image.pixelHeight()));
        texture.update(image.pixels().data());
        texture.setSmooth(true);
    }
    float time = 0;
    timeDrawing("SFML: the main screen's pictures", [&] {
        time += 0.02f;
        screen.clear();
        for (const Shown& picture : shown) {
            std::vector<sf::Vertex> corners;
            eachCorner(picture, time, [&](rt::Point at, rt::Point pixel, const auto& c) {
                corners.emplace_back(sf::Vector2f(at.x, at.y), sf::Color(c[0], c[1], c[2], c[3]),
                                     sf::Vector2f(pixel.x, pixel.y));
            });
            sf::RenderStates states(sf::BlendMode(sf::BlendMode::One, sf::BlendMode::OneMinusSrcAlpha));
            // A std::map doesn't move its elements, so the address stays valid while the pictures
            // are drawn. Texture coordinates are in pixels here, unlike SDL's.
            states.texture = &images[picture.image.image.get()];
            screen.draw(corners.data(), corners.size(), sf::Quads, states);
        }
        show();
    });
}

// Draws the scenes of the display list with other libraries; only built by `tools/bench/compare`.
const Area others("other libraries", [] {
    const std::vector<Shown> shown = mainPictures();
    {
        // SDL reads the driver hint when video starts and the scale hint when a texture is
        // created, so both must be set before.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");  // the default of the others
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        SDL_Window* window = SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL);
        SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
        std::vector<SDL_Texture*> images;
        std::vector<std::uint32_t> pixels(crowd::imageSide * crowd::imageSide, 0xFF804020);
        for (int i = 0; i < crowd::images; ++i) {
            images.push_back(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC,
                                               crowd::imageSide, crowd::imageSide));
            SDL_UpdateTexture(images.back(), nullptr, pixels.data(), crowd::imageSide * 4);
            SDL_SetTextureBlendMode(images.back(), SDL_BLENDMODE_BLEND);
        }
        for (const int count : crowd::sizes) {
            float moved = 0;
            timeDrawing(fmt::format("SDL: {} moving pictures", count), [&] {
                moved += 0.02f;
                SDL_RenderClear(renderer);
                for (int i = 0; i < count; ++i) {
                    const auto [x, y] = crowd::place(i, moved);
                    const SDL_FRect target{x, y, crowd::imageSide, crowd::imageSide};
                    SDL_RenderCopyF(renderer, images[std::size_t(crowd::image(i, count))], nullptr, &target);
                }
                const SDL_Rect one{0, 0, 1, 1};
                std::uint32_t pixel = 0;
                SDL_RenderReadPixels(renderer, &one, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
            });
        }
        drawMainPictures(renderer, shown);
        // Destroying the renderer also frees its textures, which is why none is destroyed by hand.
        SDL_DestroyRenderer(renderer);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    sf::RenderTexture screen;
    screen.create(1280, 720);
    const auto show = [&] {
        screen.display();
        std::uint32_t pixel = 0;
        // glReadPixels acts on the current context, so the target's own must be active.
        screen.setActive(true);
        glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
    };
    // Sprites keep only a pointer to their texture, so this vector gets its full size at once and
    // must outlive them unmoved.
    std::vector<sf::Texture> images(crowd::images);
    for (sf::Texture& image : images) {
        sf::Image pixels;
        pixels.create(crowd::imageSide, crowd::imageSide, sf::Color(128, 64, 32));
        image.loadFromImage(pixels);
        image.setSmooth(true);
    }
    for (const int count : crowd::sizes) {
        std::vector<sf::Sprite> sprites;
        for (int i = 0; i < count; ++i) sprites.emplace_back(images[std::size_t(crowd::image(i, count))]);
        float moved = 0;
        timeDrawing(fmt::format("SFML: {} moving pictures", count), [&] {
            moved += 0.02f;
            screen.clear();
            for (int i = 0; i < count; ++i) {
                const auto [x, y] = crowd::place(i, moved);
                sprites[std::size_t(i)].setPosition(x, y);
                screen.draw(sprites[std::size_t(i)]);
            }
            show();
        });
    }
    drawMainPictures(screen, shown, show);
    sf::Font font;
    font.loadFromFile("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    sf::Text text({}, font, crowd::letterSize);
    int frame = 0;
    timeDrawing("SFML: 1680 new letters", [&] {
        // Counts up from 1, so that each frame asks for the text of another number.
        const std::string letters = crowd::text(++frame);
        text.setString(sf::String::fromUtf8(letters.begin(), letters.end()));
        screen.clear();
        screen.draw(text);
        show();
    });
});

}  // namespace
}  // namespace korvale::bench
