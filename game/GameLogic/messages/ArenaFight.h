#pragma once

namespace UI {

// What the arena and the fight screens tell each other.
struct ArenaFight {
    static inline int sIndex =
        -1; // the entry of the defence history that is avenged; below 0 it is no revenge
    static inline bool bRevenge = false; // the next fight begins with a cry for revenge
    static inline bool m_bAgain = false; // the same opponent once more, without the versus screen
    static inline bool sg_PvpLoadingTag = false; // the fight is there: the versus screen may leave

    // The player chose somebody: "once more" may have been refused before.
    static void choose(int avenged = -1)
    {
        sIndex = avenged;
        m_bAgain = false;
    }
};

} // namespace UI
