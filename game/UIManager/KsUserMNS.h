#pragma once

#include "game/UIManager/ChatUserNick.h"
#include "game/UIManager/KsControllBase.h"

namespace UI {

// A player's name with the icons of rank and sex.
class KsUserMNS : public KsControllBase {
public:
    void setMilitaryRank(unsigned rank) { nick_->setMilitaryRank(rank); }
    void setNick(const std::string& nick) { nick_->setNick(nick); }
    void setSex(int sex) { nick_->setSex(sex); }
    void setNickColor(engine::Color color) { nick_->getNickLabel()->tint().setColor(color); }
    void setNickFontSize(float size);
    // For screens that lay out more around it.
    ChatUserNick* getUserMNS() const { return nick_.get(); }

protected:
    bool doInitControll() override;
    void onSpriteChange() override { }

private:
    engine::RefPtr<ChatUserNick> nick_;
};

} // namespace UI
