/*
 * Fills one panel in two forms, chosen by the integer with which the layer is shown. The value 100
 * shows the experience and name of one fixed card; another value is looked up as the activity id
 * of a chest, whose drops are listed label by label. Closing hands destroyMyself to flyAway as its
 * callback.
 */
#include "names/CardSkill.h"
#include "game/DBManager/interface/IMallHandler.h"
#include "game/GameLogic/motion/PanelMoves.h"
#include "game/UILayer/Screen.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/texts/Preview.h"

namespace UI {

constexpr int loginAward = 100; // in the place of a chest
constexpr unsigned awardCard = 3710001;

static engine::Color qualityColor(unsigned quality)
{
    static constexpr engine::Color colors[] = { {}, { 208, 206, 206 }, { 17, 247, 6 }, { 9, 195, 229 },
        { 241, 12, 233 }, { 232, 149, 16 } };
    // Quality 5 takes the last entry; 6 and above fall back to the default colour, like 0.
    return quality < std::size(colors) ? colors[quality] : engine::Color{};
}

namespace {

// What may be in a chest of an event, or the card of the login award.
class CommonPreview : public ModelLayerBase {
public:
    void onLayerShow(engine::Object* first, engine::Object*) override
    {
        const int shown = engine::intOf(first);
        if (shown == loginAward)
            return showLoginAward();
        const auto* mall = DB::handler<DB::IMallHandler>();
        if (const auto* chest =
                mall ? mall->onGetRankChestDataByActivityId(static_cast<unsigned>(shown)) : nullptr)
            showChest(*chest);
    }

private:
    void close() override
    {
        flyAway(*getControllById(CardSkill::Panel), { this, &CommonPreview::destroyMyself });
    }

    void showChest(const DB::RankChestListData& chest)
    {
        std::size_t next = 0;
        for (const auto id : CardSkill::Line) {
            KsLabelControll* label = getLabelById(id);
            // The shorter of labels and drops ends the list, and labels beyond it keep the text
            // they had.
            if (!label || next == chest.dropList.size())
                return;
            const DB::DropListData& drop = chest.dropList[next++];
            // A drop of kind None blanks its line and the list goes on; another unknown kind ends
            // the list here.
            if (!isKnown(drop) && drop.kind != DB::ThingKind::None)
                return;
            label->setString(isKnown(drop) ? Base::format("%s x %d", nameOf(drop), drop.count) : "");
            label->setColor(qualityColor(qualityOf(drop)));
        }
    }

    void showLoginAward()
    {
        const auto card = CardBaseDataBase::find(awardCard);
        setLabelString(CardSkill::AwardExp, DB::text(Texts::PreviewExp, card.materialExp()));
        setLabelString(CardSkill::AwardName, DB::text(card.nameId()));
    }
};

} // namespace

REGISTER_LAYER("CardSkill", CommonPreview)

} // namespace UI
