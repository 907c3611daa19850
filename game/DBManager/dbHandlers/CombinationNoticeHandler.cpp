/*
 * Holds the card, piece of equipment or formation that a notice is about, and works out which card
 * combinations belong to it. The three counting methods rebuild one shared result list, and the
 * list getters only hand it out, so a count has to be asked for before its list is read. Each
 * further count replaces the result of the one before.
 */
#include "game/DBManager/common/HandlerRegistration.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/ICombinationNoticeHandler.h"

namespace DB {

class CombinationNoticeHandler : public ICombinationNoticeHandler {
public:
    unsigned getNoticeType() const override { return type_; }

    CardInfo& getCardInfo() override { return card_; }
    void setCardInfo(CardInfo& card) override
    {
        card_ = card;
        type_ = Card;
    }
    unsigned getActivatedCombinationNum() override;
    const std::vector<CardCombination>& getActivatedCombinationList() const override { return combinations_; }

    void setEquipInfo(const BagEquip& equip) override
    {
        equip_ = equip;
        // The equipment count also reads card_, so the card has to be set as well, and before the
        // equipment: setCardInfo would turn the type back to Card.
        type_ = Equip;
    }
    unsigned getEquipActivatedCombinationNum() override;
    const std::vector<CardCombination>& getEquipActivatedCombinationList() const override
    {
        return combinations_;
    }

    Formation& getFormationInfo() override { return formation_; }
    void setFormationInfo(const Formation& formation) override
    {
        formation_ = formation;
        type_ = FormationUsed;
    }
    unsigned getFormationActivatedCombinationNum() override;
    const CardList& getFormationActivatedCardInfo() const override { return cards_; }
    const std::vector<CardCombination>& getFormationActivatedCombinationList() const override
    {
        return combinations_;
    }

private:
    CardInfo card_;
    BagEquip equip_;
    Formation formation_;
    NoticeType type_ = Card;
    std::vector<CardCombination> combinations_;
    CardList cards_;
};

unsigned CombinationNoticeHandler::getActivatedCombinationNum()
{
    combinations_.clear();
    card_.getCombinations(combinations_);
    std::erase_if(combinations_,
        [this](const CardCombination& combination) { return !combination.isActivated(card_.autoId); });
    return static_cast<unsigned>(combinations_.size());
}

unsigned CombinationNoticeHandler::getEquipActivatedCombinationNum()
{
    // Combinations name a class of equipment, which is in the lower digits of a base id.
    static constexpr unsigned classDigits = 1000000;
    // Starts from the active combinations of card_ and then narrows the same list in place.
    getActivatedCombinationNum();
    std::erase_if(combinations_, [this](const CardCombination& combination) {
        // Only the first needed item is compared. A base id of 2000315 leaves 315 after the
        // division, so it matches a combination that names 315.
        return combination.getNeedItemIdByIndex(0) != equip_.getBaseId() % classDigits;
    });
    return static_cast<unsigned>(combinations_.size());
}

unsigned CombinationNoticeHandler::getFormationActivatedCombinationNum()
{
    combinations_.clear();
    // Both lists are emptied before the early return, so a missing card handler gives 0 and no
    // leftovers.
    cards_.clear();
    auto* handler = peer<ICardInfoHandler>();
    if (!handler)
        return 0;
    for (const auto& [place, card] : handler->GetAllFightCard()) {
        std::vector<CardCombination> combinations;
        card->getCombinations(combinations);
        for (const CardCombination& combination : combinations)
            if (combination.needsItem(formation_.getId())) {
                // The two lists grow in step: cards_[i] owns combinations_[i], and a card with two
                // matching combinations is listed twice.
                combinations_.push_back(combination);
                cards_.push_back(card);
            }
    }
    return static_cast<unsigned>(combinations_.size());
}

REGISTER_HANDLER(35, CombinationNoticeHandler)

} // namespace DB
