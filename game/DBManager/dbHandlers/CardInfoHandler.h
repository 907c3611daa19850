/*
 * Keeps the player's own cards in memory and answers the screens' questions about them: which are
 * owned, which fight, and which are proposed as material for an improvement. Data enters through
 * private handlers that take a result code and a Json answer; screens read the stored state
 * through the ICardInfoHandler getters. The cards live in one map by card id, while the smaller
 * groups of fields remember a selection, a proposal or a view for a page. Sending a request and
 * reading its result are separate steps, so a getter returns what was stored last, which may be
 * older than the latest request.
 */
#pragma once

#include "game/DBManager/dbHandlers/PendingIds.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/OwnedCards.h"

#include <set>

namespace DB {

// The collection lies in CardInfoHandler.cpp, what improves cards in CardImprovement.cpp, what the screens
// show of other players' cards and of the illustrations in CardViews.cpp.
class CardInfoHandler : public ICardInfoHandler {
public:
    void handOver(int page, unsigned cardId) override;

    // Counted from cards_ and not from sorted_, so the number is right even while the order still
    // has to be restored.
    unsigned getAllCardsCount() override { return static_cast<unsigned>(cards_.size()); }
    CardInfo* getCardInfoByIndex(unsigned index) override;
    // A card id names one owned card and is the key of cards_. A base id can be shared by several
    // owned cards, which is why onGetCardCountByBaseId returns a number. Both are plain unsigned
    // values, so the compiler does not notice when one is passed for the other.
    CardInfo* GetCardInfoByID(unsigned cardId) override;
    CardInfo* onGetCardInfoByBaseId(unsigned baseId) override;
    bool onGetCardInfoZhuanShengByBaseId(unsigned baseId) override;
    void removeCardByGuid(unsigned cardId) override;
    bool onSvrSynAllCardsTmp(unsigned code, Json::Value* data, std::vector<unsigned>* ids) override;
    // Quality comes before hero here, but the key of rows_ starts with the hero: quality 3, hero
    // 1001 and level 20 belong to the key (1001, 3, 20). The values convert silently, so a swapped
    // pair compiles and simply names another row.
    CardBaseDataBase getCardResDataByQulityAndHeroId(
        unsigned char quality, unsigned heroId, unsigned level) override;
    bool GetChangeSpreiteByChangeLevel(unsigned char level, std::string& file, int& index) override;

    // Stores the value and nothing more. The found list is not searched again, so the count and
    // the cards read from it stay those of the earlier search.
    void setCardLocatingFrom(int from) override { finder_.from = from; }
    int getCardLocatingFrom() const override { return finder_.from; }
    void setCardLocatingContion(int heroId, int quality) override;
    unsigned getCardsCountWithLocating() const override { return finder_.found.count(); }
    // The index counts within the found list, not within the whole collection, so its limit is
    // getCardsCountWithLocating and not getAllCardsCount.
    CardInfo* getCardInfoByIndexWithLocating(unsigned index) override { return finder_.found.at(index); }

    const FightCards& GetAllFightCard() const override { return fightCards_; }
    HeroCardInfo* GetFightCard(unsigned char place) override;
    HeroCardInfo* GetCaptainCard() override;
    unsigned char GetCardFightPlace(unsigned cardId) override;
    // Place 0 means that the card does not fight, and real places start at firstPlace.
    // GetCardFightPlace therefore has to go on returning 0 for a card outside the line-up, or
    // reserve cards would count as fighting.
    bool isFightCard(unsigned cardId) override { return GetCardFightPlace(cardId) != 0; }
    bool hasFightCardByHeroType(unsigned heroId) override;
    bool hasFightCardByBaseId(unsigned baseId) override;
    unsigned getFightCardCountByAttrType(int attrType) const override;
    int GetActiveStarLevel(unsigned cardId) override;
    bool isActiveRebornSkill(unsigned skillId) override;
    void SetCurSelectedFightCardPlace(unsigned char place) override;
    unsigned char GetCurSelectedFightCardPalce() const override { return selectedPlace_; }
    // Looks the card up anew from the place number at each call, so after an exchange it gives the
    // card that stands there now. Before a selection the number is 0, and GetFightCard has to cope
    // with that.
    HeroCardInfo* GetCurSelectedFightCardInfo() override { return GetFightCard(selectedPlace_); }
    bool mayTakeSelectedPlace(const CardInfo& card) override;
    void requestEquipCard(unsigned cardId, unsigned char place) override;
    void requestExchangeFightCard(unsigned firstCardId, unsigned secondCardId) override;
    // Changes the flag alone. The cards before and after the change stay stored, so clearing the
    // flag does not release them.
    void onSetEquipAttrChangeFlag(bool changed) override { equipChange_.happened = changed; }
    bool onGetEquipAttrChangeFlag() const override { return equipChange_.happened; }
    CardInfo* onGetOriginalCardInfo() override { return equipChange_.before.get(); }
    CardInfo* onGetCurrentCardInfo() override { return equipChange_.after.get(); }

