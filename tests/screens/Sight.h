#pragma once

#include "engine/draw/Node.h"
#include "engine/draw/Window.h"
#include "game/UILayer/LayerBase.h"

#include <algorithm>
#include <string>
#include <vector>

// What a player sees of the running game, and what he can reach.
namespace sight {

// Those with something on the screen, the upper ones last.
std::vector<UI::LayerBase*> layers();
// From the top down to the first that lets nothing through.
std::vector<UI::LayerBase*> layersInReach();
bool isBox(const UI::LayerBase& layer);

struct Button {
    UI::LayerBase* layer;
    UI::ControlId id;
    engine::Point point;
    bool isChoice; // a tab or a tick
};
// Those that are enabled and lie free. The tab that is chosen already is none.
std::vector<Button> buttons();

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

} // namespace sight
