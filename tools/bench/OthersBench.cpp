#include "tools/bench/Bench.h"
#include "tools/bench/Crowd.h"

#include <SDL.h>
#include <SFML/Graphics.hpp>
#include <SFML/OpenGL.hpp>
#include <fmt/format.h>

#include <vector>

namespace korvale::bench {
namespace {

// The scenes of the display list as other libraries draw them; built by `tools/bench/compare` alone.
const Area others("other libraries", [] {
    {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");  // as the others
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        SDL_Window* window = SDL_CreateWindow("", 0, 0, 1280, 720, SDL_WINDOW_OPENGL);
        SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
        std::vector<SDL_Texture*> images;
        std::vector<std::uint32_t> pixels(crowd::ImageSide * crowd::ImageSide, 0xFF804020);
        for (int i = 0; i < crowd::Images; ++i) {
            images.push_back(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC,
                                               crowd::ImageSide, crowd::ImageSide));
            SDL_UpdateTexture(images.back(), nullptr, pixels.data(), crowd::ImageSide * 4);
            SDL_SetTextureBlendMode(images.back(), SDL_BLENDMODE_BLEND);
        }
        for (const int count : crowd::Sizes) {
            float moved = 0;
            timeDrawing(fmt::format("SDL: {} moving pictures", count), [&] {
                moved += 0.02f;
                SDL_RenderClear(renderer);
                for (int i = 0; i < count; ++i) {
                    const auto [x, y] = crowd::place(i, moved);
                    const SDL_FRect target{x, y, crowd::ImageSide, crowd::ImageSide};
                    SDL_RenderCopyF(renderer, images[std::size_t(crowd::image(i, count))], nullptr, &target);
                }
                const SDL_Rect one{0, 0, 1, 1};
                std::uint32_t pixel = 0;
                SDL_RenderReadPixels(renderer, &one, SDL_PIXELFORMAT_ABGR8888, &pixel, 4);
            });
        }
        SDL_DestroyRenderer(renderer);
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    sf::RenderTexture screen;
    screen.create(1280, 720);
    const auto show = [&] {
        screen.display();
        std::uint32_t pixel = 0;
        screen.setActive(true);
        glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
    };
    std::vector<sf::Texture> images(crowd::Images);
    for (sf::Texture& image : images) {
        sf::Image pixels;
        pixels.create(crowd::ImageSide, crowd::ImageSide, sf::Color(128, 64, 32));
        image.loadFromImage(pixels);
        image.setSmooth(true);
    }
    for (const int count : crowd::Sizes) {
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
    sf::Font font;
    font.loadFromFile("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    sf::Text text({}, font, crowd::LetterSize);
    int frame = 0;
    timeDrawing("SFML: 1680 new letters", [&] {
        const std::string letters = crowd::text(++frame);
        text.setString(sf::String::fromUtf8(letters.begin(), letters.end()));
        screen.clear();
        screen.draw(text);
        show();
    });
});

}  // namespace
}  // namespace korvale::bench
