/*
 * Plays a piece on a FluidSynth synthesizer, block by block, and returns the finished samples. The
 * notes are first turned into a list of events sorted by time; rendering then sets up a channel
 * for each track, sends the events that are due and collects the sound until the echo has died
 * away. Tracks of the bank air stay silent in the synthesizer and are mixed in afterwards. Last
 * comes the ending, folded into the beginning or faded out, and the final loudness. The
 * synthesizer is shared by successive pieces, so each rendering begins with a reset.
 */
#include "tools/sounds/Player.h"

#include "tools/sounds/Air.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>

namespace sounds {

static constexpr int channels = 32;
// About 1.5 ms; notes and bends can only change at the start of such a block.
static constexpr int step = 64; // frames between two changes
static constexpr float bendRange = 24; // semitones
static constexpr long longestEcho = 5 * samplesPerSecond;

enum Control { Volume = 7, Pan = 10, Expression = 11 };

// The settings must be complete before the synthesizer is made from them, since it takes its
// sample rate and number of channels at that moment. Without a sound font the program ends here.
Player::Player(const std::string& soundFont)
    : settings_(new_fluid_settings())
{
    fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
    fluid_settings_setnum(settings_, "synth.sample-rate", samplesPerSecond);
    fluid_settings_setint(settings_, "synth.midi-channels", channels);
    fluid_settings_setint(settings_, "synth.chorus.active", 0);
    synth_ = new_fluid_synth(settings_);
    font_ = fluid_synth_sfload(synth_, soundFont.c_str(), 0);
    if (font_ == FLUID_FAILED) {
        std::fprintf(stderr, "%s: error: no sound font\n", soundFont.c_str());
        std::exit(EXIT_FAILURE);
    }
}

Player::~Player()
{
    // The synthesizer uses the settings, so it has to go first.
    delete_fluid_synth(synth_);
    delete_fluid_settings(settings_);
}

static int controlValue(float value)
{
    // Rounds and keeps to the range of a MIDI value: volume 80 arrives as 101.6 and becomes 102,
    // while 137.5 is cut to 127.
    return std::clamp(static_cast<int>(std::lround(value)), 0, 127);
}

void Player::setUp(const Piece& piece)
{
    // Ends notes that still sound and drops the controls of the piece before, as rendering may
    // stop while notes are held.
    fluid_synth_system_reset(synth_);
    const double room = piece.options.at("room") / 100;
    fluid_synth_set_reverb_group_roomsize(synth_, -1, room);
    fluid_synth_set_reverb_group_level(synth_, -1, room);
    int channel = 0;
    for (const Track& track : piece.tracks) {
        const Instrument* const voice = instrument(track.instrument);
        if (voice->bank == air)
            fluid_synth_unset_program(synth_, channel); // silent here
        else
            fluid_synth_program_select(synth_, channel, font_, voice->bank, voice->program);
        fluid_synth_pitch_wheel_sens(synth_, channel, static_cast<int>(bendRange));
        fluid_synth_cc(synth_, channel, Volume, controlValue(track.options.at("volume") * 1.27f));
        // Pan -100 gives 1, 0 gives the middle 64, and 100 gives 127.
        fluid_synth_cc(synth_, channel, Pan, controlValue(64 + track.options.at("pan") * 0.63f));
        // Needed for the tracks that do not change too: render leaves those alone, so a steady
        // bend is set here and nowhere else.
        shape(channel++, track, 0);
    }
}

static bool changesShape(const Track& track)
{
    const Options& options = track.options;
    return options.at("from") != options.at("to") || options.at("swell") != 0 || options.at("fade") != 0;
}

// Pitch and loudness of a track that has come so far.
void Player::shape(int channel, const Track& track, float progress)
{
    static constexpr int unbent = 8192;
    const float from = track.options.at("from"), to = track.options.at("to");
    // With bendRange 24, a bend of 12 semitones gives 1.5 and so 12288; 24 would give 16384, one
    // too many, which the clamp lowers to 16383. Here progress runs over the whole piece, whereas
    // addAir lets it run over a single note.
    const float bend = 1 + (from + (to - from) * progress) / bendRange;
    fluid_synth_pitch_bend(synth_, channel, std::clamp(static_cast<int>(unbent * bend), 0, 2 * unbent - 1));
    const bool swells = track.options.at("swell") != 0, fades = track.options.at("fade") != 0;
    fluid_synth_cc(synth_, channel, Expression,
        controlValue(127
            * (swells       ? progress
                    : fades ? 1 - progress
                            : 1)));
}

struct Player::Event {
    long frame;
    int channel, key, velocity; // a velocity of 0 ends the note
};

// Gives two events for a note, its start and its end. The end comes a little early, at 0.97 of the
// length, so that the same key can be struck again right after it; a track that rings holds its
// notes for 8 beats, whatever their length. Channels are counted as in setUp, by the place of the
// track.
std::vector<Player::Event> Player::eventsOf(const Piece& piece, float framesPerBeat)
{
    static constexpr float firmTouch = 100, ringingBeats = 8, held = 0.97f;
    std::vector<Event> events;
    int channel = 0;
    for (const Track& track : piece.tracks) {
        const bool rings = track.options.at("ring") != 0;
        for (const Note& note : track.notes) {
            const float end = note.start + (rings ? ringingBeats : note.length * held);
            const int velocity = controlValue(firmTouch * note.strength);
            events.push_back({ std::lround(note.start * framesPerBeat), channel, note.key, velocity });
            events.push_back({ std::lround(end * framesPerBeat), channel, note.key, 0 });
        }
        ++channel;
    }
    // Stable, so that events of the same frame stay in the order of the score. render walks
    // through the list once and relies on the sorting.
    std::ranges::stable_sort(events, {}, &Event::frame);
    return events;
}

Samples Player::render(const Piece& piece, const std::vector<Event>& events, long length)
{
    static constexpr float silence = 0.0001f;
    setUp(piece);
    Samples samples;
    auto event = events.begin();
    float loudest = 1;
    // After the piece itself it goes on while the last block could still be heard, but for no more
    // than five seconds.
    for (long frame = 0; frame < length || (loudest > silence && frame < length + longestEcho);
         frame += step) {
        const float progress = std::min(1.0f, static_cast<float>(frame) / static_cast<float>(length));
        int channel = 0;
        for (const Track& track : piece.tracks) {
            if (changesShape(track))
                shape(channel, track, progress);
            ++channel;
        }
        // An event waits for the first block that does not begin before it: one at frame 22050 is
        // sent at 22080.
        for (; event != events.end() && event->frame <= frame; ++event)
            if (event->velocity > 0)
                fluid_synth_noteon(synth_, event->channel, event->key, event->velocity);
            else
                fluid_synth_noteoff(synth_, event->channel, event->key);
        float block[2 * step];
        // Both channels go into one block, left at the even places and right at the odd ones.
        fluid_synth_write_float(synth_, step, block, 0, 2, block, 1, 2);
        samples.insert(samples.end(), std::begin(block), std::end(block));
        loudest =
            std::abs(*std::ranges::max_element(block, {}, [](float sample) { return std::abs(sample); }));
    }
    return samples;
}

// Cuts off the quiet rest and fades what remains to 0 over its last 2205 values, some 25 ms, so
// that the end does not click. In complete silence nothing is below the limit of 0, and nothing is
// cut.
static void endSoftly(Samples& samples)
{
    static constexpr float hardlyHeard = 0.004f; // of the loudest
    static constexpr std::size_t softEnd = samplesPerSecond / 20;
    float loudest = 0;
    for (const float sample : samples)
        loudest = std::max(loudest, std::abs(sample));
    while (samples.size() > 2 && std::abs(samples.back()) < loudest * hardlyHeard)
        samples.pop_back();
    // Values were dropped singly, so half a frame may be left over; without this left and right
    // would no longer pair up.
    samples.resize(samples.size() / 2 * 2);
    const std::size_t length = std::min(softEnd, samples.size());
    for (std::size_t i = 0; i < length; ++i)
        samples[samples.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(length);
}

Samples Player::play(const Piece& piece)
{
    const float framesPerBeat = 60 * samplesPerSecond / piece.options.at("tempo");
    const long length = std::lround(piece.length() * framesPerBeat);
    // At tempo 120 a beat has 22050 frames. The result is at least as long as the piece, as whole
    // blocks are added until length is reached.
    Samples samples = render(piece, eventsOf(piece, framesPerBeat), length);
    for (const Track& track : piece.tracks)
        if (instrument(track.instrument)->bank == air)
            addAir(track, framesPerBeat, samples);
    if (piece.options.at("loop") != 0) {
        const std::size_t end = 2 * length;
        // The echo is added to the beginning, going round more than once if it is longer than the
        // piece. The cut to exactly length keeps the beat when the sound repeats.
        for (std::size_t i = end; i < samples.size(); ++i)
            samples[i % end] += samples[i];
        samples.resize(end);
    } else
        endSoftly(samples);

    float loudest = 0;
    for (const float sample : samples)
        loudest = std::max(loudest, std::abs(sample));
    // Measured last, since air and echo change the peak: with loud 70 and a peak of 0.35 the
    // factor is 2. Silence stays silent instead of dividing by 0.
    const float factor = loudest > 0 ? piece.options.at("loud") / 100 / loudest : 0;
    for (float& sample : samples)
        sample *= factor;
    return samples;
}

} // namespace sounds
