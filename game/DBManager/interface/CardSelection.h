#pragma once

#include "names/VarnUI.h"

#include <array>
#include <cstdint>
#include <initializer_list>
#include <map>

namespace DB {

using ViewLargeCardLayer = int; // from which screen a card is looked at

// Where cards grow, where something is chosen for them, and what leads back there: the card that is at work
// stays so on these pages alone.
inline constexpr std::initializer_list<int> growthPages{ UI::PageCardStrength, UI::PageCardStrengthenMenu,
    UI::PageCardEvolution, UI::PageCardStarStone, UI::PageCardAdvance, UI::PageCardReincarnation,
    UI::PageCardReincarnationMenu, UI::PageCardReincarnationSkill, UI::PageTweleReborn,
    UI::PageCardchangeMenu, UI::PageCardDiscipline, UI::PageCopyMain, UI::PagePVE, UI::PageMall };

// What the card screens hand to each other. Nothing here reaches the server by itself.
class CardSelection {
public:
    ViewLargeCardLayer GetViewLargeCardLayer() const { return largeCardLayer_; }
    void SetViewLargeCardLayer(ViewLargeCardLayer layer) { largeCardLayer_ = layer; }
    std::uint32_t GetCurViewLargeCardGuid() const { return largeCard_; }
    void SetCurViewLargeCardGuid(std::uint32_t cardId) { largeCard_ = cardId; }

    // The base id of a card that is looked for.
    std::uint32_t getCardId() const { return cardId_; }
    void setCardId(std::uint32_t baseId) { cardId_ = baseId; }
    int getCardQualityType() const { return qualityType_; }
    void setCardQualityType(int type) { qualityType_ = type; }
    // The card bag as it was left: whom the finder looked for, and how far the list was moved.
    struct BagView {
        int heroId = 0, quality = 0; // 0 for any
        bool isLeft = false;
        int page = 0;
        float moved = 0;
    };
    BagView& bagView() { return bagView_; }
    bool getCardUpgradeOneKeySelectState() const { return oneKey_; }
    void setCardUpgradeOneKeySelectState(bool selected) { oneKey_ = selected; }

    // The twelve slots of the rebirth page: what lies in them, the one at work and the last change.
    static constexpr std::size_t rebirthSlots = 12;
    const std::array<int, rebirthSlots>& getCurIconInfo() const { return merging_.icons; }
    void setCurIconInfo(int index, int cardId)
    {
        if (index >= 0 && index < static_cast<int>(rebirthSlots))
            merging_.icons[static_cast<std::size_t>(index)] = cardId;
    }
    int getFrom() const { return merging_.from; }
    void setFrom(int slot) { merging_.from = slot; }
    std::uint8_t getUnlockCardNum() const { return merging_.unlockedSlot; }
    void setUnlockCardNum(std::uint8_t slot) { merging_.unlockedSlot = slot; }
    int getCurUnLoadCardId() const { return merging_.movedCard; }
    bool getIsAddCard() const { return merging_.movedIn; }
    void setCurUnLoadCardId(int cardId, bool movedIn)
    {
        merging_.movedCard = cardId;
        merging_.movedIn = movedIn;
    }

    // The line-up page plays these once: the card that left a place, the place, and its portrait on the hub.
    std::uint32_t getisAnimation() const { return animatedCard_; }
    void setisAnimation(std::uint32_t cardId) { animatedCard_ = cardId; }
    std::uint32_t getisAnimationButtonid() const { return animatedPlace_; }
    void setisAnimationButtonid(std::uint32_t place) { animatedPlace_ = place; }
    std::uint32_t getisAnimationMainButtonid() const { return animatedPortrait_; }
    void setisAnimationMainButtonid(std::uint32_t place) { animatedPortrait_ = place; }

protected:
    struct Merging {
        std::array<int, rebirthSlots> icons{};
        int from = 0;
        std::uint8_t unlockedSlot = 0;
        int movedCard = 0;
        bool movedIn = false;
    };
    std::map<int, std::uint32_t> atWork_; // the card of each page
    Merging merging_;
    bool oneKey_ = false;

private:
    ViewLargeCardLayer largeCardLayer_ = 0;
    std::uint32_t largeCard_ = 0;
    std::uint32_t cardId_ = 0;
    int qualityType_ = 0;
    BagView bagView_;
    std::uint32_t animatedCard_ = 0, animatedPlace_ = 0, animatedPortrait_ = 0;
};

} // namespace DB
