#pragma once

#include "tools/sounds/Score.h"

struct _fluid_hashtable_t;
struct _fluid_synth_t;

namespace sounds {

static constexpr int samplesPerSecond = 44100;

// Left and right by turns, from -1 to 1.
using Samples = std::vector<float>;

// Plays pieces with the instruments of a sound font.
class Player {
public:
    explicit Player(const std::string& soundFont);
    ~Player();
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;

    // As loud as the piece asks. In one that loops, the echo of the end sounds into the beginning.
    Samples play(const Piece& piece);

private:
    struct Event;
    static std::vector<Event> eventsOf(const Piece& piece, float framesPerBeat);
    void setUp(const Piece& piece);
    void shape(int channel, const Track& track, float progress);
    // To the end of the last echo.
    Samples render(const Piece& piece, const std::vector<Event>& events, long length);

    _fluid_hashtable_t* settings_;
    _fluid_synth_t* synth_;
    int font_;
};

} // namespace sounds
