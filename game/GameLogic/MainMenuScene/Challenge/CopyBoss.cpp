/*
 * Lists the stories of the special difficulty and leads into the one that is chosen. The request
 * goes out on init, and the list stays empty until StoriesArrived fills stories_, cut behind the
 * first story that isn't open. Rows and taps both reach into that vector by index, so its order is
 * the order on the page.
 */
#include "names/CopyBoss.h"
#include "game/DBManager/interface/CampaignMessages.h"
#include "game/DBManager/interface/IDuplicationHandler.h"
#include "game/DBManager/interface/IGuideHander.h"
#include "game/UILayer/Screen.h"
#include "names/tables/PlayConfigDataBase.h"
#include "names/texts/Script.h"

#include <algorithm>

namespace UI {

constexpr engine::Color openName{ 74, 44, 24 }, closedName{ 166, 166, 166 };

namespace {

// The entrance to the special battles. Their map leads back here.
class BossHomeLayer : public UILayerBase {
    void onInit() override
    {
        UILayerBase::onInit();
        campaign_->onRequestDupScriptInfo(DB::specialDifficulty);
        setList(CopyBoss::Stories,
            { .count = [this] { return static_cast<int>(stories_.size()); },
                .fill = [this](KsTableViewCell& cell, int story) { showStory(cell, story); } });
    }

    // While a guide points at a story, the list stays where it is.
    void onEnterLayer() override
    {
        UILayerBase::onEnterLayer();
        const bool isGuided = DB::handler<DB::IGuideHander>()->getSysFlag();
        // Set at each entering, not just once, because a guide may have begun or ended since.
        getTableViewById(CopyBoss::Stories)->list().setTouchScrolls(!isGuided);
    }

    // All that are open, and the next one.
    void onStoriesArrived()
    {
        stories_ = campaign_->onGetDupScriptData();
        // Status 1 counts as open. With the statuses 1, 1, 0, 0 the first closed one is at index
        // 2, and the erase starts at 3, so three stories stay.
        const auto closed =
            std::ranges::find_if(stories_, [](const DB::DupScriptData& story) { return story.status != 1; });
        // When all are open, find_if gives end(), and stepping past that would be undefined.
        if (closed != stories_.end())
            stories_.erase(closed + 1, stories_.end());
        onRunHouseOpenAction(CopyBoss::Stories);
    }

    void showStory(const KsTableViewCell& cell, int index) const
    {
        const DB::DupScriptData& story = stories_[static_cast<std::size_t>(index)];
        const auto row = PlayConfigDataBase::find(story.id);
        const bool isOpen = story.status != 0;
        cell.setLabelString(CopyBoss::Name, DB::text(row.nameId()));
        cell.getLabelById(CopyBoss::Name)->setColor(isOpen ? openName : closedName);
        cell.changeImageById(CopyBoss::Picture, row.banner());
        cell.getImageById(CopyBoss::Picture)->setImageGray(!isOpen);
        cell.getImageById(CopyBoss::Frame)->setImageGray(!isOpen);
        cell.showCtrlById(CopyBoss::Passed, story.pass != 0);
        // newest() gives a single index or -1, so at most one row carries the mark.
        cell.getSubScriptById(CopyBoss::New)->showNew(index == newest());
        cell.showCtrlById(CopyBoss::Go, isOpen);
        cell.showCtrlById(CopyBoss::Closed, !isOpen);
        cell.setLabelString(CopyBoss::Closed, DB::text(Texts::ScriptLocked, DB::text(row.unlockNameId())));
    }

    // The last open one, until it is passed; else none.
    int newest() const
    {
        // After the cut only the last story can be closed, so looking at the back is enough. With
        // 1, 1, 0 last is 2 and open is 1, which counts as new while its pass is 0. An empty list
        // gives -1, which matches no row.
        const int last = static_cast<int>(stories_.size()) - 1;
        const int open = last >= 0 && stories_.back().status != 1 ? last - 1 : last;
        return open >= 0 && stories_[static_cast<std::size_t>(open)].pass == 0 ? open : -1;
    }

    void onButtonClicked(ControlId id, const char*, int index) override
    {
        if (id == CopyBoss::Back)
            return leavePage();
        // The index is checked against the present size before stories_ is read with it.
        if (id != CopyBoss::Enter || index >= static_cast<int>(stories_.size()))
            return;
        const DB::DupScriptData& story = stories_[static_cast<std::size_t>(index)];
        // A story that isn't open gets a hint with the name from its unlockNameId, and the page
        // stays.
        if (story.status != 1)
            return screens().showMovingText(DB::text(
                Texts::ScriptLockedHint, DB::text(PlayConfigDataBase::find(story.id).unlockNameId())));
        // The handler is told of the choice before the page changes, since showUI carries only the
        // page. The cast leaves room for story ids up to 255.
        campaign_->visitStory(
            { .difficulty = DB::specialDifficulty, .story = static_cast<unsigned char>(story.id) });
        showUI(PageCopyMain);
    }

    bool onReceiveNotifyMsg(NotificationMsg* msg) override
    {
        // New stories replace the vector and are cut again; new battles only redraw the rows from
        // the stories at hand.
        if (msg->id == DB::StoriesArrived)
            onStoriesArrived();
        else if (msg->id == DB::BattlesArrived)
            reloadLists();
        return false;
    }

    DB::IDuplicationHandler* const campaign_ = DB::handler<DB::IDuplicationHandler>();
    std::vector<DB::DupScriptData> stories_;
};

} // namespace

REGISTER_LAYER("CopyBoss", BossHomeLayer)

} // namespace UI
