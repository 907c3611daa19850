#include "tests/screens/Walker.h"

#include "engine/draw/Window.h"
#include "engine/stage/Application.h"
#include "engine/stage/Scenes.h"
#include "engine/text/Label.h"
#include "game/GameLogic/NotificationNode/NotificationBase.h"
#include "game/SceneManager/UIMapInstance.h"
#include "game/UIManager/Controls.h"

#include <algorithm>
#include <deque>
#include <random>
#include <sstream>

namespace {

constexpr float frame = 1.0f / 30;
constexpr int framesToRest = 40;

bool isBox(const UI::LayerBase& layer)
{
    return dynamic_cast<const UI::NotificationBase*>(&layer);
}

// What can be seen of the layers of a root, the upper ones last.
void collect(const engine::Node* root, std::vector<UI::LayerBase*>& layers)
{
    if (!root || !root->visible())
        return;
    for (const auto& child : root->children())
        if (auto* layer = dynamic_cast<UI::LayerBase*>(child.get())) {
            if (layer->visible())
                layers.push_back(layer);
        } else
            collect(child.get(), layers);
}

// Every node that can be seen, with the part of the window that is left to it.
template <class Visit> void visit(const engine::Node& node, engine::Rect window, const Visit& call)
{
    if (!node.visible())
        return;
    if (node.clips()) {
        const engine::Point corner = node.toStage({});
        const engine::Point far = node.toStage({ node.size().width, node.size().height });
        const float left = std::max(window.x, corner.x), bottom = std::max(window.y, corner.y);
        window = { left, bottom, std::min(window.right(), far.x) - left,
            std::min(window.top(), far.y) - bottom };
    }
    call(node, window);
    for (const auto& child : node.children())
        visit(*child, window, call);
}

} // namespace

Walker::Walker(const char* account)
{
    start();
    engine::window().setFrameSize(160, 240); // nobody looks
    NET::setNetwork(&network);
    network.enter(account);
    returnHome();
}

void Walker::pass(int frames)
{
    for (; frames > 0; --frames) {
        network.deliver();
        engine::application().step(frame, false);
    }
}

void Walker::rest()
{
    pass(framesToRest);
}

void Walker::returnHome()
{
    UI::NotificationNode::getInstance()->destroyMsgBoxs();
    if (auto* scene = SceneManager::getInstance()->currentScene())
        for (const std::string& layer : scene->getLayerShowed())
            UI::LayerBase::destroyLayer(layer);
    rest();
    UI::LayerBase::showUI(UI::PageCenterMenu);
    constexpr int longest = 20; // out of a fight it takes a while
    for (int i = 0; i < longest && (i < 2 || place() != "CenterMenu"); ++i)
        rest();
}

// From the top down to the first that lets nothing through.
std::vector<UI::LayerBase*> Walker::touchable() const
{
    std::vector<UI::LayerBase*> all, result;
    collect(engine::scenes().running(), all);
    collect(engine::scenes().upperRoot(), all);
    for (auto layer = all.rbegin(); layer != all.rend(); ++layer) {
        result.push_back(*layer);
        if (dynamic_cast<UI::ModelLayerBase*>(*layer))
            break;
    }
    return result;
}

std::string Walker::place() const
{
    for (const UI::LayerBase* layer : touchable())
        if (isBox(*layer))
            return layer->layerName() + " of " + opener_;
        else if (dynamic_cast<const UI::ModelLayerBase*>(layer)
            || UI::UIMapInstance::shareInstance()->getPageOf(layer->layerName()))
            return layer->layerName();
    return "nowhere";
}

std::vector<Walker::Target> Walker::targets() const
{
    std::vector<Target> result;
    std::vector<std::pair<const UI::KsControllBase*, std::size_t>> shown; // those drawn last lie on top
    const engine::Rect window({}, engine::window().designSize());
    auto layers = touchable();
    std::ranges::reverse(layers);
    for (const UI::LayerBase* layer : layers)
        visit(*layer, window, [&](const engine::Node& node, const engine::Rect& part) {
            const auto* button = dynamic_cast<const UI::KsButtonControll*>(&node);
            if (!button)
                return;
            const engine::Point point = button->toStage(button->touchRect().centre());
            std::erase_if(result, [&](const Target& below) {
                return part.contains(below.point) && button->isControlInTouch(below.point);
            });
            const auto* choice = dynamic_cast<const UI::KsCheckButton*>(button);
            const bool isChosen = choice && choice->getCheckState() && choice->stateAfterClick();
            if (!isChosen && button->getCtrlIsEnable() && part.contains(point))
                result.push_back(
                    { { layer->layerName(), button->getControlId(), isBox(*layer) ? opener_ : "" }, point,
                        choice != nullptr });
        });
    return result;
}

Walker::Looks Walker::looks() const
{
    Looks result;
    std::vector<UI::LayerBase*> layers;
    collect(engine::scenes().running(), layers);
    collect(engine::scenes().upperRoot(), layers);
    int number = 0;
    for (const UI::LayerBase* layer : layers)
        visit(*layer, {}, [&](const engine::Node& node, const engine::Rect&) {
            std::ostringstream shown;
            const engine::Point place = node.toStage({});
            shown << std::lround(place.x) << ' ' << std::lround(place.y);
            if (const auto* label = dynamic_cast<const engine::Label*>(&node))
                shown << ' ' << label->text();
            if (const auto* control = dynamic_cast<const UI::KsControllBase*>(&node))
                shown << ' ' << control->getDefaultSprite() << ' ' << control->getCtrlIsEnable();
            if (const auto* choice = dynamic_cast<const UI::KsCheckButton*>(&node))
                shown << ' ' << choice->getCheckState();
            result[layer->layerName() + ' ' + std::to_string(number++)] = shown.str();
        });
    return result;
}