    // Being a set of strings, the result is in alphabetical order and not in order of activation,
    // and two combinations with the same name give one entry. It overrides nothing, so callers
    // need the concrete class and not the interface.
    std::set<std::string> getAddActivatedComNames() const; // of the combinations that became active last

    const std::vector<PlayerSlotInfo*>& onGetOtherPlayerSlotInfo() override;
    PlayerSlotInfo* onGetOtherPlayerSlotInfoByPlace(unsigned char index) override;
    unsigned onGetOtherPlayerFightCardsNum() override;
    bool onOtherPlayerFightCardByBaseId(unsigned heroId) override;
    PlayerSlotInfo* onGetOtherPlayerSlotInfoByBaseId(unsigned heroId) override;

    void recommendFightCard() override;
    void recommendUpgradeHeroCard() override;
    void recommendEvolutionCards() override;
    void recommendAdvanceHeroCard() override;
    void recommendRebornCards() override;
    void rebornReplaceBig() override;
    void rebornReplaceMaterial(unsigned) override;
    // Reads the same list as getAdvanceHeroCards and the count and index getters below. What it
    // holds depends on which proposal was made last, so a page has to ask for its own proposal
    // before it reads.
    CardList getRecommendHeroCardVector() const override { return proposed_.list(); }
    CardList getAdvanceHeroCards() const override { return proposed_.list(); }
    unsigned getRecommendHeroCardCount() const override { return proposed_.count(); }
    CardInfo* getRecommendHeroCardByIndex(unsigned index) override { return proposed_.at(index); }
    CardInfo* getAdvanceCardInfoByIndex(unsigned index) override { return proposed_.at(index); }

    void setCurStrengthCardInfo(int cardId) override
    {
        // Card ids are kept unsigned although this setter and its getter use int. The casts cancel
        // out: -1 is stored as 4294967295 and read back as -1. Such a value is not 0, though, so
        // atWork would not report it as "no card".
        atWork_[UI::PageCardStrength] = static_cast<unsigned>(cardId);
    }
    int getCurStrengthCardInfo() const override { return static_cast<int>(atWork(UI::PageCardStrength)); }
    void recommendUpgradeMaterial() override;
    unsigned getRecommendUpgradeMaterialCount() const override { return upgrade_.proposed.count(); }
    CardInfo* getRecommendUpgradeMaterial(unsigned index) override { return upgrade_.proposed.at(index); }
    // Hands out a reference that is not const, so what a caller adds or removes changes the stored
    // choice itself. The same holds for getEvolutionMaterial, whereas onGetAdvanceMaterialList
    // returns its list by value.
    CardList& getUpgradeMaterialList() override;
    unsigned getExpCardProvided(CardInfo& card) override;
    void requestCardStrength() override;
    float getUpgradeExpCritRate() const override { return upgrade_.critRate; }
    // Returns addExp whatever the rate is. With critRate 0 and addExp 200 this gives 200 while
    // hasCritExp is false, so hasCritExp has to be asked to tell a critical gain from a plain one.
    unsigned getUpgradeExpCrit() const override { return upgrade_.addExp; }
    bool hasCritExp() const override { return upgrade_.critRate > 0; }
    unsigned short getUpgradeSkipLevel() const override { return upgrade_.skipLevel; }
    CardInfo* getUpgradeSkillMaterialCard(unsigned cardId) override;

    unsigned getCardCanResloveCount() const override { return resolvable_.count(); }
    CardInfo* getCardCanReslove(unsigned index) override { return resolvable_.at(index); }
    void RequestCardResolve(const CardList& cards) override;
    unsigned getCardElementCount() const override { return elements_; }
    // Replaces the total and does not add to it: with 50 stored, passing 20 leaves 20. A caller
    // that has a gain must add it to getCardElementCount first.
    void setCardElementCount(unsigned count) override { elements_ = count; }

