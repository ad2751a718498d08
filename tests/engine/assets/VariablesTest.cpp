/*
 * Loads an integer variable from a JSON asset and checks that listeners hear real changes only,
 * and that loads share one object: setting 3 again stays silent, setting 4 is heard once, and a
 * second load of the same path sees the 4.
 */
#include "engine/assets/Variables.h"
#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "tests/TestFolder.h"

#include <fstream>

using namespace engine;

namespace {

TEST(Variables, StartAsContentSaysAndTellOfChanges) {
    App app;
    TestFolder folder;
    std::filesystem::create_directory(folder.path / "content");
    std::ofstream(folder.path / "content/v.json") << R"({"Variables": {"Wave": {"class": "IntVariable", "value": 3}}})";
    Assets::UseOnly(folder.path);
    Ref<IntVariable> wave = Assets::Load<IntVariable>("Variables/Wave");
    Watched listener;
    std::vector<int> heard;
    wave->onChanged.Add(&listener, [&](int value) { heard.push_back(value); });
    wave->SetValue(3);
    wave->SetValue(4);
    EXPECT_EQ(heard, std::vector{4});
    EXPECT_EQ(Assets::Load<IntVariable>("Variables/Wave")->Value(), 4);
}

} // namespace
