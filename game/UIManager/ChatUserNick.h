#pragma once

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

namespace UI {

// A player's name with the icons of rank and sex, in one line.
class ChatUserNick : public engine::Node {
public:
    ChatUserNick();

    void setMilitaryRank(unsigned rank);
    void setNick(const std::string& nick);
    void setSex(int sex);

    engine::Label* getNickLabel() const { return nick_.get(); }
    // Places the three side by side.
    void updateChatUser();

private:
    engine::RefPtr<engine::Sprite> rank_, sex_;
    engine::RefPtr<engine::Label> nick_;
};

} // namespace UI