    void setCurEvolutionCardInfo(int cardId) override
    {
        atWork_[UI::PageCardEvolution] = static_cast<unsigned>(cardId);
    }
    int getCurEvolutionCardGuid() const override { return static_cast<int>(atWork(UI::PageCardEvolution)); }
    void recommendEvolutionMaterial(CardInfo* card) override;
    unsigned getRecommendEvolutionMaterialCount() const override { return evolution_.proposed.count(); }
    CardInfo* getRecommendEvolutionMaterial(unsigned index) override { return evolution_.proposed.at(index); }
    CardList& getEvolutionMaterial() override { return evolution_.material.list(); }
    void requestCardEvolution() override;

    void setCurAdvanceCardInfo(unsigned cardId) override { atWork_[UI::PageCardAdvance] = cardId; }
    unsigned getCurAdvanceCardGuid() const override { return atWork(UI::PageCardAdvance); }
    bool CanAdvanceCard(CardInfo* card) override;
    unsigned countAdvanceMaterials(const CardInfo& card) override;
    // Answers just yes or no despite its name; onGetCardCountByBaseId gives the number.
    bool onGetCardNumByBaseId(unsigned baseId) override;
    unsigned onGetCardCountByBaseId(unsigned baseId) override;
    CardList onGetAdvanceMaterialList() const override { return advance_.material.list(); }
    // Empties the chosen material by assigning a fresh object. The proposals in advance_ and the
    // card at work on the advance page stay as they are.
    void onClearAdvanceMaterialVector() override { advance_.material = {}; }
    void onReuqestCardAdvance() override;

    void setTargetRebornCardGuid(unsigned cardId) override;
    unsigned getTargetRebornCardGuid() const override { return atWork(UI::PageCardReincarnation); }
    void checkRebornMaterial() override;
    bool hasEnoughRebornForMaterial(CardInfo* card) override;
    bool hasEnoughRebornMaterial(CardInfo* card) override;
    CardInfo* getRebornMaterialByIndex(unsigned char slot) override;
    void recommendRebornReplaceMaterial(unsigned slot) override;
    unsigned getRecommendRebornReplaceMaterialCount() const override { return reborn_.replacements.count(); }
    CardInfo* getRecommendRebornReplaceMaterial(unsigned char index) override
    {
        return reborn_.replacements.at(index);
    }
    bool replaceRebornMaterial(CardInfo& card) override;
    void requestCardReincarnation() override;

    void requestTweleRebornMaterial(unsigned mainId, unsigned materialId, unsigned char slot) override;
    void requestTweleRebornMaterialUnload(unsigned mainId, unsigned materialId, unsigned char slot) override;
    unsigned getTweleMainId() const override { return atWork(UI::PageTweleReborn); }
    void setTweleMainId(unsigned cardId) override { atWork_[UI::PageTweleReborn] = cardId; }
    unsigned getTweleMaterialId() const override { return mergedCard_; }
    void setTweleMaterialId(unsigned cardId) override { mergedCard_ = cardId; }

    void setCardPlaceRebornSkill(unsigned char place) override { skillPlace_ = place; }
    unsigned char getSelectedCardPlaceRebornSkill() const override { return skillPlace_; }
    void requestRefreshRebornSkill() override;
    void requestSaveRebornSkill() override;

    void requestCardLock(unsigned cardId) override;
    void requestCardUnLock(unsigned cardId) override;
    void requestBuyCardBag() override { request("card.buyCardBp"); }

    void requestInitBigCard(int heroId) override;
    void requestBigCardCB(int heroId) override;
    void requestPrize(int heroId) override;
    int getCurPraryHeroId() const override { return illustration_.heroId; }
    unsigned getLeftAwardTimes() const override { return illustration_.awardsLeft; }
    unsigned getIsOpenPrary() const override { return illustration_.state; }
    unsigned getPraryGold() const override { return illustration_.needGold; }
    void setCurPraryCard(CardInfo* card) override { illustration_.card = card; }
    CardInfo* getCurPraryCard() override { return illustration_.card.get(); }
    // Appends without looking for an entry that is already there, so adding the same illustration
    // twice lists it twice. The getter below returns the vector by value, so changing its result
    // does not alter the stored one.
    void addBigCardBass(const stBigCardBass& card) override { illustration_.cards.push_back(card); }
    std::vector<stBigCardBass> getAllBigCardBass() const override { return illustration_.cards; }
    unsigned getLeftTimes() const override { return 0; }
    unsigned getNowTimes() const override { return 0; }
    unsigned getNextNeedGold() const override { return 0; }

