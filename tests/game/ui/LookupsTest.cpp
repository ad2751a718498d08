/*
 * Checks the static lookups that turn ids, lists and numbers into what the screens show: texts,
 * rows of a container, lease times and icons. Some tests compare the result itself. The text and
 * icon tests also read the log of the rig, because a lookup that finds nothing reports it there.
 * Each test has a rig of its own, so what one logs can't count as a mistake of another.
 */
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"
#include "game/content/ResourceType.h"
#include "game/ui/lookups/ControllerSprite.h"
#include "game/ui/lookups/ExtensionUI.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/lookups/Utils.h"
#include "tests/game/ui/ScreenRig.h"

using namespace game;

namespace {

struct Lookups : testing::Test {
    ScreenRig rig;
};

TEST_F(Lookups, EveryTextIsThere) {
    const std::pair<TextId, std::string> keys[] = {
        {TextId::Common_StartIn, "COMMON/START_IN"},
        {TextId::Mainmenu_EventPack7days, "MAINMENU/EVENT_PACK_7DAYS"},
        {TextId::Quest_AirdropNftQ10, "QUEST/AIRDROP_NFT_Q_10"},
        {TextId::Event_ZumboRaceBtnNotMeet_, "EVENT/ZUMBO_RACE_BTN_NOT_MEET"},
        {TextId::None, ""},
    };
    for (const auto& [id, key] : keys) EXPECT_EQ(Localization::KeyOf(id), key);

    // Walks the ids by number, so an id numbered after Quest_AirdropNdQ5 goes unchecked until this
    // bound is moved.
    for (int id = 0; id <= static_cast<int>(TextId::Quest_AirdropNdQ5); ++id)
        Localization::Get(static_cast<TextId>(id));
    EXPECT_EQ(rig.Mistakes(), "");
    // Stays below the check for mistakes, because an unknown key is logged as well as handed back
    // unchanged.
    EXPECT_EQ(Localization::Get("COMMON/NOPE"), "COMMON/NOPE");
    EXPECT_NE(rig.log.find("COMMON/NOPE"), std::string::npos);
}

struct Row : engine::Component, IItemView<std::string> {
    REFLECT(Row)
    void Setup(const std::string& data) override { shown = data; }
    std::string shown;
};

TEST_F(Lookups, AContainerShowsOneChildForEachElement) {
    auto& container = engine::SceneObject::Create("Rows");
    engine::SceneObject::Create("Row", {.parent = &container}).AddComponent<Row>();
    std::string seen;
    auto fill = [&](std::vector<std::string> names) {
        seen.clear();
        // The callback reads row.shown, so Setup must have run before it; "a0" is the first
        // element followed by its index.
        ExtensionUI::FillData<Row>(container, names, [&](const std::string&, Row& row, int index) {
            seen += fmt::format("{}{} ", row.shown, index);
        });
        return std::ranges::count_if(container.Children(), &engine::SceneObject::IsActive);
    };
    engine::classes->Add<Row>();
    EXPECT_EQ(fill({"a", "b", "c"}), 3);
    EXPECT_EQ(seen, "a0 b1 c2 ");
    // Of the three rows two are hidden but kept, ready for a longer list later.
    EXPECT_EQ(fill({"d"}), 1);
    EXPECT_EQ(container.Children().size(), 3u);
    EXPECT_EQ(fill({}), 0);
    EXPECT_EQ(fill({"e", "f"}), 2);
    EXPECT_EQ(seen, "e0 f1 ");
}

TEST_F(Lookups, LeasesOfMoreThanFourWeeksAreUnlimited) {
    // 28 is the last count written in days, 29 the first unlimited one, and no value at all reads
    // differently from 0.
    const std::pair<std::optional<int>, std::string> cases[] = {
        {{}, "Not setup yet"}, {0, "0 days"}, {1, "1 day"}, {28, "28 days"}, {29, "Unlimited"},
    };
    for (const auto& [days, text] : cases) EXPECT_EQ(Utils::GetLeaseTimeString(days), text);
    EXPECT_EQ(Utils::GetLeaseTimeString(Utils::GetPeriodTimeByIndex(5)), "Unlimited");
    EXPECT_EQ(Utils::GetPeriodTimeByIndex(6), 0);
}

TEST_F(Lookups, EveryResourceHasAnIcon) {
    for (ResourceType type : engine::EnumValues<ResourceType>()) {
        // The icon itself isn't compared; one that is missing shows up in the log below.
        if (type != ResourceType::None) ControllerSprite::GetResourceIcon(static_cast<int>(type));
    }
    EXPECT_EQ(rig.Mistakes(), "");
}

TEST_F(Lookups, AMissingIconIsNamed) {
    ControllerSprite::GetGuildIcon("nope");
    EXPECT_NE(rig.log.find("Sprite nope not found in atlas MainAtlas"), std::string::npos);
}

} // namespace
