/*
 * Fills a full-screen layer with a gain or a growth and closes it on a tap. The layer grows in
 * when installed; then the caller uses the one Show method that fits the layout, since each writes
 * to the controls of a single layout. Equipment and star stones share a stamp animation, and their
 * texts follow it through reveal and revealHint. An upgrade brings its rows in one by one the same
 * way, while a gained card is shown without delays. The tap hides the layer and sends
 * ObtainedSeen.
 */
#include "game/GameLogic/NotificationNode/FullScreenGainItem.h"

#include "engine/actions/Action.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/DBManager/common/SpecialItem/SpecialItem.h"
#include "game/DBManager/interface/IBagEquipHandler.h"
#include "game/DBManager/interface/ICardInfoHandler.h"
#include "game/GameLogic/NotificationNode/OverlayMessages.h"
#include "game/GameLogic/icons/CardIcon.h"
#include "game/GameLogic/icons/EquipIcon.h"
#include "game/UILayer/LayerFactory.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/Controls.h"
#include "names/FullScreenGainCard.h"
#include "names/FullScreenGainItem.h"
#include "names/FullScreenStrength.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/EquipDataBase.h"
#include "names/tables/SpecialItemDataBase.h"
#include "names/texts/Star.h"
#include "names/texts/Tap.h"

#include <limits>

