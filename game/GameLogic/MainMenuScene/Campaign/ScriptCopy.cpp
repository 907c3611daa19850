/*
 * Lets the player choose a difficulty tab and then one of up to five stories, drawn from what the
 * campaign handler holds. onInstall sends the requests, and the messages that arrive in
 * onReceiveNotifyMsg do the rest: open states lead to the choice of a tab, and stories fill the
 * places. The chosen tab, kept in tab_, decides which stories are read, which pictures are used
 * and which story number a click hands on. The marker, the arrows and the fly-in share the resting
 * positions that are read on install.
 */
#include "names/ScriptCopy.h"
#include "game/DBManager/interface/CampaignMessages.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/DBManager/interface/IPlayerInfoHandler.h"
#include "game/DBManager/interface/IUpgradeGiftHandler.h"
#include "game/DBManager/interface/PlayerMessages.h"
#include "game/GameLogic/MainMenuScene/Campaign/BonusCountdown.h"
#include "game/GameLogic/icons/IconParts.h"
#include "game/GameLogic/motion/FlyAngle.h"
#include "game/Kestrin/Sprite/KSSpriteAnimate.h"
#include "game/UILayer/Screen.h"
#include "game/UIManager/AudioVarnInstance.h"
#include "game/UIManager/UIManager.h"
#include "names/tables/PlayConfigDataBase.h"
#include "names/tables/SysNoviceDataBase.h"
#include "names/texts/Elite.h"
#include "names/texts/Story.h"
#include "names/texts/Tab.h"

namespace UI {

// The index is the tab and the value its difficulty, so tab 2 stands for difficulty 3. Keep the
// two apart: the handler is asked by difficulty, the controls by tab.
constexpr int difficultyOfTab[] = { 1, 2, 3, 4, DB::eliteDifficulty };
constexpr int eliteTab = 4, storiesOfPage = 5;
constexpr unsigned char specialBattles = 12; // the number of the feature
constexpr AudioCommonType openedSound = 17;
constexpr int openedTag = 13, openedZ = -2;
constexpr float pageWidth = 640, driftSeconds = 64;

namespace {

// The campaign's entrance: the player picks a difficulty, and one of its stories.
class DuplicationScript : public UILayerBase {
    void onInstall() override
    {
        UILayerBase::onInstall();
        onRunUpDownOpenAction();
        for (int tab = 0; tab <= eliteTab; ++tab)
            getButtonById(ScriptCopy::Tab[tab])->setString(difficultyName(tab));
        // The positions are read before a story has been animated. Read later, they could catch a
        // story in mid-flight, and arrows and marker would then be set by a wrong place.
        for (int place = 0; place < storiesOfPage; ++place)
            places_[place] = getControllById(ScriptCopy::Story[place])->position();
        getSubScriptById(ScriptCopy::Special)->setString("N");
        showSpecial();
        for (const auto clouds : { ScriptCopy::Clouds, ScriptCopy::NextClouds[0], ScriptCopy::NextClouds[1] })
            drift(*getControllById(clouds));
        // Tabs and stories are not filled here; showDifficulties and showStories do it once their
        // messages come in.
        campaign_->onRequestDupDiffOpenState();
        campaign_->onRequestDupJingyingLeftNum(); // a fight may have changed it
        DB::handler<DB::IPlayerInfoHandler>()->onRequestExpLeftTime();
    }

    // The button needs both a challenge left and the opened feature. It is set on install from the
    // number in hand and again when that number changes.
    void showSpecial()
    {
        showCtrlById(ScriptCopy::Special,
            campaign_->onGetDupLeftNum() > 0
                && DB::handler<DB::IUpgradeGiftHandler>()->isSystemOpened(specialBattles));
    }

    // The name is the subtitle of the first story in the table that has this difficulty. Without
    // such a story it is empty.
    static std::string difficultyName(int tab)
    {
        for (const auto story : PlayConfigDataBase::all())
            if (story.difficulty() == difficultyOfTab[tab])
                return DB::text(story.subtitleId());
        return {};
    }

    // The clouds move one page width and then jump back to the position they had when this was
    // called. Without the jump each round would carry them another 640 further away.
    static void drift(KsControllBase& clouds)
    {
        clouds.run(engine::repeatForever(engine::sequence(
            { engine::moveBy(driftSeconds, { pageWidth, 0 }), engine::place(clouds.position()) })));
    }

    void askAnew() override { campaign_->onRequestDupJingyingLeftNum(); }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        switch (msg->id) {
        case DB::DifficultiesArrived:
            showDifficulties();
            break;
        case DB::StoriesArrived:
            showStories();
            break;
        case DB::ChallengesLeftChanged:
            showSpecial();
            break;
        case DB::ExpItemTimeArrived:
            bonus_.start();
            break;
        }
        return false;
    }

