#pragma once

#include "names/VarnUI.h"

#include <deque>
#include <string>
#include <vector>

namespace UI {

// The pages with the layers that each consists of (see data/screens/pages.txt), and the pages that were shown
// last, from which screens read where their back button leads.
class UIMapInstance {
public:
    static UIMapInstance* shareInstance();

    // In the order in which they are shown; none for an unknown page.
    const std::vector<std::string>& getUI(int page) const;
    // The page that the layer fills; NoPage for bars and pop-ups.
    int getPageOf(const std::string& layer) const;

    void recordUI(int page);
    // 0 is the page that is shown now; NoPage beyond the history.
    int getUIByPos(unsigned position) const;
    int getLastUI() const { return getUIByPos(1); }
    // Which of the two was shown later.
    int getNearestUI(int a, int b) const;
    // The history's length when it was not shown.
    unsigned findNearestUIPos(int page) const;
    // Forgets the oldest one; false when there is none.
    bool ReturnPreUI();

private:
    static constexpr std::size_t historyLength = 10;
    std::deque<int> history_; // newest first
};

// The scene that a layer lives in; Base::NoScene for an unknown one.
int getSceneTypeByLayer(const std::string& layer);

} // namespace UI
