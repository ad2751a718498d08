/*
 * Plays voices through OpenAL and keeps their time even when nothing can be heard. A Voice counts
 * its own moment in Advance and borrows one of the speaker's channels only once it has something
 * to play; its destructor gives the channel back. Short sounds use buffers kept by clip, while
 * music is fed piece by piece. When the card is lost, the speaker raises `lostCards`, and each
 * voice compares that with its own count before it touches a channel.
 */
#include "engine/sound/Speaker.h"

#include "engine/core/App.h"
#include "engine/core/BackgroundThread.h"
#include "engine/core/Inbox.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/sound/MusicStream.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <algorithm>
#include <cmath>
#include <fcntl.h>
#include <unistd.h>

namespace engine {
namespace {

constexpr int mostChannels = 32;    // more at once is only noise
constexpr float latestStart = 0.3f; // seconds; a short sound that is ready later would startle
constexpr double lookPause = 3;     // seconds between two looks after the card

ALuint MakeBuffer(const std::vector<std::int16_t>& samples) {
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    // OpenAL copies the samples here, so the vector may go afterwards.
    alBufferData(buffer, AL_FORMAT_MONO16, samples.data(), static_cast<ALsizei>(samples.size() * sizeof(std::int16_t)),
                 SoundClip::sampleRate);
    return buffer;
}

/// While it exists, nothing reaches the terminal: the sound libraries complain there when they find no sound card.
class QuietTerminal {
public:
    // This redirects standard error for the whole process, so what other threads write there
    // meanwhile is lost too. When dup fails nothing is redirected, as there would be no way back.
    QuietTerminal() : terminal(dup(STDERR_FILENO)) {
        const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
        if (terminal >= 0 && nowhere >= 0) dup2(nowhere, STDERR_FILENO);
        if (nowhere >= 0) close(nowhere);
    }
    ~QuietTerminal() {
        if (terminal < 0) return;
        dup2(terminal, STDERR_FILENO);
        close(terminal);
    }
    QuietTerminal(const QuietTerminal&) = delete;
    QuietTerminal& operator=(const QuietTerminal&) = delete;

private:
    int terminal;
};

/// A sound card that has been opened; closed with its last owner.
struct Card {
    Card() {
        const QuietTerminal quiet;
        device = alcOpenDevice(nullptr);
        context = device ? alcCreateContext(device, nullptr) : nullptr;
    }
    ~Card() {
        // A context must not be current when it is destroyed.
        if (alcGetCurrentContext() == context) alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(context);
        if (device) alcCloseDevice(device);
    }
    Card(const Card&) = delete;

    bool IsConnected() const {
        ALCint isConnected = ALC_FALSE;
        // Without a context the card counts as gone, so LookAfterCard tries again after an opening
        // that failed.
        if (context) alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
        return isConnected != ALC_FALSE;
    }

    ALCdevice* device;
    ALCcontext* context; // none: the card can't play
};

} // namespace

/// The sound card in use, with its channels and the short sounds that it knows.
struct Speaker::Device {
    std::shared_ptr<Card> card; // none while it is gone
    std::vector<ALuint> freeChannels;
    std::unordered_map<const SoundClip*, ALuint> buffers;
    BackgroundThread renderer; // of music