    // --- Difficulties -------------------------------------------------------------------------------------
    bool isOpen(int tab) const
    {
        const auto& states = campaign_->onGetDupDiffOpenStateData();
        // Fewer states than tabs means that the rest are closed, so while the list is empty each
        // tab counts as closed.
        return tab < static_cast<int>(states.size()) && states[tab].open;
    }

    // Of the normal campaign.
    int lastOpenTab() const
    {
        // Tab 0 is the answer even if nothing is open. The highest open tab wins despite gaps:
        // with 0, 1 and 3 open the result is 3.
        int last = 0;
        for (int tab = 0; tab < eliteTab; ++tab)
            if (isOpen(tab))
                last = tab;
        return last;
    }

    void showDifficulties()
    {
        // The first tab and the elite tab have no closed cover, so TabClosed starts with tab 1 and
        // its index is one lower.
        for (int tab = 1; tab < eliteTab; ++tab)
            showCtrlById(ScriptCopy::TabClosed[tab - 1], !isOpen(tab));
        // The remembered difficulty is turned back into a tab, for example 3 into tab 2. One that
        // is not in the table falls back to the newest open tab.
        const int difficulty = campaign_->onGetOpenScriptDiff();
        const auto* tab = std::ranges::find(difficultyOfTab, difficulty);
        const bool isKnown = tab != std::end(difficultyOfTab);
        if (difficulty > DB::eliteDifficulty)
            campaign_->onSetOpenScriptDiff(0);
        // The guide goes before the remembered choice, because the story it points at must be on
        // screen.
        if (isGuidedToFirstTab())
            onSetDupHardButtonState(0);
        else
            onSetDupHardButtonState(isKnown ? static_cast<int>(tab - difficultyOfTab) : lastOpenTab());
    }

    // A guide that points at a story means the first difficulty.
    bool isGuidedToFirstTab() const
    {
        // Both must hold: a guide is flagged, and its present step belongs to this layer.
        const auto* guides = DB::handler<DB::IGuideHander>();
        const auto step = SysNoviceDataBase::find(static_cast<unsigned>(guides->getSystemGuidStep()));
        return guides->getSysFlag() && layerName() == step.layer();
    }

    // Switches to a tab, whether by click or by showDifficulties. tab_ has to be set first, since
    // isElite and stories read it further down.
    void onSetDupHardButtonState(int chosen)
    {
        tab_ = chosen;
        for (int tab = 0; tab <= eliteTab; ++tab) {
            // The chosen tab's button is disabled, so a second click cannot load the same tab
            // again.
            enableCtrlById(ScriptCopy::Tab[tab], tab != chosen);
            showCtrlById(ScriptCopy::TabMark[tab], tab == chosen);
        }
        const int newest = lastOpenTab();
        for (int tab = 1; tab < eliteTab; ++tab)
            if (KsAnimationControll* light = getAnimationById(ScriptCopy::TabNew[tab - 1])) {
                // The newest open tab glows to draw the player there, unless he is on it or on the
                // elite tab. With tabs 0 to 2 open and tab 0 chosen, tab 2 glows; with just tab 0
                // open, none does.
                light->setVisible(!isElite() && tab == newest && tab != chosen);
                light->startAnimation({}, true);
            }
        IconParts::setPicture(
            getImageById(ScriptCopy::Background), isElite() ? "DupBgActivity" : "DupBgOther");

        const int difficulty = difficultyOfTab[chosen];
        // Elite stories are requested at each visit, even if some are in hand; those of other
        // difficulties are requested when the handler has none yet.
        if (isElite() || !campaign_->isHaveScriptInfo(difficulty)) {
            campaign_->onRequestDupScriptInfo(difficulty);
            return showStories(); // those of the tab before are no longer meant
        }
        campaign_->onSetOpenScriptDiff(difficulty);
        // Stories already in hand take the same way as newly arrived ones, through the message
        // that ends in showStories.
        notifyMsg(DB::StoriesArrived);
    }

    bool isElite() const { return tab_ == eliteTab; }

    // --- Stories ------------------------------------------------------------------------------------------
    const std::vector<DB::DupScriptData>& stories() const
    {
        // The result is a reference, so a difficulty without stories needs an empty list that
        // outlives the call.
        static const std::vector<DB::DupScriptData> none;
        const auto found = campaign_->getScriptInfo().find(difficultyOfTab[tab_]);
        return found == campaign_->getScriptInfo().end() ? none : found->second;
    }

