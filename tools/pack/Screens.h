#pragma once

#include "tools/pack/Source.h"

#include <map>

// The sources of the screens; data/screens/README.md explains them.
namespace pack {

// A line of a screen, with the lines that are indented below it.
struct ScreenNode {
    int line = 0, indent = 0;
    std::string style;
    std::string name; // for the code; may be empty
    std::vector<int> ids; // several when the control repeats
    std::vector<std::string> options;
    std::vector<ScreenNode> children;
    // A part's controls that the code takes together: a record of PartControls.h, and what goes into it.
    std::string record = {};
    std::vector<std::string> members = {};
};

struct Screen {
    fs::path file;
    std::string layer;
    ScreenNode root; // the layer itself
};

// Tells of names without an id, and of ids and names that are used twice.
Screen readScreen(const fs::path& file);
// The sources of a scene, by name.
std::vector<fs::path> screenFiles(const fs::path& folder);

// Gives the code the pages of pages.txt, with the layers of each, and the scene of every layer.
void namePages(const Folders&, const std::map<std::string, std::string>& layoutOf);

struct Kind {
    int type; // ControlType
    const char* control; // its class in the game
};

// What controls have in common, under one word.
class Styles {
public:
    explicit Styles(const fs::path& file);
    // Puts the style's options in front of the node's own, and returns the kind of control that it leads to.
    const Kind& resolve(
        const ScreenNode& node, const fs::path& file, std::vector<std::string>& options) const;
    // Each with the size of its text, if it says one.
    std::map<std::string, int> fontSizes(int type) const;

private:
    struct Style {
        std::string base;
        std::vector<std::string> options;
    };
    std::map<std::string, Style> styles_;
};

} // namespace pack
