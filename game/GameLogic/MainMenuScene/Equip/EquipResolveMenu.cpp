/*
 * Lets the player pick up to thirty pieces and has the server break them down one after another,
 * adding up the essence gained. The ids in picked_ stand behind the ticks, the counter and the
 * essence sum: row taps and the two check boxes change them, and updateSelectedNumber brings
 * labels and rows back in line. Resolving copies picked_ to waiting_, where each answer takes one
 * id off and sends the next request. In the end finish drops picks and offer and rebuilds the list
 * through startAnew, which also runs when pieces arrive or are strengthened.
 */
#include "names/EquipResolveMenu.h"
#include "game/DBManager/interface/EquipMessages.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/GameLogic/gates/BagCount.h"
#include "game/GameLogic/gates/BagInstance.h"
#include "game/GameLogic/gates/EquipStrengthening.h"
#include "game/GameLogic/gates/Precious.h"
#include "game/GameLogic/icons/EquipRow.h"
#include "game/GameLogic/motion/Flight.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "names/tables/EquipDataBase.h"
#include "names/texts/Equip.h"
#include "names/texts/Essence.h"
#include "names/texts/Formula.h"
#include "names/texts/Resolve.h"

#include <algorithm>
#include <set>

namespace UI {

constexpr AudioCommonType resolvedSound = 59;
// Caps picked_ as well as the rows that a check box goes through, so that one tick can't pass the
// limit by itself.
constexpr std::size_t mostPieces = 30;
constexpr unsigned bagSize = 300, green = 2, blue = 3;
constexpr float iconScale = 0.8f;

namespace {

// Chooses the pieces to turn into the essence that strengthening takes.
class EquipResolveMenuLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        setList(EquipResolveMenu::Equips,
            { .count = [this] { return count(); },
                .fill = [this](KsTableViewCell& cell, int row) { showRow(cell, row); },
                .page = EquipResolveMenu::Page,
                .empty = EquipResolveMenu::Nothing });
        // What the random formula was to take is picked, and stands where the player sees it.
        offered_ = equips_->getRandomFormulaMaterial();
        // Cut before the ids go into picked_, which keeps the limit from the start: of 34 offered
        // ids the first 30 stay. Ids that the bag no longer knows are dropped from picked_ in
        // startAnew.
        offered_.resize(std::min(offered_.size(), mostPieces));
        picked_.insert(offered_.begin(), offered_.end());
        startAnew();
        setCheckButtonStatus(EquipResolveMenu::UpToGreen, count() > 0 && isAllPicked());
    }

    int count() const { return static_cast<int>(listed_.size()); }
    // Null for a row past the end, and also when the bag has lost the piece since listed_ was
    // filled. The list holds ids, so each use looks the piece up again.
    const DB::BagEquip* equipAt(int row) const
    {
        return row < count() ? equips_->getEquipByGuid(listed_[static_cast<std::size_t>(row)]) : nullptr;
    }

    bool isAllPicked() const
    {
        for (int row = 0; row < count(); ++row)
            if (const DB::BagEquip* equip = equipAt(row); equip->getLevel() <= blue && !isPicked(*equip))
                return false;
        return true;
    }

    // --- What it shows ------------------------------------------------------------------------------------

    bool isPicked(const DB::BagEquip& equip) const { return picked_.contains(equip.id); }

    void showRow(const KsTableViewCell& cell, int row)
    {
        const DB::BagEquip* equip = equipAt(row);
        if (!equip)
            return;
        EquipIcon::loadEquipPortraitByEquipInfo(*equip,
            { EquipResolveMenu::Frame, EquipResolveMenu::Icon, EquipResolveMenu::Name }, cell, iconScale);
        showNeededLevel(cell, EquipResolveMenu::Level, DB::text(Texts::FormulaNeedLevel),
            equip->getResData().needLevel());
        cell.setLabelStringWithFormat(EquipResolveMenu::Owned, "X %u", equip->count);
        cell.setLabelStringWithFormat(
            EquipResolveMenu::Worth, "+%d", DB::getEquipEssence(equip->getResData()));
        cell.showCtrlById(EquipResolveMenu::Picked, isPicked(*equip));
        // At the limit the picked rows keep their button, or the player could no longer take one
        // out to make room.
        cell.enableCtrlById(EquipResolveMenu::Choose, isPicked(*equip) || picked_.size() < mostPieces);
    }

