#include "engine/sound/MusicStream.h"

#include "engine/core/App.h"
#include "engine/core/BackgroundThread.h"
#include "engine/core/Inbox.h"

#include <AL/al.h>

namespace engine {

static constexpr std::size_t partLength = SoundClip::sampleRate / 2;
static constexpr std::size_t partsAhead = 6; // no frame takes as long

MusicStream::MusicStream(const SoundClip& music, BackgroundThread& renderer)
    : renderer(renderer), tune(std::make_shared<SoundRenderer>(music)) {
    OrderParts();
}

MusicStream::~MusicStream() {
    for (unsigned buffer : atCard) alDeleteBuffers(1, &buffer);
}

void MusicStream::Feed(unsigned channel) {
    ALint heard = 0;
    alGetSourcei(channel, AL_BUFFERS_PROCESSED, &heard);
    for (; heard > 0; --heard) {
        alSourceUnqueueBuffers(channel, 1, &atCard.front());
        alDeleteBuffers(1, &atCard.front());
        atCard.pop_front();
    }
    for (const std::vector<std::int16_t>& part : parts->made) {
        unsigned& buffer = atCard.emplace_back();
        alGenBuffers(1, &buffer);
        alBufferData(buffer, AL_FORMAT_STEREO16, part.data(), static_cast<ALsizei>(part.size() * sizeof(std::int16_t)),
                     SoundClip::sampleRate);
        alSourceQueueBuffers(channel, 1, &buffer);
    }
    parts->made.clear();
    OrderParts();

    ALint state = AL_PLAYING;
    alGetSourcei(channel, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING && !atCard.empty()) alSourcePlay(channel);
}

void MusicStream::ForgetCard() {
    atCard.clear();
    OrderParts(); // nothing else would, if all parts were at the card
}

void MusicStream::OrderParts() {
    for (; atCard.size() + parts->made.size() + parts->underway < partsAhead; ++parts->underway) {
        renderer.Add([tune = std::weak_ptr(tune), parts = parts, &inbox = App::Current().GetInbox()] {
            const std::shared_ptr<SoundRenderer> wanted = tune.lock();
            if (!wanted) return; // another piece plays by now
            inbox.Post([parts, part = wanted->Next(partLength)] {
                parts->made.push_back(part);
                --parts->underway;
            });
        });
    }
}

} // namespace engine
