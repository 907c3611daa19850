#pragma once

#include <map>
#include <string>
#include <vector>

// Makes the game's music and effects from the scores in data/sounds/, which the README there explains.
namespace sounds {

// What a line says about a piece or a track. A flag has the value 1.
using Options = std::map<std::string, float>;

struct Note {
    float start, length; // in beats
    int key; // as MIDI counts them
    float strength; // 1 is what the track's volume says
};

struct Track {
    std::string instrument;
    Options options;
    std::vector<Note> notes;
    float length = 0; // in beats
};

struct Piece {
    std::string name;
    std::vector<std::string> copies; // other files with the same sound
    Options options;
    std::vector<Track> tracks;
    float length() const;
};

// Banks of the sound font, and what is none.
enum Bank { air = -1, melodic = 0, drums = 128 };

struct Instrument {
    Bank bank;
    int program;
    int drum; // the key of a drum, or 0 for what has a pitch
};
// Null when there is no such instrument.
const Instrument* instrument(const std::string& name);

// Ends the program with the line of a slip.
std::vector<Piece> readScores(const std::string& path);

} // namespace sounds
