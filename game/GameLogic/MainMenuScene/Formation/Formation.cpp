#include "names/Formation.h"
#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "game/DBManager/dbHandlers/FormationHandler.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICombinationNoticeHandler.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/motion/Effect.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/SpecialItemDataBase.h"
#include "names/tables/speCombinationDataBase.h"
#include "names/texts/Formation.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace UI {

constexpr float cellWidth = 120, swipe = 15, moveSeconds = 0.4f, usedScale = 0.5f, iconScale = 0.78f;
constexpr engine::Color met{ 255, 255, 255 }, lacking{ 110, 110, 110 }, notOwned{ 100, 100, 100 };
constexpr engine::Color bright{ 31, 138, 58 }, dim{ 120, 104, 92 };
constexpr AudioCommonType wheelSound = 19;

namespace {

// The formations: which heroes each needs, what it gives, and the one in use.
class FormationLayer : public UILayerBase {
    using FormationPtr = DB::FormationHandler::FormationPtr;

    void onInstall() override
    {
        UILayerBase::onInstall();
        formations_->onSortFormation();
        updateUsedFormation();
        if (const DB::Formation* used = formations_->getUseFormation())
            target_ = std::make_shared<const DB::Formation>(*used);
        else if (!formations_->getDisplayFormations().empty())
            target_ = formations_->getDisplayFormations().front();
        updateTargetFormation();
        onFastFormatianAnimaRotate();
        usedPlace_ = getControllById(Formation::UsedIcon)->position();
    }

    void onLayerShow(engine::Object*, engine::Object*) override
    {
        getTabListById(Formation::Tabs)->onTabSelected(1);
        isOpen_ = true;
    }

    void onTablistSelected(ControlId, int tab, KsCheckButton&) override
    {
        // The list of tabs chooses its first one by itself while the page is made.
        if (tab == 0 && isOpen_)
            showUI(PageCardEquipInfo);
    }

    bool isUsed(const DB::Formation& formation) const
    {
        const DB::Formation* used = formations_->getUseFormation();
        return used && used->getId() == formation.getId();
    }
    bool isOwned(const DB::Formation& formation) const
    {
        return isUsed(formation)
            || std::ranges::any_of(formations_->getOwnedFormations(),
                [&formation](const FormationPtr& each) { return each->getId() == formation.getId(); });
    }

    // --- List ---------------------------------------------------------------------------------------------

    int GetTableViewCellsNumber(ControlId) override
    {
        return static_cast<int>(formations_->getDisplayFormations().size());
    }

    FormationPtr formationAt(int row) const
    {
        const auto& all = formations_->getDisplayFormations();
        return row >= 0 && row < static_cast<int>(all.size()) ? all[static_cast<std::size_t>(row)] : nullptr;
    }

    void FillTableViewCellData(ControlId, KsTableViewCell& cell, int row) override
    {
        const FormationPtr formation = formationAt(row);
        if (!formation)
            return;
        const bool owned = isOwned(*formation);
        KsImageControll* icon = cell.getImageById(Formation::Icon);
        CardIcon::loadFormationIcon(formation->getResData(), icon, iconScale);
        icon->setColor(owned ? met : notOwned);
        cell.setLabelString(Formation::CellName, formation->getName());
        cell.showCtrlById(Formation::Active, owned && formations_->isFormationActive(formation.get()));
        cell.showCtrlById(Formation::Chosen, target_ && target_->getId() == formation->getId());
    }

    void onTableViewTouchEnded(ControlId, const engine::Touch& touch) override
    {
        if (const float way = touch.now.x - touch.start.x; std::abs(way) > swipe)
            onSetPageGroup(way < 0, Formation::Formations, cellWidth);
    }

    // --- The chosen one -----------------------------------------------------------------------------------

    void updateTargetFormation()
    {
        if (!target_)
            return;
        updateFormationInfo();
        const bool isFulfilled = updateFormationNeedLocation();
        updateFormationAttrAddition(isFulfilled);
        onFormationHeroName();
        onTargetFormationChanged();
        getTableViewById(Formation::Formations)->refreshVisibleCell();
    }

    void updateFormationInfo()
    {
        const SpecialItemDataBase row = target_->getResData();
        setLabelString(Formation::Name, target_->getName());
        const unsigned texts[] = { row.powerTextId(), row.agilityTextId(), row.intellectTextId() };
        for (std::size_t i = 0; i < std::size(texts); ++i)
            setLabelString(Formation::Effect[i], DB::text(texts[i]));
    }

