#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/BackgroundThread.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Time.h"
#include "engine/sound/MusicStream.h"
#include "engine/sound/Score.h"
#include "engine/sound/SoundRenderer.h"
#include "engine/sound/SoundSource.h"
#include "engine/sound/Speaker.h"
#include "tests/CaughtLog.h"

#include <future>
#include <regex>
#include <sstream>

using namespace engine;

namespace {

class SoundTest : public testing::Test {
protected:
    SoundTest() {
        beep.layers = {{.length = 0.65f}}; // a second with its echo
        source.clip = &beep;
    }
    bool PlaysAfter(double seconds) {
        app.GetLoop().Run(seconds);
        return source.IsPlaying();
    }

    App app{{.virtualTime = true}};
    SoundClip beep;
    SoundSource& source = SceneObject::Create("Radio").AddComponent<SoundSource>();
};

TEST_F(SoundTest, PassesInItsTimeWhetherHeardOrNot) {
    for (float gameSpeed : {1, 0}) { // menus click over a game that stands still
        Time::SetScale(gameSpeed);
        source.Play();
        EXPECT_TRUE(PlaysAfter(0.9));
        EXPECT_FALSE(PlaysAfter(0.2));
    }

    source.pitch = 2;
    source.PlayDelayed(1);
    EXPECT_TRUE(PlaysAfter(1.4));
    EXPECT_FALSE(PlaysAfter(0.2));

    source.pitch = 1;
    source.Play();
    source.Pause();
    EXPECT_FALSE(PlaysAfter(5));
    source.Play(); // goes on from there
    EXPECT_TRUE(PlaysAfter(0.9));
    source.Stop();
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(SoundTest, LoopThatIsSwitchedOffFinishesItsPass) {
    source.loops = true;
    source.Play();
    EXPECT_TRUE(PlaysAfter(3.3));
    source.loops = false;
    EXPECT_TRUE(PlaysAfter(0.5));
    EXPECT_FALSE(PlaysAfter(0.4));
}

TEST_F(SoundTest, ServerPlaysNothing) {
    App server{{.role = App::Role::Server, .virtualTime = true}};
    SoundSource& silent = SceneObject::Create("Radio").AddComponent<SoundSource>();
    silent.clip = &beep;
    silent.Play();
    EXPECT_FALSE(silent.IsPlaying());
}

TEST_F(SoundTest, PartsRestAndReturnAsTheirOrderSays) {
    SoundClip tune;
    tune.echo = 0;
    tune.tempo = 60;
    tune.tracks = {{.instrument = Instrument::Kick, .notes = {". x", "x . | . ."}, .order = "B.A", .step = 1}};
    tune.loopsFrom = 6;
    SoundRenderer renderer(tune);
    std::string heard; // second by second
    for (int beat = 0; beat < 12; ++beat) {
        const std::vector<std::int16_t> samples = renderer.Next(SoundClip::sampleRate);
        const auto start = samples.begin();
        heard += std::any_of(start, start + 2000, [](int sample) { return std::abs(sample) > 1000; }) ? 'x' : '.';
    }
    EXPECT_EQ(heard, "x......x.x.x");
}

/// Every sound that ships can be heard, doesn't distort and doesn't click where it ends.
TEST_F(SoundTest, ShippedSoundsSoundClean) {
    for (const char* folder : {"Sfx", "BGM"}) {
        auto clips = Assets::LoadFolder<SoundClip>(folder);
        EXPECT_GT(clips.size(), 4u);
        for (const Ref<SoundClip>& clip : clips) {
            const bool isMusic = !clip->tracks.empty();
            const auto frames = static_cast<std::size_t>(clip->Length() * SoundClip::sampleRate);
            const std::vector<std::int16_t> samples = isMusic ? SoundRenderer(*clip).Next(frames) : clip->Render();
            double power = 0;
            int peak = 0;
            for (int sample : samples) {
                power += double(sample) * sample;
                peak = std::max(peak, std::abs(sample));
            }
            EXPECT_GT(std::sqrt(power / samples.size()), 150) << clip->Name();
            EXPECT_LT(peak, 26'000) << clip->Name();
            if (!isMusic) EXPECT_LT(std::abs(samples.back()), 300) << clip->Name();
        }
    }
}

/// A misspelt note would be silent, and one too many would shift all that follows.
TEST_F(SoundTest, ShippedMusicIsWrittenWithoutSlips) {
    const std::regex notes(R"([|.-]|[A-G]#?\d(\+[A-G]#?\d)*)"), beats("[|.x]");
    for (const Ref<SoundClip>& piece : Assets::LoadFolder<SoundClip>("BGM")) {
        for (const SoundTrack& track : piece->tracks) {
            SCOPED_TRACE(fmt::format("{}, {}", piece->Name(), EnumName(track.instrument)));
            for (const std::string& phrase : track.notes) {
                std::istringstream words(phrase);
                for (std::string word; words >> word;) {
                    EXPECT_TRUE(std::regex_match(word, track.instrument < Instrument::Kick ? notes : beats)) << word;
                }
            }
            for (char letter : track.order) EXPECT_LT(letter - 'A', std::ssize(track.notes)) << "no phrase " << letter;
            SoundClip part;
            part.tempo = piece->tempo;
            part.tracks = {track};
            const float repeats = ScoreLength(*piece) / ScoreLength(part);
            EXPECT_NEAR(repeats, std::round(repeats), 0.001) << "it drifts against the other parts";
        }
    }
}

TEST_F(SoundTest, MusicThatWasAllAtALostCardIsMadeAnew) {
    const Ref<SoundClip> piece = Assets::Load<SoundClip>("BGM/Menu");
    BackgroundThread renderer;
    MusicStream music(*piece, renderer);
    auto isMade = [&] {
        std::promise<void> done;
        renderer.Add([&] { done.set_value(); });
        done.get_future().wait();
        app.GetLoop().Run(0.1);
        return music.IsReady();
    };
    ASSERT_TRUE(isMade());
    music.Feed(0);
    ASSERT_FALSE(isMade());
    music.ForgetCard();
    EXPECT_TRUE(isMade());
}

TEST(Speaker, SaysNothingOnTheTerminalWithoutASoundCard) {
    const CaughtLog log;
    App player({.role = App::Role::Player, .virtualTime = true});
    testing::internal::CaptureStderr();
    speaker->SetMuted(true);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

} // namespace
