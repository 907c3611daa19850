#pragma once

#include "game/DBManager/common/Equip/CardEquip.h"
#include "game/DBManager/interface/IBagEquipHandler.h"

#include <array>

namespace DB {

// What the player has lies in BagEquipHandler.cpp, what he does with it in EquipActions.cpp, and what is
// proposed to him in EquipProposals.cpp.
class BagEquipHandler : public IBagEquipHandler {
public:
    unsigned getBagEquipCount() const override { return static_cast<unsigned>(equips_.ids.size()); }
    unsigned getBagEquipmCount() const override { return getBagEquipCount(); }
    unsigned getBagFormUlaCount() const override { return static_cast<unsigned>(formulas_.ids.size()); }
    BagEquip* getBagEquipByIndex(unsigned index) override { return stackAt(equips_, index); }
    BagEquip* getBagEquipmByIndex(unsigned index) override;
    BagEquip* getBagFormluaByIndex(unsigned index) override { return stackAt(formulas_, index); }
    BagEquip* getEquipByGuid(unsigned id) override;
    const Ids& getlistBagEquipm() const override { return equips_.ids; }
    unsigned getEquipCountByBaseId(unsigned baseId, bool onlyUnworn) override;
    unsigned getEquipCountByEquipClass(unsigned equipClass, bool onlyUnworn, Ids* ids) override;
    EquipPlace getEquipPlace(unsigned id) override;
    bool hasEquiped(unsigned id) override { return getEquipPlace(id).isEquipedPlace(); }
    using EquipSelection::getEquipPlace;

    unsigned getBagFightEquipCount() const override { return static_cast<unsigned>(pieceKeys_.size()); }
    std::vector<std::string> getBagFightEquipCountList() const override { return pieceKeys_; }
    BagEquip* getBagFightEquipmByIndex(unsigned index) override;
    BagEquip* getFightEquipByGuid(const std::string& key) override;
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
    void recommendEquipByPlace(const EquipPlace& place) override { recommend(place, anyKind); }
    void recommendFightEquipByPlace(const EquipPlace& place) override;
    void recommendPowerEquipByPlace(const EquipPlace& place) override { recommend(place, 1); }
    void recommendAgilityEquipByPlace(const EquipPlace& place) override { recommend(place, 2); }
    void recommendIntellectEquipByPlace(const EquipPlace& place) override { recommend(place, 3); }
    const Ids& getRecommendEquipList() const override { return proposed_; }
    unsigned getRecommendEquipCount() const override { return static_cast<unsigned>(proposed_.size()); }
    const BagEquip* getRecommendEquipByIndex(unsigned index) override
    {
        return index < proposed_.size() ? getEquipByGuid(proposed_[index]) : nullptr;
    }
    const BagEquip* getRecommendFightEquipByIndex(unsigned) override { return nullptr; }
    EquipPlace& getTargetEquipPlace() override { return target_; }
    bool isExchangeEquip() const override { return isExchange_; }

    void requestTakeOnEquip(
        unsigned baseId, unsigned char place, unsigned char slot, unsigned char option) override;
    void requestUndoEquip(const BagEquip* item) override;
    void requestChangeEquip(const BagEquip* first, const BagEquip* second, unsigned char option) override;
    void addChangeEquip(const stNewEquipItems& item) override { set_.push_back(item); }
    std::vector<stNewEquipItems> getChangeEquip() const override { return set_; }
    void requestEquipTakeOne() override;

    void recommendFormula() override;
    unsigned getComposeTargetEquipGuid() const override { return composeTarget_; }
    void setComposeTargetEquipGuid(unsigned id) override { composeTarget_ = id; }
    unsigned getFormulaCanComposeCount(const BagEquip* formula) override;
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
    const Ids& getRandomFormulaMaterial() const override { return randomMaterial_; }
    void setRandomFormulaMaterial(const Ids& ids) override { randomMaterial_ = ids; }
    unsigned getNeedRandomFormulaCount() const override;
    const Ids& getRandomComposeEquips() const override;

    void RequestEquipStrong(
        unsigned baseId, int type, int option, unsigned char place, unsigned char slot) override;
    void RequestEquipDecompose(unsigned id, int count) override;
    unsigned getEssenceVale() const override { return essence_; }
    void setEssenceVale(unsigned essence) override { essence_ = essence; }

    unsigned char getUnlockSlotNumber() const override { return unlockedSlots_; }
    void setUnlockSlotNumber(unsigned char slots) override { unlockedSlots_ = slots; }
    bool hasMaxSlotNumber() const override { return unlockedSlots_ >= EquipPlace::slots; }
    void requestBuyEquipField() override { request("equip.buyEquipSlot"); }

    const std::vector<stNewEquipItems>& getNewEquipItems() const override { return newPieces_; }
    const std::vector<stNewEquipItems>& getNewNoneEquipItems() const override;
    std::vector<stNewSpecialItems>& getNewSpecialItems() override { return newSpecialItems_; }

private:
    static constexpr unsigned anyKind = 0;
    static constexpr int formulaSlots = 3;

    // How stacks are sorted: the best first, or for the guide the plainest.
    enum class Order { Bag, Guide };
    // Ids of stacks, sorted when they are read after a change.
    struct StackList {
        Ids ids;
        bool isSorted = false;
    };

    void registerProtocalPair() override;
    void reset() override;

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
    void markChanged() { equips_.isSorted = formulas_.isSorted = false; }
    BagEquip* stackAt(StackList& list, unsigned index);

    template <class Wanted> Ids stacksWhere(Wanted wanted) const
    {
        Ids ids;
        for (const auto& [id, stack] : stacks_)
            if (wanted(stack))
                ids.push_back(id);
        return ids;
    }
    std::array<long long, 7> rankOf(unsigned id, Order order);
    void sort(Ids& ids, Order order, std::size_t first = 0);
    void sortMaterial(Ids& ids);
    Order present() const;
    Ids freeStacksOfClass(unsigned equipClass) const;

    std::map<unsigned, BagEquip> stacks_; // by id, which is the base id
    StackList equips_, formulas_;
    std::map<std::string, BagEquip> pieces_; // by key
    std::vector<std::string> pieceKeys_;
    CardEquip worn_;
    unsigned char unlockedSlots_ = 1;

    EquipPlace target_; // the place that is being equipped
    bool isExchange_ = false;
    Ids proposed_;
    // The piece that the server was asked to put on, and where.
    struct TakenOn {
        unsigned baseId = 0;
        EquipPlace place;
    };
    TakenOn takenOn_;
    // The pieces of the exchange that the server was asked for.
    struct Exchange {
        unsigned first = 0, second = 0; // base ids
        EquipPlace firstPlace, secondPlace;
    };
    Exchange exchange_;
    std::vector<stNewEquipItems> set_;

    unsigned composeTarget_ = 0;
    std::map<int, unsigned> materials_; // slot of the formula to id
    int replacedMaterial_ = 0;
    Ids randomMaterial_;

    unsigned essence_ = 0;
    std::vector<stNewEquipItems> newPieces_;
    std::vector<stNewSpecialItems> newSpecialItems_;
    std::map<unsigned, EquipDataBase> lowestRanks_; // by class
};

} // namespace DB