    // Whether it is in use, or could be.
    void onTargetFormationChanged()
    {
        const bool used = isUsed(*target_), canUse = !used && formations_->isFormationActive(target_.get());
        showCtrlById(Formation::Current, used);
        showCtrlById(Formation::Use, canUse);
        showPulsing(getControllById(Formation::Ready), canUse);
        showCtrlById(Formation::NotReady, !formations_->isFormationActive(target_.get()));
    }

    // They stand evenly around the wheel.
    void arrange(std::size_t count)
    {
        constexpr float radius = 100;
        const engine::Point middle = getControllById(Formation::Wheel)->position();
        for (std::size_t i = 0; i < count; ++i) {
            const float angle =
                2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(count);
            getControllById(Formation::Place[i])
                ->setPosition(middle + engine::Point{ std::sin(angle) * radius, std::cos(angle) * radius });
        }
    }

    // Each place wants a hero of one kind. One that the line-up lacks is dark.
    bool updateFormationNeedLocation()
    {
        const bool owned = isOwned(*target_);
        std::size_t place = 0;
        bool isFulfilled = true;
        for (const unsigned type : { DB::Attr_Agility, DB::Attr_Power, DB::Attr_Intellect }) {
            const unsigned have = owned ? cards_->getFightCardCountByAttrType(static_cast<int>(type)) : 0;
            for (unsigned i = 0;
                 i < target_->getNeedLocationCount(type) && place < std::size(Formation::Place);
                 ++i, ++place) {
                isFulfilled = isFulfilled && i < have;
                CardIcon::loadLargeAttrType(type, getImageById(Formation::Place[place]));
                CardIcon::loadSmallAttrType(type, getImageById(Formation::Need[place]), 1);
                getImageById(Formation::Place[place])->setDefaultImgToHint(i < have ? met : lacking);
                getImageById(Formation::Need[place])->setDefaultImgToHint(i < have ? met : lacking);
            }
        }
        arrange(place);
        for (; place < std::size(Formation::Place); ++place) {
            showCtrlById(Formation::Place[place], false);
            showCtrlById(Formation::Need[place], false);
        }
        return isFulfilled;
    }

    static std::string valueOf(const DB::AttrAddition& addition)
    {
        constexpr unsigned plain = 1, hundredths = 2, whole = 100;
        if (addition.kind == plain)
            return Base::format("+%d", addition.value);
        if (addition.kind != hundredths)
            return {};
        return Base::format(addition.value % whole ? "+%.2f%%" : "+%.0f%%", addition.value / double(whole));
    }

    void updateFormationAttrAddition(bool isFulfilled)
    {
        for (unsigned type = DB::Attr_Power; type <= DB::Attr_Intellect; ++type) {
            const unsigned index = type - DB::Attr_Power;
            const auto* additions = target_->getAttrAddition(type);
            const bool gives = additions && !additions->empty() && additions->front().value != 0;
            showCtrlById({ Formation::Bonus[index], Formation::BonusKind[index], Formation::BonusName[index],
                             Formation::BonusValue[index] },
                gives);
            if (!gives)
                continue;
            CardIcon::loadSmallAttrType(type, getImageById(Formation::BonusKind[index]), 1);
            setLabelString(Formation::BonusName[index], DB::getCardAttrName(additions->front().attrType));
            setLabelString(Formation::BonusValue[index], valueOf(additions->front()));
            for (const auto id :
                { Formation::BonusName[index], Formation::BonusValue[index], Formation::Effect[index] })
                getLabelById(id)->setColor(isFulfilled ? bright : dim);
        }
    }

    // The heroes that combine with it; those of the line-up are green.
    void onFormationHeroName()
    {
        constexpr unsigned formationCombination = 2;
        const auto row = speCombinationDataBase::find(target_->getResData().series(), formationCombination);
        const auto fights = [this](unsigned heroId) { return cards_->hasFightCardByHeroType(heroId); };
        const std::string names = CardIcon::heroNames(row.cards(), fights, "#1F8A3A", "#4A2C18");
        showCtrlById(Formation::Together, !names.empty());
        showCtrlById(Formation::Heroes, !names.empty());
        setLabelString(Formation::Heroes, names);
    }

    // --- The one in use -----------------------------------------------------------------------------------

