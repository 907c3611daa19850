#include "game/GameLogic/MainMenuScene/Equip/WornStrip.h"

#include "game/GameLogic/icons/EquipIcon.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/Kestrin/Game/ControllData.h"
#include "game/UIManager/UIManager.h"

namespace UI {

constexpr float step = 120, dotStep = 20, small = 0.5f, glideSeconds = 0.5f;
constexpr engine::Size window{ 510, 150 };

static engine::RefPtr<KsImageControll> copyOf(const KsImageControll& model)
{
    const auto record = model.coloneControlData();
    record->id = 0;
    return dynamic_cast<KsImageControll*>(UIManager::generateControl(model.parentLayer(), record, {}).get());
}

void WornStrip::build(
    KsImageControll& icon, KsImageControll& dot, const std::vector<DB::BagEquip*>& pieces, int chosen)
{
    chosen_ = chosen;
    const engine::Point middle{ window.width / 2, window.height / 2 };
    const auto frame = engine::make<engine::Node>();
    frame->setSize(window);
    frame->setClips(true);
    frame->setPosition(icon.position() - middle);
    icon.parent()->add(frame, icon.z());

    const auto count = static_cast<int>(pieces.size());
    for (int i = 0; i < count; ++i) {
        const auto piece = copyOf(icon);
        EquipIcon::loadEquipIcon(*pieces[static_cast<std::size_t>(i)], piece.get(), i == chosen ? 1 : small);
        piece->setPosition(middle + engine::Point{ step * static_cast<float>(i - chosen), 0 });
        frame->add(piece);
        icons_.emplace_back(piece);

        const auto mark = copyOf(dot);
        mark->setPosition(dot.position()
            + engine::Point{ dotStep * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 0 });
        mark->setVisible(count > 1);
        dot.parent()->add(mark, dot.z());
        dots_.emplace_back(mark);
    }
    icon.setVisible(false);
    showDots();
}

void WornStrip::showDots()
{
    for (std::size_t i = 0; i < dots_.size(); ++i)
        IconParts::setPicture(
            dots_[i].get(), static_cast<int>(i) == chosen_ ? "SlideInstructionDot2" : "SlideInstructionDot1");
}

void WornStrip::glideTo(int chosen)
{
    const float way = step * static_cast<float>(chosen_ - chosen);
    chosen_ = chosen;
    for (std::size_t i = 0; i < icons_.size(); ++i)
        icons_[i]->run(engine::together({ engine::moveBy(glideSeconds, { way, 0 }),
            engine::scaleTo(glideSeconds, static_cast<int>(i) == chosen ? 1 : small) }));
    showDots();
}

KsImageControll* WornStrip::icon() const
{
    return icons_.empty() ? nullptr : icons_[static_cast<std::size_t>(chosen_)].get();
}

} // namespace UI
