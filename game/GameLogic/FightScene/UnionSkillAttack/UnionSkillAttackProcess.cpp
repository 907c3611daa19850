/*
 * Plays a joint attack as a chain of callbacks. processSkill collects the cards and their skills,
 * then the originator talks, the responders answer, and the last answer starts the darkening.
 * After that the skills run one at a time: playNext starts one and onSkillPlayFinish moves on to
 * the next, until the cards go back to their normal order and the record is finished. A callback
 * that finds no record_ does nothing, so record_ marks whether an attack is running.
 */
#include "game/GameLogic/FightScene/UnionSkillAttack/UnionSkillAttackProcess.h"

#include "engine/actions/Action.h"
#include "engine/base/Log.h"
#include "game/DBManager/common/Battle/BattleAttackData.h"
#include "game/DBManager/common/DBHandlerManager.h"
#include "game/GameLogic/FightScene/SkillManager/SkillManager.h"
#include "names/tables/SkillDataBase.h"
#include "names/texts/Gank.h"

namespace Fight {

constexpr int darkTag = 100;
constexpr unsigned char places = 6;

bool UnionSkillAttackProcess::start(UI::IFightDelegate* fight)
{
    if (!AttackProcess::start(fight) || !ENGINE_CHECK(battlefield()))
        return false;
    dark_ = darkness(*battlefield(), darkTag);
    return true;
}

void UnionSkillAttackProcess::clear()
{
    AttackProcess::clear();
    originator_ = nullptr;
    responders_.clear();
    skills_.clear();
    count_ = 0;
}

bool UnionSkillAttackProcess::analyse(DB::BattleDataBase* record)
{
    auto* attack = dynamic_cast<DB::BattleAttackData*>(record);
    originator_ = attack && fight_ ? fight_->getCardByIndex(attack->cardIndex, attack->myCard) : nullptr;
    if (!originator_ || !SkillDataBase::find(attack->skillId))
        return false;
    // The attack itself is the first skill, so responders_[i] belongs to skills_[i + 1]. A
    // sub-step without an active card enters neither list, which keeps the two in step.
    skills_.push_back(attack);
    for (const auto& sub : attack->subSteps)
        if (auto* skill = dynamic_cast<DB::BattleSkillData*>(sub.get()))
            if (UI::CardStruct* card = activeCard(skill->cardIndex, skill->myCard)) {
                skills_.push_back(skill);
                responders_.push_back(card);
            }
    if (responders_.empty())
        engine::log(engine::LogLevel::Error,
            "--m_vctUnionResponser.size() < 1, skillId=%d, isMyCard=%d,CardIndex=%d",
            static_cast<int>(attack->skillId), attack->myCard, attack->cardIndex);
    return !responders_.empty();
}

bool UnionSkillAttackProcess::processSkill(DB::BattleDataBase* record)
{
    clear();
    if (!analyse(record)) {
        clear();
        return false;
    }
    record_ = record;
    if (dark_) {
        // The previous attack left the node at opacity 255, so each new one has to set the
        // starting value again.
        dark_->tint().setOpacity(darkOpacity);
        dark_->setVisible(true);
    }
    originator_->toHigherZOrder();
    originator_->showTalkText(
        DB::text(Texts::GankOriginatorTalk), { this, &UnionSkillAttackProcess::letRespondersAnswer });
    return true;
}

void UnionSkillAttackProcess::letRespondersAnswer()
{
    // Looping over a copy keeps the iteration valid even if responders_ changes while the cards
    // begin to talk.
    for (const auto& responder : std::vector(responders_)) {
        responder->toHigherZOrder();
        responder->showTalkText(
            DB::text(Texts::GankResponderTalk), { this, &UnionSkillAttackProcess::onAnswered });
    }
}

void UnionSkillAttackProcess::onAnswered()
{
    // With three responders the first two answers stop here at counts 1 and 2, and the third goes
    // on.
    if (!record_ || ++count_ < responders_.size())
        return;
    // From here on the same counter is the index into skills_.
    count_ = 0;
    liftTargets();
    const auto play = engine::call(this, &UnionSkillAttackProcess::playSkills);
    if (dark_)
        dark_->run(engine::sequence({ engine::fadeTo(0.5f, 255), engine::delay(0.2f), play }));
    else
        playSkills();
}

void UnionSkillAttackProcess::liftTargets()
{
    for (const auto& skill : skills_)
        for (const DB::DamageData& entry : skill->damages)
            if (UI::CardStruct* card = fight_->getCardByIndex(entry.cardIndex, entry.myCard))
                card->toHigherZOrder();
}

void UnionSkillAttackProcess::playSkills()
{
    if (!record_)
        return;
    originator_->hideTalkText();
    for (const auto& responder : responders_)
        responder->hideTalkText();
    playNext();
}

void UnionSkillAttackProcess::playNext()
{
    // The local reference keeps the step alive during the call, even if skills_ is cleared
    // meanwhile.
    const engine::RefPtr<DB::BattleSkillData> skill = skills_[count_];
    // A refused skill brings no callback, so the end is reported here; otherwise the chain would
    // stop at a card that cannot act.
    if (!Skill::SkillManager::getInstance()->playSkill(skill.get(), this))
        onSkillPlayFinish();
}

bool UnionSkillAttackProcess::onSkillPlayFinish()
{
    if (!record_)
        return true;
    if (++count_ < skills_.size()) {
        playNext();
        return true;
    }
    // Both sides are reset in full, 2 times 6 places, so nobody has to remember which cards were
    // lifted as originator, responder or target.
    for (const bool mySide : { true, false })
        for (unsigned char place = 0; place < places; ++place)
            if (UI::CardStruct* card = fight_->getCardByIndex(place, mySide))
                card->toNormalZOrder();
    if (dark_) {
        dark_->stopActions();
        dark_->setVisible(false);
    }
    return finishRecord();
}

} // namespace Fight
