#pragma once

namespace UI {

// The bus messages by which the overlays tell the screens below what the player sees.
enum OverlayMessage : int {
    TalkStopped = 1344, // the fight goes on
    ObtainedSeen = 4327, // what the player got was closed
    TalkOpened = 4336,
    TalkClosed = 4337,
    DemoFightReady = 4340,
    StoryEnded = 4341,
    TutorialMayBeSkipped = 4362,
    TutorialMayNotBeSkipped = 4363,
    GuideHidden = 4388,
};

} // namespace UI
