#pragma once

#include <array>
#include <cstdint>
#include <map>

namespace DB {

using ViewLargeCardLayer = int; // from which screen a card is looked at

// What the card screens hand to each other. Nothing here reaches the server by itself.
class CardSelection {
public:
    ViewLargeCardLayer GetViewLargeCardLayer() const { return largeCardLayer_; }
    void SetViewLargeCardLayer(ViewLargeCardLayer layer) { largeCardLayer_ = layer; }
    std::uint32_t GetCurViewLargeCardGuid() const { return largeCard_; }
    void SetCurViewLargeCardGuid(std::uint32_t cardId) { largeCard_ = cardId; }

    // The card that the next page works on, by its base id, and where that page was opened.
    std::uint32_t getCardId() const { return cardId_; }
    void setCardId(std::uint32_t baseId) { cardId_ = baseId; }
    std::uint8_t getLayerId() const { return layerId_; }
    void setLayerId(std::uint8_t layer) { layerId_ = layer; }
    std::uint8_t getReincarnationReturn() const { return reincarnationReturn_; }
    void setReincarnationReturn(std::uint8_t mode) { reincarnationReturn_ = mode; }
    int getCardQualityType() const { return qualityType_; }
    void setCardQualityType(int type) { qualityType_ = type; }
    // Where the back button of a page of growth leads; 0 when nobody has opened it.
    int getWayBack(int page) const
    {
        const auto found = waysBack_.find(page);
        return found != waysBack_.end() ? found->second : 0;
    }
    void setWayBack(int page, int opener) { waysBack_[page] = opener; }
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
    const std::array<int, rebirthSlots>& getCurIconInfo() const { return icons_; }
    void setCurIconInfo(int index, int cardId)
    {
        if (index >= 0 && index < static_cast<int>(rebirthSlots))
            icons_[static_cast<std::size_t>(index)] = cardId;
    }
    int getFrom() const { return from_; }
    void setFrom(int slot) { from_ = slot; }
    std::uint8_t getUnlockCardNum() const { return unlockedSlot_; }
    void setUnlockCardNum(std::uint8_t slot) { unlockedSlot_ = slot; }
    int getCurUnLoadCardId() const { return movedCard_; }
    bool getIsAddCard() const { return movedIn_; }
    void setCurUnLoadCardId(int cardId, bool movedIn)
    {
        movedCard_ = cardId;
        movedIn_ = movedIn;
    }

    // The line-up page plays these once: the card that left a place, the place, and its portrait on the hub.
    std::uint32_t getisAnimation() const { return animatedCard_; }
    void setisAnimation(std::uint32_t cardId) { animatedCard_ = cardId; }
    std::uint32_t getisAnimationButtonid() const { return animatedPlace_; }
    void setisAnimationButtonid(std::uint32_t place) { animatedPlace_ = place; }
    std::uint32_t getisAnimationMainButtonid() const { return animatedPortrait_; }
    void setisAnimationMainButtonid(std::uint32_t place) { animatedPortrait_ = place; }

private:
    ViewLargeCardLayer largeCardLayer_ = 0;
    std::uint32_t largeCard_ = 0;
    std::uint32_t cardId_ = 0;
    std::uint8_t layerId_ = 0, reincarnationReturn_ = 0;
    int qualityType_ = 0;
    bool oneKey_ = false;
    std::map<int, int> waysBack_; // by page
    BagView bagView_;
    std::array<int, rebirthSlots> icons_{};
    int from_ = 0;
    std::uint8_t unlockedSlot_ = 0;
    int movedCard_ = 0;
    bool movedIn_ = false;
    std::uint32_t animatedCard_ = 0, animatedPlace_ = 0, animatedPortrait_ = 0;
};

} // namespace DB