    void showStories()
    {
        // The marker is hidden first and comes back if showStory finds the newest story on this
        // tab. Otherwise it would stay where the tab before had it.
        showCtrlById(ScriptCopy::Marker, false);
        onSetScriptArrow();
        for (int place = 0; place < storiesOfPage; ++place) {
            const bool isThere = place < static_cast<int>(stories().size());
            showCtrlById(ScriptCopy::Story[place], isThere);
            if (isThere)
                showStory(place);
        }
    }

    // Fills one place; the caller has checked that the story exists. Normal and elite pictures are
    // separate controls at each place, so one pair is shown and the other hidden.
    void showStory(int place)
    {
        const DB::DupScriptData& story = stories()[place];
        const bool isOpen = story.status != 0;
        const auto picture = (isElite() ? ScriptCopy::ElitePicture : ScriptCopy::Picture)[place];
        const auto frame = (isElite() ? ScriptCopy::EliteFrame : ScriptCopy::Frame)[place];
        showCtrlById(ScriptCopy::Picture[place], !isElite());
        showCtrlById(ScriptCopy::Frame[place], !isElite());
        showCtrlById(ScriptCopy::ElitePicture[place], isElite());
        showCtrlById(ScriptCopy::EliteFrame[place], isElite());
        changeImageById(picture, PlayConfigDataBase::find(story.id).banner());
        getImageById(picture)->setImageGray(!isOpen);
        getImageById(frame)->setImageGray(!isOpen);

        showCtrlById(ScriptCopy::Open[place], isOpen);
        showCtrlById(ScriptCopy::Closed[place], !isOpen);
        // A closed elite story shows its reason on the place itself. For a normal one the same
        // text appears when it is clicked.
        showCtrlById(ScriptCopy::ClosedText[place], !isOpen && isElite());
        setLabelString(ScriptCopy::ClosedText[place], closedText(place));
        showCtrlById(ScriptCopy::StarMark[place], !isElite());
        showCtrlById(ScriptCopy::Passed[place], story.pass != 0);
        setLabelStringWithFormat(ScriptCopy::Stars[place], "%d/%d", story.getStar, story.allStar);
        if (isOpen && isNewest(place))
            markNewest(place);
    }

    std::string closedText(int place) const
    {
        // The texts have consecutive numbers, one for each place, so place 2 takes the third one.
        return DB::text((isElite() ? Texts::EliteClosed1 : Texts::StoryClosed1) + place);
    }

    bool isNewest(int place) const
    {
        // An open story is the newest if the one after it is closed.
        if (place + 1 < static_cast<int>(stories().size()))
            return stories()[place + 1].status == 0;
        const auto open =
            std::ranges::count(campaign_->onGetDupDiffOpenStateData(), true, &DB::DupDiffState::open);
        // The last story has no successor, so its id is held against the open difficulties at five
        // stories each. Id 10 passes with two open, as 2 * 5 = 10, and fails with one. It still
        // passes with three, which is why markNewest looks at the tab as well.
        return open * storiesOfPage >= stories()[place].id;
    }

    // --- The way to the newest story ----------------------------------------------------------------------
    void markNewest(int place)
    {
        KsAnimationControll* marker = getAnimationById(ScriptCopy::Marker);
        const engine::Point end = places_[place];
        // The bobbing repeats forever, so it has to be stopped before the marker is moved again.
        marker->stopActions();
        marker->startAnimation({}, true);
        // The flag is cleared as it is used, so the opening plays once. The first place is left
        // out because the flight starts from the place before.
        if (campaign_->onGetOpenNewPlayFlag() && place > 0) {
            campaign_->onSetOpenNewPlayFlag(false);
            marker->setVisible(true);
            marker->setPosition(places_[place - 1]);
            // The story has landed after 0.1 + 0.15 seconds, so the marker, which waits 0.4, sets
            // off when its goal is already there.
            marker->run(engine::sequence(
                { engine::delay(0.4f), engine::moveTo(1, end), engine::call(this, [this] { bob(); }) }));
            return playOpening(place);
        }
        // On an earlier tab the last story can pass isNewest too. Returning here leaves the marker
        // hidden, as showStories had set it.
        if (!isElite() && tab_ != lastOpenTab())
            return;
        marker->setVisible(true);
        marker->setPosition(end);
        bob();
    }

    void bob()
    {
        // The reversed jump undoes the first one, so each round ends where it began and the marker
        // does not wander off.
        const auto jump = engine::jumpBy(2, { 0, 50 }, 2, 2);
        getControllById(ScriptCopy::Marker)
            ->run(engine::repeatForever(engine::sequence({ jump, jump->reversed() })));
    }

