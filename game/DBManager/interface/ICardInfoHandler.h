#pragma once

#include "game/DBManager/common/CardInfo/HeroCardInfo.h"
#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/common/ModelSources.h"
#include "game/DBManager/interface/CardRecords.h"
#include "game/DBManager/interface/CardSelection.h"
#include "game/DBManager/interface/ViewedCard.h"

namespace DB {

// The player's cards: the collection, the line-up, and the work of the screens that improve cards. A card is
// named by its id in the collection; a base id names the card's row in the card tables. Look-ups answer null
// for what is not there.
class ICardInfoHandler : public IDBHandler, public LineUp, public CardSelection, public ViewedCard {
public:
    static constexpr const char* handlerName = "card";

    // Whoever opens a page on which a card grows names the card; without one the player chooses it there.
    // What was chosen for another visit ends with it.
    virtual void handOver(int page, unsigned cardId) = 0;

    // The collection, in the order of the card bag.
    virtual unsigned getAllCardsCount() = 0;
    virtual CardInfo* getCardInfoByIndex(unsigned index) = 0;
    virtual CardInfo* GetCardInfoByID(unsigned cardId) = 0;
    virtual CardInfo* onGetCardInfoByBaseId(unsigned baseId) = 0;
    // Whether a card of that base id may be spent.
    virtual bool onGetCardInfoZhuanShengByBaseId(unsigned baseId) = 0;
    virtual void removeCardByGuid(unsigned cardId) = 0;
    // Adds the cards of a value that did not come from the server, and appends their ids.
    virtual bool onSvrSynAllCardsTmp(unsigned code, Json::Value* data, std::vector<unsigned>* ids) = 0;
    virtual CardBaseDataBase getCardResDataByQulityAndHeroId(
        unsigned char quality, unsigned heroId, unsigned level) = 0;
    virtual bool GetChangeSpreiteByChangeLevel(unsigned char level, std::string& file, int& index) = 0;

    // The card finder: by hero and quality, 0 for any; from 1 searches the collection, else the proposed
    // cards.
    virtual void setCardLocatingFrom(int from) = 0;
    virtual int getCardLocatingFrom() const = 0;
    virtual void setCardLocatingContion(int heroId, int quality) = 0;
    virtual unsigned getCardsCountWithLocating() const = 0;
    virtual CardInfo* getCardInfoByIndexWithLocating(unsigned index) = 0;

    // The line-up.
    virtual const FightCards& GetAllFightCard() const = 0;
    virtual HeroCardInfo* GetFightCard(unsigned char place) = 0;
    virtual HeroCardInfo* GetCaptainCard() = 0;
    virtual bool hasFightCardByBaseId(unsigned baseId) = 0;
    virtual unsigned getFightCardCountByAttrType(int attrType) const = 0;
    virtual int GetActiveStarLevel(unsigned cardId) = 0;
    virtual bool isActiveRebornSkill(unsigned skillId) = 0;
    virtual void SetCurSelectedFightCardPlace(unsigned char place) = 0;
    virtual unsigned char GetCurSelectedFightCardPalce() const = 0;
    virtual HeroCardInfo* GetCurSelectedFightCardInfo() = 0;
    // Whether the card could stand there: a hero fights once, and not while he lends his strength to another.
    virtual bool mayTakeSelectedPlace(const CardInfo& card) = 0;
    virtual void requestEquipCard(unsigned cardId, unsigned char place) = 0;
    virtual void requestExchangeFightCard(unsigned firstCardId, unsigned secondCardId) = 0;
    // Equipment changed the card at the selected place: the card before and after.
    virtual void onSetEquipAttrChangeFlag(bool changed) = 0;
    virtual bool onGetEquipAttrChangeFlag() const = 0;
    virtual CardInfo* onGetOriginalCardInfo() = 0;
    virtual CardInfo* onGetCurrentCardInfo() = 0;

    // The line-up of the other player who is being looked at.
    virtual const std::vector<PlayerSlotInfo*>& onGetOtherPlayerSlotInfo() = 0;
    virtual PlayerSlotInfo* onGetOtherPlayerSlotInfoByPlace(unsigned char index) = 0;
    virtual unsigned onGetOtherPlayerFightCardsNum() = 0;

    // The cards proposed to the card chooser. Each page fills the one list for itself.
    virtual void recommendFightCard() = 0;
    virtual void recommendUpgradeHeroCard() = 0;
    virtual void recommendEvolutionCards() = 0;
    virtual void recommendAdvanceHeroCard() = 0;
    virtual void recommendRebornCards() = 0;
    virtual void rebornReplaceBig() = 0;
    virtual void rebornReplaceMaterial(unsigned) = 0;
    virtual CardList getRecommendHeroCardVector() const = 0;
    virtual CardList getAdvanceHeroCards() const = 0;
    virtual unsigned getRecommendHeroCardCount() const = 0;
    virtual CardInfo* getRecommendHeroCardByIndex(unsigned index) = 0;
    virtual CardInfo* getAdvanceCardInfoByIndex(unsigned index) = 0;

    // Upgrade with other cards.
    virtual void setCurStrengthCardInfo(int cardId) = 0;
    virtual int getCurStrengthCardInfo() const = 0;
    virtual void recommendUpgradeMaterial() = 0;
    virtual unsigned getRecommendUpgradeMaterialCount() const = 0;
    virtual CardInfo* getRecommendUpgradeMaterial(unsigned index) = 0;
    virtual CardList& getUpgradeMaterialList() = 0; // the screens put the chosen cards in
    virtual unsigned getExpCardProvided(CardInfo& card) = 0;
    virtual void requestCardStrength() = 0;
    virtual float getUpgradeExpCritRate() const = 0;
    virtual unsigned getUpgradeExpCrit() const = 0;
    virtual bool hasCritExp() const = 0;
    virtual unsigned short getUpgradeSkipLevel() const = 0;
    // The cheapest card that could raise the skill of another.
    virtual CardInfo* getUpgradeSkillMaterialCard(unsigned cardId) = 0;

