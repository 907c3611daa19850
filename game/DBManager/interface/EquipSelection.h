#pragma once

#include <cstdint>
#include <string>

namespace DB {

// What the equipment screens hand to each other. Nothing here reaches the server by itself.
class EquipSelection {
public:
    std::uint8_t getEquipAttrType() const { return attrType_; }
    void setEquipAttrType(std::uint8_t type) { attrType_ = type; }
    std::uint8_t getCurEquipAttrPlace() const { return attrPlace_; }
    void setCurEquipAttrPlace(std::uint8_t place) { attrPlace_ = place; }

    // The card place and the slot that the choice page fills, and those of the piece in the detail pop-up.
    std::uint8_t getCardPlace() const { return cardPlace_; }
    void setCardPlace(std::uint8_t place) { cardPlace_ = place; }
    std::uint8_t getEquipPlace() const { return slot_; }
    void setEquipPlace(std::uint8_t slot) { slot_ = slot; }
    std::uint8_t getCardTicoPlace() const { return shownCardPlace_; }
    void setCardTicoPlace(std::uint8_t place) { shownCardPlace_ = place; }
    std::uint8_t getEquipTicoPlace() const { return shownSlot_; }
    void setEquipTicoPlace(std::uint8_t slot) { shownSlot_ = slot; }

    unsigned getOnSysEquipCount() const { return sysCount_; }
    void setOnSysEquipCount(unsigned count) { sysCount_ = static_cast<std::uint8_t>(count); }
    // 0 a stack of the bag, 1 a piece that a card wears.
    unsigned getOnEquipStrongOption() const { return strengthenOption_; }
    void setOnEquipStrongOption(unsigned option) { strengthenOption_ = static_cast<std::uint8_t>(option); }
    bool getOnIsTalkOn() const { return talkOn_; }
    void setOnIsTalkOn(bool on) { talkOn_ = on; }
    bool getIsCanShowBtn() const { return showButtons_; }
    void setIsCanShowBtn(bool show) { showButtons_ = show; }

    unsigned getisBagAnimation() const { return animatedSlot_; }
    void setisBagAnimation(unsigned slot) { animatedSlot_ = slot; }
    unsigned GetCurSelectedEquipPalce() const { return selectedPlace_; }
    void SetCurSelectedEquipPalce(unsigned place) { selectedPlace_ = place; }
    unsigned GetCurSelectedEquipBaseId() const { return selectedBaseId_; }
    void SetCurSelectedEquipBaseId(unsigned baseId) { selectedBaseId_ = baseId; }

    unsigned getChosenEquipGuid() const { return chosenId_; }
    void setChosenEquipGuid(unsigned id) { chosenId_ = id; }
    unsigned getChosenEquipBaseId() const { return chosenBaseId_; }
    void setChosenEquipBaseId(unsigned baseId) { chosenBaseId_ = baseId; }
    // The key of a worn piece.
    const std::string& getChosenNewEquipString() const { return chosenKey_; }
    void setChosenNewEquipString(const std::string& key) { chosenKey_ = key; }

private:
    std::uint8_t attrType_ = 0, attrPlace_ = 0;
    std::uint8_t cardPlace_ = 0, slot_ = 0, shownCardPlace_ = 0, shownSlot_ = 0;
    std::uint8_t sysCount_ = 0, strengthenOption_ = 0;
    bool talkOn_ = false, showButtons_ = false;
    unsigned animatedSlot_ = 0, selectedPlace_ = 0, selectedBaseId_ = 0;
    unsigned chosenId_ = 0, chosenBaseId_ = 0;
    std::string chosenKey_;
};

} // namespace DB
