#include "engine/draw/Canvas.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/draw/SdlRenderer.h"
#include "engine/draw/Window.h"
#include "engine/input/SdlInput.h"

#include <SDL.h>

using namespace engine;

namespace {

constexpr PixelSize windowSize{540, 960}; // half a pixel to a unit

SDL_Event Mouse(std::uint32_t type, int x, int y) {
    SDL_Event event{};
    event.type = type;
    if (type == SDL_MOUSEMOTION) {
        event.motion.x = x;
        event.motion.y = y;
    } else {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x;
        event.button.y = y;
    }
    return event;
}

SDL_Event Finger(std::uint32_t type, SDL_FingerID finger, float x) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = finger;
    event.tfinger.x = x;
    return event;
}

SDL_Event OfWindow(std::uint8_t kind) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = kind;
    return event;
}

/// "0v 100,200" for a pointer that went down there; moves are "-", ends "^", cancelled ones "x".
std::string Describe(const InputEvent& event) {
    if (auto* pointer = std::get_if<PointerEvent>(&event)) {
        char phase = "v-^x"[static_cast<int>(pointer->phase)];
        return fmt::format("{}{} {:.0f},{:.0f}", pointer->pointer, phase, pointer->position.x, pointer->position.y);
    }
    if (auto* app = std::get_if<AppEvent>(&event)) return fmt::format("app {}", static_cast<int>(app->kind));
    return std::holds_alternative<CursorEvent>(event) ? "cursor" : "other";
}

TEST(SdlInput, TellsFingersApartAndCancelsThemWhenTheWindowLosesFocus) {
    SdlInput input;
    std::vector<InputEvent> events;
    for (const SDL_Event& event : {
             Mouse(SDL_MOUSEMOTION, 5, 5), // hovering moves the cursor, but no pointer
             Mouse(SDL_MOUSEBUTTONDOWN, 50, 100),
             Finger(SDL_FINGERDOWN, 812, 0.5f),
             Finger(SDL_FINGERDOWN, 99, 0.25f),
             Finger(SDL_FINGERUP, 812, 0.5f),
             Finger(SDL_FINGERDOWN, 7, 0.75f), // takes the number that became free
             Mouse(SDL_MOUSEMOTION, 60, 100),
             OfWindow(SDL_WINDOWEVENT_RESTORED), // was not paused
             OfWindow(SDL_WINDOWEVENT_FOCUS_LOST),
             Mouse(SDL_MOUSEBUTTONUP, 60, 100),
         }) {
        input.Translate(event, Viewport(windowSize), events);
    }
    std::vector<std::string> heard;
    for (const InputEvent& event : events) heard.push_back(Describe(event));
    EXPECT_EQ(heard, (std::vector<std::string>{"cursor", "0v 100,200", "1v 540,0", "2v 270,0", "1^ 540,0", "1v 810,0",
                                               "cursor", "0- 120,200", "0x 120,200", "2x 270,0", "1x 810,0", "app 3"}));
}

TEST(SdlInput, AKeyThatEndsAComposedWordComesBehindIt) {
    auto key = [](SDL_Keycode code) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = code;
        event.key.state = SDL_PRESSED;
        return event;
    };
    auto text = [](std::uint32_t type, const char* word) {
        SDL_Event event{};
        event.type = type;
        std::strcpy(type == SDL_TEXTEDITING ? event.edit.text : event.text.text, word);
        return event;
    };
    struct Case {
        std::vector<SDL_Event> reported;
        std::string heard;
    };
    const Case cases[]{
        {{text(SDL_TEXTEDITING, "đi"), key(SDLK_RETURN), text(SDL_TEXTINPUT, "đi"), text(SDL_TEXTEDITING, "")},
         "(đi) đi key257 () "},
        {{text(SDL_TEXTEDITING, "đi"), key(SDLK_LSHIFT)}, "(đi) key0 "}, // ends nothing
        {{key(SDLK_RETURN), text(SDL_TEXTINPUT, "a")}, "key257 a "},
    };
    for (const Case& test : cases) {
        SdlInput input;
        std::vector<InputEvent> events;
        for (const SDL_Event& event : test.reported) input.Translate(event, Viewport(windowSize), events);
        input.Finish(events);
        std::string heard;
        for (const InputEvent& event : events) {
            if (auto* pressed = std::get_if<KeyEvent>(&event)) heard += fmt::format("key{} ", int(pressed->key));
            if (auto* typed = std::get_if<TextEvent>(&event)) heard += typed->text + " ";
            if (auto* composed = std::get_if<CompositionEvent>(&event)) heard += "(" + composed->text + ") ";
        }
        EXPECT_EQ(heard, test.heard);
    }
}