    void onRequestDupBattleRank() override { query("rank.passDegree"); }
    // The reference leads to the handler's own vector, whose content can change when a later
    // answer is stored. Copy it if the rows must stay the same; the other view getters below work
    // alike.
    const std::vector<stPlayerBattleRank>& getPlayerBattleRank() const override { return views_.battleRanks; }
    void onRequestUserPower() override { query("rank.usercardPower"); }
    const std::vector<stUserCardBattle>& getUserCardBattle() const override { return views_.cardRanks; }
    void onRequestDupInfo(unsigned userId) override;
    const std::vector<CardItemLvel>& getCardItemLvel() const override { return views_.cardLevels; }
    void onRequestOneCardShowInfo(unsigned userId, unsigned cardId) override;
    const std::vector<EquipFightCard>& getEquipFightCard() const override { return views_.equips; }
    void onRequestFightCard(unsigned userId, unsigned cardId) override;
    const std::vector<stFightCardItem>& getFightCardItem() const override { return views_.fightCards; }

private:
    using CardPtr = engine::RefPtr<CardInfo>;
    using Slots = std::map<unsigned char, unsigned>; // reincarnation material: slot to card id

    void registerProtocalPair() override;
    // Not an override, so the base class cannot call it; it has to be called from within this
    // class, and so does registerViewRoutes. A new answer that improves cards needs its route here
    // as well as its handler.
    void registerImprovementRoutes();
    void registerViewRoutes();
    void onEnterGame(bool) override;
    void onPageOpens(int page) override;
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;
    void reset() override;

    // The collection.
    bool onSvrQueryCardList(unsigned code, Json::Value* answer);
    bool onSvrSynAllCards(unsigned code, Json::Value* answer);
    bool onSvrSynCardInfo(unsigned code, Json::Value* answer);
    bool onSvrEquipCard(unsigned code, Json::Value* answer);
    bool onSvrSynCardExchange(unsigned code, Json::Value* answer);
    bool onSvrSynCardCardLock(unsigned code, Json::Value* answer);
    bool onSvrSynCardCardUnLock(unsigned code, Json::Value* answer);
    bool setLocked(unsigned code, Json::Value* answer, bool locked);
    void proposeAnew();
    bool onRequestCardResolve(unsigned code, Json::Value* answer);
    bool onSvrSynBuyCardBag(unsigned code, Json::Value* answer);
    // True while card ids are still waiting to be queried, not when the list is complete.
    bool checkQueryCardList() { return !pending_.empty(); }
    void requestQueryCardList();
    void queryPendingCards();
    std::vector<unsigned> updateCards(const Json::Value& list, CardUpdateType type = CardUpdated);
    bool updateCardInfo(const Json::Value& value, CardUpdateType type);
    CardInfo* addCard(const Json::Value& value);
    void changeCard(CardInfo& card, const Json::Value& value, CardUpdateType type);
    void place(CardInfo& card, unsigned char place);
    void sortCards();
    // Whether it may become material: everything that the player would miss is spared.
    bool isSpare(const CardInfo& card) const;
    // The card being strengthened must not be consumed as its own material, so it is ruled out
    // before the general test. With card 57 at work, 57 is refused even if it is spare, and 58
    // depends on isSpare alone. With no card at work the comparison is with 0.
    bool mayStrengthen(const CardInfo& card) const
    {
        return card.autoId != atWork(UI::PageCardStrength) && isSpare(card);
    }
    CardList spareCards(unsigned baseId, unsigned exceptId) const;
    std::set<CardCombination> activeCombinations();

    // What improves cards.
    unsigned atWork(int page) const
    {
        const auto found = atWork_.find(page);
        return found != atWork_.end() ? found->second : 0;
    }
    bool onSvrSynCardStrength(unsigned code, Json::Value* answer);
    bool OnSvrSynCardEvolutin(unsigned code, Json::Value* answer);
    bool onSvrCardAdvance(unsigned code, Json::Value* answer);
    bool onSvrSynCardReincarnation(unsigned code, Json::Value* answer);
    bool onSvrTweleRebornMaterial(unsigned code, Json::Value* answer);
    bool onSvrTweleRebornMaterialUnload(unsigned code, Json::Value* answer);
    bool onSvrRefreshRebornSkill(unsigned code, Json::Value* answer);
    bool onSvrInheritList(unsigned code, Json::Value* answer);
    bool onSvrSynCardInherit(unsigned code, Json::Value* answer);
    bool takeRebirth(unsigned code, const Json::Value* answer, int id);
    bool inherit(const Json::Value& attributes);
    void removeSpentCards(const Json::Value* answer);
    void proposeToImprove(unsigned currentId);
    // The body is not in the header, so it can be called just from the source file that defines
    // it; a use elsewhere would fail to link unless the body moves here.
    template <class Wanted> CardList cardsWhere(Wanted wanted) const;
    bool canReincarnation(const CardInfo& card) const;
    CardList rebornCandidates(const CardInfo& target, int slot, const Slots& taken);
    // Here slots is taken by a reference that is not const and can be filled in, while
    // rebornCandidates merely reads the slots already taken. Filling several slots in turn must
    // pass the same map on, so that earlier picks are visible to later ones.
    bool recommendRebornMaterialByIndex(const CardInfo& target, int slot, Slots& slots);

