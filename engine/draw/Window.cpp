#include "engine/draw/Window.h"

#include "engine/draw/Atlas.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Rasterizer.h"
#include "engine/draw/SdlRenderer.h"
#include "engine/input/SdlInput.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <stdexcept>

namespace engine {
namespace {

constexpr std::uint64_t frameMilliseconds = 16;
constexpr std::uint64_t unseenFrameMilliseconds = 50;
constexpr std::uint64_t longestHotkey = 500; // milliseconds for which a key of the desktop, such as louder, is held
constexpr PixelSize smallestSize{180, 320};  // of a window that a player still finds

/// The wanted size, or an upright one, as far as the whole window has room on the screen.
PixelSize FittedToScreen(std::optional<PixelSize> wanted) {
    SDL_Rect room{};
    SDL_GetDisplayUsableBounds(0, &room);
    if (SDL_RectEmpty(&room)) SDL_GetDisplayBounds(0, &room); // the system has told of another screen only
    const int height = room.h * 8 / 9; // leaves a title bar and a panel that the system doesn't report their place
    const PixelSize size = wanted.value_or(PixelSize{height * 9 / 16, height});
    return {std::min(size.width, room.w), std::min(size.height, height)};
}

/// Without a device that renders, whatever speaks for a graphics card is software; starting it would take half a
/// second.
bool MayHaveGraphicsCard() {
#ifdef __ANDROID__
    return true;
#else
    std::error_code ignored;
    const std::filesystem::directory_iterator devices("/dev/dri", ignored), none;
    const bool canRender = std::any_of(devices, none, [](const std::filesystem::directory_entry& device) {
        return device.path().filename().string().starts_with("renderD");
    });
    return canRender || std::filesystem::exists("/dev/nvidia0", ignored);
#endif
}

/// Where there is no display, SDL quietly draws into a window that nobody sees, unless told to.
bool IsSeen() {
    std::string_view driver = SDL_GetCurrentVideoDriver();
    return (driver != "offscreen" && driver != "dummy") || SDL_getenv("SDL_VIDEODRIVER");
}

/// Whether another program has just taken all keys (or given them back), as a locked screen does. The window keeps the
/// focus then, and SDL says nothing.
std::optional<bool> TakesAllKeys(const SDL_Event& event) {
#ifdef SDL_VIDEO_DRIVER_X11
    if (event.type != SDL_SYSWMEVENT || event.syswm.msg->subsystem != SDL_SYSWM_X11) return std::nullopt;
    const XEvent& told = event.syswm.msg->msg.x11.event;
    if (told.type == FocusOut && told.xfocus.mode == NotifyGrab) return true;
    if (told.type == FocusIn && told.xfocus.mode == NotifyUngrab) return false;
#endif
    return std::nullopt;
}

SDL_Event FocusEvent(bool isGained) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = isGained ? SDL_WINDOWEVENT_FOCUS_GAINED : SDL_WINDOWEVENT_FOCUS_LOST;
    return event;
}

[[noreturn]] void Fail(const char* what) {
    throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

} // namespace

struct Window::Parts {
    Parts() {
        // SDL would show our pixels through a played graphics card, at twice the cost.
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        // Otherwise every touch comes a second time as the mouse.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
        // The click that brings the window to the front also presses what it lands on.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        // The field shows the word that an input method composes, the system the words that it proposes.
        SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "0");
        SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
        SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1"); // or longer ones come cut
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("there is no display");
        if (!IsSeen()) {
            SDL_QuitSubSystem(SDL_INIT_VIDEO);
            throw std::runtime_error("there is no display");
        }
    }
    ~Parts() {
        graphicsCard.reset();
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    void Open(const std::string& title, PixelSize size) {
        window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.width,
                                  size.height, SDL_WINDOW_RESIZABLE);
        if (!window) Fail("can't open a window");
        SDL_SetWindowMinimumSize(window, smallestSize.width, smallestSize.height);
    }

    PixelSize Size() const {
        PixelSize size;
        SDL_GetWindowSize(window, &size.width, &size.height);
        return size;
    }

    void ShowPainted(const Canvas::Draw& draw);
    void WaitForNextFrame(std::uint64_t milliseconds = frameMilliseconds);

    SDL_Window* window = nullptr;
    SdlInput input;
    std::optional<std::uint64_t> keysTaken; // when another program took them
    bool isLocked = false;

    std::unique_ptr<SdlRenderer> graphicsCard;
    std::unique_ptr<Canvas> canvas; // for the graphics card

    std::unique_ptr<Painter> painter; // without one
    std::vector<std::uint64_t> shownBands;
    std::uint64_t lastFrame = 0; // milliseconds
};

