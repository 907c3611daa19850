/*
 * Wraps a ChatUserNick that doInitControll() makes; the setters reach through it without a check,
 * so they need that call to have come first.
 */
#include "game/UIManager/KsUserMNS.h"

#include "game/Kestrin/Game/ControllData.h"
#include "game/UIManager/UIManager.h"

namespace UI {

bool KsUserMNS::doInitControll()
{
    nick_ = engine::make<ChatUserNick>();
    nick_->setPosition(touchRect().origin());
    add(nick_);
    return true;
}

void KsUserMNS::setNickFontSize(float size)
{
    nick_->getNickLabel()->setFontSize(size);
    nick_->updateChatUser();
}

REGISTER_CONTROL(ControlType::UserMNS, KsUserMNS)

} // namespace UI
