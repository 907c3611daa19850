#include "names/onecard.h"
#include "game/GameLogic/icons/CardFace.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/UILayer/Screen.h"
#include "names/tables/SpecialItemDataBase.h"
#include "names/texts/Attr.h"

namespace UI {

constexpr float cardScale = 0.8f;

namespace {

// One card of the player, large, such as the one that was just made of pieces.
class CommonBigCardLayer : public ModelLayerBase {
    // A card by its base id, or an item that stands for one.
    void onLayerShow(engine::Object* shown, engine::Object*) override
    {
        if (!shown)
            return;
        auto id = static_cast<unsigned>(engine::intOf(shown));
        if (const auto item = SpecialItemDataBase::find(id))
            id = item.cardId();
        if (const DB::CardInfo* card = CardIcon::newestCardOf(id))
            onShowCardinfo(*card);
    }

    void onShowCardinfo(const DB::CardInfo& card)
    {
        CardIcon::loadCardFace(card,
            { .portrait = onecard::Portrait,
                .frame = onecard::Frame,
                .attrType = onecard::Kind,
                .name = onecard::Name,
                .levelMark = onecard::LevelMark,
                .level = onecard::Level,
                .stars = onecard::Stars,
                .skill = onecard::Skill,
                .battleSum = onecard::Power,
                .merged = onecard::Merged },
            *this, cardScale);
        IconParts::setPicture(
            getImageById(onecard::Quality), IconParts::keyOfQuality("CardQualityTag", card.getQulity()));
        setLabelString(onecard::TypeName, DB::text(Texts::AttrTypePower + card.getAttrType() - 1));
    }
};

} // namespace

REGISTER_LAYER("onecard", CommonBigCardLayer)

} // namespace UI
