#pragma once

#include "game/DBManager/common/Equip/BagEquip.h"
#include "game/DBManager/common/Equip/EquipPlace.h"

#include <cstdint>
#include <string>

namespace DB {

// What the equipment screens hand to each other. Nothing here reaches the server by itself.
class EquipSelection {
public:
    // The piece that a pop-up shows, strengthens or takes apart.
    struct View {
        unsigned baseId = 0;
        std::uint8_t cardPlace = 0, slot = 0; // where a card wears it; 0 in the bag
        bool hasButtons = false; // to take it off, to replace it or to make what a formula makes
        std::uint8_t attrType = 0; // what its wearer is good at, for whoever replaces it
    };
    // Whoever opens a pop-up says here all that it reads.
    void viewEquip(const View& view) { view_ = view; }
    void viewEquip(const BagEquip& piece, bool hasButtons = false, std::uint8_t attrType = 0)
    {
        view_ = { piece.getBaseId(), piece.place, piece.slot, hasButtons, attrType };
    }
    const View& viewedEquip() const { return view_; }

    // The same by its parts. A stack's id is its base id.
    unsigned getChosenEquipGuid() const { return view_.baseId; }
    void setChosenEquipGuid(unsigned id) { view_.baseId = id; }
    unsigned getChosenEquipBaseId() const { return view_.baseId; }
    void setChosenEquipBaseId(unsigned baseId) { view_.baseId = baseId; }
    std::uint8_t getCardTicoPlace() const { return view_.cardPlace; }
    void setCardTicoPlace(std::uint8_t place) { view_.cardPlace = place; }
    std::uint8_t getEquipTicoPlace() const { return view_.slot; }
    void setEquipTicoPlace(std::uint8_t slot) { view_.slot = slot; }
    bool getIsCanShowBtn() const { return view_.hasButtons; }
    void setIsCanShowBtn(bool show) { view_.hasButtons = show; }
    std::uint8_t getEquipAttrType() const { return view_.attrType; }
    void setEquipAttrType(std::uint8_t type) { view_.attrType = type; }
    std::uint8_t getCurEquipAttrPlace() const { return view_.slot; }
    void setCurEquipAttrPlace(std::uint8_t slot) { view_.slot = slot; }
    // 0 a stack of the bag, 1 a piece that a card wears.
    unsigned getOnEquipStrongOption() const { return view_.cardPlace != 0; }
    void setOnEquipStrongOption(unsigned option)
    {
        if (option == 0)
            view_.cardPlace = view_.slot = 0;
    }

    // The place that the choice page fills, as it was said to `recommend`.
    EquipPlace& getTargetEquipPlace() { return target_; }
    std::uint8_t getCardPlace() const { return target_.place; }
    void setCardPlace(std::uint8_t place) { target_.place = place; }
    std::uint8_t getEquipPlace() const { return target_.slot; }
    void setEquipPlace(std::uint8_t slot) { target_.slot = slot; }

    unsigned getOnSysEquipCount() const { return sysCount_; }
    void setOnSysEquipCount(unsigned count) { sysCount_ = static_cast<std::uint8_t>(count); }
    bool getOnIsTalkOn() const { return talkOn_; }
    void setOnIsTalkOn(bool on) { talkOn_ = on; }

    // The line-up plays it once when a piece has changed: its slot, counted from 0, and the former piece.
    unsigned getisBagAnimation() const { return animatedSlot_; }
    void setisBagAnimation(unsigned slot) { animatedSlot_ = slot; }
    unsigned GetCurSelectedEquipPalce() const { return selectedPlace_; }
    void SetCurSelectedEquipPalce(unsigned place) { selectedPlace_ = place; }
    // What a shop offers.
    unsigned GetCurSelectedEquipBaseId() const { return selectedBaseId_; }
    void SetCurSelectedEquipBaseId(unsigned baseId) { selectedBaseId_ = baseId; }

    // The key of the piece that the last answer was about.
    const std::string& getChosenNewEquipString() const { return chosenKey_; }
    void setChosenNewEquipString(const std::string& key) { chosenKey_ = key; }

protected:
    EquipPlace target_;

private:
    View view_;
    std::uint8_t sysCount_ = 0;
    bool talkOn_ = false;
    unsigned animatedSlot_ = 0, selectedPlace_ = 0, selectedBaseId_ = 0;
    std::string chosenKey_;
};

} // namespace DB
