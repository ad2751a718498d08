#include "game/meta/menu/hub/MenuRest.h"

#include "engine/core/IdleClock.h"
#include "engine/ui/Display.h"
#include "engine/ui/Text.h"
#include "game/hud/tutorials/UITutorial.h"
#include "tests/game/meta/MenuScreens.h"

using namespace engine;

namespace {

struct MenuAtRest : MenuRig, testing::Test {
    MenuAtRest() { display->SetSize({216, 384}); }

    /// Each text on screen with what it says.
    static std::map<Text*, std::string> ReadTexts() {
        std::map<Text*, std::string> texts;
        ForEach<Text>([&](Text& text) { texts[&text] = text.text; });
        return texts;
    }
    /// The places that a frame repaints, apart from texts that change, such as countdowns.
    std::vector<glm::vec2> Repainted(double seconds) {
        const auto texts = ReadTexts();
        const auto before = display->TakePicture();
        app.GetLoop().RunFrame(seconds);
        const auto after = display->TakePicture();
        std::vector<Rect> counting;
        for (const auto& [text, words] : ReadTexts()) {
            const auto old = texts.find(text);
            if (old == texts.end() || old->second != words) counting.push_back(text->GetRect().CanvasArea());
        }
        std::vector<glm::vec2> places;
        for (int y = 0; y < after->Size().height; ++y) {
            for (int x = 0; x < after->Size().width; ++x) {
                if (before->At(x, y) == after->At(x, y)) continue;
                const glm::vec2 place = display->GetViewport().ToUnits({x + 0.5f, y + 0.5f});
                if (std::ranges::none_of(counting, [&](const Rect& area) { return area.Inset(-8).Contains(place); })) {
                    places.push_back(place);
                }
            }
        }
        return places;
    }
    bool Moves() { return !Repainted(0.1).empty() || !Repainted(0.1).empty(); }
};

TEST_F(MenuAtRest, NothingButCountdownsRepaintsWhenNobodyTouchesAScreen) {
    FindAll<game::MenuRest>().at(0)->seconds = 2; // saves half a minute of play for each screen
    for (const MenuScreen& screen : menuScreens) {
        SCOPED_TRACE(screen.name);
        Approach(screen);
        Enter(screen);
        play.Run(12);
        play.Shows(screen.content);
        for (int frame = 0; frame < 4; ++frame) {
            const auto places = Repainted(0.4);
            if (places.empty()) continue;
            ADD_FAILURE() << places.size() << " pixels, first at " << places[0].x << " " << places[0].y << ", last at "
                          << places.back().x << " " << places.back().y;
            break;
        }
        ReturnToLobby();
    }
}

TEST_F(MenuAtRest, TheLobbyRestsAfterAWhileAndWakesAtAnyInput) {
    const InputEvent inputs[]{CursorEvent{{5, 5}}, WheelEvent{{5, 5}, {0, 1}}, KeyEvent{.key = Key('B')},
                              PointerEvent{.pointer = 1, .position = {1075, 1915}}};
    for (const InputEvent& input : inputs) {
        SCOPED_TRACE(input.index());
        uiInput->Feed(input);
        if (std::holds_alternative<PointerEvent>(input)) {
            play.Run(25);
            EXPECT_TRUE(Moves()) << "while a finger is down";
            uiInput->Feed(PointerEvent{.pointer = 1, .phase = PointerEvent::Phase::Cancel});
        }
        play.Run(10);
        EXPECT_TRUE(Moves());
        play.Run(14);
        EXPECT_FALSE(Moves());
    }
}

TEST_F(MenuAtRest, HintsAndBattlesNeverRest) {
    game::UITutorial& overlay = *game::TutorialSystem::Instance().uiTutorial;
    overlay.ShowTut(game::E_TutMask::Rect_bottom, *battleButton->rect, "Fight!");
    play.Run(20);
    EXPECT_FALSE(idleClock->IsResting());
    overlay.ResetAll();
    play.Run(1);
    EXPECT_TRUE(idleClock->IsResting());

    play.Step("start campaign");
    play.Run(20);
    EXPECT_FALSE(idleClock->IsResting());
}

TEST_F(MenuAtRest, TheLobbyStandsStillBehindAPopup) {
    play.Tap("btnSettings");
    play.Run(1);
    EXPECT_FALSE(Moves());
    ReturnToLobby();
    play.Run(1);
    EXPECT_TRUE(Moves());
}

} // namespace
