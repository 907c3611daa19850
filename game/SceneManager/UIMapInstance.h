#pragma once

#include "game/base/Argument.h"
#include "names/VarnUI.h"

#include <deque>
#include <map>
#include <string>
#include <vector>

namespace UI {

// The pages with the layers that each consists of (see data/screens/pages.txt), and those that have led the
// player to where he is: the way back.
class UIMapInstance {
public:
    static UIMapInstance* shareInstance();

    // In the order in which they are shown; none for an unknown page.
    const std::vector<std::string>& getUI(int page) const;
    // The page that the layer fills; NoPage for bars and pop-ups.
    int getPageOf(const std::string& layer) const;

    // He goes on to a page, also when he had been there before: it stands on the way for its last visit alone.
    void recordUI(int page);
    // He goes back to a page: what he has opened from there is passed over.
    void recordReturn(int page);
    // 0 is the page that is shown now, 1 the one from which he came to it; NoPage beyond the history.
    int getUIByPos(unsigned position) const;
    int getLastUI() const { return getUIByPos(1); }
    // Which of the two was shown later.
    int getNearestUI(int a, int b) const;
    // The history's length when it was not shown.
    unsigned findNearestUIPos(int page) const;
    // Forgets the oldest one; false when there is none.
    bool ReturnPreUI();

    // The tab that was chosen last on a layer: a page that he comes back to opens with it.
    Base::Argument& tabOf(const std::string& layer) { return tabs_[layer]; }

private:
    static constexpr std::size_t historyLength = 10;
    std::deque<int> history_; // newest first
    std::map<std::string, Base::Argument> tabs_;
};

// The scene that a layer lives in; Base::NoScene for an unknown one.
int getSceneTypeByLayer(const std::string& layer);

} // namespace UI
