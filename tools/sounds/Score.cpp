/*
 * Reads scores, a line-based notation, into pieces with tracks and notes. A line with a name in
 * brackets opens a piece; the lines below it add tracks to that piece, and a track named again
 * goes on where it stopped. Within a track the text is taken apart into bars, beats and single
 * letters, while the track's length serves as the clock that gives notes their start. Options
 * begin as copies of the defaults, so that players can look up each known name without checking. A
 * slip ends the program with its line.
 */
#include "tools/sounds/Score.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <sstream>

namespace sounds {

// These tables also decide which names are allowed: an option that is missing here is refused in a
// score.
static const Options pieceOptions{ { "key", 62 }, { "tempo", 120 }, { "bar", 0 }, { "loud", 70 },
    { "loop", 0 }, { "room", 40 } };
static const Options trackOptions{ { "volume", 80 }, { "pan", 0 }, { "octave", 0 }, { "from", 0 },
    { "to", 0 }, { "swell", 0 }, { "fade", 0 }, { "ring", 0 } };
// Options that stand alone in a score; the others take the next word as their value.
static constexpr std::string_view flags[] = { "loop", "swell", "fade", "ring" };

// The number is dropped for the search only. Tracks are told apart by the full name, so "fiddle"
// and "fiddle2" share a sound but have their own notes and options. The pointer stays valid, as
// the table lives as long as the program.
const Instrument* instrument(const std::string& name)
{
    static const std::map<std::string, Instrument> instruments{
        { "air", { air, 0, 0 } },
        { "celesta", { melodic, 8, 0 } },
        { "glockenspiel", { melodic, 9, 0 } },
        { "vibraphone", { melodic, 11, 0 } },
        { "bells", { melodic, 14, 0 } },
        { "dulcimer", { melodic, 15, 0 } },
        { "bass", { melodic, 32, 0 } },
        { "fiddle", { melodic, 40, 0 } },
        { "tremolo", { melodic, 44, 0 } },
        { "plucked", { melodic, 45, 0 } },
        { "harp", { melodic, 46, 0 } },
        { "timpani", { melodic, 47, 0 } },
        { "strings", { melodic, 48, 0 } },
        { "voices", { melodic, 52, 0 } },
        { "orchestra", { melodic, 55, 0 } },
        { "trumpet", { melodic, 56, 0 } },
        { "horn", { melodic, 60, 0 } },
        { "brass", { melodic, 61, 0 } },
        { "flute", { melodic, 73, 0 } },
        { "panflute", { melodic, 75, 0 } },
        { "shakuhachi", { melodic, 77, 0 } },
        { "glass", { melodic, 92, 0 } },
        { "shimmer", { melodic, 98, 0 } },
        { "shamisen", { melodic, 106, 0 } },
        { "koto", { melodic, 107, 0 } },
        { "reed", { melodic, 111, 0 } },
        { "tinkle", { melodic, 112, 0 } },
        { "block", { melodic, 115, 0 } },
        { "taiko", { melodic, 116, 0 } },
        { "tom", { melodic, 117, 0 } },
        { "reverse", { melodic, 119, 0 } },
        { "fret", { melodic, 120, 0 } },
        { "blast", { melodic, 127, 0 } },
        { "kick", { drums, 0, 36 } },
        { "stick", { drums, 0, 37 } },
        { "snare", { drums, 0, 38 } },
        { "clap", { drums, 0, 39 } },
        { "hat", { drums, 0, 42 } },
        { "crash", { drums, 0, 49 } },
        { "ride", { drums, 0, 51 } },
        { "gong", { drums, 0, 52 } },
        { "ridebell", { drums, 0, 53 } },
        { "splash", { drums, 0, 55 } },
        { "rattle", { drums, 0, 58 } },
        { "shaker", { drums, 0, 70 } },
        { "guiro", { drums, 0, 73 } },
        { "claves", { drums, 0, 75 } },
        { "woodblock", { drums, 0, 76 } },
        { "triangle", { drums, 0, 81 } },
        { "jingle", { drums, 0, 83 } },
        { "chimes", { drums, 0, 84 } },
    };
    // A second voice of an instrument carries a number.
    const auto found = instruments.find(name.substr(0, name.find_last_not_of("0123456789") + 1));
    // A name of nothing but digits leaves an empty word, which is not in the table, and so gives
    // null.
    return found == instruments.end() ? nullptr : &found->second;
}

// The longest track decides; shorter ones are silent at the end. Without tracks it is 0.
float Piece::length() const
{
    float longest = 0;
    for (const Track& track : tracks)
        longest = std::max(longest, track.length);
    return longest;
}

namespace {

// Holds the state of reading one file: the line for messages and the pieces so far, of which the
// last is the one being written. Good for a single read, which hands its pieces away.
class Reader {
public:
    explicit Reader(const std::string& path)
        : path_(path)
    {
    }

