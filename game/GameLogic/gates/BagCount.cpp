/*
 * Writes a bag's count and size into a label and lets its picture shake when the bag is full. The
 * variant for cards only gathers the numbers and the verdict and passes them on.
 */
#include "game/GameLogic/gates/BagCount.h"

#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/GameLogic/gates/BagInstance.h"
#include "game/GameLogic/motion/Wobble.h"
#include "game/UIManager/Controls.h"
#include "names/texts/Bag.h"

namespace UI {

static void ShakeBag(KsControllBase* bag, bool isFull)
{
    constexpr int shakes = 2;
    constexpr float rest = 2.5f;
    if (bag)
        setWobbling(*bag, isFull, shakes, rest);
}

void showBagCount(const ControlAccess& place, Id<KsMultiLabel> label, ControlId picture, unsigned count,
    unsigned size, bool isFull)
{
    // Only the count turns red: for 30 of 30 the markup ends before the slash. isFull is the
    // caller's word and is not compared with the numbers here.
    place.setLabelString(label,
        Base::format(
            isFull ? "%s[color:#FF0000]%u[color]/%u" : "%s%u/%u", DB::text(Texts::BagCount), count, size));
    ShakeBag(place.getControllById(picture), isFull);
}

void showCardBagCount(const ControlAccess& place, Id<KsMultiLabel> label, ControlId picture)
{
    showBagCount(place, label, picture, DB::handler<DB::ICardInfoHandler>()->getAllCardsCount(),
        DB::player().getCardBagSize(), BagInstance::shareInstance()->checkCardBagIsFull());
}

} // namespace UI