    void updateUsedFormation()
    {
        const DB::Formation* used = formations_->getUseFormation();
        const bool isActive = used && formations_->isFormationActive(used);
        showCtrlById(Formation::UsedActive, isActive);
        setLabelString(
            Formation::UsedState, DB::text(isActive ? Texts::FormationActive : Texts::FormationInactive));
        constexpr engine::Color active{ 143, 224, 143 }, inactive{ 166, 166, 166 };
        getLabelById(Formation::UsedState)->setColor(isActive ? active : inactive);
        if (!used)
            return;
        CardIcon::loadFormationIcon(used->getResData(), getImageById(Formation::UsedIcon), usedScale);
        setLabelString(Formation::UsedName, used->getName());
    }

    // An active formation keeps the wheel turning.
    void onFastFormatianAnimaRotate()
    {
        KsControllBase* wheel = getControllById(Formation::Wheel);
        wheel->stopCtrlAllActions();
        const DB::Formation* used = formations_->getUseFormation();
        if (!formations_->isFormationActive(used))
            return wheel->runCtrlAction(engine::rotateTo(0.5f, 360));
        AudioVarnInstance::shareInstance()->playCommonMusic(wheelSound);
        wheel->runCtrlAction(
            engine::sequence({ engine::delay(0.9f), engine::easeOut(engine::rotateBy(3, 1800), 2) }));
        wheel->runCtrlAction(engine::repeatForever(engine::rotateBy(6, 360)));
        for (const auto id : Formation::Place)
            getImageById(id)->setImageLight(true, 0, 10);
        showBonuses();
    }

    // What it gives lights up, one value after the other.
    void showBonuses()
    {
        constexpr float apart = 0.5f, scale = 1.7f;
        for (std::size_t i = 0; i < std::size(Formation::BonusValue); ++i) {
            KsControllBase* value = getControllById(Formation::BonusValue[i]);
            if (!value->visible())
                continue;
            playEffect(*this, "CardSkillUpdateAttrActive", fromStage(value->toStage({})));
            value->stopCtrlAllActions();
            value->runCtrlAction(engine::sequence({ engine::delay(apart * static_cast<float>(i)),
                engine::easeOut(engine::scaleTo(0.01f, scale), 10),
                engine::easeIn(engine::scaleTo(0.14f, 1), 10) }));
        }
    }

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case Formation::Back:
            return showUI(PageCenterMenu);
        case Formation::Choose:
            return onClickUnUsedFormation(row);
        case Formation::Use:
            return onClickUseFormation();
        case Formation::ShowUsed:
            return onClickViewUsedFormation();
        }
    }

    void onClickUnUsedFormation(int row)
    {
        if (const FormationPtr formation = formationAt(row)) {
            target_ = formation;
            updateTargetFormation();
        }
    }

    void onClickUseFormation()
    {
        if (!target_ || isUsed(*target_))
            return;
        formations_->requestUseFormation(target_->getId());
        lockUntil(Formation::Use, { DB::FormationUsed });
    }

    void onClickViewUsedFormation()
    {
        if (const DB::Formation* used = formations_->getUseFormation())
            target_ = std::make_shared<const DB::Formation>(*used);
        updateTargetFormation();
        onFastFormatianAnimaRotate();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::FormationsArrived || msg->id == DB::FormationUsed)
            getTableViewById(Formation::Formations)->reloadData();
        if (msg->id != DB::FormationUsed)
            return false;
        // The old one leaves to the left, the new one comes from the right.
        KsControllBase* icon = getControllById(Formation::UsedIcon);
        showCtrlById(Formation::UsedName, false);
        icon->stopCtrlAllActions();
        icon->run(engine::sequence(
            { engine::together({ engine::moveBy(moveSeconds, { -20, 0 }), engine::fadeOut(moveSeconds) }),
                engine::call(this, &FormationLayer::showNewFormation) }));
        if (DB::handler<DB::ICombinationNoticeHandler>()->getFormationActivatedCombinationNum() > 0)
            showLayer("Cardzuhe");
        return false;
    }

    void showNewFormation()
    {
        updateUsedFormation();
        updateTargetFormation();
        onFastFormatianAnimaRotate();
        showCtrlById(Formation::UsedName, true);
        KsControllBase* icon = getControllById(Formation::UsedIcon);
        icon->setOpacity(255);
        icon->setPosition(usedPlace_ + engine::Point{ 150, 0 });
        icon->run(engine::moveTo(moveSeconds, usedPlace_));
    }

    DB::ICardInfoHandler* cards_ = DB::handler<DB::ICardInfoHandler>();
    DB::FormationHandler* formations_ = DB::handler<DB::FormationHandler>();
    FormationPtr target_; // whose details are shown
    engine::Point usedPlace_; // of the icon of the one in use
    bool isOpen_ = false;
};

} // namespace

REGISTER_LAYER("Formation", FormationLayer)

} // namespace UI
