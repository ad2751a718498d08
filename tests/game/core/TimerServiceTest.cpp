#include "game/core/time/TimerService.h"
#include "engine/core/Loop.h"
#include "game/core/time/NormalTimeListener.h"

using namespace game;

namespace {

struct TimerServiceTest : testing::Test {
    engine::App app{{.virtualTime = true}};
    std::vector<std::int64_t> remaining;
    int ends = 0;

    std::unique_ptr<NormalTimeListener> MakeTimer() {
        auto timer = std::make_unique<NormalTimeListener>();
        timer->UpdateProgressListener = [this](float, std::int64_t left) { remaining.push_back(left); };
        timer->EndListener = [this] { ends++; };
        return timer;
    }
    void Run(int frames) {
        for (int i = 0; i < frames; i++) app.GetLoop().RunFrame(0.25);
    }
};

TEST_F(TimerServiceTest, CountsDownOnceFromTheLastStart) {
    auto timer = MakeTimer();
    timer->StartSub(1000);
    Run(2);
    timer->StartSub(1000);
    Run(3);
    EXPECT_EQ(remaining, (std::vector<std::int64_t>{750, 500, 750, 500, 250}));
    Run(9);
    EXPECT_EQ(ends, 1);
}

TEST_F(TimerServiceTest, MayStartAgainWhenItEnds) {
    auto timer = MakeTimer();
    timer->EndListener = [&] {
        if (++ends < 3) timer->StartSub(500);
    };
    timer->StartSub(0);
    Run(5);
    EXPECT_EQ(ends, 3);
    EXPECT_FALSE(TimerService::Instance().IsSub(*timer));
}

TEST_F(TimerServiceTest, IsSilentWhenStoppedOrGone) {
    auto stopped = MakeTimer();
    auto gone = MakeTimer();
    stopped->StartSub(500);
    gone->StartSub(500);
    stopped->UnSub();
    gone.reset();
    Run(4);
    EXPECT_EQ(ends, 0);
}

} // namespace