    // After the bag has changed.
    void startAnew()
    {
        std::erase_if(picked_, [this](unsigned id) { return !equips_->getEquipByGuid(id); });
        equips_->recommendRandomFormulaMaterial();
        listed_ = equips_->getRecommendEquipList();
        // Brings the offered pieces to the front and keeps the order within both groups: a list of
        // 5, 7, 9, 12 with 9 and 7 offered becomes 7, 9, 5, 12.
        std::ranges::stable_partition(
            listed_, [this](unsigned id) { return std::ranges::count(offered_, id) > 0; });
        reloadLists();
        updateSelectedNumber();
        showBagCount(*this, EquipResolveMenu::BagCount, EquipResolveMenu::Bag, equips_->getBagEquipmCount(),
            bagSize, BagInstance::shareInstance()->checkEquipBagIsFull());
        enableCtrlById(EquipResolveMenu::Resolve, count() > 0);
    }

    void updateSelectedNumber()
    {
        unsigned essence = 0;
        // Counts one piece for each id, however many the stack holds, as a batch sends one request
        // per id.
        for (const unsigned id : picked_)
            essence += DB::getEquipEssence(EquipDataBase::find(id));
        setLabelStringWithFormat(
            EquipResolveMenu::Essence, " %d + [color:#00FF00]%d[color]", equips_->getEssenceVale(), essence);
        setLabelStringWithFormat(EquipResolveMenu::Count, "%u/%u", picked_.size(), mostPieces);
        // Needed after each change of picked_: the ticks change, and reaching or leaving the limit
        // switches the buttons of the other rows.
        getTableViewById(EquipResolveMenu::Equips)->refreshVisibleCell();
    }

    // --- Picking ------------------------------------------------------------------------------------------

    void onButtonClicked(ControlId id, const char*, int row) override
    {
        switch (id) {
        case EquipResolveMenu::Back:
            return leavePage();
        case EquipResolveMenu::Resolve:
            return resolve();
        }
        const DB::BagEquip* equip = equipAt(row);
        if (!equip)
            return;
        if (id == EquipResolveMenu::Choose)
            return onClickEquip(*equip, row);
        // The layer is opened without an argument, so the handler has to be told the piece first.
        equips_->viewEquip(*equip);
        showLayer("Equip");
    }

    void onClickEquip(const DB::BagEquip& equip, int row)
    {
        // During a batch the picks stand still, because finish will clear them all and a new one
        // would be lost.
        if (!waiting_.empty())
            return;
        // Erasing doubles as the test: 1 means that the piece was picked and is now out, 0 that it
        // has yet to be picked.
        if (picked_.erase(equip.id) == 0) {
            // Only a warning: a piece above blue is still picked if there is room.
            if (equip.getLevel() > blue)
                screens().showMovingText(DB::text(Texts::ResolveGoodEquip));
            if (picked_.size() >= mostPieces)
                return screens().showMovingText(DB::text(Texts::EquipPickFull));
            pick(equip, row);
        }
        // A pick by hand may no longer match what a box stands for, so both lose their tick.
        untick();
        updateSelectedNumber();
    }

    void pick(const DB::BagEquip& equip, int row)
    {
        // A piece that is picked already stops here, so ticking a box doesn't make it fly a second
        // time.
        if (picked_.size() >= mostPieces || !picked_.insert(equip.id).second)
            return;
        const KsTableViewCell* cell = getTableViewById(EquipResolveMenu::Equips)->cellAtIndex(row);
        const KsControllBase* bag = getControllById(EquipResolveMenu::Bag);
        // The pick already counts by now. A row without a cell has no frame to copy from, and then
        // just the flight is left out.
        if (KsImageControll* copy = flyCopy(*this,
                cell ? cell->getControllById(EquipResolveMenu::Frame) : nullptr, fromStage(bag->toStage({}))))
            EquipIcon::loadEquipIcon(equip, copy, iconScale);
    }

    void untick()
    {
        for (const auto box : { EquipResolveMenu::UpToGreen, EquipResolveMenu::UpToBlue })
            setCheckButtonStatus(box, false);
    }

