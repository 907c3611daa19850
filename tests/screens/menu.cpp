#include "engine/base/Scheduler.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/common/DynamicNumber.h"
#include "game/GameLogic/common/VarnUI.h"
#include "game/UIManager/Controls.h"
#include "names/BottomMenu.h"
#include "names/CenterMenu.h"
#include "names/Texts.h"
#include "names/UserInfo.h"
#include "tests/screens/GameStage.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

struct Menu : GameStage {
    using GameStage::GameStage;

    void enter()
    {
        if (!SceneManager::getInstance()->currentScene())
            open("CenterMenu");
        UI::LayerBase::showUI(UI::PageCenterMenu);
        rest();
    }
    // What the server tells at any time.
    void tell(const std::string& route, const std::string& json)
    {
        Json::Value data;
        Json::Reader().parse(json, data);
        DB::DBHandlerManager::getInstance()->onReceiveNetMsg(route, 0, &data);
        rest();
    }
    bool shows(const char* layerName, UI::ControlId id) const
    {
        const UI::KsControllBase* control = layer(layerName)->getControllById(id);
        return control && control->getCtrlIsVisibleEx();
    }
};

constexpr struct {
    UI::ControlId entry;
    const char* opens;
} entries[] = {
    { CenterMenu::Daily, "ActiveAward" },
    { CenterMenu::LevelGifts, "LevelAward" },
    { CenterMenu::HundredDays, "HunderdDays" },
    { CenterMenu::NewServerGift, "NewServerGift" },
    { CenterMenu::DailyPay, "DailyFirstPay" },
    { CenterMenu::FirstPay, "FirstPay" },
    { CenterMenu::GoldPool, "GoldPoll" },
    { CenterMenu::Abyss, "AbyssUnderGround" },
    { CenterMenu::Trial, "HeroChallenge" },
    { CenterMenu::Boss, "CopyBoss" },
    { CenterMenu::Arena, "Arena" },
    { CenterMenu::Campaign, "ScriptCopy" },
    { CenterMenu::War, "WarField" },
    { CenterMenu::Hall, "ActivityHall" },
    { CenterMenu::Enchant, "CardDiscipline" },
    { CenterMenu::Shop, "MysteriousShop" },
    { CenterMenu::Mail, "Information" },
    { CenterMenu::Reports, "Information" },
    { CenterMenu::Recharge, "Mall" },
    { CenterMenu::Rank, "BattleRank" },
    { CenterMenu::Honours, "CAchievement" },
    { CenterMenu::Place[0], "CardEquipInfo" },
    { CenterMenu::Place[4], "CardEquipInfo" },
};

} // namespace

TEST(Menu, EveryEntryOpensItsPage)
{
    Menu game;
    for (const auto& [entry, opens] : entries) {
        game.enter();
        ASSERT_TRUE(game.layer("CenterMenu"));
        game.tap("CenterMenu", entry);
        game.rest();
        EXPECT_TRUE(game.layer(opens)) << opens;
        UI::LayerBase::destroyLayer(opens);
    }
}

TEST(Menu, TheBarLeadsToTheMainPagesAndHome)
{
    Menu game;
    game.enter();
    for (const auto& [button, opens] : std::initializer_list<std::pair<UI::ControlId, const char*>>{
             { BottomMenu::LineUp, "CardEquipInfo" }, { BottomMenu::Equip, "Equiphouse" },
             { BottomMenu::Tasks, "NewTask" }, { BottomMenu::Cards, "CardHouse" },
             { BottomMenu::Store, "Mall" }, { BottomMenu::Home, "CenterMenu" } }) {
        game.tap("BottomMenu", button);
        game.rest();
        EXPECT_TRUE(game.layer(opens)) << opens;
    }
}

TEST(Menu, WhatIsStillClosedSaysWhatItNeeds)
{
    Menu game("captain"); // at level 20
    game.enter();
    game.screens.lines.clear();
    for (const UI::ControlId entry :
        { CenterMenu::War, CenterMenu::Trial, CenterMenu::Abyss, CenterMenu::Boss, CenterMenu::Arena })
        game.tap("CenterMenu", entry);
    game.rest();
    EXPECT_THAT(game.screens.lines,
        ElementsAre(DB::text(Texts::WarNeedLevel, 34), DB::text(Texts::TrialNeedLevel, 30),
            DB::text(Texts::AbyssNeedLevel, 23), DB::text(Texts::NeedBattle, 110)));
    EXPECT_TRUE(game.layer("Arena"));
}

TEST(Menu, BadgesFollowTheServer)
{
    Menu game;
    game.enter();
    game.tell("common.count", R"({"type": 4, "unReadN": 3})");
    EXPECT_TRUE(game.shows("CenterMenu", CenterMenu::MailBadge));
    game.tell("common.count", R"({"type": 4, "unReadN": 0})");
    EXPECT_FALSE(game.shows("CenterMenu", CenterMenu::MailBadge));
}

// Each round leaves the numbers as the first one left them.
TEST(Menu, PagesGiveBackWhatTheyTook)
{
    Menu game;
    const auto round = [&game] {
        for (const auto& [entry, opens] : entries) {
            game.enter();
            game.tap("CenterMenu", entry);
            game.rest();
            UI::LayerBase::destroyLayer(opens);
        }
        game.enter();
        return std::tuple(engine::Node::living(), engine::scheduler().running(), engine::Texture::living());
    };
    const auto first = round();
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(round(), first);
}
