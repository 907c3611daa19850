/*
 * Dresses a control of the battlefield for the card that stands there. setCardRoot binds the
 * control and setFightCard sets the card with its scale; loadCardInfo then puts on the portrait,
 * icons, stars and wings, and showCardInfo decides what of it shows at the current stage of the
 * fight. The parts hang on the frame and are found by tag, so loadCardInfo can run again: old
 * portrait and stars go before new ones come. Root and frame are held weakly, and part() gives
 * null once the frame is gone.
 */
#include "game/GameLogic/FightScene/Cards/CardStruct.h"

#include "engine/actions/Action.h"
#include "engine/draw/Window.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/GameLogic/FightScene/Effects.h"
#include "game/GameLogic/motion/Pulse.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/Controls.h"
#include "game/UIManager/UIManager.h"
#include "game/base/Format.h"
#include "names/tables/BuffDataBase.h"
#include "names/tables/CardBaseDataBase.h"
#include "names/tables/ClientSpriteDataBase.h"

#include <algorithm>

namespace UI {

constexpr engine::Color gold{ 255, 216, 6 };
constexpr int everything = 255, ghostly = 150;

// --- Binding ----------------------------------------------------------------------------------------------

bool CardStruct::setCardRoot(KsControllBase* root)
{
    // Root and frame stay bound even when the check below fails, so the result has to be looked
    // at. loadCardInfo uses the attribute icon and the level number without testing them and
    // counts on a true result here.
    root_ = root;
    frame_ = root ? root->child<KsImageControll>(1) : nullptr;
    if (!ENGINE_CHECK(frame_ && dynamic_cast<KsButtonControll*>(root)))
        return false;
    bool complete = part<KsProgressTimer>(HpBar) && part<KsAnimationControll>(LevelBadge);
    // &= keeps looking after a part is missing, and one missing part is enough to make the result
    // false.
    for (const int image : { BarBacking, AttrIcon, TalkBubble, StarHolder, SpareImage })
        complete &= part<KsImageControll>(image) != nullptr;
    for (const int label : { TalkText, LevelNumber, SpareLabel })
        complete &= part<KsLabelControll>(label) != nullptr;
    return ENGINE_CHECK(complete);
}

void CardStruct::setFightCard(engine::RefPtr<ICard> card)
{
    static constexpr float boss = 1, normal = 0.8f;
    card_ = std::move(card);
    // unscaled() divides by this, so the card must be set before loadCardInfo. A null card empties
    // the place and leaves the scale at 0.8.
    normalScale_ = card_ && card_->isBoss() ? boss : normal;
}

std::string CardStruct::getCardName() const
{
    return card_ ? DB::text(card_->nameId()) : std::string();
}

// --- Looks ------------------------------------------------------------------------------------------------

void CardStruct::showPart(int tag, bool show) const
{
    if (engine::Node* node = part(tag))
        node->setVisible(show);
}

// When the key has no row or its picture does not load, the control keeps the picture and the
// visibility it had.
void CardStruct::showPicture(int tag, const std::string& key) const
{
    const auto row = ClientSpriteDataBase::find(key.c_str());
    auto* control = part<KsControllBase>(tag);
    if (row && control && control->changeDefaultSprite(row.picture().path(), row.picture().index))
        control->setVisible(true);
}

bool CardStruct::loadCardInfo()
{
    // A place without a card is no failure: the result is true as long as there is a frame.
    if (!frame_ || !card_)
        return frame_.get();
    frame_->setScale(normalScale_);
    // Taken off before the new one is looked up, so a card without a picture does not keep the
    // portrait of the one before. Ghost marks hang on the portrait and go with it.
    frame_->removeChild(Portrait);
    if (card_->getCardInfo())
        CardIcon::loadFrameColor(*card_->getCardInfo(), frame_.get());
    // Comes after loadFrameColor, so the boss frame replaces the picture of the coloured one.
    if (card_->isBoss())
        frame_->changeImageSprite(ClientSpriteDataBase::find("BossCardFrameSprite").picture());
    if (const auto portrait = UIManager::loadSpriteWithSpriteId(
            TablePicture{ card_->spriteName(), card_->aniIndex() }.path(), card_->aniIndex()))
        frame_->add(portrait, 0, Portrait);

    const unsigned attribute = card_->attrType();
    // Attributes 2 and 3 have pictures of their own; any other value, such as 0 or 5, shows
    // picture 1.
    showPicture(AttrIcon,
        Base::format("SmallCardAttrTypeSprite%d", attribute == 2 || attribute == 3 ? attribute : 1));
    // On a normal card this is 1.25 / 0.8 = 1.5625, which the frame's 0.8 brings back to 1.25.
    part(AttrIcon)->setScale(unscaled(1.25f));
    showPicture(LevelBadge,
        card_->changeLevel() > 0 ? Base::format("ReincarnationLevel%d", card_->changeLevel()) : "ImageLv");
    part<KsLabelControll>(LevelNumber)->setString(card_->cardLevel());
    showPart(LevelNumber, true);
    loadCardStar();
    loadCardWing(CardIcon::WingStands);
    return true;
}

// The layout marks the place of the lowest star.
void CardStruct::loadCardStar()
{
    auto* holder = part<KsImageControll>(StarHolder);
    if (!holder || !card_)
        return;
    holder->setVisible(false);
    // Clears all seven tags and not just those in use, since the card before may have had more
    // stars.
    for (int star = 0; star < mostStars; ++star)
        frame_->removeChild(FirstStar + star);
    static constexpr float size = 0.8f;
    const float step = holder->getContentSize().height * size;
    // Each star is a copy of the hidden holder, one step above the last: a height of 20 gives a
    // step of 16 and offsets of 0, 16 and 32 for three stars. A level of 9 still shows seven, and
    // a holder without height shows none.
    for (int star = 0; star < std::min<int>(card_->starLevel(), mostStars) && step > 0; ++star) {
        const auto copy = UIManager::generateControl(nullptr, holder->getControlData(), {});
        copy->setScale(size);
        copy->setVisible(true);
        copy->setPosition(holder->position() + engine::Point{ 0, static_cast<float>(star) * step });
        frame_->add(copy, 100, FirstStar + star);
    }
}

void CardStruct::loadCardWing(CardIcon::CardWingState state)
{
    static constexpr int changed = 13; // into something that has no wings
    static constexpr float wingSize = 0.85f; // leaves the neighbours free
    for (const unsigned buff : buffs_)
        if (const auto row = BuffDataBase::find(buff); row.state() == changed || row.debuffState() == changed)
            return CardIcon::clearCardWing(frame_.get());
    // A card that flies rises, and its wings with it.
    const bool rises = state == CardIcon::WingMoves;
    // Standing wings ignore the frame's scale and stay at 0.85. Flying ones follow it: on a normal
    // card they get 0.85 / 0.8 = 1.0625, which looks like 0.85 at the frame's usual 0.8 and grows
    // as the frame does.
    CardIcon::loadCardWing(getCardInfo(), frame_.get(), state, rises ? unscaled(wingSize) : wingSize);
    if (engine::Node* wing = part(Wing))
        wing->setIgnoresParentScale(!rises);
}

void CardStruct::showCardInfo(CardShowType type)
{
    // A phantom is shown the same way whether the card has fallen or not, so as not to give it
    // away. In the other types a fallen card shows only while ordering and is hidden otherwise.
    const bool fallen = isDead() && type != ShowPhantom;
    if (!isCardActive() || (fallen && type != ShowToOrder))
        return hideCardInfo();
    frame_->setVisible(true);
    if (type == ShowToOrder || type == ShowFighting)
        onCardHpChange();
    else
        for (const int tag : { HpBar, BarBacking })
            showPart(tag, false);
    hideTalkText();
    for (const int tag : { LevelBadge, LevelNumber })
        showPart(tag, true);

    if (type == ShowPhantom)
        return playCardFadeEffect(0.5f, ghostly, 0);
    if (fallen) {
        playCardFadeEffect(0.1f, ghostly, 0);
        return showGhostState(true);
    }
    // Without a start value the fade goes on from the present opacity, so a ghost or phantom
    // brightens without a flash.
    playCardFadeEffect(0.1f, everything);
    clearGhostState();
}

void CardStruct::hideCardInfo()
{
    if (frame_)
        frame_->setVisible(false);
    // The marks would otherwise still be on the portrait when the place is shown again.
    clearGhostState();
}

void CardStruct::setDead(bool dead)
{
    dead_ = dead;
    // Death takes the hit points too, which makes onCardHpChange hide the bar. Clearing the flag
    // gives none back; relive does that through the card.
    if (isDead())
        card_->setCurHp(0);
}

void CardStruct::onCardHpChange()
{
    const bool alive = card_ && card_->curHp() > 0;
    if (auto* bar = part<KsProgressTimer>(HpBar))
        bar->setPercentage(card_ ? card_->bloodRait() : 0);
    showPart(HpBar, alive);
    showPart(BarBacking, alive);
}

void CardStruct::addMark(int tag, const char* key)
{
    auto* portrait = part(Portrait);
    // A mark that hangs there already is kept, so showGhostState can be called again without
    // doubling it or starting a second pulse.
    if (!portrait || portrait->child(tag))
        return;
    const auto mark = UIManager::loadSpriteWithClientSpriteConfig(key);
    if (!mark)
        return;
    mark->setScale(unscaled());
    portrait->add(mark, 1, tag);
    pulseOpacity(*mark, 1.2f, 1.2f);
}

void CardStruct::showGhostState(bool withReliveTip)
{
    if (auto* portrait = part<Kestrin::KSSprite>(Portrait))
        portrait->setImageGray(true);
    addMark(DeadMark, "DeadStateSprite");
    if (withReliveTip)
        addMark(ReliveTip, "DeadClickReliveSprite");
}

void CardStruct::clearGhostState()
{
    auto* portrait = part<Kestrin::KSSprite>(Portrait);
    if (!portrait)
        return;
    portrait->setImageGray(false);
    portrait->removeChild(DeadMark);
    portrait->removeChild(ReliveTip);
}

void CardStruct::relive()
{
    if (!card_)
        return;
    // The card comes back first, because onCardHpChange reads its hit points to fill and show the
    // bar.
    card_->relive();
    dead_ = false;
    onCardHpChange();
    clearGhostState();
    Fight::playOnce(root_.get(), UIManager::loadAnimateWithClientSpriteConfig("CardReliveSprite"),
        { .scale = unscaled(1.2f) });
    AudioVarnInstance::shareInstance()->playCommonMusic(57);
}

void CardStruct::playCardFadeEffect(float seconds, int to, int from)
{
    if (!frame_)
        return;
    // The default of 256 lies just above full opacity and means that the fade starts from where
    // the frame is now.
    if (from <= everything)
        frame_->setOpacity(from);
    frame_->run(engine::fadeTo(seconds, to));
}

void CardStruct::playCardClickTalkSound() const
{
    if (isCardActive() && frame_->visible() && getCardInfo())
        AudioVarnInstance::shareInstance()->playHeroMusic(getCardInfo()->getResData().heroId());
}

void CardStruct::playSkillUpgradeEffect()
{
    Fight::playOnce(root_.get(), UIManager::loadAnimateWithClientSpriteConfig("SkillUpgradeSprite"), {});
}

void CardStruct::showSkillCastRemind(const std::string& text)
{
    static constexpr float above = 56; // leaves the face and the numbers free
    static constexpr float leap = 1.6f;
    engine::Node* parent = effectRoot();
    if (text.empty() || !parent)
        return;
    const auto words = Fight::inARow({ Fight::outlinedText(text, Fight::headlineFont(), 40, gold) });
    // Long ones would pass the edge beside an outer card.
    const engine::Rect window = engine::window().visiblePart();
    // Half the width at the largest scale, and the window's edges in the parent's coordinates,
    // where the words are placed.
    const float half = words->size().width * leap / 2, left = parent->fromStage({ window.x, 0 }).x,
                right = parent->fromStage({ window.x + window.width, 0 }).x;
    const engine::Point card = getCardPosition();
    // With words 200 wide, half is 160; between edges at 0 and 960 a card at 100 puts them at 160,
    // one at 900 at 800, and one at 500 stays. Words too long for the window keep to the left
    // edge.
    words->setPosition({ std::max(left + half, std::min(card.x, right - half)), card.y + above });
    parent->add(words, 1000);
    words->run(engine::sequence({ engine::scaleTo(0.1f, leap), engine::scaleTo(0.3f, 1.2f), engine::delay(1),
        engine::moveBy(0.4f, { 0, 80 }), engine::removeSelf() }));
}

void CardStruct::showTalkText(const std::string& text, engine::Callback<> ended)
{
    auto* label = part<KsLabelControll>(TalkText);
    if (!label)
        return;
    label->setColor(0, 0, 0);
    label->setString(text);
    showPart(TalkText, true);
    showPart(TalkBubble, true);
    // The callback comes after 0.9 seconds but the words stay until hideTalkText, which
    // showCardInfo calls as well.
    root_->run(engine::sequence({ engine::delay(0.9f), engine::call(std::move(ended)) }));
}

void CardStruct::hideTalkText()
{
    showPart(TalkText, false);
    showPart(TalkBubble, false);
}

engine::RefPtr<KsControllBase> CardStruct::cloneCardCtrl(CardShowType type)
{
    if (!root_)
        return nullptr;
    const auto copy =
        UIManager::generateControl(nullptr, root_->getControlData(), root_->getCtrlScreenPoint());
    if (!copy)
        return nullptr;
    static_cast<KsButtonControll&>(*copy).setTouchEnabled(false);
    copy->attach(this);
    // Serves only to dress the copy and dies on return. It holds the copy's root weakly, so the
    // returned reference is what keeps the control.
    const auto dressed = engine::make<CardStruct>();
    if (!dressed->setCardRoot(copy.get()))
        return nullptr;
    dressed->setFightCard(card_);
    dressed->setPosIndex(index_);
    dressed->loadCardInfo();
    dressed->showCardInfo(type);
    // The fallen state is not handed on, so showCardInfo has dressed the copy as a living card and
    // cleared any marks. The ghost look therefore has to come after it.
    if (isDead()) {
        dressed->showGhostState(true);
        dressed->playCardFadeEffect(0.1f, ghostly);
    }
    return copy;
}

} // namespace UI
