/*
 * Opens and closes the screens twice each and expects that none leaves a mistake behind. The names
 * come from enums and from the registered classes, so each test builds its own list and skips what
 * has no asset or is of another kind. A test hands OpenAndClose one function to open and one to
 * close, as window frame, panels, views and popups each have their own way. Since skipping is
 * silent, walked counts the screens that were really tried, and a lower bound at the end of each
 * test catches a list that has come out empty.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/draw/Canvas.h"
#include "engine/screens/Popup.h"
#include "engine/screens/View.h"
#include "engine/ui/Screen.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/UIId.h"
#include "game/ui/panels/PanelM.h"
#include "game/ui/views/UIWindow.h"
#include "game/ui/windows/BaseUIManager.h"
#include "tests/game/meta/LobbyRig.h"

using namespace game;

namespace {

/// Walks through every screen that is known. One that is added to the classes joins by itself.
class EveryScreen : public testing::Test {
protected:
    template <class E>
    static std::vector<std::string> NamesOf() {
        std::vector<std::string> names;
        // The table of entries has no length; an entry without a name ends it.
        for (const engine::FieldEntry* entry = engine::TypeOf<E>().entries; entry->name; ++entry) {
            names.emplace_back(entry->name);
        }
        return names;
    }

    template <class T>
    static bool IsA(const engine::Type& type) {
        // Types are compared by address, then the same question goes to the base, until there is
        // none. A type therefore counts as being itself.
        return &type == &engine::TypeOf<T>() || (type.base && IsA<T>(type.base()));
    }

    /// Twice; `open` returns its object.
    void OpenAndClose(const std::string& name, const std::function<engine::SceneObject*()>& open,
                      const std::function<void()>& close) {
        SCOPED_TRACE(name);
        // Cleared for each screen, so that a mistake is blamed on the one that made it.
        rig.warnings.clear();
        // The second round finds what closing has left behind, such as a screen that can be opened
        // only once.
        for (int opening = 0; opening < 2; ++opening) {
            // A reference that can turn empty: closing may destroy the object or just make it
            // inactive, and both count as closed.
            engine::Ref<engine::SceneObject> screen = open();
            rig.play.Run(0.5);
            EXPECT_TRUE(screen && screen->IsActive()) << "did not open";
            close();
            rig.play.Run(0.5);
            EXPECT_FALSE(screen && screen->IsActive()) << "did not close";
        }
        EXPECT_EQ(rig.Mistakes(), "");
        ++walked;
    }

    LobbyRig rig;
    int walked = 0;
};

TEST_F(EveryScreen, OfTheWindowFrameOpensAndClosesAgain) {
    auto& canvas = engine::Screen::Create("Canvas").GetObject();
    auto& manager = canvas.AddComponent<LoadingUIManager>();
    for (const std::string& name : NamesOf<UINameType>()) {
        // Can be dereferenced without a check, because the name comes from the same enum.
        const auto id = *engine::EnumFromName<UINameType>(name);
        // These close by themselves without their event or season; the tests of these open them.
        const bool needsEvent = id == UINameType::RacingEventPopup || id == UINameType::SurvivalEventWindow;
        if (needsEvent || id == UINameType::GuildSeasonWindow) continue;
        // A panel is looked for first and a window second. A name with neither asset is passed
        // over without being counted.
        if (auto panel = engine::Assets::Load<engine::PanelScreen>("UI/Panels/" + name)) {
            auto& shown = engine::Instantiate(*panel, &canvas);
            // The frame has to know the panel by its name before the manager can show it by its
            // id.
            manager.UIFrame().Register(name, shown);
            auto show = [&] {
                manager.ShowPanel(id);
                return &shown.GetObject();
            };
            OpenAndClose(name, show, [&] { manager.HidePanel(id); });
        } else if (engine::Assets::Load<engine::WindowScreen>("UI/Windows/" + name)) {
            // Names the one window that the manager is to work with in this round.
            manager.listResWindow = {id};
            auto open = [&] {
                manager.OpenWindow(id);
                return &manager.GetWindow(id)->GetObject();
            };
            OpenAndClose(name, open, [&] { manager.CloseWindow(id); });
        }
    }
    EXPECT_GE(walked, 6);
}

TEST_F(EveryScreen, OfThePanelsOpensAndClosesAgain) {
    for (const engine::Class& known : engine::classes->All()) {
        if (!IsA<BasePanel>(*known.type)) continue;
        const std::string key(known.name);
        // Lives outside the two functions because close needs the panel that open has set, and
        // each opening sets it anew.
        engine::Ref<BasePanel> panel;
        auto open = [&] {
            panel = PanelM::Open(key);
            return &panel->GetObject();
        };
        OpenAndClose(key, open, [&] { panel->TurnOff(); });
    }
    EXPECT_GE(walked, 4);
}

TEST_F(EveryScreen, OfTheViewsOpensAndClosesAgain) {
    rig.Wait(APIManager::Data().VmListHero->ReloadHeroList()); // nobody finds a match without a hero
    auto& canvas = engine::Screen::Create("Canvas").GetObject();
    for (const engine::Class& known : engine::classes->All()) {
        if (!IsA<UIWindow>(*known.type)) continue;
        const std::string name(known.name);
        auto& screen = engine::Instantiate(*engine::Assets::Load<engine::SceneObject>("UI/Views/" + name), &canvas);
        auto& view = screen.GetOrAddComponent<engine::View>();
        // Gives the new view time to start before it is shown for the first time.
        rig.play.Run(0.1);
        auto open = [&] {
            view.Show();
            return &screen;
        };
        OpenAndClose(name, open, [&] { view.Hide(); });
    }
    EXPECT_GE(walked, 1);
}

TEST_F(EveryScreen, OfThePopupsOpensAndClosesAgain) {
    for (const std::string& name : NamesOf<UIId::UIPopupName>()) {
        // Not each name has a popup behind it; those without an asset are left out here and not
        // counted.
        if (!engine::Assets::Load<engine::SceneObject>("Popups/" + name)) continue;
        engine::Ref<engine::Popup> popup;
        auto open = [&] {
            // Asked for at each opening, as the popup of the first round may be gone after it was
            // hidden.
            popup = engine::Popup::Get(name);
            popup->Show();
            return &popup->GetObject();
        };
        OpenAndClose(name, open, [&] { popup->Hide(); });
    }
    EXPECT_GE(walked, 4);
}

} // namespace