TEST(Window, IsNeverTooLargeForTheScreenNorTooSmallToBeFound) {
    setenv("SDL_VIDEODRIVER", "dummy", 1); // its screen has 1024 x 768 pixels
    struct Case {
        std::optional<PixelSize> stored;
        PixelSize opened;
    };
    const Case cases[]{{std::nullopt, {383, 682}},
                       {PixelSize{700, 500}, {700, 500}},
                       {PixelSize{5000, 5000}, {1024, 682}},
                       {PixelSize{1, 1}, {180, 320}}};
    for (const Case& test : cases) EXPECT_EQ(Window("", test.stored).Size(), test.opened);
    unsetenv("SDL_VIDEODRIVER");
}

TEST(SdlRenderer, ShowsTheSamePictureAsThePainter) {
#if __has_feature(address_sanitizer)
    GTEST_SKIP() << "the graphics driver's own leaks would be reported";
#endif
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) GTEST_SKIP() << "no OpenGL here: " << SDL_GetError();
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 200, 200, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    SDL_Renderer* opened = window ? SDL_CreateRenderer(window, -1, 0) : nullptr;
    if (!opened) GTEST_SKIP() << "no OpenGL here: " << SDL_GetError();

    auto image = std::make_shared<Picture>(PixelSize{20, 20});
    std::ranges::fill(image->Edit(), 0xFF2080FF);
    Canvas::Draw draw = [&](Canvas& canvas) {
        canvas.FillRect({0, 0, 200, 200}, {Rgb(0x10142B), Rgb(0x2A2F6B)});
        canvas.FillSoft({20, 20, 100, 60}, 20, 20, Rgb(0xFFC93C, 120));
        canvas.FillRounded({20, 20, 100, 60}, 20, {Rgb(0x63E8A8), Rgb(0x1F9A60)});
        canvas.Text({30, 30}, "Đấu", {.size = 36, .outline = 2});
        canvas.Clip({0, 0, 180, 180});
        canvas.FillSector({140, 140}, 50, 20, 290, Rgb(0xFF5266, 180));
        canvas.Glow({60, 140}, 40, Rgb(0x4FD8FF));
        canvas.Image({100, 90, 60, 40}, *image, {.radius = 10});
    };
    Viewport viewport({200, 200}, {200, 200});
    Canvas canvas;
    std::vector<std::uint32_t> onCard;
    {
        SdlRenderer renderer(opened);
        renderer.Draw(canvas.Record(viewport, draw), canvas.GetAtlas());
        onCard = renderer.ReadPixels(viewport.size);
    }
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    SDL_SetHint(SDL_HINT_VIDEODRIVER, nullptr);

    Picture painted(viewport.size);
    Painter().Draw(painted, draw, {200, 200});
    int different = 0;
    for (std::size_t i = 0; i < onCard.size(); ++i) {
        for (int shift = 0; shift < 24; shift += 8) {
            int difference =
                static_cast<int>(onCard[i] >> shift & 255) - static_cast<int>(painted.Pixels()[i] >> shift & 255);
            different += std::abs(difference) > 12;
        }
    }
    EXPECT_LT(different, 100);
}

} // namespace
