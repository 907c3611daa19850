#pragma once

#include "game/DBManager/common/Equip/BagEquip.h"
#include "game/DBManager/common/Equip/EquipPlace.h"
#include "game/DBManager/common/IDBHandler.h"
#include "game/DBManager/common/ModelSources.h"
#include "game/DBManager/interface/EquipRecords.h"
#include "game/DBManager/interface/EquipSelection.h"

namespace DB {

// Equipment and the formulas that make it. What lies in the bag is a stack, named by its id; a piece that a
// card wears is named by its key: base id, card place (1 to 5) and slot (1 to 6), joined by "_". Look-ups
// answer null for what is not there.
class IBagEquipHandler : public IDBHandler, public WornEquipment, public EquipSelection {
public:
    static constexpr const char* handlerName = "equip";
    using Ids = std::vector<unsigned>;

    // Stacks, sorted when first read after a change.
    virtual unsigned getBagEquipCount() const = 0;
    virtual unsigned getBagEquipmCount() const = 0;
    virtual unsigned getBagFormUlaCount() const = 0;
    virtual BagEquip* getBagEquipByIndex(unsigned index) = 0;
    virtual BagEquip* getBagEquipmByIndex(unsigned index) = 0;
    virtual BagEquip* getBagFormluaByIndex(unsigned index) = 0;
    virtual BagEquip* getEquipByGuid(unsigned id) = 0;
    virtual const Ids& getlistBagEquipm() const = 0;
    virtual unsigned getEquipCountByBaseId(unsigned baseId, bool onlyUnworn) = 0;
    virtual unsigned getEquipCountByEquipClass(unsigned equipClass, bool onlyUnworn, Ids* ids) = 0;
    virtual EquipPlace getEquipPlace(unsigned id) = 0;
    virtual bool hasEquiped(unsigned id) = 0;

    // Worn pieces.
    virtual unsigned getBagFightEquipCount() const = 0;
    virtual std::vector<std::string> getBagFightEquipCountList() const = 0;
    virtual BagEquip* getBagFightEquipmByIndex(unsigned index) = 0;
    virtual BagEquip* getFightEquipByGuid(const std::string& key) = 0;
    // The one that was handed over with `viewEquip`, worn or in the bag.
    virtual BagEquip* getViewedEquip() = 0;
    virtual BagEquip* getEquipByPlace(unsigned char cardPlace, unsigned char slot) = 0;
    virtual unsigned getFightEquipCountByBaseId(unsigned baseId, bool onlyUnworn) = 0;
    virtual unsigned getFightEquipCountByEquipClass(unsigned equipClass, bool onlyUnworn, Ids* ids) = 0;
    virtual EquipPlace getFightEquipPlace(const std::string& key) = 0;
    virtual bool hasFightEquiped(const std::string& key) = 0;
    // 0 unless all six slots are filled.
    virtual unsigned char getMinEquipLevel(unsigned char cardPlace) = 0;

    // The equipment table.
    virtual EquipDataBase GetItemBaseDataByBaseId(unsigned baseId) = 0;
    virtual EquipDataBase getMinRankEquipData(unsigned equipClass) = 0;

    // What is proposed for a place, best first. The kind is that of its hero, such as Attr_Power; 0 is any.
    virtual void recommend(const EquipPlace& place, unsigned attrType) = 0;
    virtual void recommendEquipByPlace(const EquipPlace& place) = 0;
    virtual void recommendFightEquipByPlace(const EquipPlace& place) = 0;
    virtual void recommendPowerEquipByPlace(const EquipPlace& place) = 0;
    virtual void recommendAgilityEquipByPlace(const EquipPlace& place) = 0;
    virtual void recommendIntellectEquipByPlace(const EquipPlace& place) = 0;
    virtual const Ids& getRecommendEquipList() const = 0;
    virtual unsigned getRecommendEquipCount() const = 0;
    virtual const BagEquip* getRecommendEquipByIndex(unsigned index) = 0;
    virtual const BagEquip* getRecommendFightEquipByIndex(unsigned index) = 0;
    virtual bool isExchangeEquip() const = 0;

    // Taking on and off. The message of an answer has the base id of the piece that was put on.
    virtual void requestTakeOnEquip(
        unsigned baseId, unsigned char place, unsigned char slot, unsigned char option) = 0;
    virtual void requestUndoEquip(const BagEquip* item) = 0;
    virtual void requestChangeEquip(const BagEquip* first, const BagEquip* second, unsigned char option) = 0;
    // A whole set at once.
    virtual void addChangeEquip(const stNewEquipItems& item) = 0;
    virtual std::vector<stNewEquipItems> getChangeEquip() const = 0;
    virtual void requestEquipTakeOne() = 0;

    // Formulas.
    virtual void recommendFormula() = 0;
    virtual unsigned getComposeTargetEquipGuid() const = 0;
    virtual void setComposeTargetEquipGuid(unsigned id) = 0;
    virtual unsigned getFormulaCanComposeCount(const BagEquip* formula) = 0;
    virtual bool hasEnoughMaterial(const BagEquip* formula) = 0;
    virtual unsigned char onGetFormulaNum() = 0;
    virtual void recommendTargetFormualMaterial() = 0;
    virtual const BagEquip* getFormulaMaterial(unsigned char slot) = 0;
    virtual void setReplaceMaterialIndex(int slot) = 0;
    virtual void replaceMaterial(unsigned id) = 0;
    virtual void requestComposeEquip(const Json::Value* body) = 0;

    // The random formula takes any three pieces.
    virtual unsigned getRandomFormulaGuid() const = 0;
    virtual void recommendRandomFormulaMaterial() = 0;
    virtual const Ids& getRandomFormulaMaterial() const = 0;
    virtual void setRandomFormulaMaterial(const Ids& ids) = 0;
    virtual unsigned getNeedRandomFormulaCount() const = 0;
    virtual const Ids& getRandomComposeEquips() const = 0;

    // Strengthening and decomposition.
    virtual void RequestEquipStrong(
        unsigned baseId, int type, int option, unsigned char place, unsigned char slot) = 0;
    virtual void RequestEquipDecompose(unsigned id, int count) = 0;
    virtual unsigned getEssenceVale() const = 0;
    virtual void setEssenceVale(unsigned essence) = 0;

    // Equipment slots of the cards.
    virtual unsigned char getUnlockSlotNumber() const = 0;
    virtual void setUnlockSlotNumber(unsigned char slots) = 0;
    virtual bool hasMaxSlotNumber() const = 0;
    virtual void requestBuyEquipField() = 0;

    // What the server has just sent.
    virtual const std::vector<stNewEquipItems>& getNewEquipItems() const = 0;
    virtual const std::vector<stNewEquipItems>& getNewNoneEquipItems() const = 0;
    virtual std::vector<stNewSpecialItems>& getNewSpecialItems() = 0;

    using EquipSelection::getEquipPlace;
};

} // namespace DB