    std::vector<Piece> read()
    {
        std::ifstream file(path_);
        for (std::string line; std::getline(file, line);) {
            // Counts blank lines and comments as well, so that messages name the line an editor
            // shows.
            ++line_;
            const auto start = line.find_first_not_of(" \t");
            if (start == line.npos || line[start] == '#')
                continue;
            if (line[start] == '[')
                readPiece(line);
            else
                readTrack(line);
        }
        // A file that cannot be opened gives no lines and ends here too.
        if (pieces_.empty())
            fail("there is no [name]");
        return std::move(pieces_);
    }

private:
    [[noreturn]] void fail(const std::string& what) const
    {
        std::fprintf(stderr, "%s:%d: error: %s\n", path_.c_str(), line_, what.c_str());
        std::exit(EXIT_FAILURE);
    }

    void readPiece(const std::string& line)
    {
        const auto end = line.find(']');
        if (end == line.npos)
            fail("the name has no ]");
        // The piece gets its own copy of the defaults, so its options do not reach the next one.
        pieces_.push_back({ line.substr(1, end - 1), {}, pieceOptions, {} });
        std::istringstream words(line.substr(end + 1));
        readOptions(words, pieces_.back().options);
    }

    void readOptions(std::istringstream& words, Options& options) const
    {
        for (std::string name, value; words >> name;) {
            const auto option = options.find(name);
            if (option == options.end())
                fail("unknown option " + name);
            // Flags must be sorted out before a value is read, or "loop tempo 90" would take
            // "tempo" as the value of loop.
            if (std::find(std::begin(flags), std::end(flags), name) != std::end(flags))
                option->second = 1;
            else if (!(words >> value))
                fail(name + " has no value");
            else
                option->second = name == "key" ? keyOf(value) : std::strtof(value.c_str(), nullptr);
        }
    }

    // "D4" or "F#5".
    float keyOf(const std::string& note) const
    {
        // The place of a letter is its distance from C in semitones, with blanks where the black
        // keys are: D is at 2, F at 5, B at 11.
        static constexpr std::string_view names = "C D EF G A B";
        const auto place = names.find(note[0]);
        const bool sharp = note.size() > 1 && note[1] == '#';
        if (note.size() != (sharp ? 3u : 2u) || place == names.npos || !std::isdigit(note.back()))
            fail("no such key: " + note);
        // "D4" gives 12 * 5 + 2 = 62, and "F#5" gives 12 * 6 + 5 + 1 = 78. The octave is a single
        // digit.
        return static_cast<float>(12 * (note.back() - '0' + 1) + place + sharp);
    }

    void readTrack(const std::string& line)
    {
        if (pieces_.empty())
            fail("a track needs a [name] above it");
        const auto bar = line.find('|');
        // Without a bar line this takes the whole line, which then sets options and adds no notes.
        std::istringstream head(line.substr(0, bar));
        std::string name;
        head >> name;
        if (name == "also") {
            for (std::string copy; head >> copy;)
                pieces_.back().copies.push_back(copy);
            return;
        }
        if (!instrument(name))
            fail("unknown instrument " + name);
        auto& tracks = pieces_.back().tracks;
        auto track = std::ranges::find(tracks, name, &Track::instrument);
        // A new track begins at beat 0, wherever the others are; an old one keeps its length and
        // options.
        if (track == tracks.end())
            track = tracks.insert(track, { name, trackOptions, {}, 0 });
        // Comes before the bars because octave is used while notes are read, and so counts from
        // this line on. The other track options are looked up when the piece is played, so their
        // last value holds for the whole track.
        readOptions(head, track->options);
        if (bar != line.npos)
            readBars(line.substr(bar + 1), *track);
    }