    // Among the first pieces of the list, all up to a level. The lower one takes the better pieces out.
    void onCheckButtonClicked(ControlId id, const char*, bool checked) override
    {
        const bool isGreen = id == EquipResolveMenu::UpToGreen;
        setCheckButtonStatus(isGreen ? EquipResolveMenu::UpToBlue : EquipResolveMenu::UpToGreen, false);
        for (int row = 0; row < std::min(count(), static_cast<int>(mostPieces)); ++row) {
            const DB::BagEquip* equip = equipAt(row);
            if (!equip)
                continue;
            // Ticking green picks levels up to 2 and takes out the rest; ticking blue picks up to
            // 3 and leaves a piece of level 4 as it was. Unticking takes out just the levels of
            // that box. Picks beyond the first thirty rows stay, and they count towards the limit.
            const bool isMeant = equip->getLevel() <= (isGreen ? green : blue);
            if (checked && isMeant)
                pick(*equip, row);
            else if (isMeant || (checked && isGreen))
                picked_.erase(equip->id);
        }
        updateSelectedNumber();
    }

    // --- Resolving ----------------------------------------------------------------------------------------

    void resolve()
    {
        if (picked_.empty())
            return screens().showMovingText(DB::text(Texts::EquipPickNone));
        std::vector<const DB::BagEquip*> pieces;
        for (const unsigned id : picked_)
            if (const DB::BagEquip* piece = equips_->getEquipByGuid(id))
                pieces.push_back(piece);
        // The pieces are for the question alone; sendRequests reads picked_ again when it is
        // called.
        askToSpend(*this, pieces, { this, &EquipResolveMenuLayer::sendRequests });
    }

    void sendRequests()
    {
        // A copy in ascending order that is worked off from the back: picks 4, 9 and 12 are sent
        // as 12, 9, 4.
        waiting_.assign(picked_.begin(), picked_.end());
        gained_ = 0;
        sendNext();
    }

    // The server takes one piece at a time; the next one follows its answer.
    void sendNext()
    {
        if (waiting_.empty())
            return finish();
        // The id stays in waiting_ until its answer, since that is how onReceiveNotifyMsg knows
        // what was resolved. The lock leaves out the rows, which onClickEquip holds back by
        // itself.
        equips_->RequestEquipDecompose(waiting_.back(), 1);
        lockUntil({ EquipResolveMenu::Resolve, EquipResolveMenu::UpToGreen, EquipResolveMenu::UpToBlue },
            { DB::EquipDecomposed });
    }

    // Reached when the last answer is in and also when a batch breaks off. In the second case
    // waiting_ still holds ids, and clearing it lets the rows be tapped again; what was gained
    // until then is still announced, and the unsent picks are dropped with the others.
    void finish()
    {
        waiting_.clear();
        if (gained_ > 0) {
            AudioVarnInstance::shareInstance()->playCommonMusic(resolvedSound);
            screens().showMovingText(DB::text(Texts::EssenceGained, gained_));
        }
        picked_.clear();
        equips_->setRandomFormulaMaterial({});
        offered_.clear();
        untick();
        startAnew();
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::EquipDecomposed:
            // With nothing waiting, the answer belongs to no batch of this page.
            if (waiting_.empty())
                break;
            // Added before the id is popped, as the back of waiting_ is the piece just answered
            // for.
            gained_ += DB::getEquipEssence(EquipDataBase::find(waiting_.back()));
            waiting_.pop_back();
            sendNext();
            break;
        case DB::EquipArrived:
        case DB::EquipStrengthened:
            startAnew();
            break;
        default:
            // Refused, or the line broke: the lock ended without an answer.
            if (!waiting_.empty() && !isLocked(EquipResolveMenu::Resolve))
                finish();
        }
        return false;
    }

    DB::IBagEquipHandler* equips_ = DB::handler<DB::IBagEquipHandler>();
    DB::IBagEquipHandler::Ids listed_, offered_;
    std::set<unsigned> picked_;
    std::vector<unsigned> waiting_; // for their answers
    unsigned gained_ = 0;
};

} // namespace

REGISTER_LAYER("EquipResolveMenu", EquipResolveMenuLayer)

} // namespace UI
