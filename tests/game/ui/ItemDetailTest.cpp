/*
 * Asks for the details of an item and checks what the player gets for each kind of answer.
 * ShowItemDetail sends the request and opens the popup through OverlayUI once the data is there.
 * An item hidden in the meantime, an answer without data and a server error must each leave the
 * popup closed.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Faults.h"
#include "engine/play/Play.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "game/backend/models/HeroModels.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/UiClasses.h"
#include "game/ui/windows/ItemDetailPopupProperties.h"
#include "game/ui/windows/OverlayUI.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

// A bare stand for the real popup: it shows the name from its properties, which is enough to tell
// that it was opened with the data of the answer.
struct ItemDetailPopup : engine::WindowController<ItemDetailPopupProperties> {
    engine::Ref<engine::Text> txtName;
    REFLECT_DERIVED(ItemDetailPopup, WindowScreen, txtName)
    void OnPropertiesSet() override { txtName->text = Properties().data->Name; }
};

TEST(ItemDetails, OpenWithWhatTheServerTells) {
    BackendRig rig(R"({"data": {"Name": "Lantern"}})");
    // The classes must be registered before the overlay is created from its asset, and the popup
    // before it is opened.
    AddUIClasses(*engine::classes);
    engine::classes->Add<ItemDetailPopup>();
    engine::Instantiate(*engine::Assets::Load<engine::SceneObject>("UI/OverlayUI"));
    OverlayUI::Instance()->listResWindow = {UINameType::ItemDetailPopup};
    engine::UiRect& item = *engine::Screen::Create("Bag").GetObject().rect;

    engine::Play play;
    SpecialExtensionUI::ShowItemDetail("7", item);
    play.WaitFor("Lantern");
    EXPECT_EQ(rig.Last(), "GET /v1/my/item-detail/7");
    // Closed here, since the steps below take a visible "Lantern" as a failure.
    OverlayUI::Instance()->CloseCurrentWindow();

    SpecialExtensionUI::ShowItemDetail("7", item);
    item.GetObject().SetActive(false); // the bag is closed before the answer comes
    play.Run(1);
    play.Hides("Lantern");
    // Shown again, or the cases below would be passed over for the hidden item and prove nothing.
    item.GetObject().SetActive(true);

    // A successful answer whose data is null: the player gets a notice in place of the popup.
    rig.answer.body = R"({"data": null})";
    SpecialExtensionUI::ShowItemDetail("8", item);
    play.WaitFor("Can not see info of this item");
    play.Hides("Lantern");

    // Watches from here on, so that the server error is seen to be handled and not to escape from
    // the request that nobody awaits.
    engine::FaultWatch faults;
    rig.answer.status = 500;
    SpecialExtensionUI::ShowItemDetail("7", item);
    play.Run(1);
    play.Hides("Lantern");
    EXPECT_EQ(faults.Take(), "");
}

} // namespace
