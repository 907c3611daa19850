/*
 * Puts a card's values into the controls of a list row or of a large card view, mostly through the
 * loaders of CardIcon, and finds the newest copy of a hero. The id structs only name the controls,
 * so different screens can share the same filling code.
 */
#include "game/GameLogic/icons/CardFace.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/icons/IconParts.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/texts/Rebirth.h"

namespace CardIcon {

constexpr float rowIcon = 0.8f, skillIcon = 0.5f;

void loadCardRow(const DB::CardInfo& card, const stCardRowCtrl& ids, const UI::ControlAccess& row)
{
    loadCardIcon(card, row.getImageById(ids.icon), rowIcon);
    loadLanguageString(card.getNameId(), row.getLabelById(ids.name));
    loadSmallAttrType(card.getAttrType(), row.getImageById(ids.attrType), 1);
    loadStarLevel(card.getStarLevel(), row.getImageById(ids.stars), true);
}

void loadCardFace(
    const DB::CardInfo& card, const stCardFaceCtrl& ids, const UI::ControlAccess& place, float scale)
{
    loadLargeCardIcon(card, place.getImageById(ids.portrait), scale);
    // Checked here because the scale is set on the frame directly. It takes the scale of the
    // portrait, so that the two keep fitting together.
    if (UI::KsImageControll* frame = place.getImageById(ids.frame)) {
        loadLargeFrameColor(card.getResData(), frame);
        frame->setScale(scale);
    }
    loadBigAttrType(card.getAttrType(), place.getImageById(ids.attrType), 1);
    loadLanguageString(card.getNameId(), place.getLabelById(ids.name));

    UI::KsImageControll* mark = place.getImageById(ids.levelMark);
    // The rebirth picture is tried only for a card that has rebirths; without them, or without a
    // picture for their number, the mark gets the plain level sign.
    if (card.changes == 0 || !loadReincarnationLevel(card.changes, mark))
        IconParts::setPicture(mark, "ImageLv");
    place.setLabelString(ids.level, card.getClientLevel());
    loadFightCardsStarLevel(card.getStarLevel(), place.getImageById(ids.stars), true);
    loadSkill(card.getCardSkillId(), place.getImageById(ids.skill), skillIcon);
    place.setLabelString(ids.battleSum, static_cast<long long>(card.cardBattleSum));
    // The empty text clears what an earlier card may have left in the same label.
    place.setLabelString(
        ids.merged, card.rebirthCards.empty() ? "" : DB::text(Texts::RebirthCards, card.rebirthCards.size()));
}

DB::CardInfo* newestCardOf(unsigned baseId)
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    DB::CardInfo* newest = nullptr;
    // The highest autoId wins: of two copies with 31 and 58 the second is returned. The result is
    // the handler's pointer, not a copy.
    for (unsigned i = 0; i < cards->getAllCardsCount(); ++i)
        if (DB::CardInfo* card = cards->getCardInfoByIndex(i);
            card->getBaseId() == baseId && (!newest || card->autoId > newest->autoId))
            newest = card;
    return newest;
}

} // namespace CardIcon
