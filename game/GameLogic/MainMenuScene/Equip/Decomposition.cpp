/*
 * Lets the player choose how many pieces of one kind to take apart, shows the essence they yield
 * and sends the request after a confirming question. A piece in the bag is taken apart directly. A
 * worn one needs two requests: it is taken off, the view is turned to the piece in the bag, and
 * resolve() runs a second time. An answer to this layer's own request closes it, while an answer
 * to somebody else's makes it count again what is left.
 */
#include "names/Decomposition.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/GameLogic/gates/EquipStrengthening.h"
#include "game/GameLogic/gates/LostAnswers.h"
#include "game/GameLogic/gates/Precious.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Count.h"
#include "names/texts/Essence.h"
#include "names/texts/Owned.h"

#include <algorithm>

namespace UI {

constexpr AudioCommonType resolvedSound = 59;
constexpr float iconScale = 0.8f;

namespace {

// Takes some pieces of one kind apart.
class EquipResolveLayer : public ModelLayerBase {
    // 0 for a piece that a hero wears. It is taken off first.
    void onLayerShow(engine::Object* owned, engine::Object*) override
    {
        const int count = engine::intOf(owned);
        // The 0 of a worn piece becomes 1, so the count reads 1/1. The buttons for the least and
        // the most are disabled then, as there is nothing to choose.
        most_ = std::max(count, 1);
        enableCtrlById({ Decomposition::Least, Decomposition::Most }, count != 0);
        onShowEquipInfo();
        onButtonLabelInfo();
    }

    void onShowEquipInfo()
    {
        const DB::BagEquip shown(equips_->viewedEquip().baseId, 0);
        EquipIcon::loadEquipIcon(shown, getImageById(Decomposition::Icon), iconScale);
        setLabelString(Decomposition::Name, shown.getName());
        setLabelString(Decomposition::Owned, DB::text(Texts::OwnedOf, most_));
    }

    int essence() const
    {
        // The yield of one piece times the chosen number: 30 for each and 4 pieces make 120. The
        // message of success uses this too, so count_ must not change while a request is on its
        // way.
        return static_cast<int>(DB::getEquipEssence(EquipDataBase::find(equips_->viewedEquip().baseId)))
            * count_;
    }

    void onButtonLabelInfo()
    {
        setLabelStringWithFormat(Decomposition::Count, "%d/%d", count_, most_);
        setLabelString(Decomposition::Essence, essence());
    }

    void choose(int count)
    {
        // A count out of range leaves the old one standing and says why: with 5 pieces, Plus at 5
        // asks for 6 and gets the text for the most, Minus at 1 gets the one for the least.
        if (count < 1 || count > most_)
            return screens().showMovingText(DB::text(count < 1 ? Texts::CountLeast : Texts::CountMost));
        count_ = count;
        onButtonLabelInfo();
    }

    void onButtonClicked(ControlId id, const char*, int) override
    {
        switch (id) {
        case Decomposition::Minus:
            return choose(count_ - 1);
        case Decomposition::Plus:
            return choose(count_ + 1);
        case Decomposition::Least:
            return choose(1);
        case Decomposition::Most:
            return choose(most_);
        case Decomposition::Resolve:
            // The piece may be gone by now; then the tap has no effect. Otherwise resolve() is
            // handed over as what to do after the question.
            if (const DB::BagEquip* piece = equips_->getViewedEquip())
                askToSpend(*this, std::vector{ piece }, { this, &EquipResolveLayer::resolve });
            return;
        }
    }

    void resolve()
    {
        const auto& piece = equips_->viewedEquip();
        // The flag remembers that the decomposition is still to follow. In the second pass the
        // view names no hero, so it becomes false and the other branch is taken.
        isTakenOff_ = piece.cardPlace != 0;
        if (isTakenOff_)
            equips_->requestUndoEquip(equips_->getViewedEquip());
        else
            equips_->RequestEquipDecompose(piece.baseId, count_);
        // What the answer tells is what was asked.
        lockUntil({ Decomposition::Resolve, Decomposition::Minus, Decomposition::Plus, Decomposition::Least,
                      Decomposition::Most },
            { DB::EquipTakenOff, DB::EquipDecomposed });
    }

    void askAnew() override { closeAfterLoss(*this); }

    // What was asked before this opening may have taken some of them, or all.
    void showWhatIsLeft()
    {
        const DB::BagEquip* piece = equips_->getViewedEquip();
        if (!piece)
            return destroyLayer(layerName());
        // A worn piece counts as one, whatever the stack says. A choice that is now too high is
        // lowered: 5 chosen and 3 left gives 3.
        most_ = piece->place ? 1 : static_cast<int>(piece->count);
        count_ = std::min(count_, most_);
        onShowEquipInfo();
        onButtonLabelInfo();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        if (msg->id == DB::EquipTakenOff && isTakenOff_) { // it lies in the bag now
            isTakenOff_ = false;
            // Naming the base id alone drops the hero's place from the view, so resolve() now
            // finds a piece in the bag. If the place stayed, it would ask to take the piece off
            // again.
            equips_->viewEquip({ .baseId = equips_->viewedEquip().baseId });
            resolve();
        }
        if (isForOthers() && (msg->id == DB::EquipTakenOff || msg->id == DB::EquipDecomposed))
            showWhatIsLeft();
        if (msg->id != DB::EquipDecomposed || isForOthers())
            return false;
        AudioVarnInstance::shareInstance()->playCommonMusic(resolvedSound);
        // The text is built before the layer goes, while count_ and the viewed piece are still
        // those of the request.
        screens().showMovingText(DB::text(Texts::EssenceGained, essence()));
        destroyMyself();
        return false;
    }

    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
    int count_ = 1, most_ = 1;
    bool isTakenOff_ = false; // what follows is for the answer
};

} // namespace

REGISTER_LAYER("Decomposition", EquipResolveLayer)

} // namespace UI
