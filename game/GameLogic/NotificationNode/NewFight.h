#pragma once

#include "game/GameLogic/NotificationNode/TouchGuard.h"
#include "names/Tables.h"

namespace UI {

// What heroes say during the first fights. The fight asks at its moments; a tap goes on.
class FightTalkLayer : public TouchGuard {
public:
    static inline bool isFlag = false; // whether there is still something to say

    FightTalkLayer();
    ~FightTalkLayer() override;
    void ShowFightTalkStep(int scene, int moment);

    bool touchBegan(const engine::Touch&) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

private:
    void onInstall() override;
    void show(FightTalkDataBase row);
    void showFigure(Id<KsImageControll> id, const TablePicture& picture, engine::Point at);
    void endTutorialTalk();

    unsigned step_ = 1;
    int scene_ = 0, moment_ = 0;
    unsigned sound_ = 0;
};

} // namespace UI
