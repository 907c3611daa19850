/*
 * Keeps the formations of the player and the list in which they are shown. bySeries_ holds one
 * formation for each series, and it is either in use or in owned_. display_ is built from owned_
 * and the table rows that the player lacks, so it must be rebuilt by onCellUseFormation after
 * either changes. Server answers feed both paths: the query adds formations, and the use request
 * changes the one in use.
 */
#include "game/DBManager/dbHandlers/FormationHandler.h"

#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "game/DBManager/common/GameDataQueryManager.h"
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/CardMessages.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICombinationNoticeHandler.h"
#include "names/tables/FormationAttrDataBase.h"
#include "names/tables/SpecialItemDataBase.h"

#include <algorithm>
#include <tuple>

namespace DB {

// The ids of the table that players may own.
static constexpr unsigned firstFormation = 1000;
static constexpr unsigned lastFormation = 1999;

void FormationHandler::registerProtocalPair()
{
    on("user.queryFormationList", &FormationHandler::onSvrQueryFormationList);
    on("card.useFormation", &FormationHandler::onSvrUseFormation);
}

void FormationHandler::onEnterGame(bool)
{
    GameDataQueryManager::getInstance()->addQueryProtocal("user.queryFormationList", this,
        &FormationHandler::checkFormationList, &FormationHandler::queryFormationList);
}

void FormationHandler::reset()
{
    bySeries_.clear();
    owned_.clear();
    display_.clear();
    inUse_.reset();
    otherPlayerFormation_ = 0;
    isWanted_ = true;
}

bool FormationHandler::isOwned(unsigned short id) const
{
    // Follows each pointer without a check, so whoever creates an entry in bySeries_ must fill it
    // before returning.
    return std::ranges::any_of(bySeries_, [id](const auto& each) { return each.second->getId() == id; });
}

bool FormationHandler::isFormationActive(const Formation* formation)
{
    auto* cards = formation ? peer<ICardInfoHandler>() : nullptr;
    if (!cards)
        return false;
    // Each attribute needs enough fighting cards of its own. If two power cards are called for and
    // one is there, the formation is inactive, whatever the other counts.
    for (const unsigned type : { Attr_Power, Attr_Agility, Attr_Intellect })
        if (cards->getFightCardCountByAttrType(static_cast<int>(type))
            < formation->getNeedLocationCount(type))
            return false;
    const bool isShown = std::ranges::any_of(
        display_, [&](const FormationPtr& shown) { return shown->getId() == formation->getId(); });
    // A row shown only because the player lacks it is never active, even if his cards would fit.
    return !isShown || isOwned(formation->getId());
}

void FormationHandler::sortOwned()
{
    const auto rank = [this](const FormationPtr& formation) {
        return std::tuple(
            isFormationActive(formation.get()), formation->getResData().level(), formation->getId());
    };
    // Sorts downwards: active ones first, then by higher level, then by higher id.
    std::ranges::sort(owned_, std::greater(), rank);
}

// Takes a formation that is new or better than the one of its series.
bool FormationHandler::add(unsigned short id)
{
    const auto formation = std::make_shared<const Formation>(id);
    if (!formation->getResData())
        return false;
    FormationPtr& held = bySeries_[formation->getResData().series()];
    // With level 2 held, level 3 of the same series replaces it, and levels 1 and 2 are turned
    // down.
    if (held && held->getResData().level() >= formation->getResData().level())
        return false;

    // An upgrade of the formation in use stays in use and does not enter owned_.
    if (held && held == inUse_)
        inUse_ = formation;
    else {
        std::erase(owned_, held);
        if (!inUse_ || inUse_->getId() != id)
            owned_.push_back(formation);
    }
    held = formation;
    return true;
}

bool FormationHandler::onSvrQueryFormationList(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    isWanted_ = false;
    bool changed = false;
    for (const auto id : Base::valuesOf<unsigned short>(Fields(answer).list("formationIdList")))
        changed |= add(id);
    if (changed) {
        sortOwned();
        notify(FormationsArrived);
    }
    // Needed without any change too, since the rows that the player lacks have to be listed even
    // if he owns nothing.
    onCellUseFormation();
    return changed;
}

void FormationHandler::requestUseFormation(unsigned short id)
{
    query("card.useFormation", { { "formationId", id } });
}

bool FormationHandler::onSvrUseFormation(unsigned code, Json::Value* answer)
{
    if (code != 0 || !answer)
        return false;
    const auto id = Fields(answer).get<unsigned short>("formationId");
    setUseFormationId(id);
    if (auto* notice = peer<ICombinationNoticeHandler>())
        notice->setFormationInfo(Formation(id));
    // setUseFormationId returns early if this formation is already in use, so the list is rebuilt
    // here in any case.
    onCellUseFormation();
    notify(FormationUsed);
    return true;
}

void FormationHandler::setUseFormationId(unsigned short id)
{
    if (id == 0 || (inUse_ && inUse_->getId() == id))
        return;
    const auto formation = std::make_shared<const Formation>(id);
    if (!formation->getResData())
        return;
    // The order matters. The old formation goes back to owned_ first, and if the new one is of the
    // same series, the erase below takes it out again. Otherwise both would remain.
    if (inUse_)
        owned_.push_back(inUse_);

    FormationPtr& held = bySeries_[formation->getResData().series()];
    std::erase(owned_, held);
    // An object already held is used again, because add recognises the formation in use by
    // comparing pointers. Levels are not compared here: the id given is the one that counts.
    if (!held || held->getId() != id)
        held = formation;
    inUse_ = held;
    sortOwned();
    onCellUseFormation();
}

void FormationHandler::onCellUseFormation()
{
    // The formation in use appears in neither part: it is not in owned_, and isOwned keeps its row
    // from being added.
    display_ = owned_;
    for (const FormationAttrDataBase row : FormationAttrDataBase::all())
        if (row.id() >= firstFormation && row.id() <= lastFormation && !isOwned(row.id()))
            display_.push_back(std::make_shared<const Formation>(row.id()));
}

void FormationHandler::onSortFormation()
{
    // Whether one is active is read from the list itself, so that stays whole meanwhile.
    Formations sorted = display_;
    // Moves the active ones to the front and keeps the existing order within both groups.
    std::ranges::stable_partition(
        sorted, [this](const FormationPtr& formation) { return isFormationActive(formation.get()); });
    display_ = std::move(sorted);
}

REGISTER_HANDLER(8, FormationHandler)

} // namespace DB
