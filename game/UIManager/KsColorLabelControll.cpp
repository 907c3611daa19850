#include "game/UIManager/KsColorLabelControll.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/Kestrin/Game/ControlRecords.h"
#include "game/UIManager/KsLabelControll.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ColorText.h"
#include "game/base/GameFiles.h"

namespace UI {

static float share(engine::Align align)
{
    return align == engine::Align::Start ? 0 : align == engine::Align::Middle ? 0.5f : 1;
}

bool KsColorLabelControll::doInitControll()
{
    const auto& data = record<ColorLabelData>();
    style_.font = Base::getFontNameById(static_cast<unsigned char>(data.font));
    style_.size = data.fontSize;
    color_ = data.color;
    lines_ = engine::make<ColorLines>();
    const float x = share(getLabelAlignment(data.align));
    lines_->setAnchor({ x, 0.5f });
    lines_->setPosition({ touchRect().x + x * touchRect().width, touchRect().centre().y });
    add(lines_);
    if (data.text > 0)
        setTextId(static_cast<unsigned>(data.text));
    return true;
}

bool KsColorLabelControll::setString(const std::string& text)
{
    content_ = Base::colorTextToNormal(text.c_str());
    lines_->clear();
    lines_->append(text, style_, color_);
    return true;
}

void KsColorLabelControll::setTextId(unsigned id)
{
    setString(DB::text(id));
}

REGISTER_CONTROL(ControlType::ColorLabel, KsColorLabelControll)

} // namespace UI
