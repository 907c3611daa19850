/*
 * Holds the player's equipment on the client in two forms: stacks, one per base id, and single
 * pieces under a string key, next to a record of what is worn. Counts and index getters work on id
 * lists whose sorting is put off until they are read. Proposals and formula material are kept as
 * ids, while the set to be changed is gathered item by item. The request methods and the private
 * answer handlers form the link to the server. The player's data sits in one State, and only the
 * cache of table rows lies beside it.
 */
#pragma once

#include "game/DBManager/common/Equip/CardEquip.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "names/tables/EquipDataBase.h"

#include <array>

namespace DB {

// What the player has lies in BagEquipHandler.cpp, what he does with it in EquipActions.cpp, and what is
// proposed to him in EquipProposals.cpp.
class BagEquipHandler : public IBagEquipHandler {
public:
    // Counts stacks, not copies: five copies of one base id share a single stack and so add one.
    unsigned getBagEquipCount() const override { return static_cast<unsigned>(state_.equips.ids.size()); }
    unsigned getBagEquipmCount() const override { return getBagEquipCount(); }
    unsigned getBagFormUlaCount() const override { return static_cast<unsigned>(state_.formulas.ids.size()); }
    // Not const, because stackAt takes the list by mutable reference: reading by index may first
    // have to sort it.
    BagEquip* getBagEquipByIndex(unsigned index) override { return stackAt(state_.equips, index); }
    BagEquip* getBagEquipmByIndex(unsigned index) override;
    BagEquip* getBagFormluaByIndex(unsigned index) override { return stackAt(state_.formulas, index); }
    BagEquip* getEquipByGuid(unsigned id) override;
    // Hands out the ids in the order in which they lie at the moment, since a const getter cannot
    // sort them. The reference also follows later changes, so copy the list before changing the
    // bag in a loop over it.
    const Ids& getlistBagEquipm() const override { return state_.equips.ids; }
    unsigned getEquipCountByBaseId(unsigned baseId, bool onlyUnworn) override;
    unsigned getEquipCountByEquipClass(unsigned equipClass, bool onlyUnworn, Ids* ids) override;
    // Declaring this overload hides the inherited ones of the same name, so the using declaration
    // below hasEquiped brings those of EquipSelection back.
    EquipPlace getEquipPlace(unsigned id) override;
    bool hasEquiped(unsigned id) override { return getEquipPlace(id).isEquipedPlace(); }
    using EquipSelection::getEquipPlace;

    unsigned getBagFightEquipCount() const override { return static_cast<unsigned>(state_.pieceKeys.size()); }
    // Returns a copy, so the caller's list stays as it is when pieces come or go later.
    std::vector<std::string> getBagFightEquipCountList() const override { return state_.pieceKeys; }
    BagEquip* getBagFightEquipmByIndex(unsigned index) override;
    BagEquip* getFightEquipByGuid(const std::string& key) override;
    BagEquip* getViewedEquip() override;
    BagEquip* getFightEquipByPlace(unsigned char cardPlace, unsigned char slot) override;
    BagEquip* getEquipByPlace(unsigned char cardPlace, unsigned char slot) override;
    unsigned getFightEquipCountByBaseId(unsigned baseId, bool onlyUnworn) override;
    unsigned getFightEquipCountByEquipClass(unsigned equipClass, bool onlyUnworn, Ids* ids) override;
    EquipPlace getFightEquipPlace(const std::string& key) override;
    bool hasFightEquiped(const std::string& key) override { return getFightEquipPlace(key).isEquipedPlace(); }
    unsigned char getMinEquipLevel(unsigned char cardPlace) override;

    EquipDataBase GetItemBaseDataByBaseId(unsigned baseId) override { return EquipDataBase::find(baseId); }
    EquipDataBase getMinRankEquipData(unsigned equipClass) override;
    std::string getEquipNameByClass(unsigned equipClass) override;