    // It flies in from the story before it.
    void playOpening(int place)
    {
        KsControllBase* story = getControllById(ScriptCopy::Story[place]);
        // Even places start 80 to one side and odd ones 80 to the other, so place 2 begins at its
        // position plus (-80, 90).
        const engine::Point way{ place % 2 == 0 ? -80.f : 80.f, 90 };
        const engine::Point end = places_[place];
        // It stays hidden for the first 0.1 seconds, while it is already moved and enlarged; the
        // flight then brings it back to its resting position and to scale 1.
        story->setVisible(false);
        story->setPosition(end + way);
        story->setScale(1.6f);
        story->run(engine::sequence({ engine::delay(0.1f), engine::show(),
            engine::together(
                { engine::moveTo(0.15f, end), engine::exponentialIn(engine::scaleTo(0.15f, 1)) }),
            engine::call(this, [story] { shine(*story); }) }));
    }

    static void shine(KsControllBase& story)
    {
        AudioVarnInstance::shareInstance()->playCommonMusic(openedSound);
        const auto light = UIManager::loadAnimateWithClientSpriteConfig("ScriptOpenAnimation");
        // A light left from an earlier opening is taken away by its tag, so that two do not lie on
        // one story.
        story.removeChild(openedTag);
        if (!light)
            return;
        // The light takes itself off the story from its own callback.
        light->setCallbackHandler([](engine::Node* node, const std::string&, int) { node->remove(); });
        light->start(false);
        story.add(light, openedZ, openedTag);
    }

    void onSetScriptArrow()
    {
        // Arrows are rebuilt at each redraw. The layer holds them in arrows_, so without this loop
        // those of the tab before would stay.
        for (const auto& arrow : arrows_)
            arrow->remove();
        arrows_.clear();
        // Each arrow belongs to the story it leads to, hence the start at 1: five stories give
        // four arrows, one story or none gives no arrow. The limit keeps the index within places_.
        for (int place = 1; place < static_cast<int>(std::min<std::size_t>(stories().size(), storiesOfPage));
             ++place) {
            const bool isOpen = stories()[place].status != 0;
            const auto arrow = UIManager::loadSpriteWithClientSpriteConfig(
                isOpen ? "CopyMainShineArrow" : "CopyMainGrayArrow");
            if (!arrow)
                return;
            const engine::Point from = places_[place - 1], to = places_[place];
            // The arrow stands halfway between two stories and is turned along the line from one
            // to the next.
            arrow->setPosition({ (from.x + to.x) / 2, (from.y + to.y) / 2 });
            arrow->setRotation(-Skill::calcFlyAngle(from, to));
            addChildToLayer(arrow);
            arrows_.push_back(arrow);
        }
    }

    // --- Buttons ------------------------------------------------------------------------------------------
    void onButtonClicked(ControlId id, const char*, int) override
    {
        for (int tab = 0; tab <= eliteTab; ++tab)
            if (id == ScriptCopy::Tab[tab])
                return onSetDupHardButtonState(tab);
        // The covers count from tab 1 and their texts from TabClosed2, so both use tab - 1.
        for (int tab = 1; tab < eliteTab; ++tab)
            if (id == ScriptCopy::TabClosed[tab - 1])
                return screens().showMovingText(DB::text(Texts::TabClosed2 + tab - 1));
        for (int place = 0; place < storiesOfPage; ++place) {
            if (id == ScriptCopy::Open[place])
                return openStory(place);
            if (id == ScriptCopy::Closed[place])
                return screens().showMovingText(closedText(place));
        }
    }

    void openStory(int place)
    {
        // Stories are numbered on across the tabs: place 3 of tab 2 is 2 * 5 + 3 + 1 = 14. The tab
        // is used here and not the difficulty, which would be one higher. The choice is handed
        // over before the page opens.
        campaign_->visitStory({ .difficulty = difficultyOfTab[tab_],
            .story = static_cast<unsigned char>(tab_ * storiesOfPage + place + 1) });
        showUI(PageCopyMain);
    }

    DB::IDuplicationHandler* const campaign_ = DB::handler<DB::IDuplicationHandler>();
    BonusCountdown bonus_{ *this, ScriptCopy::Bonus, ScriptCopy::BonusTime };
    engine::Point places_[storiesOfPage]; // where the stories stand, also while one flies in
    std::vector<engine::RefPtr<engine::Node>> arrows_;
    // The tab's index, not its difficulty; difficultyOfTab translates.
    int tab_ = 0;
};

} // namespace

REGISTER_LAYER("ScriptCopy", DuplicationScript)

} // namespace UI