    // Decomposition.
    virtual unsigned getCardCanResloveCount() const = 0;
    virtual CardInfo* getCardCanReslove(unsigned index) = 0;
    virtual void RequestCardResolve(const CardList& cards) = 0;
    virtual unsigned getCardElementCount() const = 0;
    virtual void setCardElementCount(unsigned count) = 0;

    // Evolution.
    virtual void setCurEvolutionCardInfo(int cardId) = 0;
    virtual int getCurEvolutionCardGuid() const = 0;
    virtual void recommendEvolutionMaterial(CardInfo* card) = 0;
    virtual unsigned getRecommendEvolutionMaterialCount() const = 0;
    virtual CardInfo* getRecommendEvolutionMaterial(unsigned index) = 0;
    virtual CardList& getEvolutionMaterial() = 0;
    virtual void requestCardEvolution() = 0;

    // Advance.
    virtual void setCurAdvanceCardInfo(unsigned cardId) = 0;
    virtual unsigned getCurAdvanceCardGuid() const = 0;
    virtual bool CanAdvanceCard(CardInfo* card) = 0;
    // How many of its slots could be filled.
    virtual unsigned countAdvanceMaterials(const CardInfo& card) = 0;
    // Reserves one more card of that base id as material; false when none is left.
    virtual bool onGetCardNumByBaseId(unsigned baseId) = 0;
    // How many there are for a rise: the card at work, and what it could take.
    virtual unsigned onGetCardCountByBaseId(unsigned baseId) = 0;
    virtual CardList onGetAdvanceMaterialList() const = 0;
    virtual void onClearAdvanceMaterialVector() = 0;
    virtual void onReuqestCardAdvance() = 0;

    // Reincarnation, with material cards in up to six slots.
    virtual void setTargetRebornCardGuid(unsigned cardId) = 0;
    virtual unsigned getTargetRebornCardGuid() const = 0;
    virtual void checkRebornMaterial() = 0;
    virtual bool hasEnoughRebornForMaterial(CardInfo* card) = 0;
    virtual bool hasEnoughRebornMaterial(CardInfo* card) = 0;
    virtual CardInfo* getRebornMaterialByIndex(unsigned char slot) = 0;
    virtual void recommendRebornReplaceMaterial(unsigned slot) = 0;
    virtual unsigned getRecommendRebornReplaceMaterialCount() const = 0;
    virtual CardInfo* getRecommendRebornReplaceMaterial(unsigned char index) = 0;
    virtual bool replaceRebornMaterial(CardInfo& card) = 0;
    virtual void requestCardReincarnation() = 0;

    // Rebirth: twelve cards join a main card.
    virtual void requestTweleRebornMaterial(unsigned mainId, unsigned materialId, unsigned char slot) = 0;
    virtual void requestTweleRebornMaterialUnload(
        unsigned mainId, unsigned materialId, unsigned char slot) = 0;
    virtual unsigned getTweleMainId() const = 0;
    virtual void setTweleMainId(unsigned cardId) = 0;
    virtual unsigned getTweleMaterialId() const = 0;
    virtual void setTweleMaterialId(unsigned cardId) = 0;

    // The reborn skills of the card at a fight place.
    virtual void setCardPlaceRebornSkill(unsigned char place) = 0;
    virtual unsigned char getSelectedCardPlaceRebornSkill() const = 0;
    virtual void requestRefreshRebornSkill() = 0;
    virtual void requestSaveRebornSkill() = 0;

    virtual void requestCardLock(unsigned cardId) = 0;
    virtual void requestCardUnLock(unsigned cardId) = 0;
    virtual void requestBuyCardBag() = 0;

    // Illustrations and the homage to a hero.
    virtual void requestInitBigCard(int heroId) = 0;
    virtual void requestBigCardCB(int heroId) = 0;
    virtual void requestPrize(int heroId) = 0;
    virtual int getCurPraryHeroId() const = 0;
    virtual unsigned getLeftAwardTimes() const = 0;
    virtual unsigned getIsOpenPrary() const = 0;
    virtual unsigned getPraryGold() const = 0;
    virtual void setCurPraryCard(CardInfo* card) = 0;
    virtual CardInfo* getCurPraryCard() = 0;
    virtual void addBigCardBass(const stBigCardBass& card) = 0;
    virtual std::vector<stBigCardBass> getAllBigCardBass() const = 0;
    virtual unsigned getLeftTimes() const = 0;
    virtual unsigned getNowTimes() const = 0;
    virtual unsigned getNextNeedGold() const = 0;

    // Rankings and other players' cards.
    virtual void onRequestDupBattleRank() = 0;
    virtual const std::vector<stPlayerBattleRank>& getPlayerBattleRank() const = 0;
    virtual void onRequestUserPower() = 0;
    virtual const std::vector<stUserCardBattle>& getUserCardBattle() const = 0;
    virtual void onRequestDupInfo(unsigned userId) = 0;
    virtual const std::vector<CardItemLvel>& getCardItemLvel() const = 0;
    virtual void onRequestOneCardShowInfo(unsigned userId, unsigned cardId) = 0;
    virtual const std::vector<EquipFightCard>& getEquipFightCard() const = 0;
    virtual void onRequestFightCard(unsigned userId, unsigned cardId) = 0;
    virtual const std::vector<stFightCardItem>& getFightCardItem() const = 0;
};

} // namespace DB