namespace UI {

using engine::delay;
using engine::scaleTo;
using engine::sequence;

constexpr int backdropOpacity = 220;
constexpr AudioCommonType stampSound = 11, openSound = 13;
constexpr float apart = 0.5f; // seconds between what appears
constexpr float frameScale = 0.63f; // beside the rows

// No priority can be a lower number than this one.
CommonObtainLayer::CommonObtainLayer()
    : TouchGuard(std::numeric_limits<int>::min())
{
}

void CommonObtainLayer::onInstall()
{
    TouchGuard::onInstall();
    setBackColor({ 0, 0, 0 }, backdropOpacity);
    setScale(0);
    // The pause after the growth adds to the time in which touchBegan ignores taps: 0.2 + 0.1 =
    // 0.3 seconds.
    run(sequence({ scaleTo(0.2f, 1), delay(0.1f) }));
    AudioVarnInstance::shareInstance()->playCommonMusic(openSound);
}

void CommonObtainLayer::onUnInit()
{
    AudioVarnInstance::shareInstance()->stopCommonMusic(openSound);
    TouchGuard::onUnInit();
}

bool CommonObtainLayer::touchBegan(const engine::Touch&)
{
    // This asks for the layer's own actions. The delays of reveal and the endless blinking of the
    // hint run on the controls, so they don't keep the player from closing the layer.
    if (runningActions() > 0) // the second tap of a double tap that has brought it
        return true;
    hideLayer();
    notifyMsg(ObtainedSeen, this);
    return true;
}

void CommonObtainLayer::reveal(ControlId id, float after)
{
    if (KsControllBase* control = getControllById(id)) {
        // Hidden at once, whatever the layout says, and shown when the delay is over. A layout
        // without the control is simply passed over.
        control->setVisible(false);
        control->run(sequence({ delay(after), engine::show() }));
    }
}

void CommonObtainLayer::revealHint(ControlId id, float after)
{
    setLabelString(id, DB::text(Texts::TapToGoOn));
    reveal(id, after);
    // The blinking starts now, beside the delay from reveal. It changes only the opacity, so the
    // hint stays unseen until reveal makes it visible, and may then appear at any point of the
    // two-second cycle.
    if (KsControllBase* hint = getControllById(id))
        hint->run(engine::repeatForever(sequence({ engine::fadeIn(1), engine::fadeOut(1) })));
}

// --- Equipment and star stones ----------------------------------------------------------------------------

void CommonObtainLayer::ShowGaiZhangAnim()
{
    AudioVarnInstance::shareInstance()->playCommonMusic(stampSound);
    // The picture's jump ends at 0.2 + 0.05 + 0.05 = 0.3 seconds, just when the stamp appears.
    if (KsControllBase* picture = getControllById(FullScreenGainItem::Frame))
        picture->run(sequence({ delay(0.2f), scaleTo(0.05f, 1.5f), scaleTo(0.05f, 1) }));
    KsControllBase* stamp = getControllById(FullScreenGainItem::Stamp);
    if (!stamp)
        return;
    stamp->setVisible(false);
    // The stamp shows at 0.3 seconds and has landed at 0.3 + 0.2 + 0.1 = 0.6. Only then does
    // ShowTagCallback shake the picture, so a layout without a stamp has no shaking either.
    stamp->run(sequence({ delay(0.3f), engine::show(), scaleTo(0.2f, 2.5f), scaleTo(0.1f, 1),
        engine::call(this, &CommonObtainLayer::ShowTagCallback) }));
}

void CommonObtainLayer::ShowTagCallback()
{
    // Four turns of 0.05 seconds end at 0 degrees, so the picture stands straight again about 0.8
    // seconds after the start.
    if (KsControllBase* picture = getControllById(FullScreenGainItem::Frame))
        picture->run(sequence({ engine::rotateTo(0.05f, 15), engine::rotateTo(0.05f, 0),
            engine::rotateTo(0.05f, -15), engine::rotateTo(0.05f, 0) }));
}

void CommonObtainLayer::ShowGainEquip(unsigned equipId)
{
    auto* equips = DB::handler<DB::IBagEquipHandler>();
    const DB::BagEquip* equip = equips ? equips->getEquipByGuid(equipId) : nullptr;
    // Without the equipment the layout stays as it is: no stamp, no texts and no hint, but a tap
    // still closes the layer.
    if (!equip)
        return;
    EquipIcon::loadEquipIcon(*equip, getImageById(FullScreenGainItem::Frame), 1.5f);
    const EquipDataBase row = equip->getResData();
    setLabelString(FullScreenGainItem::Name, DB::text(row.nameId()));
    setLabelString(FullScreenGainItem::Description, DB::BagEquip::getAttrDesc(row, false));
    ShowGaiZhangAnim();
    // The extra second lets the stamp and the shaking finish first. The name comes at 1.5 seconds,
    // the description at 2 and the hint at 2.5.
    reveal(FullScreenGainItem::Name, 1 + apart);
    reveal(FullScreenGainItem::Description, 1 + 2 * apart);
    revealHint(FullScreenGainItem::Hint, 1 + 3 * apart);
}

void CommonObtainLayer::ShowGainStarStone(unsigned short itemId, unsigned short starLevel)
{
    const auto item = DB::SpecialItem::getSpecialItemDataById(itemId);
    if (!item)
        return;
    CardIcon::loadSystemSpecialItemIcon(item, getImageById(FullScreenGainItem::Frame), 1.5f);
    setLabelString(FullScreenGainItem::Name, DB::text(item.nameId()));
    // starLevel is the level reached, and the one before it is worked out: 4 is told as a change
    // from 3 to 4.
    setLabelString(FullScreenGainItem::Description, DB::text(Texts::StarChange, starLevel - 1, starLevel));
    ShowGaiZhangAnim();
    reveal(FullScreenGainItem::Name, 1 + apart);
    reveal(FullScreenGainItem::Description, 1 + 2 * apart);
    revealHint(FullScreenGainItem::Hint, 1 + 3 * apart);
}

// --- Cards ------------------------------------------------------------------------------------------------

// What belongs to the first rebirths; the last of them stays for the later ones.
static void showRebirths(
    const ControlAccess& place, std::initializer_list<ControlId> controls, std::size_t rebirths)
{
    std::size_t stage = 0;
    // Shows one control or none. The stage counts from 1, so 0 rebirths match nothing; 2 show the
    // second control, and 5 with three controls are cut to 3 and show the third.
    for (const ControlId id : controls)
        place.showCtrlById(id, ++stage == std::min(rebirths, controls.size()));
}

void CommonObtainLayer::ShowGainCard(unsigned cardId)
{
    auto* cards = DB::handler<DB::ICardInfoHandler>();
    const DB::CardInfo* card = cards ? cards->GetCardInfoByID(cardId) : nullptr;
    // The card's table row is asked for as well, and nothing is filled in unless both are there.
    if (!card || !card->getResData())
        return;
    CardIcon::loadLargeCardIcon(*card, getImageById(FullScreenGainCard::Portrait), 1);
    CardIcon::loadSkill(card->getCardSkillId(), getImageById(FullScreenGainCard::Skill), 0.5f);
    CardIcon::loadStarLevel(card->getStarLevel(), getImageById(FullScreenGainCard::Star), true);
    setLabelString(FullScreenGainCard::Description, card->getDescription());
    // Shown only for a card without a rebirth, which is just when showRebirths hides all the
    // stages, so the two never appear together.
    showCtrlById(FullScreenGainCard::Fresh, card->changes == 0);
    showRebirths(*this,
        { FullScreenGainCard::Stage1, FullScreenGainCard::Stage2, FullScreenGainCard::Stage3 },
        card->changes);
}

void CommonObtainLayer::ShowUpgradeCard(const DB::CardInfo& before, const DB::CardInfo& after)
{
    // The face shows the card as it is now; the old values appear only in the growth and in the
    // rows.
    showCardFace(after);
    showGrowth(before, after);

    // Cuts the fraction off and doesn't round: 120.9 becomes 120. A gain from 120.2 to 120.9
    // therefore shows the same number twice.
    const auto number = [](double value) { return static_cast<long long>(value); };
    // The order has to match the control lists Before, After and Row, which are read with the same
    // index. A new value needs an entry in each of them.
    const struct {
        long long before, after;
    } rows[] = {
        { number(before.getAttack()), number(after.getAttack()) },
        { number(before.getPhyDefense()), number(after.getPhyDefense()) },
        { number(before.getMagicDefense()), number(after.getMagicDefense()) },
        { number(before.getMaxHp()), number(after.getMaxHp()) },
        { number(static_cast<double>(before.cardBattleSum)),
            number(static_cast<double>(after.cardBattleSum)) },
    };
    float after_ = 0;
    for (std::size_t i = 0; i < std::size(rows); ++i) {
        // The sum grows before it is used, so the five rows come at 0.5, 1, 1.5, 2 and 2.5
        // seconds, and the hint half a second later, at 3.
        setLabelString(FullScreenStrength::Before[i], rows[i].before);
        setLabelString(FullScreenStrength::After[i], rows[i].after);
        reveal(FullScreenStrength::Row[i], after_ += apart);
    }
    revealHint(FullScreenStrength::Hint, after_ + apart);
}

void CommonObtainLayer::showCardFace(const DB::CardInfo& card)
{
    CardIcon::loadLargeCardIcon(card, getImageById(FullScreenStrength::Portrait), 0.85f);
    KsImageControll* frame = getImageById(FullScreenStrength::Frame);
    CardIcon::loadLargeFrameColor(card.getResData(), frame);
    if (frame)
        frame->setScale(frameScale);
    CardIcon::loadLargeAttrType(card.getAttrType(), getImageById(FullScreenStrength::Kind));
    CardIcon::loadSkill(card.getCardSkillId(), getImageById(FullScreenStrength::Skill), 0.625f);
    CardIcon::loadReincarnationLevel(card.changes, getImageById(FullScreenStrength::Rebirth));
    showRebirths(*this,
        { FullScreenStrength::Wings1, FullScreenStrength::Wings2, FullScreenStrength::Wings3 }, card.changes);
    CardIcon::loadLargeStarLevel(card.getStarLevel(), getImageById(FullScreenStrength::Stars), true);
    setLabelString(FullScreenStrength::Level, "Lv" + std::to_string(card.getLevel()));
    setLabelString(FullScreenStrength::Name, card.getName());
    // Cut to a whole number just as in the last row of ShowUpgradeCard, so both places show the
    // same figure.
    setLabelString(FullScreenStrength::Power, static_cast<long long>(card.cardBattleSum));
}

// What the player did it for: the level, the stars or the rebirth.
void CommonObtainLayer::showGrowth(const DB::CardInfo& before, const DB::CardInfo& after)
{
    // Only the first difference is shown, in the order level, stars, rebirth: a card that gained a
    // level and a star shows the level. The other controls are not touched, so they stay as the
    // layout has them. If nothing differs, none is turned on.
    if (before.getLevel() != after.getLevel()) {
        showCtrlById(FullScreenStrength::LevelGrew, true);
        setLabelString(FullScreenStrength::LevelBefore, "Lv" + std::to_string(before.getLevel()));
        setLabelString(FullScreenStrength::LevelAfter, "Lv" + std::to_string(after.getLevel()));
    } else if (before.getStarLevel() != after.getStarLevel()) {
        showCtrlById(FullScreenStrength::StarsGrew, true);
        CardIcon::loadStarLevel(after.getStarLevel(), getImageById(FullScreenStrength::StarsAfter), true);
    } else if (before.changes != after.changes) {
        showCtrlById(FullScreenStrength::RebirthGrew, true);
        CardIcon::loadReincarnationLevel(before.changes, getImageById(FullScreenStrength::RebirthBefore));
        CardIcon::loadReincarnationLevel(after.changes, getImageById(FullScreenStrength::RebirthAfter));
    }
}

// One class is made for three names. The first goes with ShowGainEquip and ShowGainStarStone, the
// second with ShowGainCard and the third with ShowUpgradeCard.
REGISTER_LAYER("FullScreenGainItem", CommonObtainLayer)
static const LayerRegistration cardRegistration(
    "FullScreenGainCard", []() -> engine::RefPtr<LayerBase> { return engine::make<CommonObtainLayer>(); });
static const LayerRegistration strengthRegistration(
    "FullScreenStrength", []() -> engine::RefPtr<LayerBase> { return engine::make<CommonObtainLayer>(); });

} // namespace UI