Window::Window(const std::string& title, std::optional<PixelSize> wanted) : parts(std::make_unique<Parts>()) {
    const PixelSize size = FittedToScreen(wanted);
    parts->Open(title, size);
    if (MayHaveGraphicsCard()) {
        parts->graphicsCard = SdlRenderer::TryOn(parts->window);
        if (!parts->graphicsCard) {
            // The attempt leaves the window set up for it, and the display holds threads and memory of its software.
            parts = nullptr;
            parts = std::make_unique<Parts>();
            parts->Open(title, size);
        }
    }
    if (parts->graphicsCard) {
        parts->canvas = std::make_unique<Canvas>();
    } else {
        parts->painter = std::make_unique<Painter>();
    }
    SDL_StopTextInput(); // it is on from the start where there is a keyboard
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
}

Window::~Window() = default;

void Window::SetIcon(const Picture& picture) {
    const auto [width, height] = picture.Size();
    auto* pixels = const_cast<std::uint32_t*>(picture.Pixels().data()); // only read
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(
        pixels, width, height, 32, width * static_cast<int>(sizeof *pixels), SDL_PIXELFORMAT_ARGB8888);
    SDL_SetWindowIcon(parts->window, icon);
    SDL_FreeSurface(icon);
}

PixelSize Window::Size() const {
    return parts->Size();
}

void Window::Hide() {
    SDL_HideWindow(parts->window);
}

void Window::BringForward() {
    if (SDL_GetWindowFlags(parts->window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(parts->window);
    SDL_RaiseWindow(parts->window);
}

std::optional<float> Window::DotsPerInch() const {
    float dots = 0;
    bool isKnown = SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(parts->window), &dots, nullptr, nullptr) == 0;
    return isKnown && dots > 0 ? std::optional(dots) : std::nullopt;
}

void Window::Listen(std::vector<InputEvent>& events) {
    Viewport viewport(parts->Size());
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        // Others covered the window or its pixels are new.
        if (event.type == SDL_WINDOWEVENT) parts->shownBands.clear();
        if (const std::optional<bool> areTaken = TakesAllKeys(event)) {
            parts->keysTaken = *areTaken ? std::optional(SDL_GetTicks64()) : std::nullopt;
        }
        parts->input.Translate(event, viewport, events);
    }
    const bool isLocked = parts->keysTaken && SDL_GetTicks64() - *parts->keysTaken > longestHotkey;
    if (std::exchange(parts->isLocked, isLocked) != isLocked) {
        parts->input.Translate(FocusEvent(!isLocked), viewport, events);
    }
    parts->input.Finish(events);
}

void Window::Show(const Canvas::Draw& draw) {
    if (SDL_GetWindowFlags(parts->window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) {
        return parts->WaitForNextFrame(unseenFrameMilliseconds);
    }
    if (parts->graphicsCard) {
        const DrawList& list = parts->canvas->Record(Viewport(parts->Size()), draw);
        parts->graphicsCard->Draw(list, parts->canvas->GetAtlas());
        parts->graphicsCard->Show(); // waits for the display, which may be faster than we need
    } else {
        parts->ShowPainted(draw);
    }
    parts->WaitForNextFrame();
}

void Window::Parts::ShowPainted(const Canvas::Draw& draw) {
    SDL_Surface* surface = SDL_GetWindowSurface(window);
    if (!surface) return; // between two sizes there may be none
    if (surface->format->BytesPerPixel != 4 || surface->format->Rmask != 0xFF0000) {
        throw std::runtime_error("the display must have 24 or more bits of colour");
    }
    PixelBuffer target{.pixels = static_cast<std::uint32_t*>(surface->pixels),
                       .size = {surface->w, surface->h},
                       .stride = surface->pitch / 4};
    std::vector<SDL_Rect> changed;
    for (const PixelRect& area : painter->Draw(target, shownBands, Viewport(target.size), draw)) {
        changed.push_back({area.left, area.top, area.right - area.left, area.bottom - area.top});
    }
    if (!changed.empty()) SDL_UpdateWindowSurfaceRects(window, changed.data(), static_cast<int>(changed.size()));
}

void Window::Parts::WaitForNextFrame(std::uint64_t milliseconds) {
    std::uint64_t now = SDL_GetTicks64();
    std::uint64_t due = lastFrame + milliseconds;
    if (now < due) SDL_Delay(static_cast<std::uint32_t>(due - now));
    lastFrame = SDL_GetTicks64();
}

void Window::BeginTextInput(const Rect& field) {
    Viewport viewport(parts->Size());
    glm::vec2 corner = viewport.ToPixels({field.x, field.y});
    auto whole = [](float length) { return static_cast<int>(std::lround(length)); };
    SDL_Rect area{whole(corner.x), whole(corner.y), whole(field.width * viewport.scale),
                  whole(field.height * viewport.scale)};
    SDL_SetTextInputRect(&area);
    SDL_StartTextInput();
}

void Window::EndTextInput() {
    SDL_StopTextInput();
}

} // namespace engine
