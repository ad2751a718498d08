#include "tests/localserver/WorldRig.h"

#include <gtest/gtest.h>

TEST(ItemDetails, TellOfItemsEquipmentAndHeroes) {
    WorldRig rig;
    rig.LogIn();
    const std::pair<std::string, std::string> types[]{
        {"401002", "Currency"}, {"301001", "Material"}, {"701001", "Chest"}, {"711001", "Pack"},
        {"201001", "Weapon"},   {"231001", "Armor"},    {"101001", "Hero"}};
    for (const auto& [id, type] : types) {
        const engine::Json details = rig.DataOf(rig.Get("v1/my/item-detail/" + id));
        EXPECT_EQ(details["Type"].Text(), type);
        EXPECT_NE(details["Description"].Text(), "") << id;
    }
    const std::pair<std::string, std::string> contents[]{{"701001", " Common or Rare pieces of gear."},
                                                         {"711001", "\nHolds 5 of one kind: Old Teacher's Scroll, "}};
    for (const auto& [id, words] : contents) {
        const std::string about = rig.DataOf(rig.Get("v1/my/item-detail/" + id))["Description"].Text();
        EXPECT_NE(about.find(words), std::string::npos) << about;
    }
    EXPECT_EQ(rig.Get("v1/my/item-detail/999").status, 404);
}