    void Use(std::shared_ptr<Card> opened);
};

void Speaker::Device::Use(std::shared_ptr<Card> opened) {
    // The numbers of channels and buffers mean nothing on another card, so they are forgotten with
    // the old one. Null just leaves the device empty.
    freeChannels.clear();
    buffers.clear();
    card = std::move(opened);
    if (!card || !card->context) return;
    alcMakeContextCurrent(card->context);
    for (int i = 0; i < mostChannels; ++i) {
        ALuint channel = 0;
        alGenSources(1, &channel);
        // A card may offer fewer channels than asked for; those made so far are used.
        if (alGetError() != AL_NO_ERROR) break;
        alSourcei(channel, AL_SOURCE_RELATIVE, AL_TRUE); // distance is our own business
        freeChannels.push_back(channel);
    }
}

Speaker::Speaker() {
    if (App::Current().GetRole() != App::Role::Player) return;
    device = std::make_unique<Device>();
    device->Use(std::make_shared<Card>());
    if (CanBeHeard()) return;
    Log::Info("There is no sound card; the game plays in silence");
    device = nullptr;
}

Speaker::~Speaker() = default;

bool Speaker::CanBeHeard() const {
    return device && device->card && device->card->context;
}

void Speaker::SetMuted(bool muted) {
    isMuted = muted;
    if (CanBeHeard()) alListenerf(AL_GAIN, muted ? 0.0f : 1.0f);
}

void Speaker::LookAfterCard() {
    // Every voice calls this as it advances, so these checks keep it to one look in 3 seconds and
    // one opening at a time.
    if (!device || isOpening || Time::UnscaledNow() < nextLook) return;
    nextLook = Time::UnscaledNow() + lookPause;
    if (device->card && device->card->IsConnected()) return;
    device->Use(nullptr);
    // Voices see the change in FollowCard and let go of channels that no longer exist.
    ++lostCards;
    // A sound service that is just starting may let us wait for half a minute.
    isOpening = true;
    // The inbox is looked up before the job leaves for the other thread, and the card comes back
    // through it. If that card has no context, a later look starts another try.
    device->renderer.Add([this, &inbox = App::Current().GetInbox()] {
        inbox.Post([this, card = std::make_shared<Card>()] {
            isOpening = false;
            device->Use(card);
            // A new context begins at full gain, so the mute must be set again.
            SetMuted(isMuted);
        });
    });
}

unsigned Speaker::BufferOf(const SoundClip& clip) {
    auto [known, isNew] = device->buffers.try_emplace(&clip, 0);
    if (isNew) known->second = MakeBuffer(clip.Render()); // takes a millisecond
    return known->second;
}

unsigned Speaker::TakeChannel() {
    // 0 stands for no channel; the voice asks again at its next Advance.
    if (device->freeChannels.empty()) return 0;
    unsigned channel = device->freeChannels.back();
    device->freeChannels.pop_back();
    return channel;
}

void Speaker::GiveBack(unsigned channel) {
    // The buffer of a playing channel can't be changed, so the stop comes first. Setting buffer 0
    // also empties the queue that music leaves behind.
    alSourceStop(channel);
    alSourcei(channel, AL_BUFFER, 0);
    device->freeChannels.push_back(channel);
}

Voice::Voice(SoundClip& clip, float delay) : clip(&clip), length(clip.Length()), moment(-delay) {
    Speaker& card = *speaker;
    lostCards = card.lostCards;
    // Without a device the voice only counts time, and still comes to its end.
    if (!card.device) return;
    // Either is ready the sooner.
    if (!clip.tracks.empty()) {
        music = std::make_unique<MusicStream>(clip, card.device->renderer);
    } else if (card.CanBeHeard()) {
        card.BufferOf(clip);
    }
}

Voice::~Voice() {
    // This must come first: a channel number of a lost card would otherwise land among the free
    // channels of the new one.
    FollowCard();
    if (channel) speaker->GiveBack(channel);
}

/// What a lost card knew is gone with it.
void Voice::FollowCard() {
    // The exchange stores the new count and returns the old one, so each loss is handled once.
    if (std::exchange(lostCards, speaker->lostCards) == speaker->lostCards) return;
    channel = 0;
    if (music) music->ForgetCard();
}

void Voice::SetPaused(bool paused) {
    if (isPaused == paused) return;
    isPaused = paused;
    FollowCard();
    if (!channel) return;
    if (isPaused) {
        alSourcePause(channel);
    } else {
        alSourcePlay(channel);
    }
}

void Voice::Advance(float seconds, const Settings& settings) {
    // The card is checked before the voice follows it, so a loss found just now clears the channel
    // before Sound can use it.
    speaker->LookAfterCard();
    FollowCard();
    if (isPaused || isOver) return;
    // A delay passes in plain seconds. Pitch counts only within the clip, so 10 seconds of it take
    // 5 at pitch 2.
    moment += moment < 0 ? seconds : seconds * settings.pitch;
    if (moment >= length) {
        // The overshoot is kept: with a length of 4, moment 4.5 becomes 0.5. A clip of length 0
        // ends even when it loops, since fmod by 0 gives no number.
        if (settings.loops && length > 0) {
            moment = std::fmod(moment, length);
        } else {
            isOver = true;
            return;
        }
    }
    if (moment >= 0 && speaker->CanBeHeard()) Sound(settings);
}

void Voice::Sound(const Settings& settings) {
    Speaker& card = *speaker;
    if (!channel) {
        // A sound of 2 seconds that has no channel by 0.4 seconds stays silent to its end; a
        // looping one, or one of 5 seconds or more, may still start.
        bool isTooLate = moment > latestStart && length < 5 && !settings.loops;
        if (music ? !music->IsReady() : !clip || isTooLate) return;
        channel = card.TakeChannel();
        if (!channel) return;
        if (!music) {
            alSourcei(channel, AL_BUFFER, static_cast<ALint>(card.BufferOf(*clip)));
            alSourcePlay(channel);
        }
    }
    alSourcef(channel, AL_GAIN, std::clamp(settings.volume, 0.0f, 1.0f));
    alSourcef(channel, AL_PITCH, std::clamp(settings.pitch, 0.1f, 4.0f));
    // On a streamed channel OpenAL would repeat just the queued pieces, so this loop is for short
    // sounds only.
    alSourcei(channel, AL_LOOPING, settings.loops && !music ? AL_TRUE : AL_FALSE);
    if (music) music->Feed(channel);
}

} // namespace engine
