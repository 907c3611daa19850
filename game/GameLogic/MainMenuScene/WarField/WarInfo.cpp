/*
 * Shows the rules of the camp war in the player's language. The texts are built into the code, one
 * for each language, and are put into the label once, when the layer is installed. Nothing is
 * requested and no state is kept.
 */
#include "names/WarInfo.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/UILayer/Screen.h"

namespace UI {

// By the type of the language: simplified and traditional Chinese, English.
static constexpr const char* rules[] = {
    R"(玩法介绍 :
1.战场开放：战场34级开放。
2.阵营选择：可以在近卫和天灾两大阵营选择一方加入。加入后会被送到所选择一方的大本营。
3.英雄介绍：玩家可以在战场成为英雄，成为英雄后参与战斗会获得更多功勋。累积功勋前100名的玩家或者挑战已有的玩家可成为英雄。
4.功勋获得：防守大本营或其他据点一定时间可以获得功勋奖励；击杀敌人和首次占领据点可以获得功勋奖励；进攻魔王并击杀魔王可以获得大量功勋奖励。
5.据点介绍：据点一开始都被怪物占领，击杀全部怪物后即可夺得据点，首次夺得据点的一方阵营所有人都可以获得大量的功勋和金币。可以选择据点防守，防守即可获得功勋奖励。
6.战场商店：初始在大本营附近有一个战场商店，可以通过功勋换得奖励。当占领某个据点后会触发一个隐藏商店，出售更好的物品。
 7.魔王介绍：战场的终极BOSS，在与魔王战斗的过程可以获得功勋，如果击杀魔王会获得海量功勋和金币。
8.战场重置：当击杀魔王后，战场6个小时后重置，在战场重置期间，双方阵营可以争夺据点。)",
    R"(玩法介紹 :
1.戰場開放：戰場34級開放。
2.可以在近衛和天災兩大陣營選擇一方加入。加入後會被送到所選擇一方的大本營。
3.英雄介紹：玩家可以在戰場成為英雄，成為英雄後參與戰鬥會獲得更多功勳。累積功勳前100名的玩家或者挑戰已有的玩家可成為英雄。
4.功勳獲得：防守大本營或其他據點一定時間可以獲得功勳獎勵；擊殺敵人和首次佔領據點可以獲得功勳獎勵；進攻魔王並擊殺魔王可以獲得大量功勳獎勵。
5.據點介紹：據點一開始都被怪物佔領，擊殺全部怪物後即可奪得據點，首次奪得據點的一方陣營所有人都可以獲得大量的功勳和金幣。可以選擇據點防守，防守即可獲得功勳獎勵。
6.戰場商店：初始在大本營附近有一個戰場商店，可以通過功勳換得獎勵。當佔領某個據點後會觸發一個隱藏商店，出售更好的物品。
 7.魔王介紹：戰場的終極BOSS，在與魔王戰鬥的過程可以獲得功勳，如果擊殺魔王會獲得海量功勳和金幣。
8.戰場重置：當擊殺魔王後，戰場6個小時後重置，在戰場重置期間，雙方陣營可以爭奪據點。)",
    R"(How it is played:
1. The field opens at level 34.
2. Choose a camp, the Guards or the Scourge. You begin in its main base.
3. Heroes earn more merit in fights. The 100 players with the most merit become heroes, and so does whoever beats one.
4. Merit is earned by guarding a point for a while, by beating enemies, by taking a point for the first time, and most of all by fighting the boss.
5. Monsters hold all points at first, but for the shop near each base. Beat them all and the point is yours; the first time, everybody in your camp is paid. Whoever guards a point earns merit.
6. The shop near your base sells for merit. Other points open hidden shops with better goods.
7. The boss is the strongest enemy. Each fight with him brings merit, and his fall a fortune.
8. Six hours after the boss fell the field is reset. Until then the camps go on fighting for it.)",
};

namespace {

// The rules of the camp war.
class WarBrief : public ModelLayerBase {
    // The text depends on no argument of the layer, so it is set here and not each time the layer
    // is shown.
    void onInstall() override
    {
        // The base class does its part first, before the label is looked up.
        ModelLayerBase::onInstall();
        // The number of the language is the index into the rules: 0 is simplified Chinese, 1
        // traditional Chinese, 2 English. The order of the texts must therefore follow the
        // language type, and a new language goes where its number points.
        const auto language =
            static_cast<std::size_t>(DB::handler<DB::ISystemInfoHandler>()->getLanguageType());
        // A language without a text, such as number 3, leaves the label empty instead of reading
        // past the array. A negative number would become a huge one in the cast and end the same
        // way.
        getLabelViewById(WarInfo::Rules)->setText(language < std::size(rules) ? rules[language] : "");
    }
};

} // namespace

REGISTER_LAYER("WarInfo", WarBrief)

} // namespace UI
