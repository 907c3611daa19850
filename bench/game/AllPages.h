#pragma once

#include "game/SceneManager/UIMapInstance.h"

#include <vector>

// Those that a player can open from the menu, and the menu itself, which comes first.
inline std::vector<int> allPages()
{
    const UI::UIMapInstance& table = *UI::UIMapInstance::shareInstance();
    std::vector<int> pages;
    for (int page = UI::PageCenterMenu; !table.getUI(page).empty(); ++page)
        if (page != UI::PagePVPLoading) // a cover, which lies over them
            pages.push_back(page);
    return pages;
}