    void readBars(const std::string& text, Track& track) const
    {
        const float beatsOfBar = pieces_.back().options.at("bar");
        std::istringstream bars(text);
        for (std::string bar; std::getline(bars, bar, '|');) {
            std::istringstream beats(bar);
            int count = 0;
            for (std::string beat; beats >> beat; ++count)
                readBeat(beat, track, count == 0);
            // Bars without beats pass, so a line may begin or end with a bar line. With bar 0
            // nothing is counted.
            if (count != 0 && beatsOfBar != 0 && static_cast<float>(count) != beatsOfBar)
                fail("a bar has " + std::to_string(count) + " beats:" + bar);
        }
    }

    // The notes in one word share its beat.
    void readBeat(const std::string& beat, Track& track, bool startsBar) const
    {
        // The letters that take up time: 0 is a rest, 1 to 7 are steps of the scale, - holds what
        // sounds, and x strikes without naming a step.
        static constexpr std::string_view places = "01234567-x";
        const auto startsPlace = [](char letter) { return places.find(letter) != places.npos; };
        std::size_t count = 0;
        // A letter after + shares the place of the one before: "1+3" has one place, "1-2" has
        // three.
        for (std::size_t i = 0; i < beat.size(); ++i)
            count += startsPlace(beat[i]) && (i == 0 || beat[i - 1] != '+');
        if (count == 0)
            fail("no notes in " + beat);

        const float length = 1 / static_cast<float>(count);
        // One place too early, since the first letter moves it forward to the beat: in "1-2" at
        // beat 4 the places are 4, 4 1/3 and 4 2/3.
        float start = track.length - length;
        for (std::size_t i = 0; i < beat.size(); ++i) {
            const char letter = beat[i];
            const bool together = i > 0 && beat[i - 1] == '+';
            if (startsPlace(letter) && !together)
                start += length;
            // In "1-2" the hold comes at 1/3, where the note 1 ends, and makes it 2/3 long. A 0
            // matches none of the branches and leaves its place empty.
            if (letter == '-')
                prolong(track, start, length);
            else if (startsPlace(letter) && letter != '0')
                track.notes.push_back({ start, length, keyOf(letter, track), strength(start, startsBar) });
            else if (letter != '0' && letter != '+')
                change(track, letter, beat);
        }
        track.length += 1;
    }

    static float strength(float start, bool startsBar)
    {
        // Gives weight to the beat: 1.1 at the start of a bar, 1 on other beats, 0.85 in between.
        const bool onBeat = start == static_cast<float>(static_cast<int>(start));
        return !onBeat ? 0.85f : startsBar ? 1.1f : 1;
    }

    // Everything that sounds up to here goes on.
    static void prolong(Track& track, float end, float length)
    {
        // Compared with a margin, because thirds do not add up exactly. Each note of a chord that
        // ends here is held, also across beats and bars; after a rest nothing ends here, and the
        // sign is just more rest.
        for (Note& note : track.notes)
            if (std::abs(note.start + note.length - end) < 0.001f)
                note.length += length;
    }

    int keyOf(char letter, const Track& track) const
    {
        // The major scale in semitones, from 1 at place 1 to 7 at place 7; place 0 is filler, as
        // rests do not come here.
        static constexpr int steps[] = { 0, 0, 2, 4, 5, 7, 9, 11 };
        // A drum has one key of its own, so the digit or x only says when it is struck.
        if (const int drum = instrument(track.instrument)->drum)
            return drum;
        const int step = letter == 'x' ? 0 : steps[letter - '0'];
        // With key 62 and octave 1 the digit 5 gives 62 + 12 + 7 = 81.
        return static_cast<int>(pieces_.back().options.at("key") + 12 * track.options.at("octave")) + step;
    }

    // Signs follow their note and change the last one added: in "1+3#" only the 3 is raised. They
    // can be repeated, so two apostrophes lift a note by 24 semitones, and two ! multiply its
    // strength by about 1.56.
    void change(Track& track, char sign, const std::string& beat) const
    {
        static const std::map<char, int> steps{ { '\'', 12 }, { ',', -12 }, { '#', 1 }, { 'b', -1 } };
        if (track.notes.empty())
            fail("no note to change in " + beat);
        Note& note = track.notes.back();
        if (const auto step = steps.find(sign); step != steps.end())
            note.key += step->second;
        else if (sign == '!')
            note.strength *= 1.25f;
        else if (sign == '?')
            note.strength *= 0.6f;
        else
            fail(std::string("unknown sign ") + sign + " in " + beat);
    }

    std::string path_;
    int line_ = 0;
    std::vector<Piece> pieces_;
};

} // namespace

std::vector<Piece> readScores(const std::string& path)
{
    return Reader(path).read();
}

} // namespace sounds
