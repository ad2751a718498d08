#pragma once
#include "engine/draw/Rect.h"

#include <cstdint>
#include <memory>
#include <vector>

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace engine {

class Atlas;
struct DrawList;

/// Draws frames on a graphics card, through SDL.
class SdlRenderer {
public:
    /// Empty when the machine has no real graphics card: software that plays one is slower than our own painter.
    static std::unique_ptr<SdlRenderer> TryOn(SDL_Window* window);

    explicit SdlRenderer(SDL_Renderer* renderer);
    ~SdlRenderer();
    SdlRenderer(const SdlRenderer&) = delete;
    SdlRenderer& operator=(const SdlRenderer&) = delete;

    void Draw(const DrawList& list, Atlas& atlas);
    /// What was drawn, 0xAARRGGBB; read before it is shown.
    std::vector<std::uint32_t> ReadPixels(PixelSize size);
    void Show();

private:
    void Upload(Atlas& atlas);

    SDL_Renderer* renderer;
    SDL_Texture* texture = nullptr;
    int textureHeight = 0;
    std::vector<int> indices; // of one batch, counted from its first vertex
};

} // namespace engine
