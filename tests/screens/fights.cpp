#include "engine/base/Scheduler.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IFightHandler.h"
#include "game/GameLogic/FightScene/FightBaseLayer.h"
#include "names/PVE.h"
#include "names/Texts.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>
#include <json/reader.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// A battle of the campaign, from the moment when the player may order his cards.
struct FightStage : GameStage {
    DB::IFightHandler& fight = *DB::handler<DB::IFightHandler>();

    explicit FightStage(unsigned battle, const char* account = "emperor")
        : GameStage(account)
    {
        auto* campaign = DB::handler<DB::IDuplicationHandler>();
        campaign->onRequestChapterStatus(1, 1);
        network.deliver();
        campaign->SetCurChallengeBattleInfo(1, battle, 1);
        fight.setFightType(DB::CampaignFight);
        fight.requestFighterInfo(0);
        network.deliver();
        open("PVE");
    }
    ~FightStage() { engine::scheduler().setTimeScale(1); }

    UI::FightBaseLayer& screen() const { return dynamic_cast<UI::FightBaseLayer&>(*layer("PVE")); }
    UI::CardStruct& mine(unsigned char place) const { return *screen().getCardStruct(true, place); }
    UI::CardStruct& enemy(unsigned char place) const { return *screen().getCardStruct(false, place); }
    bool isShown(UI::ControlId id) const { return layer("PVE")->getControllById(id)->visibleOnStage(); }
    std::string text(UI::ControlId id) const { return layer("PVE")->getLabelById(id)->getContent(); }

    // Frames with answers, at most two minutes of them.
    template <class Condition> bool play(Condition over)
    {
        for (int frame = 0; frame < 120 * 30; ++frame) {
            if (over())
                return true;
            network.deliver();
            step();
        }
        return false;
    }
    // Puts this wave's records in the place of those that the practice server would send.
    void answer(const char* records)
    {
        Json::Value data;
        ASSERT_TRUE(Json::Reader().parse(records, data));
        DB::DBHandlerManager::getInstance()->onReceiveNetMsg("fight.start", 0, &data);
    }
};

} // namespace

TEST(Fights, ABattleIsFoughtWaveByWaveToItsResult)
{
    FightStage game(107);
    const unsigned moved = game.mine(0).getFightCard()->cardId();
    game.drag(game.mine(0).getCardPosition(), game.mine(5).getCardPosition());
    game.tap("PVE", PVE::Start);
    EXPECT_EQ(game.mine(5).getFightCard()->cardId(), moved);
    EXPECT_FALSE(game.mine(0).isCardActive());
    ASSERT_TRUE(game.play([&] { return game.fight.isBattleDataReady(); }));
    EXPECT_EQ(game.fight.getMyCardFightPos(moved), 5);

    // Whoever falls leaves something behind, which flies into its box.
    ASSERT_TRUE(game.play([&] { return game.text(PVE::Coins) == "65" && game.text(PVE::Items) == "5"; }));
    EXPECT_EQ(game.text(PVE::Cards) + game.text(PVE::Equips), "11");
    EXPECT_TRUE(game.screen().IsAllPartnerCardLive(true));

    EXPECT_TRUE(game.play([&] {
        if (game.isShown(PVE::Start))
            game.tap("PVE", PVE::Start);
        return game.layer("PVEend");
    }));
    EXPECT_TRUE(game.fight.getBattleResult());
    EXPECT_TRUE(game.screen().IsAllPartnerCardDead(false));
    EXPECT_EQ(engine::scheduler().timeScale(), 1);
    EXPECT_THAT(game.network.faults, ElementsAre());
    EXPECT_THAT(game.network.refused, ElementsAre());
}
