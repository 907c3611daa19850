/*
 * Slides a content node in and out under a clip window as large as the control's touch rect.
 * Initialisation nests content in window and window in control, then places the content by the
 * record's flag without motion. What is added later goes into the content, so it moves and is
 * clipped with it.
 */
#include "game/UIManager/KsCutScreenControl.h"

#include "engine/draw/Effects.h"
#include "game/Kestrin/Game/ControlRecords.h"

namespace UI {

bool KsCutScreenControl::doInitControll()
{
    content_ = engine::make<engine::Node>();
    content_->tint().setPassesOn(true);
    const auto window = engine::make<engine::ClipNode>();
    window->setPosition(touchRect().origin());
    window->setSize(touchRect().size());
    window->tint().setPassesOn(true);
    window->add(content_);
    // The base's add is named outright: the override would put the window into its own content.
    KsControllBase::add(window);
    showCutScreen(record<CutScreenData>().shown, false);
    return true;
}

void KsCutScreenControl::add(engine::RefPtr<engine::Node> child, int z, int tag)
{
    content_->add(std::move(child), z, tag);
}

void KsCutScreenControl::showCutScreen(bool show, bool animated, engine::Callback<> ended)
{
    // The content's children count from the control's own place.
    const engine::Size size = touchRect().size();
    // Cancels the window's offset: with the window at (30, 40) the content rests at (-30, -40).
    const engine::Point inside = engine::Point() - touchRect().origin();
    const engine::Point hidden[] = { { 0, -size.height }, { 0, size.height }, { -size.width, 0 },
        { size.width, 0 } };
    const auto& data = record<CutScreenData>();
    // Only 1 to 3 are kept; other values use entry 0, so the index stays inside the table.
    const std::size_t direction = data.direction > 0 && data.direction < 4 ? data.direction : 0;
    shown_ = show;
    content_->stopActions();
    const engine::Point place = show ? inside : inside + hidden[direction];
    if (!animated)
        return content_->setPosition(place);
    content_->run(
        engine::sequence({ engine::exponentialOut(engine::moveTo(data.milliseconds / 1000.0f, place)),
            engine::call(std::move(ended)) }));
}

} // namespace UI
