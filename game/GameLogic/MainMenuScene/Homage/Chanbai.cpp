/*
 * Offers three kinds of heroes and turns the choice into a group number from 1 to 3. open() stores
 * the number in the card handler and also passes it to the Atlasvisit layer, which picks its
 * heroes by it.
 */
#include "names/Chanbai.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/UILayer/Screen.h"
#include "names/texts/Atlas.h"

namespace UI {

namespace {

// Whose heroes to honour: those of strength, of agility or of wisdom.
class BigCardChooseLayer : public ModelLayerBase {
    void onInstall() override
    {
        ModelLayerBase::onInstall();
        setLabelString(Chanbai::StrongName, DB::text(Texts::AtlasPower));
        setLabelString(Chanbai::AgileName, DB::text(Texts::AtlasAgility));
        setLabelString(Chanbai::WiseName, DB::text(Texts::AtlasIntellect));
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        // These numbers end up in HeroGroups::of, so they must keep the order used there.
        case Chanbai::Strong:
            return open(1);
        case Chanbai::Agile:
            return open(2);
        case Chanbai::Wise:
            return open(3);
        }
    }

    void open(int group)
    {
        DB::handler<DB::ICardInfoHandler>()->setCardQualityType(group);
        showLayer("Atlasvisit", group);
    }
};

} // namespace

REGISTER_LAYER("Chanbai", BigCardChooseLayer)

} // namespace UI
