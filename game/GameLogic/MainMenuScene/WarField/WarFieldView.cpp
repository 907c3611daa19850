/*
 * Describes one point of the war: its text, its gifts, the pay for holding it, its holder and the
 * number of people there. The fixed part comes from the table row of the point, the changing part
 * from the activity handler. All of it is read once, when the layer is shown.
 */
#include "names/WarFieldView.h"
#include "game/DBManager/interface/IActivityHandler.h"
#include "game/GameLogic/icons/ThingIcon.h"
#include "game/UILayer/Screen.h"
#include "names/tables/attackbaseBase.h"
#include "names/texts/Hold.h"
#include "names/texts/More.h"
#include "names/texts/Occupation.h"
#include "names/texts/War.h"

namespace UI {

constexpr float giftScale = 0.375f, payScale = 0.3f;

namespace {

// A point of the camp war: who holds it, and what it brings.
class WarFieldViewLayer : public ModelLayerBase {
    // Counted from 1, as the rows of the table are. The list of forts starts at 0, so the boss is
    // row 14 but entry 13.
    enum Point { FirstBase = 1, SecondBase, Boss = 14 };

    void onLayerShow(engine::Object* fort, engine::Object*) override
    {
        const int point = engine::intOf(fort);
        const auto row = attackbaseBase::find(static_cast<unsigned>(point));
        // Without a row there is nothing to describe, and the controls keep what they had.
        if (!row)
            return;
        setLabelString(WarFieldView::Description, DB::text(row.descriptionId()));
        showThings(*this, { .icon = WarFieldView::Gift, .count = WarFieldView::GiftCount },
            DB::thingsOf(row.gifts()), giftScale, "x%d");
        setLabelString(
            WarFieldView::HoldTitle, DB::text(point == Boss ? Texts::MoreMerit : Texts::HoldGifts));
        showPay(row);
        showHolder(static_cast<std::size_t>(point) - 1);
    }

    // Of several the last one counts.
    void showPay(attackbaseBase row)
    {
        const auto pay = DB::thingsOf(row.occupationGifts());
        const ThingControls controls{ .icon = WarFieldView::Pay, .count = WarFieldView::PayCount };
        // An empty list is passed on as it is, since back() needs at least one entry. With three
        // entries only the third is shown, and the rule below names its count.
        showThings(*this, controls, pay.empty() ? pay : std::vector{ pay.back() }, payScale, "X%d");
        showCtrlById(WarFieldView::PayRule, !pay.empty());
        if (!pay.empty())
            setLabelString(WarFieldView::PayRule,
                DB::text(Texts::OccupationReward, row.occupationMinutes(), pay.back().count));
    }

    void showHolder(std::size_t index)
    {
        const auto& forts = war_->getWarFieldTowersInfo();
        // The server may have told of fewer forts. A point of 0 would wrap round to a huge index
        // and end here too.
        if (index >= forts.size())
            return;
        const DB::WarFieldTowersInfo& fort = forts[index];
        const DB::EnterWarFieldInfo& war = war_->getEnterWarFieldInfo();
        constexpr int monsters = 3;
        setLabelString(WarFieldView::Name, fort.name);
        // The names of the two camps and of the monsters are texts with consecutive ids, so team 3
        // reads WarCamp1 + 2. Any other team leaves the holder blank.
        setLabelString(WarFieldView::Holder,
            fort.team > 0 && fort.team <= monsters ? DB::text(Texts::WarCamp1 + fort.team - 1) : "");
        // A base shows the number of people in the whole camp, any other point those at the fort
        // itself.
        const long long people = index + 1 == FirstBase ? war.team1num
            : index + 1 == SecondBase                   ? war.team2num
                                                        : fort.player_n;
        setLabelString(WarFieldView::Defenders, DB::text(Texts::WarPeople, people));
    }

    DB::IActivityHandler* const war_ = DB::handler<DB::IActivityHandler>();
};

} // namespace

REGISTER_LAYER("WarFieldView", WarFieldViewLayer)

} // namespace UI
