/*
 * Draws batches of triangles through SDL, all of them with one texture that mirrors the atlas.
 * Each Draw first brings that texture up to date, then clears the frame and sends the batches in
 * list order, each under its own clip rectangle. ReadPixels can fetch the result until Show
 * presents it. The object owns the SDL renderer and the texture, and TryOn hands one out only
 * after checking the driver's name.
 */
#include "engine/draw/SdlRenderer.h"

#include "engine/core/Log.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/DrawList.h"

#include <SDL.h>
#include <algorithm>
#include <string_view>

namespace engine {
namespace {

/// Software that plays a graphics card calls itself accelerated, too. Only its name tells.
bool HasGraphicsCard() {
    constexpr unsigned rendererName = 0x1F01; // GL_RENDERER
    using GetString = const unsigned char* (*)(unsigned);
    // The function answers for the current OpenGL context, so a renderer has to exist before this
    // is called. Without the function or a name, the answer is no.
    auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    const auto* found = getString ? reinterpret_cast<const char*>(getString(rendererName)) : nullptr;
    if (!found) return false;
    std::string_view name = found;
    Log::Info("Graphics: {}", name);
    return name.find("llvmpipe") == name.npos && name.find("softpipe") == name.npos &&
           name.find("SwiftShader") == name.npos;
}

} // namespace

std::unique_ptr<SdlRenderer> SdlRenderer::TryOn(SDL_Window* window) {
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (!renderer) return nullptr;
    auto created = std::make_unique<SdlRenderer>(renderer);
    // The object already owns the renderer here, so returning early destroys it as well.
    if (!HasGraphicsCard()) return nullptr;
    return created;
}

SdlRenderer::SdlRenderer(SDL_Renderer* renderer) : renderer(renderer) {}

SdlRenderer::~SdlRenderer() {
    // SDL_DestroyRenderer frees the renderer's textures too, so the texture has to go first or its
    // pointer would be stale.
    if (texture) SDL_DestroyTexture(texture);
    SDL_DestroyRenderer(renderer);
}

void SdlRenderer::Upload(Atlas& atlas) {
    Atlas::Rows rows = atlas.TakeChangedRows();
    // The height starts at 0, so the first atlas with rows gets a texture; later only a changed
    // height replaces it.
    if (textureHeight != atlas.Height()) {
        if (texture) SDL_DestroyTexture(texture);
        textureHeight = atlas.Height();
        texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, Atlas::width,
                                    textureHeight);
        // Colours carry their alpha already, and one without alpha adds light.
        SDL_BlendMode blend = SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                                         SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                                         SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
        if (!texture || SDL_SetTextureBlendMode(texture, blend) != 0) {
            throw std::runtime_error(std::string("the graphics card can't draw our frames: ") + SDL_GetError());
        }
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
        // A new texture holds nothing yet, so all rows are sent, whatever the atlas reported as
        // changed.
        rows = {0, textureHeight};
    }
    if (rows.first >= rows.end) return;
    SDL_Rect area{0, rows.first, Atlas::width, rows.end - rows.first};
    SDL_UpdateTexture(texture, &area, atlas.Row(0, rows.first), Atlas::width * static_cast<int>(sizeof(std::uint32_t)));
}

void SdlRenderer::Draw(const DrawList& list, Atlas& atlas) {
    Upload(atlas);
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    for (const Batch& batch : list.batches) {
        // An empty batch has no lowest or highest index to read below.
        if (batch.indexCount == 0 || batch.clip.IsEmpty()) continue;
        SDL_Rect clip{batch.clip.left, batch.clip.top, batch.clip.right - batch.clip.left,
                      batch.clip.bottom - batch.clip.top};
        SDL_RenderSetClipRect(renderer, &clip);

        // SDL copies every vertex it is given, so each batch hands over only its own.
        auto first = list.indices.begin() + batch.firstIndex;
        auto end = first + batch.indexCount;
        auto [lowest, highest] = std::minmax_element(first, end);
        // Indices 100, 101, 102, 102, 103, 100 become 0, 1, 2, 2, 3, 0, and 103 - 100 + 1 = 4
        // vertices go along, from number 100 on.
        std::uint32_t start = *lowest;
        indices.clear();
        std::transform(first, end, std::back_inserter(indices),
                       [&](std::uint32_t index) { return static_cast<int>(index - start); });
        const Vertex& vertex = list.vertices[start];
        constexpr int stride = sizeof(Vertex);
        SDL_RenderGeometryRaw(renderer, texture, &vertex.x, stride, reinterpret_cast<const SDL_Color*>(&vertex.color),
                              stride, &vertex.u, stride, static_cast<int>(*highest - start + 1), indices.data(),
                              static_cast<int>(indices.size()), sizeof(int));
    }
}

// The size must match the render target: SDL gets no rectangle, so it writes the whole target into
// this buffer.
std::vector<std::uint32_t> SdlRenderer::ReadPixels(PixelSize size) {
    std::vector<std::uint32_t> pixels(static_cast<std::size_t>(size.width) * size.height);
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, pixels.data(),
                         size.width * static_cast<int>(sizeof(std::uint32_t)));
    return pixels;
}

void SdlRenderer::Show() {
    SDL_RenderPresent(renderer);
}

} // namespace engine
