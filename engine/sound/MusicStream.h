#pragma once
#include "engine/sound/SoundRenderer.h"

#include <deque>
#include <memory>
#include <vector>

namespace engine {

class BackgroundThread;

/// A piece of music on its way to the sound card. It is made in the background while it plays, a few seconds ahead of
/// what is heard: so it starts at once, and takes half a megabyte instead of eight for each minute.
class MusicStream {
public:
    MusicStream(const SoundClip& music, BackgroundThread& renderer);
    ~MusicStream();
    MusicStream(const MusicStream&) = delete;

    /// Whether there is something to play.
    bool IsReady() const { return !parts->made.empty(); }
    /// In each frame: brings the channel what was made meanwhile, and takes back what was heard.
    void Feed(unsigned channel);
    /// The card has gone, and its buffers with it.
    void ForgetCard();

private:
    struct Parts { // asked on the main thread only
        std::vector<std::vector<std::int16_t>> made;
        std::size_t underway = 0;
    };
    void OrderParts();

    BackgroundThread& renderer;
    std::shared_ptr<SoundRenderer> tune; // of the renderer's thread alone
    std::shared_ptr<Parts> parts = std::make_shared<Parts>();
    std::deque<unsigned> atCard; // buffers, in the order in which they play
};

} // namespace engine
