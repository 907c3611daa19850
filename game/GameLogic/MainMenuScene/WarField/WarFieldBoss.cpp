/*
 * Shows the boss of the camp war and leads to a fight with him. The layer keeps no copy of the war
 * state: life and power are read from the activity handler when it is shown, the gifts from the
 * table row of the fort it was given. That fort number is kept, because the attack request needs
 * it later. The layer closes itself when a fort check brings a value other than 0.
 */
#include "names/WarFieldBoss.h"
#include "game/DBManager/interface/FightMessages.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/DBManager/interface/WarFieldMessages.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/UILayer/Screen.h"
#include "names/tables/attackbaseBase.h"
#include "names/texts/War.h"

namespace UI {

constexpr float giftScale = 0.375f;

namespace {

// The boss in the middle of the camp war. The map, which lies below, leads into the fight.
class WarFieldBossLayer : public ModelLayerBase {
    void onLayerShow(engine::Object* fort, engine::Object*) override
    {
        fort_ = engine::intOf(fort);
        const DB::EnterWarFieldInfo& war = war_->getEnterWarFieldInfo();
        getProgressTimerById(WarFieldBoss::Life)->setShare(war.boss_leftHp, war.boss_maxHp);
        setLabelStringWithFormat(WarFieldBoss::LifeText, "%d/%d", war.boss_leftHp, war.boss_maxHp);
        setLabelString(WarFieldBoss::Power, war.totalPower);
        showThings(*this, { .icon = WarFieldBoss::Gift, .count = WarFieldBoss::GiftCount },
            DB::thingsOf(attackbaseBase::find(static_cast<unsigned>(fort_)).gifts()), giftScale, "x%d");
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        constexpr int againstBoss = 1;
        if (id != WarFieldBoss::Attack)
            return;
        // Without a token nothing is sent, and the fight type in the handler stays as it was.
        if (war_->getEnterWarFieldPlayerInfo().token == 0)
            return screens().showMovingText(DB::text(Texts::WarNoTokens));
        // The hero layer writes 0 to the same place in the handler, so the type has to be set
        // again before each request.
        war_->setWarFieldFightType(againstBoss);
        war_->requestWarFieldFighterOpinion(fort_);
        // Either message ends the wait, since a fort that has closed brings no fighters.
        lockUntil(WarFieldBoss::Attack, { DB::FightersArrived, DB::WarFortClosed });
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::WarFortChecked && engine::intOf(msg->obj1.get()) != 0)
            close(); // he is fallen by now
        return false;
    }

    DB::IActivityHandler* const war_ = DB::handler<DB::IActivityHandler>();
    int fort_ = 0;
};

} // namespace

REGISTER_LAYER("WarFieldBoss", WarFieldBossLayer)

} // namespace UI
