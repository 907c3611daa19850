/*
 * Opens a small battlefield with one place on each side and a list of skills, and plays the chosen
 * one through the same process as a real fight. The base class asks for the cards of both sides
 * and gets copies of the captain; playSelectSkill then writes the attack record by hand. Rows of
 * the list are indices into skills_, so the view is reloaded whenever that changes.
 */
#include "names/PVETest.h"
#include "game/DBManager/common/Battle/BattleAttackData.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/FightScene/Cards/Card.h"
#include "game/GameLogic/FightScene/FightBaseLayer.h"
#include "game/GameLogic/FightScene/NormalAttackProcess.h"
#include "game/TableManager/ConfigTableMgr.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/Controls.h"
#include "names/VarnUI.h"
#include "names/tables/SkillDataBase.h"

namespace UI {

namespace {

// Shows any skill of the table, for those who make them: the player's captain casts it on himself.
class PveTestLayer : public FightBaseLayer {
    KsControllBase* getAllCardRootNodeCtrl() override { return getControllById(PVETest::Battlefield); }
    KsControllBase* getBattleMapCtrl() const override { return getControllById(PVETest::Map); }
    KsControllBase* getCardRootCtrl(unsigned char index, bool mySide) const override
    {
        // Each side has place 0 and no other.
        return index == 0 ? getControllById(mySide ? PVETest::MyCard : PVETest::EnemyCard) : nullptr;
    }

    void onInstall() override
    {
        FightBaseLayer::onInstall();
        reloadSkillTableData();
    }

    // Copies: what happens here is not to hurt the captain.
    void loadCaptain(bool mySide)
    {
        CardStruct* place = getCardStruct(mySide, 0);
        DB::CardInfo* captain = DB::handler<DB::ICardInfoHandler>()->GetCaptainCard();
        if (!place || !captain)
            return;
        // Indexed by the side: 0 is the enemy, 1 the player. The member keeps the copy alive,
        // since the card is given a plain pointer.
        auto& copy = captains_[mySide];
        copy = engine::make<DB::CardInfo>(*captain);
        // The captain may be hurt from earlier fights; the copy starts with full life.
        copy->curHp = copy->getMaxHp();
        const auto card = engine::make<Card>(static_cast<unsigned char>(0), this);
        card->setCardInfo(copy.get());
        card->init(!mySide);
        place->setFightCard(card);
        place->setDead(false);
        place->loadCardInfo();
        place->showCardInfo(ShowFighting);
    }
    void loadMyCardInfo() override { loadCaptain(true); }
    void loadEnemyCardInfo() override { loadCaptain(false); }
    // There is nothing to arrange with one card, so the order phase of the base class is left out.
    void onChangeMyCardOrderStart() override { }

    // One entry for all levels of a skill.
    void reloadSkillTableData()
    {
        static constexpr unsigned levels = 100;
        skills_.clear();
        // Compares with the entry before, so the levels of a skill must be neighbours in the
        // table. 1005201 and 1005202 both give 10052, and only the first is kept. While the list
        // is empty, ids below 100 are passed over.
        for (const auto skill : SkillDataBase::all())
            if (skill.id() / levels != (skills_.empty() ? 0 : skills_.back() / levels))
                skills_.push_back(skill.id());
        getTableViewById(PVETest::Skills)->reloadData();
    }

    int GetTableViewCellsNumber(ControlId) override { return static_cast<int>(skills_.size()); }
    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override
    {
        cell.setLabelString(PVETest::SkillName,
            DB::text(SkillDataBase::find(skills_[static_cast<std::size_t>(row)]).nameId()));
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case PVETest::Play:
            return playSelectSkill(skills_[static_cast<std::size_t>(row)]);
        case PVETest::Reload:
            // If the table cannot be read, the list stays as it was.
            if (ENGINE_CHECK(ConfigTableMgr::GetInstance()->LoadTable(SkillDataBase::table)))
                reloadSkillTableData();
            return;
        case PVETest::Leave:
            return showUI(PageCenterMenu);
        }
    }

    void playSelectSkill(unsigned skillId)
    {
        static constexpr unsigned bell = 10052, maze = 10071, levels = 100;
        static constexpr unsigned bellBuff = 2000701, mazeBuff = 2000401;
        const auto step = engine::make<DB::BattleAttackData>();
        step->skillId = skillId;
        step->myCard = true;
        // Their buffs come and go in turn.
        if (skillId / levels == bell)
            (hasBell_ ? step->buffDel2 : step->buffAdd).push_back({ true, 0, bellBuff });
        if (skillId / levels == maze)
            (hasMaze_ ? step->buffDel2 : step->buffAdd2).push_back({ false, 0, mazeBuff });
        // Flips after the choice above. The first bell finds false, adds its buff and sets the
        // flag; the second finds true, removes the buff and clears it. Other skills leave both
        // flags alone.
        hasBell_ ^= skillId / levels == bell;
        hasMaze_ ^= skillId / levels == maze;
        // One hit of a fixed size, whatever the table says of the skill.
        DB::DamageData hit;
        hit.damage = 100;
        step->damages.push_back(hit);
        Fight::NormalAttackProcess::getInstance()->processSkill(step.get());
    }

    std::array<engine::RefPtr<DB::CardInfo>, 2> captains_;
    std::vector<unsigned> skills_;
    bool hasBell_ = false, hasMaze_ = false;
};

} // namespace

REGISTER_LAYER("PVETest", PveTestLayer)

} // namespace UI