    // What is shown.
    bool onSvrInitBigCardCB(unsigned code, Json::Value* answer);
    bool onSvrBigCardCB(unsigned code, Json::Value* answer);
    bool onSvrBigCardPrize(unsigned code, Json::Value* answer);
    bool onSvrDupBattleRank(unsigned code, Json::Value* answer);
    bool onSvrUserPower(unsigned code, Json::Value* answer);
    bool onSvrDupInfo(unsigned code, Json::Value* answer);
    bool onSvrOneCardShowInfo(unsigned code, Json::Value* answer);
    bool onSvrFightCardList(unsigned code, Json::Value* answer);
    bool takeIllustration(unsigned code, const Json::Value* answer, int id);

    // Like the structs below, it gives its plain numbers and flags an initial value, so assigning
    // a fresh object returns them to a known state. A new plain field needs an initial value too.
    struct Finder {
        int from = 0, heroId = 0, quality = 0;
        OwnedCards found;
    };
    // What a piece of equipment changed on the selected card.
    struct EquipChange {
        bool happened = false;
        CardPtr before, after;
    };
    // The cards proposed for the one at work, and those chosen.
    struct Work {
        OwnedCards proposed, material;
    };
    // Inherits the two lists and adds the outcome of a strengthening, so replacing the whole
    // object drops the proposals, the chosen material and the outcome together.
    struct Upgrade : Work {
        float critRate = 0;
        unsigned addExp = 0;
        unsigned short skipLevel = 0;
    };
    struct Reborn {
        // Holds card ids and not pointers, so an entry does not keep its card alive and cannot
        // dangle. The id has to be looked up again before use, since the card may have left the
        // collection.
        Slots slots;
        unsigned char replacedSlot = 0;
        OwnedCards replacements;
    };
    struct Illustration {
        int heroId = 0;
        unsigned awardsLeft = 0, state = 0, needGold = 0;
        CardPtr card;
        std::vector<stBigCardBass> cards;
    };
    struct Views {
        std::vector<stPlayerBattleRank> battleRanks;
        std::vector<stUserCardBattle> cardRanks;
        std::vector<CardItemLvel> cardLevels;
        std::vector<EquipFightCard> equips;
        std::vector<stFightCardItem> fightCards;
    };

    // Each entry shares ownership of its card, but the lookups hand out raw pointers that do not.
    // After a card is removed such a pointer may dangle, so code that needs a card for longer
    // should hold a CardPtr, as EquipChange does.
    std::map<unsigned, CardPtr> cards_; // by card id
    CardList sorted_; // the same
    // Starts true because an empty collection is already in order. Code that adds or removes
    // cards, or changes something the order depends on, has to keep this flag and sorted_ in step
    // with cards_.
    bool isSorted_ = true;
    PendingIds pending_;
    FightCards fightCards_;
    unsigned char selectedPlace_ = 0;
    // Plain pointers that own nothing: clearing the vector frees no slot, and the slots must
    // outlive their use here.
    std::vector<PlayerSlotInfo*> otherSlots_;
    std::map<std::tuple<unsigned, unsigned, unsigned>, CardBaseDataBase> rows_; // hero, quality, level
    Finder finder_;
    EquipChange equipChange_;
    std::set<CardCombination> newCombinations_;
    unsigned elements_ = 0;

    OwnedCards proposed_; // shared by all pages that choose a card
    OwnedCards resolvable_;
    Upgrade upgrade_;
    // Two separate objects, so choosing material for an evolution leaves the choice for an advance
    // untouched.
    Work evolution_, advance_;
    Reborn reborn_;
    unsigned mergedCard_ = 0; // the last that joined another or left it
    // Starts at a real place, unlike selectedPlace_, which starts at 0. The reborn skill page thus
    // has a place to work on before the player picks one.
    unsigned char skillPlace_ = firstPlace;
    Illustration illustration_;
    Views views_;

    // Places count from 1, which leaves 0 free for "not fighting". The initial value of
    // skillPlace_ may use this constant although it is declared later, because such initial values
    // are compiled as if the class were complete.
    static constexpr unsigned char firstPlace = 1;
};

} // namespace DB
