/*
 * Draws a game lobby from plain canvas calls, with positions set by hand on a page 1080 wide.
 * DrawLobby paints from back to front: background, header, hero card, side columns, chapter,
 * buttons and tabs, so a later call covers an earlier one. Nothing is kept between frames;
 * whatever moves is worked out from the time passed in, and the same time gives the same calls.
 * Helpers that move, scale or clip the canvas hold the result of Save() until their scope ends, so
 * the next helper starts from page coordinates.
 */
#include "bench/LobbyScene.h"

#include "bench/Look.h"
#include "engine/draw/Canvas.h"

#include <cmath>

using engine::Canvas;
using engine::Face;
using engine::Mix;
using engine::Paint;
using engine::Rect;
using engine::Rgb;
using engine::TextAlign;
using look::Accent;

namespace {

// Spans x 196 to 884 and y 186 to 1146, so its middle is at x = 540. The hero, the name, the stars
// and the light behind them use that 540 directly and would not follow if this rectangle moved.
constexpr Rect card{196, 186, 688, 960};

void DrawBackground(Canvas& canvas, float time) {
    canvas.FillRect(canvas.GetViewport().Whole(), {Rgb(0x2A2F6B), look::background});
    // The radius of 620 is half the side of 1240, which makes the soft shape round.
    canvas.FillSoft(Rect::Around({540, 640}, 1240, 1240), 620, 760, Rgb(0x5B4FD0, 150));
    constexpr int rays = 12;
    for (int i = 0; i < rays; ++i) {
        // Twelve rays start 30 degrees apart and are 11.5 wide, leaving gaps of 18.5. They turn by
        // 3 degrees a second, so the pattern looks the same again after 10 seconds.
        float from = static_cast<float>(i) * 360 / rays + time * 3 + 90;
        canvas.FillSector({540, 660}, 900, from, from + 11.5f, Rgb(0xFFFFFF, 9));
    }
    constexpr int motes = 26;
    for (int i = 0; i < motes; ++i) {
        // Multiplying by 397 and wrapping at 1080 scatters the motes without a random generator:
        // 0, 397, 794, then 1191 - 1080 = 111. Their places are therefore the same in every run.
        float x = std::fmod(static_cast<float>(i) * 397, 1080.0f);
        float speed = 12 + static_cast<float>(i % 5) * 6;
        // Motes drift upwards, since y grows downwards, and wrap over a height of 1500. Mote 1
        // starts at 2631 - 1500 + 150 = 1281, rises by 18 units a second to 150 and comes back
        // near 1650.
        float y = std::fmod(static_cast<float>(i) * 631 + 2000 - time * speed, 1500.0f) + 150;
        canvas.FillCircle({x, y}, 2 + static_cast<float>(i % 4), Rgb(0xBFC8FF, 50 + i % 3 * 30));
    }
}

void DrawCurrency(Canvas& canvas, const Rect& area, std::string_view icon, const engine::Color& color,
                  std::string_view amount) {
    canvas.FillRounded(area, 32, look::well.Faded(0.75f));
    canvas.StrokeRounded(area, 32, 2, Rgb(0x46529A, 120));
    // The area has to be 64 high: the coin's centre and the corner radius are both a fixed 32, and
    // the plus button keeps 12 units above and below its 40.
    glm::vec2 coin{area.x + 32, area.y + 32};
    canvas.FillCircle(coin, 32, {Mix(color, look::white, 0.25f), color});
    canvas.FillCircle(coin, 25, Mix(color, look::ink, 0.22f));
    canvas.Icon(coin, icon, 36, look::text, 2);
    // The text ends 10 units left of the plus button and grows to the left, so a long amount runs
    // towards the coin rather than under the button.
    canvas.Label({area.Right() - 62, coin.y}, amount, {.size = 32, .color = look::text, .align = TextAlign::Right});
    canvas.FillRounded({area.Right() - 52, area.y + 12, 40, 40}, 12, look::green.face);
    canvas.Icon({area.Right() - 32, coin.y}, "plus", 32, look::text);
}

void DrawHeader(Canvas& canvas) {
    look::Panel(canvas, {24, 28, 108, 108}, 30, {Rgb(0x6C7BE8), Rgb(0x3E4AA8)}, 16);
    canvas.Icon({78, 82}, "crown", 72, look::gold.light, 3);
    canvas.FillRounded({44, 112, 68, 36}, 18, look::background);
    // Lies 3 units inside the darker plate on all sides, which leaves a rim around the level.
    canvas.FillRounded({47, 115, 62, 30}, 15, look::blue.face);
    canvas.Label({78, 130}, "42", {.face = Face::ExtraBold, .size = 23, .align = TextAlign::Center});

    // The three boxes are 16 units apart and the last ends at 1056, the same margin of 24 that the
    // crown panel has on the left.
    DrawCurrency(canvas, {152, 34, 292, 64}, "flash", look::cyan.face, "48/60");
    DrawCurrency(canvas, {460, 34, 300, 64}, "coin", Rgb(0xF5A524), "128,450");
    DrawCurrency(canvas, {776, 34, 280, 64}, "diamond", look::purple.face, "2,380");
    canvas.Label({152, 122}, "Nguyễn Minh Đức", {.size = 28, .color = look::dimText});
    canvas.Icon({1030, 124}, "settings", 44, look::dimText);
    canvas.Icon({966, 124}, "email", 44, look::dimText);
    // Drawn after the email icon, whose upper right corner it overlaps.
    canvas.FillCircle({984, 108}, 9, look::red.face);
}

// Works in the hero's own coordinates, with the origin set by DrawHero. It comes before the body,
// which covers the middle of the cape.
void DrawCapeAndSword(Canvas& canvas, float breath) {
    canvas.FillConvex({{-262, 360}, {-168, -50}, {168, -50}, {262, 360}}, {Rgb(0xF2506A), Rgb(0x8E1F48)});
    canvas.FillConvex({{-168, -50}, {-140, -50}, {-206, 360}, {-262, 360}}, {Rgb(0xFF8A96, 140), Rgb(0xC43A60, 120)});
    canvas.FillConvex({{168, -50}, {140, -50}, {206, 360}, {262, 360}}, {Rgb(0xA0284E, 120), Rgb(0x5E1236, 160)});
    // Keeps the sword's move, turn and scale away from the body, which is drawn next with the same
    // canvas.
    auto restore = canvas.Save();
    // The sword turns about its own origin, which is placed here. It sways by half the breath,
    // while the cape above stays still.
    canvas.Move({-150, 40 + breath / 2});
    canvas.Turn(-24);
    canvas.Scale(0.86f);
    canvas.FillConvex({{-24, -330}, {0, -372}, {0, 40}, {-24, 40}}, Rgb(0xDDE9FF));
    canvas.FillConvex({{0, -372}, {24, -330}, {24, 40}, {0, 40}}, Rgb(0xA3B8E8));
}

void DrawBody(Canvas& canvas) {
    constexpr Paint goldBand{look::gold.light, look::gold.lip};
    canvas.FillRounded({-118, -70, 236, 330}, 70, {Rgb(0x5F8BFF), Rgb(0x2C4AA8)});
    canvas.FillConvex({{-82, -52}, {82, -52}, {64, 96}, {0, 150}, {-64, 96}}, {Rgb(0xE6EEFF), Rgb(0x9DB2EA)});
    // Shades the right half of the breastplate, using the same corners from the middle line
    // outwards. Change both shapes together.
    canvas.FillConvex({{0, -52}, {82, -52}, {64, 96}, {0, 150}}, Rgb(0x5E78C8, 70));
    canvas.Icon({0, 26}, "star", 96, look::gold.face, 4);
    canvas.FillRounded({-122, 176, 244, 40}, 12, Rgb(0x4A2F3A));
    canvas.FillRounded({-34, 168, 68, 56}, 14, goldBand);

    canvas.FillRounded({-186, -10, 70, 210}, 35, {Rgb(0x4B73E0), Rgb(0x27408F)});
    canvas.FillRounded({116, -10, 70, 210}, 35, {Rgb(0x4B73E0), Rgb(0x27408F)});
    // Draws both arms' parts with one set of numbers. The arms are centred at 151 on either side;
    // a rectangle starts at its left edge, so half its width is subtracted for both sides: the
    // cuffs span -192 to -110 and 110 to 192.
    for (float side : {-1.0f, 1.0f}) {
        canvas.FillRounded({side * 151 - 41, 112, 82, 30}, 12, goldBand);
        canvas.FillCircle({side * 151, 186}, 42, {Rgb(0xE6EEFF), Rgb(0x8FA5DE)});
        canvas.FillEllipse({side * 146, -18}, {76, 62}, {Rgb(0xF2F6FF), Rgb(0x93A9E2)});
        canvas.FillEllipse({side * 146, 0}, {60, 40}, {Rgb(0x7F98DA, 160), Rgb(0x6580CC, 200)});
        canvas.FillCircle({side * 146, -34}, 13, look::gold.face);
    }
    // Reaches up to -130, behind the chin at -84, so the face drawn later hides its upper end even
    // while the head moves against the body.
    canvas.FillRounded({-36, -130, 72, 84}, 26, Rgb(0xD98E66));
}

// The order matters: back hair, face and ears, then the fringe over the forehead, the headband
// over the fringe, and the eyes and brows last so that no hair covers them.
void DrawHead(Canvas& canvas) {
    constexpr engine::Color hair = Rgb(0x4A3396);
    constexpr engine::Color darkHair = Rgb(0x46308C);
    constexpr engine::Color eye = Rgb(0x2A1D4E);
    canvas.FillCircle({0, -196}, 112, {Rgb(0x3B2A66), eye});
    canvas.FillRounded({-84, -262, 168, 178}, 80, {Rgb(0xFFD0A6), Rgb(0xF4AE80)});
    canvas.FillCircle({-88, -172}, 17, Rgb(0xF2AB7C));
    canvas.FillCircle({88, -172}, 17, Rgb(0xF2AB7C));

    canvas.FillRounded({-106, -318, 212, 118}, 104, {Rgb(0x7C5BDA), hair});
    canvas.FillConvex({{-100, -226}, {-30, -250}, {-62, -190}}, hair);
    canvas.FillConvex({{-52, -232}, {40, -250}, {2, -196}}, Rgb(0x523AA4));
    canvas.FillConvex({{20, -240}, {100, -236}, {66, -186}}, hair);
    canvas.FillConvex({{-106, -236}, {-74, -236}, {-92, -146}}, darkHair);
    canvas.FillConvex({{106, -236}, {74, -236}, {92, -146}}, darkHair);
    canvas.FillEllipse({-34, -296}, {40, 10}, Rgb(0xFFFFFF, 60), -11.5f);

    canvas.FillRounded({-98, -266, 196, 24}, 12, {look::gold.light, look::gold.face});
    canvas.FillConvex({{0, -296}, {26, -254}, {0, -212}, {-26, -254}}, look::gold.lip);
    // The same diamond as the gold one around (0, -254), but smaller by 6 units sideways and 8 up
    // and down, which leaves a gold setting around the gem.
    canvas.FillConvex({{0, -288}, {20, -254}, {0, -220}, {-20, -254}}, {Rgb(0xC8F9FF), look::cyan.face});

    for (float side : {-1.0f, 1.0f}) {
        canvas.FillRounded({side * 36 - 13, -190, 26, 36}, 13, eye);
        // The offset of 5 is not multiplied by the side, so the glint sits to the right in both
        // eyes, as if from one light.
        canvas.FillCircle({side * 36 + 5, -180}, 6, look::text);
        canvas.FillRounded({side * 36 - 19, -210, 38, 8}, 4, darkHair);
        canvas.FillCircle({side * 58, -140}, 14, Rgb(0xFF8C7A, 90));
    }
    canvas.FillRounded({-16, -128, 32, 8}, 4, Rgb(0xB4604E));
}

void DrawHero(Canvas& canvas, float time) {
    auto restore = canvas.Save();
    // Set before the move and scale, so it is in page coordinates. It ends at y = 996, while the
    // cape would reach 640 + 360 * 1.18 = 1065, and so cuts off its lower edge.
    canvas.Clip({card.x, card.y, card.width, card.height - 150});
    canvas.Move({540, 640});
    canvas.Scale(1.18f);
    // Swings between -4 and 4 about every 3.1 seconds. It is applied after the scale, so on the
    // page the body moves by up to 4.7 units.
    float breath = std::sin(time * 2) * 4;
    DrawCapeAndSword(canvas, breath);
    canvas.Move({0, breath});
    DrawBody(canvas);
    // Adds to the body's move, so the head travels 1.4 times the breath. That works because
    // DrawBody leaves the canvas where it was.
    canvas.Move({0, breath * 0.4f});
    DrawHead(canvas);
}

void DrawHeroCard(Canvas& canvas, float time) {
    constexpr engine::Color night = Rgb(0x1B1A4C);
    look::Panel(canvas, card, 48, {Rgb(0x7A5CF0), Rgb(0x2E2C78)}, 46);
    {
        // The braces end this clip before the hero is drawn, who sets his own.
        auto restore = canvas.Save();
        canvas.Clip({card.x, card.y, card.width, card.height - 6});
        canvas.FillSoft(Rect::Around({540, 560}, 600, 600), 300, 330, Paint(Rgb(0xC9B6FF, 150)).Glowing());
        constexpr int rays = 10;
        for (int i = 0; i < rays; ++i) {
            // Ten rays 36 degrees apart turn by 7 degrees a second, faster than the 3 of those in
            // the background.
            float from = static_cast<float>(i) * 360 / rays + time * 7 + 90;
            canvas.FillSector({540, 580}, 470, from, from + 15, Rgb(0xFFFFFF, 16));
        }
        canvas.FillEllipse({540, 1000}, {290, 64}, Rgb(0x16143C, 150));
    }
    DrawHero(canvas, time);
    // Drawn over the hero to darken the lowest 262 units, where the name, stars and level have to
    // be readable. The card's outline follows, so it is not darkened.
    canvas.FillRounded({card.x, card.Bottom() - 262, card.width, 262}, 48, {night.Faded(0), night.Faded(0.92f)});
    canvas.StrokeRounded(card, 48, 5, Rgb(0xB9A6FF, 170));

    canvas.FillRounded({card.x + 28, card.y + 28, 196, 52}, 26, {look::gold.light, look::gold.face});
    canvas.Label({card.x + 126, card.y + 53}, "LEGENDARY",
                 {.face = Face::ExtraBold, .size = 25, .color = look::onGold, .align = TextAlign::Center});
    canvas.FillCircle({card.Right() - 62, card.y + 62}, 40, look::background.Faded(0.6f));
    canvas.Icon({card.Right() - 62, card.y + 62}, "weather-snowy", 52, Rgb(0x9AF3FF));

    canvas.Label({540, card.Bottom() - 170}, "Ánh Tuyết",
                 {.face = Face::ExtraBold,
                  .size = 72,
                  .align = TextAlign::Center,
                  .outline = 4,
                  .shadow = 3,
                  .edge = night.Faded(0.86f)});
    for (int i = 0; i < 5; ++i) {
        // Five stars 56 apart run from 428 to 652, which centres them on 540. The first four are
        // gold and the fifth is dim.
        glm::vec2 place{428 + static_cast<float>(i) * 56, card.Bottom() - 92};
        canvas.Icon(place, "star", 56, i < 4 ? look::gold.face : Rgb(0x4B4A90), 3);
    }
    canvas.Label({540, card.Bottom() - 36}, "Lv. <color=#FFC93C>64</color> · Power <color=#6FE8FF>18,240</color>",
                 {.size = 31, .color = look::dimText, .align = TextAlign::Center});
}

// Texts are views of string literals, which live as long as the program. An entry without a badge
// keeps an empty view, and DrawFeatures then draws none.
struct Feature {
    std::string_view icon;
    std::string_view name;
    Accent accent;
    std::string_view badge;
};
constexpr Feature leftFeatures[] = {
    {.icon = "calendar-check", .name = "Quests", .accent = look::green, .badge = "3"},
    {.icon = "gift", .name = "Gifts", .accent = look::pink, .badge = "!"},
    {.icon = "trophy", .name = "Arena", .accent = look::orange},
    {.icon = "account-multiple", .name = "Guild", .accent = look::blue, .badge = "12"},
};
constexpr Feature rightFeatures[] = {
    {.icon = "store", .name = "Shop", .accent = look::red},
    {.icon = "ticket", .name = "Summon", .accent = look::purple, .badge = "1"},
    {.icon = "castle", .name = "Tower", .accent = look::cyan},
    {.icon = "book", .name = "Codex", .accent = look::slate},
};

// Takes the left edge of a column. Tiles are 132 wide, so the columns at 32 and 916 both keep 32
// units to the page's edge and to the card. Rows start at 216, 448, 680 and 912, and a fifth would
// run into the chapter panel.
void DrawFeatures(Canvas& canvas, float x, std::span<const Feature> features) {
    constexpr float side = 132;
    float y = 216;
    for (const Feature& feature : features) {
        look::Button(canvas, {x, y, side, side}, 34, feature.accent);
        canvas.Icon({x + side / 2, y + side / 2 - 5}, feature.icon, 76, look::text, 4);
        canvas.Label({x + side / 2, y + side + 25}, feature.name,
                     {.size = 27,
                      .color = look::text,
                      .align = TextAlign::Center,
                      .outline = 2.5f,
                      .edge = look::background.Faded(0.9f)});
        if (!feature.badge.empty()) look::Badge(canvas, {x + side - 14, y + 6}, feature.badge);
        y += 232;
    }
}

void DrawChapter(Canvas& canvas) {
    look::Panel(canvas, {48, 1184, 984, 148}, 36, {look::panelTop, look::panel}, 24);
    canvas.FillCircle({126, 1258}, 50, {Rgb(0x5B69C0), Rgb(0x3F4A94)});
    canvas.Icon({126, 1258}, "map", 58, look::text, 3);
    canvas.Label({200, 1222}, "Chapter 7", {.face = Face::ExtraBold, .size = 36});
    canvas.Label({396, 1224}, "The Sunken Bastion", {.face = Face::Medium, .size = 30, .color = look::dimText});
    canvas.Label({1000, 1224}, "14/20", {.size = 32, .color = look::green.light, .align = TextAlign::Right});
    canvas.FillRounded({200, 1268, 640, 30}, 15, Rgb(0x12163A));
    // The width is set by hand to match "14/20": the track less 4 units at each end is 632, and
    // 0.7 of that is about 442. If the text changes, this has to change too.
    canvas.FillRounded({204, 1272, 440, 22}, 11, {look::green.light, look::green.face});
    canvas.FillRounded({216, 1276, 416, 5}, 2.5f, Rgb(0xFFFFFF, 80));
    look::Button(canvas, {896, 1262, 112, 56}, 20, look::gold, 6);
    canvas.Icon({952, 1286}, "gift", 40, look::onGold);
}

void DrawPlayButton(Canvas& canvas, float time) {
    constexpr engine::Color ink = Rgb(0x7A4700);
    auto restore = canvas.Save();
    // Moves the origin to the button's middle before scaling, so the pulse grows evenly to all
    // sides instead of shifting the button.
    canvas.Move({540, 1468});
    // Between 0.988 and 1.012, about every 1.6 seconds. At its widest the button reaches from 196
    // to 884, still clear of the side buttons, which end at 172 and start at 908.
    canvas.Scale(1 + 0.012f * std::sin(time * 4));
    canvas.FillSoft({-350, -92, 700, 196}, 60, 70, Paint(Rgb(0xFFC93C, 120)).Glowing());
    look::Button(canvas, {-340, -92, 680, 184}, 52, {Rgb(0xFFE07A), Rgb(0xFFB81F), look::gold.lip}, 16);
    canvas.Icon({-200, -8}, "sword", 104, ink);
    canvas.Label({40, -20}, "BATTLE",
                 {.face = Face::ExtraBold, .size = 84, .color = look::onGold, .align = TextAlign::Center});
    canvas.Icon({-84, 46}, "flash", 36, ink);
    canvas.Label({-62, 44}, "5", {.face = Face::ExtraBold, .size = 32, .color = ink});
    canvas.Label({166, 44}, "Stage 7-15", {.size = 32, .color = ink, .align = TextAlign::Right});
}

// Here x is the middle of the button, unlike in DrawFeatures, where it is the left edge.
void DrawSideButton(Canvas& canvas, float x, std::string_view icon, std::string_view name) {
    look::Button(canvas, {x - 64, 1410, 128, 128}, 34, look::night);
    canvas.Icon({x, 1469}, icon, 68, look::text, 3);
    canvas.Label({x, 1565}, name, {.size = 27, .color = look::dimText, .align = TextAlign::Center});
}

struct Tab {
    std::string_view icon;
    std::string_view name;
    std::string_view badge;
};
constexpr Tab tabs[] = {
    {.icon = "store", .name = "Shop"},
    {.icon = "shield", .name = "Heroes", .badge = "2"},
    {.icon = "sword", .name = "Battle"},
    {.icon = "castle", .name = "Base"},
    {.icon = "trophy", .name = "Events", .badge = "!"},
};
// An index into tabs, counted from 0, so this is "Battle". DrawTabs gives that entry the raised
// plate, a larger icon and bolder text.
constexpr int openTab = 2;

void DrawTabs(Canvas& canvas) {
    constexpr float top = 1690;
    // The bar takes its width and lower end from the viewport, so it fills whatever that covers,
    // while the tabs keep their fixed places.
    Rect whole = canvas.GetViewport().Whole();
    canvas.FillRect({whole.x, top - 16, whole.width, 16}, {look::shadow.Faded(0), look::shadow.Faded(0.4f)});
    canvas.FillRect({whole.x, top, whole.width, whole.Bottom() - top}, {Rgb(0x2A3266), Rgb(0x1A2048)});
    canvas.FillRect({whole.x, top, whole.width, 3}, Rgb(0x5562B0));
    for (int i = 0; i < 5; ++i) {
        const Tab& tab = tabs[i];
        // Five tabs of 216 share the 1080 units, with middles at 108, 324, 540, 756 and 972.
        // Another tab needs new numbers here and in the loop's count.
        float x = 108 + static_cast<float>(i) * 216;
        if (i == openTab) {
            // At 236 wide the plate reaches 10 units into both neighbours. The second plate starts
            // 5 units lower, which leaves a bright edge along the top.
            canvas.FillRounded({x - 118, top - 34, 236, 236}, 44, Rgb(0xA9B6FF));
            canvas.FillRounded({x - 118, top - 29, 236, 236}, 44, {Rgb(0x6F86FF), Rgb(0x3A4BC4)});
            canvas.Icon({x, top + 58}, tab.icon, 108, look::text, 5);
            canvas.Label({x, top + 143}, tab.name,
                         {.face = Face::ExtraBold, .size = 34, .color = look::text, .align = TextAlign::Center});
        } else {
            canvas.Icon({x, top + 74}, tab.icon, 76, Rgb(0x8E9AD4));
            canvas.Label({x, top + 140}, tab.name, {.size = 28, .color = Rgb(0x9AA6DC), .align = TextAlign::Center});
        }
        if (!tab.badge.empty()) look::Badge(canvas, {x + 50, top + 34}, tab.badge);
    }
}

} // namespace

// The two columns, like the two side buttons, mirror each other around x = 540, so moving one of a
// pair means moving the other by as much.
void DrawLobby(Canvas& canvas, float time) {
    DrawBackground(canvas, time);
    DrawHeader(canvas);
    DrawHeroCard(canvas, time);
    DrawFeatures(canvas, 32, leftFeatures);
    DrawFeatures(canvas, 916, rightFeatures);
    DrawChapter(canvas);
    DrawPlayButton(canvas, time);
    DrawSideButton(canvas, 108, "cards", "Team");
    DrawSideButton(canvas, 972, "run", "Sweep");
    DrawTabs(canvas);
}
