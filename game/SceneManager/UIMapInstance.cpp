/*
 * Looks up which layers make a page and which scene a layer belongs to, and keeps the player's way
 * through the pages. The way lives in history_, newest page first. recordUI and recordReturn write
 * it when a page opens, so position 0 is the present page only after one of them has run.
 */
#include "game/SceneManager/UIMapInstance.h"

#include "names/PageTable.h"

#include <algorithm>

namespace UI {

UIMapInstance* UIMapInstance::shareInstance()
{
    static UIMapInstance instance;
    return &instance;
}

const std::vector<std::string>& UIMapInstance::getUI(int page) const
{
    static const std::vector<std::string> none;
    const auto found = layersOfPages.find(page);
    return found == layersOfPages.end() ? none : found->second;
}

int UIMapInstance::getPageOf(const std::string& layer) const
{
    // A page is known by its first layer alone, so no entry of the table may be empty.
    const auto found =
        std::ranges::find_if(layersOfPages, [&](const auto& page) { return page.second.front() == layer; });
    return found == layersOfPages.end() ? NoPage : found->first;
}

// A fight is over, what chooses for another page has done so, the map of the war leads to its shops, and nobody
// wants back to the login.
static bool isPlaceToReturnTo(int page)
{
    constexpr int others[] = { PageLoginLayer, PageRoleChoose, PagePVE, PageCardchangeMenu,
        PageCardStrengthenMenu, PageCardReincarnationMenu, PageEquipchange, PageFormulachange,
        PageFormulaMaterialExchange, PageWarFieldShop };
    return std::ranges::count(others, page) == 0;
}

void UIMapInstance::recordUI(int page)
{
    if (page == PageCenterMenu) // every way begins there
        history_.clear();
    // An empty history gives NoPage here, which the list lacks, so nothing is popped from an empty
    // deque.
    if (!isPlaceToReturnTo(getUIByPos(0)))
        history_.pop_front();
    // With 3, 2, 1 in the history, going on to 2 gives 2, 3, 1.
    std::erase(history_, page);
    history_.push_front(page);
    if (history_.size() > historyLength)
        history_.pop_back();
}

void UIMapInstance::recordReturn(int page)
{
    // From 5, 4, 3, 2 a return to 3 leaves 3, 2. A page that is not in the history empties it and
    // then stands there alone.
    history_.erase(history_.begin(), std::ranges::find(history_, page));
    recordUI(page);
}

int UIMapInstance::getUIByPos(unsigned position) const
{
    return position < history_.size() ? history_[position] : NoPage;
}

int UIMapInstance::getNearestUI(int a, int b) const
{
    const auto found = std::ranges::find_if(history_, [&](int page) { return page == a || page == b; });
    return found == history_.end() ? NoPage : *found;
}

unsigned UIMapInstance::findNearestUIPos(int page) const
{
    const auto found = std::ranges::find(history_, page);
    // Positions run from 0 to 9, so a result of 10 cannot be a real one.
    return found == history_.end() ? historyLength : found - history_.begin();
}

bool UIMapInstance::ReturnPreUI()
{
    if (history_.empty())
        return false;
    history_.pop_back();
    return true;
}

int getSceneTypeByLayer(const std::string& layer)
{
    const auto found = scenesOfLayers.find(layer);
    return found == scenesOfLayers.end() ? Base::NoScene : found->second;
}

} // namespace UI
