/*
 * Makes wind-like sounds by sending noise through a filter that follows the pitch of a note. The
 * result is added to samples that are already there, so the buffer must have its full length
 * before. Filter and noise run on from note to note within a track.
 */
#include "tools/sounds/Air.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

namespace sounds {

// Lets pass what lies around a pitch.
class Filter {
public:
    float pass(float sample, float frequency)
    {
        static constexpr float width = 0.7f, highest = 7000;
        // The cap keeps step below 1, about 0.96 at 7000; with too large a step this feedback
        // would grow without end instead of ringing around the pitch.
        const float step =
            2 * std::sin(std::numbers::pi_v<float> * std::min(frequency, highest) / samplesPerSecond);
        low_ += step * band_;
        // Uses the low_ just computed, not the one before; the filter depends on this order.
        band_ += step * (sample - low_ - width * band_);
        return band_;
    }

private:
    float low_ = 0, band_ = 0;
};

static float frequencyOf(float key)
{
    // Key 69 gives 440, key 81 gives 880. Fractions are welcome, so that a pitch can glide between
    // keys.
    return 440 * std::exp2((key - 69) / 12);
}

// From 0 to 1 and back over a note, unless it swells or fades.
static float loudnessAt(float progress, const Options& options)
{
    if (options.at("swell") != 0)
        return progress * progress;
    if (options.at("fade") != 0)
        return (1 - progress) * (1 - progress);
    return std::sin(std::numbers::pi_v<float> * progress);
}

void addAir(const Track& track, float framesPerBeat, Samples& samples)
{
    static constexpr float asLoudAsOthers = 0.08f;
    const float from = track.options.at("from"), to = track.options.at("to");
    const float volume = track.options.at("volume") / 100;
    const float right = (1 + track.options.at("pan") / 100) / 2;
    // The seed is fixed, so the same score gives the same noise at the next run.
    std::minstd_rand random;
    std::uniform_real_distribution<float> noise(-1, 1);
    Filter filter;
    for (const Note& note : track.notes) {
        const auto start = static_cast<std::size_t>(note.start * framesPerBeat);
        const auto length = static_cast<std::size_t>(note.length * framesPerBeat);
        const float loudness = asLoudAsOthers * volume * volume * note.strength;
        // What would lie beyond the end of the samples is cut off. A note of no length skips the
        // loop, and with it the division by length.
        for (std::size_t i = 0; i < length && 2 * (start + i) + 1 < samples.size(); ++i) {
            const float progress = static_cast<float>(i) / static_cast<float>(length);
            // With from -12 and to 12 a note on key 60 starts at 48 and passes 60 halfway.
            const float key = static_cast<float>(note.key) + from + (to - from) * progress;
            const float sample =
                filter.pass(noise(random), frequencyOf(key)) * loudness * loudnessAt(progress, track.options);
            // The two shares add up to 1: pan 50 makes right 0.75, so the left gets 0.25.
            samples[2 * (start + i)] += sample * (1 - right);
            samples[2 * (start + i) + 1] += sample * right;
        }
    }
}

} // namespace sounds
