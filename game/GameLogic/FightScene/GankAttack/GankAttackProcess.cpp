/*
 * Plays one recorded gang attack as a chain of callbacks. processSkill sorts the record into cards
 * and steps and starts the spotlight; a banner, the originator's call and the responders' answers
 * follow. The steps then run one at a time through SkillManager or MoveAttackProcess, each
 * reporting back to onSkillPlayFinish, and a result banner ends the record. Where an animation
 * cannot start, its successor is called directly so that the chain goes on. Callbacks that find
 * record_ null do not carry the chain further.
 */
#include "game/GameLogic/FightScene/GankAttack/GankAttackProcess.h"

#include "engine/actions/Action.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Sprite.h"
#include "game/DBManager/common/Battle/BattleAttackData.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/GameLogic/FightScene/Effects.h"
#include "game/GameLogic/FightScene/MoveAttackProcess.h"
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/UIManager.h"
#include "game/base/ScreenPlace.h"
#include "names/texts/Gank.h"

#include <algorithm>

namespace Fight {

// Banners at 100 lie above the spotlight at 30. The tags let a later stage remove a node that an
// earlier one added, without keeping a pointer to it.
constexpr int spotlightTag = 101, dimTag = 102, darkZ = 30, bannerZ = 100;
constexpr int originatorShineTag = 1005, targetShineTag = 1006;
constexpr engine::Color black{ 0, 0, 0 };

bool GankAttackProcess::start(UI::IFightDelegate* fight)
{
    if (!AttackProcess::start(fight) || !ENGINE_CHECK(battlefield()))
        return false;
    // Made once per start and only shown and hidden for each record. dim_ is a weak pointer, so
    // later uses test it first.
    dim_ = darkness(*battlefield(), dimTag);
    return true;
}

// The counters must go back to 0 along with the lists: spoken_ is measured against responders_ and
// step_ indexes steps_, so leftovers would skip answers or steps of the next record.
void GankAttackProcess::clear()
{
    AttackProcess::clear();
    originator_ = target_ = nullptr;
    responders_.clear();
    supporters_.clear();
    steps_.clear();
    spoken_ = step_ = 0;
}

// Sorts the record into originator, target, responders and steps. It fails on another record type,
// on a missing originator or target, and when no responder or no step remains. A failure can leave
// members half filled, which is why processSkill clears again.
bool GankAttackProcess::analyse(DB::BattleDataBase* record)
{
    auto* attack = dynamic_cast<DB::BattleAttackData*>(record);
    originator_ = attack ? activeCard(attack->cardIndex, attack->myCard) : nullptr;
    target_ = attack ? activeCard(attack->beGank, !attack->myCard) : nullptr;
    if (!originator_ || !target_)
        return false;
    // The originator is left out even if listed among the fellows, so he does not answer his own
    // call.
    for (const unsigned char place : attack->fellows)
        if (UI::CardStruct* fellow = activeCard(place, attack->myCard); fellow && originator_ != fellow)
            responders_.emplace_back(fellow);
    // Steps whose actor has no active card are dropped now; playSkill looks the actor up again
    // when the step's turn comes.
    for (const auto& step : attack->subSteps)
        if (activeCard(step->cardIndex, step->myCard))
            steps_.push_back(step);
    return !responders_.empty() && !steps_.empty();
}

bool GankAttackProcess::processSkill(DB::BattleDataBase* record)
{
    clear();
    if (!analyse(record)) {
        clear();
        return false;
    }
    record_ = record;
    playForever(originator_->getCardRoot(),
        UI::UIManager::loadAnimateWithClientSpriteConfig("GankOriginatorShineSprite"),
        { .tag = originatorShineTag });
    const auto shine = UI::UIManager::loadAnimateWithClientSpriteConfig("GankTargetShineSprite");
    if (playForever(target_->getCardRoot(), shine, { .z = 100, .tag = targetShineTag }))
        shine->run(engine::repeatForever(
            engine::sequence({ engine::scaleTo(0.3f, 1.2f), engine::scaleTo(0.3f, 1) })));
    originator_->toHigherZOrder();
    target_->toHigherZOrder();
    playTargetFocusEffect();
    return true;
}

// The dark closes in on the target.
void GankAttackProcess::playTargetFocusEffect()
{
    static constexpr float hole = 128;
    const engine::Size field = Base::getStandardWinSize();
    const engine::Point middle = target_->getCardPosition();
    // The picture shrinks around this anchor, and the position is shifted so that it ends centred
    // on the target. With a field width of 960 and a target at x 240, the anchor is 0.25 and the
    // position 208; at the final width of 128 the hole spans 176 to 304, whose middle is 240. At
    // the starting scale of 1.2 it spans -80 to 1072 and covers the whole width.
    const engine::Point anchor{ middle.x / field.width, middle.y / field.height };

    const auto light = engine::NineSlice::fromFile("game_data/png/black.png");
    if (!light)
        return onTargetFocusFinish();
    light->setSize(field);
    light->setAnchor(anchor);
    light->setPosition(middle + (anchor - engine::Point{ 0.5f, 0.5f }) * hole);
    light->setScale(1.2f);
    const auto spotlight = engine::make<engine::StencilNode>();
    spotlight->setStencil(light);
    // Inverted, the stencil lets the black layer show only outside the picture, so the shrinking
    // picture acts as a closing hole.
    spotlight->setInverted(true);
    spotlight->setThreshold(0.05f);
    spotlight->add(engine::make<engine::ColorLayer>(black, 128, field));
    battlefield()->add(spotlight, darkZ, spotlightTag);
    light->run(engine::sequence({ engine::scaleTo(0.5f, hole / field.width, hole / field.height),
        engine::delay(0.3f), engine::call(this, &GankAttackProcess::onTargetFocusFinish) }));
}

// Swaps the spotlight for the even darkness of dim_, which stays until the result. The originator
// loses his shine here, while the target keeps his until playGankResultEffect.
void GankAttackProcess::onTargetFocusFinish()
{
    if (!record_)
        return;
    battlefield()->removeChild(spotlightTag);
    if (dim_)
        dim_->setVisible(true);
    originator_->getCardRoot()->removeChild(originatorShineTag);
    playBanner("GankStartSwfEffect", 32, 0.3f, &GankAttackProcess::letOriginatorSpeak);
}

// Plays a banner in the middle of the field and goes on with ended when it is over, or at once if
// it cannot play. The sound runs on its own timer, so its delay does not hold up the banner.
void GankAttackProcess::playBanner(
    const char* key, unsigned sound, float soundDelay, void (GankAttackProcess::*ended)())
{
    battlefield()->run(engine::sequence({ engine::delay(soundDelay),
        engine::call([sound] { AudioVarnInstance::shareInstance()->playCommonMusic(sound); }) }));
    if (!playOnce(battlefield(), UI::UIManager::loadAnimateWithClientSpriteConfig(key),
            { .position = onField(0.5f, 0.5f), .z = bannerZ }, { this, ended }))
        (this->*ended)();
}

// --- Speeches ---------------------------------------------------------------------------------------------

void GankAttackProcess::letOriginatorSpeak()
{
    if (record_)
        originator_->showTalkText(DB::text(Texts::GankCall, target_->getCardName()),
            { this, &GankAttackProcess::letRespondersSpeak });
}

void GankAttackProcess::letRespondersSpeak()
{
    if (!record_)
        return;
    originator_->hideTalkText();
    // The loop runs over a copy, so it stays valid even if a callback leads to clear and empties
    // responders_ meanwhile.
    for (const auto& responder : Cards(responders_)) {
        responder->toHigherZOrder();
        responder->showCardInfo(UI::ShowFighting);
        responder->showTalkText(
            DB::text(Texts::GankAnswer), { this, [this, responder] { onResponderSpoke(*responder); } });
    }
}

void GankAttackProcess::onResponderSpoke(UI::CardStruct& responder)
{
    responder.hideTalkText();
    // All answers run side by side and only the last one goes on. With three responders the first
    // two calls bring spoken_ to 1 and 2 and return; the third makes it 3 and starts the steps.
    if (!record_ || ++spoken_ < responders_.size())
        return;
    originator_->updateBuffForBattle(*record_);
    playSkill();
}

// --- The steps --------------------------------------------------------------------------------------------

bool GankAttackProcess::takesPart(const UI::CardStruct* card) const
{
    // Supporters count from the moment transport adds them, so a supporter's own skill is accepted
    // once he has been brought in.
    const auto has = [card](const Cards& cards) {
        return std::ranges::any_of(cards, [card](const auto& each) { return each == card; });
    };
    return originator_ == card || target_ == card || has(responders_) || has(supporters_);
}

// Plays the step at step_ without advancing it; only onSkillPlayFinish does that. This lets
// transport come back here for the same step.
void GankAttackProcess::playSkill()
{
    // An own reference keeps the step alive should playing it end the record and empty steps_.
    const engine::RefPtr<DB::BattleDataBase> step = steps_[step_];
    UI::CardStruct* card = activeCard(step->cardIndex, step->myCard);
    // A negative support means that the step brings nobody. Otherwise the number is a place on the
    // target's side, not on the actor's.
    if (card && step->support >= 0) {
        UI::CardStruct* supporter =
            activeCard(static_cast<unsigned char>(step->support), target_->isMyCard());
        // Only a supporter not yet in supporters_ makes an entrance; on the second pass he is
        // found there and the step itself plays.
        if (supporter && std::ranges::find(supporters_, engine::RefPtr(supporter)) == supporters_.end())
            return transport(supporter);
        // If the named supporter has no active card, clearing card makes both branches below
        // refuse the step, so it is skipped.
        if (!supporter)
            card = nullptr;
    }
    bool plays = false;
    if (auto* skill = dynamic_cast<DB::BattleSkillData*>(step.get()))
        plays = card && takesPart(card) && Skill::SkillManager::getInstance()->playSkill(skill, this);
    else if (auto* move = dynamic_cast<DB::BattleMoveData*>(step.get()))
        plays = card && MoveAttackProcess::getInstance()->processMove(move, this);
    // A step that was taken reports back later; a refused one never will, so it is counted as
    // finished here. Several refusals in a row nest one call deeper each.
    if (!plays)
        onSkillPlayFinish();
}

// The step that brought the supporter is played again once he has spoken.
void GankAttackProcess::transport(const engine::RefPtr<UI::CardStruct>& supporter)
{
    // He must be listed before anything plays, or playSkill would bring him in again without end.
    supporters_.push_back(supporter);
    supporter->toHigherZOrder();
    supporter->hideCardInfo();
    AudioVarnInstance::shareInstance()->playCommonMusic(65);
    if (!playOnce(supporter->getCardRoot(),
            UI::UIManager::loadAnimateWithClientSpriteConfig("GankSupporter_Transport"), {},
            { this, [this, supporter] { letSupporterSpeak(supporter); } }))
        letSupporterSpeak(supporter);
}

void GankAttackProcess::letSupporterSpeak(const engine::RefPtr<UI::CardStruct>& supporter)
{
    if (!record_)
        return;
    // Brings back the card info that transport hid for the entrance.
    supporter->showCardInfo(UI::ShowFighting);
    supporter->showTalkText(
        DB::text(Texts::GankSupport, target_->getCardName()), { this, [this, supporter] {
                                                                   supporter->hideTalkText();
                                                                   if (record_)
                                                                       playSkill();
                                                               } });
}

// Moves to the next step or, after the last, to the result. With three steps, step_ values 1 and 2
// play on and 3 ends the attack. Once record_ is null, a late report changes nothing.
bool GankAttackProcess::onSkillPlayFinish()
{
    if (!record_)
        return true;
    if (++step_ < steps_.size())
        playSkill();
    else
        playGankResultEffect();
    return true;
}

// --- The end ----------------------------------------------------------------------------------------------

void GankAttackProcess::lowerAll()
{
    // Undoes the toHigherZOrder calls of processSkill, letRespondersSpeak and transport. A card
    // raised anywhere else in this attack must be in one of these members to be lowered again.
    originator_->toNormalZOrder();
    target_->toNormalZOrder();
    for (const Cards& cards : { responders_, supporters_ })
        for (const auto& card : cards)
            card->toNormalZOrder();
}

void GankAttackProcess::playGankResultEffect()
{
    target_->getCardRoot()->removeChild(targetShineTag);
    lowerAll();
    if (dim_)
        dim_->setVisible(false);
    // The banner speaks from the player's view: the death of his own card is a failed defence,
    // that of an enemy card a successful attack. The sound depends only on whether the target
    // died.
    const bool mine = target_->isMyCard(), dead = target_->isDead();
    const char* banner = mine ? (dead ? "GankResult_DefenseFailed" : "GankResult_DefenseSucceed")
                              : (dead ? "GankResult_GankSucceed" : "GankResult_GankFailed");
    playBanner(banner, dead ? 67 : 68, 0, &GankAttackProcess::onResultShown);
}

void GankAttackProcess::onResultShown()
{
    finishRecord();
}

} // namespace Fight
