/*
 * Finds out which layers and buttons a player can see and reach. The layers are gathered from the
 * running scene and then from the root above it, cut off below the topmost modal one and searched
 * for buttons that nothing covers.
 */
#include "tests/screens/Sight.h"

#include "engine/stage/Scenes.h"
#include "game/GameLogic/NotificationNode/NotificationBase.h"
#include "game/UIManager/Controls.h"

namespace sight {

// Does not look inside a layer that it finds, so layers nested in others are not listed. A hidden
// node hides all below it.
static void collect(const engine::Node* root, std::vector<UI::LayerBase*>& layers)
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

std::vector<UI::LayerBase*> layers()
{
    std::vector<UI::LayerBase*> all;
    collect(engine::scenes().running(), all);
    collect(engine::scenes().upperRoot(), all);
    return all;
}

std::vector<UI::LayerBase*> layersInReach()
{
    std::vector<UI::LayerBase*> result;
    const auto all = layers();
    for (auto layer = all.rbegin(); layer != all.rend(); ++layer) {
        // Added before the check, so the modal layer itself is still in reach.
        result.push_back(*layer);
        if (dynamic_cast<UI::ModelLayerBase*>(*layer))
            break;
    }
    return result;
}

bool isBox(const UI::LayerBase& layer)
{
    return dynamic_cast<const UI::NotificationBase*>(&layer);
}

std::vector<Button> buttons()
{
    std::vector<Button> result;
    const engine::Rect window({}, engine::window().designSize());
    auto layers = layersInReach();
    std::ranges::reverse(layers); // what is drawn last lies on top
    for (UI::LayerBase* layer : layers)
        visit(*layer, window, [&](const engine::Node& node, const engine::Rect& part) {
            const auto* button = dynamic_cast<const UI::KsButtonControll*>(&node);
            if (!button)
                return;
            const engine::Point point = button->toStage(button->touchRect().centre());
            // Done before the button's own state is looked at: a disabled one also covers those
            // below it.
            std::erase_if(result, [&](const Button& below) {
                return part.contains(below.point) && button->isControlInTouch(below.point);
            });
            const auto* choice = dynamic_cast<const UI::KsCheckButton*>(button);
            // A click would leave it checked and change nothing. A tick that can be taken away
            // still counts as a button.
            const bool isChosen = choice && choice->getCheckState() && choice->stateAfterClick();
            if (!isChosen && button->getCtrlIsEnable() && part.contains(point))
                result.push_back({ layer, button->getControlId(), point, choice != nullptr });
        });
    return result;
}

} // namespace sight