    void recommend(const EquipPlace& place, unsigned attrType) override;
    // The wrappers around recommend differ only in the attrType they pass: 0 for no preference,
    // then 1 for power, 2 for agility and 3 for intellect.
    void recommendEquipByPlace(const EquipPlace& place) override { recommend(place, anyKind); }
    void recommendFightEquipByPlace(const EquipPlace& place) override;
    void recommendPowerEquipByPlace(const EquipPlace& place) override { recommend(place, 1); }
    void recommendAgilityEquipByPlace(const EquipPlace& place) override { recommend(place, 2); }
    void recommendIntellectEquipByPlace(const EquipPlace& place) override { recommend(place, 3); }
    const Ids& getRecommendEquipList() const override { return state_.proposed; }
    unsigned getRecommendEquipCount() const override { return static_cast<unsigned>(state_.proposed.size()); }
    // A proposal is stored as an id and looked up at each call, so no pointer is kept from the
    // time of proposing. With three proposals, index 3 already gives null.
    const BagEquip* getRecommendEquipByIndex(unsigned index) override
    {
        return index < state_.proposed.size() ? getEquipByGuid(state_.proposed[index]) : nullptr;
    }
    const BagEquip* getRecommendFightEquipByIndex(unsigned) override { return nullptr; }
    bool isExchangeEquip() const override { return state_.isExchange; }

    void requestTakeOnEquip(
        unsigned baseId, unsigned char place, unsigned char slot, unsigned char option) override;
    void requestUndoEquip(const BagEquip* item) override;
    void requestChangeEquip(const BagEquip* first, const BagEquip* second, unsigned char option) override;
    // Appends without looking for duplicates: an item added twice is in the set twice.
    void addChangeEquip(const stNewEquipItems& item) override { state_.set.push_back(item); }
    std::vector<stNewEquipItems> getChangeEquip() const override { return state_.set; }
    void requestEquipTakeOne() override;

    void recommendFormula() override;
    unsigned getComposeTargetEquipGuid() const override { return state_.composeTarget; }
    void setComposeTargetEquipGuid(unsigned id) override { state_.composeTarget = id; }
    unsigned getFormulaCanComposeCount(const BagEquip* formula) override;
    // Derived from the compose count, so the two answers agree: a count of 2 gives true, 0 gives
    // false.
    bool hasEnoughMaterial(const BagEquip* formula) override
    {
        return getFormulaCanComposeCount(formula) > 0;
    }
    unsigned char onGetFormulaNum() override;
    void recommendTargetFormualMaterial() override;
    const BagEquip* getFormulaMaterial(unsigned char slot) override;
    void setReplaceMaterialIndex(int slot) override;
    void replaceMaterial(unsigned id) override;
    void requestComposeEquip(const Json::Value* body) override;

    unsigned getRandomFormulaGuid() const override;
    void recommendRandomFormulaMaterial() override;
    const Ids& getRandomFormulaMaterial() const override { return state_.randomMaterial; }
    void setRandomFormulaMaterial(const Ids& ids) override { state_.randomMaterial = ids; }
    unsigned getNeedRandomFormulaCount() const override;
    const Ids& getRandomComposeEquips() const override;

    void RequestEquipStrong(
        unsigned baseId, int type, int option, unsigned char place, unsigned char slot) override;
    void RequestEquipDecompose(unsigned id, int count) override;
    unsigned getEssenceVale() const override { return state_.essence; }
    void setEssenceVale(unsigned essence) override { state_.essence = essence; }

    unsigned char getUnlockSlotNumber() const override { return state_.unlockedSlots; }
    void setUnlockSlotNumber(unsigned char slots) override;
    // Compares with >=, so a number above EquipPlace::slots counts as the maximum too.
    bool hasMaxSlotNumber() const override { return state_.unlockedSlots >= EquipPlace::slots; }
    // Only sends the request; unlockedSlots stays as it is here.
    void requestBuyEquipField() override { request("equip.buyEquipSlot"); }