static std::set<std::string> changed(
    const std::map<std::string, std::string>& before, const std::map<std::string, std::string>& after)
{
    std::set<std::string> result;
    for (const auto& [control, shown] : before)
        if (const auto found = after.find(control); found == after.end() || found->second != shown)
            result.insert(control);
    for (const auto& [control, shown] : after)
        if (!before.contains(control))
            result.insert(control);
    return result;
}

// Something comes of the tap: a request, another picture, a word.
bool Walker::answers(const Target& target)
{
    auto& overlays = *UI::NotificationNode::getInstance();
    overlays.destroy("MovingText");
    const std::string start = place();
    const std::size_t sent = network.sent.size();
    const Looks before = looks();
    TestStage::tap(target.point);
    std::set<std::string> changes;
    for (const int frames : { 3, 10, framesToRest }) {
        pass(frames);
        changes.merge(changed(before, looks()));
    }
    if (network.sent.size() != sent || place() != start || overlays.find("MovingText"))
        return true;
    // What moves by itself is no answer.
    std::set<std::string> idle;
    const Looks after = looks();
    for (int i = 0; i < 3; ++i) {
        rest();
        idle.merge(changed(after, looks()));
    }
    return !std::ranges::includes(idle, changes);
}

// By the shortest way that is known to a place with something left to tap.
bool Walker::goToWork()
{
    const std::string start = place();
    std::map<std::string, std::pair<std::string, Button>> from;
    std::deque<std::string> next{ start };
    while (!next.empty()) {
        const std::string at = next.front();
        next.pop_front();
        if (at != start && !places_[at].left.empty()) {
            std::string step = at;
            while (from[step].first != start)
                step = from[step].first;
            const Button way = from[step].second;
            for (const Target& target : targets())
                if (target.button == way) {
                    TestStage::tap(target.point);
                    rest();
                    if (place() != step)
                        places_[start].ways[way] = place();
                    return true;
                }
            places_[start].ways.erase(way); // it is gone
            return true;
        }
        for (const auto& [button, to] : places_[at].ways)
            if (to != start && !from.contains(to)) {
                from[to] = { at, button };
                next.push_back(to);
            }
    }
    return false;
}

// What runs by itself comes to its end; else a touch beside the buttons closes it, or one of them.
bool Walker::leave()
{
    constexpr int longest = 60;
    const std::string here = place();
    std::map<Button, int> tries;
    for (int i = 0; i < longest && place() == here; ++i) {
        const engine::Size stage = engine::window().designSize();
        const auto shown = targets();
        const auto next =
            std::ranges::min_element(shown, {}, [&](const Target& target) { return tries[target.button]; });
        if (i % 2 == 0 || next == shown.end()) {
            TestStage::tap({ stage.width - 5, stage.height / 2 });
        } else {
            ++tries[next->button];
            TestStage::tap(next->point);
        }
        rest();
    }
    return place() != here;
}

void Walker::walk()
{
    for (;;) {
        const std::string here = place();
        Place& present = places_[here];
        const auto shown = targets();
        for (const Target& target : shown) {
            seen_.insert(target.button.layer);
            if (!tapped_.contains(target.button))
                present.left.insert(target.button);
        }
        if (const auto next = std::ranges::find_if(
                shown, [&](const Target& target) { return !tapped_.contains(target.button); });
            next != shown.end()) {
            tap(*next);
            continue;
        }
        // The rest lies behind other tabs.
        const auto tabs = std::ranges::count_if(shown, &Target::isChoice);
        if (!present.left.empty() && tabs > 0 && present.turns++ < 2 * tabs) {
            auto tab = shown.begin();
            for (int i = present.turns % static_cast<int>(tabs); i >= 0; ++tab)
                i -= tab->isChoice;
            TestStage::tap(std::prev(tab)->point);
            rest();
            continue;
        }
        present.left.clear();
        constexpr int longestWay = 40, patience = 5;
        if (++steps_ % longestWay == 0) { // the ways that he remembers lead in a circle
            if (steps_ > longestWay * patience)
                return;
            present.ways.clear();
            returnHome();
            continue;
        }
        if (goToWork())
            continue;
        if (std::ranges::all_of(places_, [](const auto& each) { return each.second.left.empty(); }))
            return;
        if (leave())
            continue;
        deadEnds_.insert(here);
        returnHome();
    }
}

void Walker::tap(const Target& target)
{
    const std::string here = place();
    steps_ = 0;
    tapped_.insert(target.button);
    places_[here].left.erase(target.button);
    if (target.button.opener.empty())
        opener_ = target.button.layer + ' ' + std::to_string(target.button.id);
    if (!answers(target))
        silent_.insert(target.button);
    if (place() != here)
        places_[here].ways[target.button] = place();
}

void Walker::tapAround(unsigned seed, std::chrono::seconds time)
{
    constexpr unsigned longestPause = 20, patience = 500;
    std::mt19937 random(seed);
    const auto end = std::chrono::steady_clock::now() + time;
    const engine::Size stage = engine::window().designSize();
    const auto anywhere = [&]() -> engine::Point {
        return { static_cast<float>(random() % static_cast<unsigned>(stage.width)),
            static_cast<float>(random() % static_cast<unsigned>(stage.height)) };
    };
    for (unsigned taps = 1; std::chrono::steady_clock::now() < end; ++taps) {
        const auto shown = targets();
        if (taps % patience == 0)
            returnHome();
        else if (random() % 10 == 0)
            drag(anywhere(), anywhere());
        else
            TestStage::tap(shown.empty() ? anywhere() : shown[random() % shown.size()].point);
        pass(static_cast<int>(random() % longestPause));
    }
}
