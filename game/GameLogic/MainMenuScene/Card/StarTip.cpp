/*
 * Writes a title and a bonus for every star that the page has controls for, once, when it is
 * installed. The bonus comes from the star's table row, whose attribute string is cut into entries
 * and put into words; the colour comes from the player's present star count. Table stars begin at
 * 1, the control arrays at 0.
 */
#include "names/StarTip.h"
#include "game/DBManager/common/CardInfo/CardAttrType.h"
#include "game/DBManager/common/TextLists.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/UILayer/Screen.h"
#include "names/tables/StarCombinationDataBase.h"
#include "names/texts/Named.h"
#include "names/texts/Star.h"

namespace UI {

namespace {

// What the line-up gains at each of its stars. Those that are still ahead are grey.
class FightStarTipLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        onUpdateFightStarAttrData();
    }

    void onUpdateFightStarAttrData()
    {
        constexpr engine::Color reached{ 255, 255, 255 }, ahead{ 166, 166, 166 };
        const unsigned stars = DB::player().getFightStar();
        for (unsigned i = 0; i < std::size(StarTip::Title); ++i) {
            setLabelString(StarTip::Title[i], DB::text(Texts::StarBonusTitle, i + 1));
            setLabelString(StarTip::Bonus[i], bonusOf(i + 1));
            // With 3 stars reached, the indexes 0 to 2 are white and those from 3 on are grey.
            for (const auto id : { StarTip::Title[i], StarTip::Bonus[i] })
                getLabelById(id)->setColor(i < stars ? reached : ahead);
        }
    }

    // Entries are "attribute:value:kind"; kind 1 is a plain value, kind 2 hundredths of a percent.
    static std::string bonusOf(unsigned star)
    {
        std::string text;
        for (const std::string& entry : DB::piecesOf(StarCombinationDataBase::find(star).attrs(), ";")) {
            const std::vector<std::string> parts = DB::piecesOf(entry, ":");
            // parts[1] and parts[2] are read below, so an entry with fewer than three parts is
            // passed over.
            if (parts.size() < 3)
                continue;
            const unsigned value = DB::numberOf(parts[1]), kind = DB::numberOf(parts[2]);
            // "4:500:1" ends in "+500" and "4:500:2" in "+5%". The division is whole, so 550 also
            // gives "+5%". With another kind the name stands without a number.
            text += DB::text(Texts::NamedNumber, DB::getCardAttrName(DB::numberOf(parts[0])),
                kind == 1       ? Base::format("+%d", value)
                    : kind == 2 ? Base::format("+%u%%", value / 100)
                                : "");
            text += " ";
        }
        return text;
    }

    // The id isn't looked at: whichever button is pressed closes the tip.
    void onButtonClicked(ControlId, const char*, int) override { destroyMyself(); }
};

} // namespace

REGISTER_LAYER("StarTip", FightStarTipLayer)

} // namespace UI