    const std::vector<stNewEquipItems>& getNewEquipItems() const override { return state_.newPieces; }
    const std::vector<stNewEquipItems>& getNewNoneEquipItems() const override;
    // Unlike its neighbours this gives a mutable reference, so a caller can empty the list, and
    // what it changes is changed in the state.
    std::vector<stNewSpecialItems>& getNewSpecialItems() override { return state_.newSpecialItems; }

private:
    static constexpr unsigned anyKind = 0;
    static constexpr int formulaSlots = 3;

    // How stacks are sorted: the best first, or for the guide the plainest.
    enum class Order { Bag, Guide };
    // Ids of stacks, sorted when they are read after a change.
    struct StackList {
        Ids ids;
        // False at the start, so the first indexed read sorts.
        bool isSorted = false;
    };

    void registerProtocalPair() override;
    void reset() override;

    // The answer handlers share one signature, result code and body, which lets them be registered
    // by the name of the server's command.
    bool OnSvrSynTakeDownEquip(unsigned code, Json::Value* answer);
    bool OnSvrSynSwapEquip(unsigned code, Json::Value* answer);
    bool OnSvrSynComposeEquip(unsigned code, Json::Value* answer);
    bool OnSvrSynTakeOnEquip(unsigned code, Json::Value* answer);
    bool onSvrSynBuyEquipField(unsigned code, Json::Value* answer);
    bool onSvrSynEquipStrong(unsigned code, Json::Value* answer);
    bool onSvrSynNoneEquipItems(unsigned code, Json::Value* answer);
    bool onSvrSynEquipItems(unsigned code, Json::Value* answer);
    bool onSvrSynSpecialItems(unsigned code, Json::Value* answer);
    bool onSvrEquipTakeOne(unsigned code, Json::Value* answer);

    void putStack(unsigned baseId, unsigned count);
    bool putPiece(unsigned baseId, EquipPlace place, bool isTakenOff);
    // Drops only the flags and leaves the sorting to the next read, so ten changes in a row cost
    // one sort. Code that changes the stacks has to call this, or the lists keep an outdated
    // order.
    void markChanged() { state_.equips.isSorted = state_.formulas.isSorted = false; }
    BagEquip* stackAt(StackList& list, unsigned index);

    // The ids come out ascending, because std::map iterates by key; a caller that wants the best
    // first has to sort them. Nothing wanted gives an empty list.
    template <class Wanted> Ids stacksWhere(Wanted wanted) const
    {
        Ids ids;
        for (const auto& [id, stack] : state_.stacks)
            if (wanted(stack))
                ids.push_back(id);
        return ids;
    }
    // std::array compares from the first element on, so a later number decides only between stacks
    // that are equal in all the numbers before it.
    std::array<long long, 7> rankOf(unsigned id, Order order);
    void sort(Ids& ids, Order order, std::size_t first = 0);
    void sortMaterial(Ids& ids);
    Order present() const;
    Ids freeStacksOfClass(unsigned equipClass) const;

    // A fresh State is an empty bag with one unlocked slot, since the numbers have defaults and
    // the containers start empty.
    struct State {
        // std::map leaves its entries in place, so a pointer to a stack survives the insertion of
        // others and ends only with its own entry.
        std::map<unsigned, BagEquip> stacks; // by id, which is the base id
        StackList equips, formulas;
        std::map<std::string, BagEquip> pieces; // by key
        // The count and the key list given out come from here and not from pieces, so both have to
        // be changed together.
        std::vector<std::string> pieceKeys;
        CardEquip worn;
        unsigned char unlockedSlots = 1;

        bool isExchange = false;
        Ids proposed;
        std::vector<stNewEquipItems> set;

        unsigned composeTarget = 0;
        std::map<int, unsigned> materials; // slot of the formula to id
        int replacedMaterial = 0;
        Ids randomMaterial;

        unsigned essence = 0;
        std::vector<stNewEquipItems> newPieces;
        std::vector<stNewSpecialItems> newSpecialItems;
    };
    State state_; // all of the player's
    // Kept outside State because table rows do not depend on the player.
    std::map<unsigned, EquipDataBase> lowestRanks_; // by class
};

} // namespace DB
