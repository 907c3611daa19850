#pragma once

#include <span>

// What lies over the screens, each as a player first meets it.
struct Overlay {
    const char* name;
    float seconds; // until it has come to rest, or is best seen
    void (*show)();
};
std::span<const Overlay> overlays();
void endOverlays();
