#pragma once

#include "engine/draw/Node.h"
#include "game/UILayer/PageScreens.h"
#include "game/base/NotificationManager.h"

#include <vector>

namespace UI {

class LayerBase;

// Everything that lies over the scenes and outlives them: boxes, notices, the spinner, the tutorial. Each is
// a layer of the layout "AlertScene" that is made when it is first shown and ends with its hideLayer. A new
// one is its class, its layout and a line in the table of places.
class NotificationNode : public Base::Singleton<NotificationNode>,
                         public PageScreens,
                         public ObserverProtocol {
public:
    void init() override;
    void initNode();
    void unInitNode();

    // Null while there is none.
    LayerBase* find(const std::string& layer) const;
    void destroy(const std::string& layer);

    void showMovingText(const std::string& text) override;
    // From the left edge instead.
    void updateShowMovingText(const std::string& text);
    void showParadeMessageText(const std::string& text) override;
    // News that run through a window: in the place of what runs, or behind it.
    void showScrollText(const std::string& text, engine::Color color);
    void appendScrollText(const std::string& text, engine::Color color);

    void ShowMessageBox(const Question& question) override;
    void ShowFullBagBox(const Question& question) override;
    // Explains a feature; its `buttons` are 256 + the number of the topic.
    void ShowSysGuideBox(const Question& question);
    // Tells of an achievement and goes by itself.
    void ShowAchiveUpdate(const Question& question);
    // Without an answer.
    void destroyMsgBoxs();
    // Those whether to try the connection again, when it has answered them itself.
    void closeQuestionsAbout(unsigned connection);

    RequestSpinner& getLoadingLayer() override;

    void showLoadingSceneLayer() override;
    void destroyLoadingSceneLayer() override;
    void showPvpLoading() override;
    void destroyPvpLoading() override;
    void showbuyStrengLayer() override;
    void showSpeakerInputLayer() override;

    void showNoviceWizardLayer(int step, int subStep) override;
    void showSystemGuideLayer(int step) override;
    std::vector<unsigned> getSysGuideCount() const override;
    int getSystemCardUpIndex() const override;
    void showFightTalkLayer(int scene, int moment) override;
    void showDuplicationPlotLayer(unsigned battle) override;

    void showCOEquipLayer(unsigned equipId) override;
    void showCOStarStoneLayer(unsigned short itemId, unsigned short starLevel) override;
    void showCOCardLayer(unsigned cardId) override;
    void showCStrengCardLayer(DB::CardInfo* before, DB::CardInfo* after) override;
    void showReincarnaCardLayer(DB::CardInfo* before, DB::CardInfo* after) override;

    // Short lines of one of the kinds 1 to 3.
    bool showRemind(int kind, const std::string& text);

    // Every overlay hears every message; none takes one.
    bool onReceiveNotifyMsg(NotificationMsg* msg) override;

private:
    LayerBase& show(const std::string& layer);
    LayerBase& create(const std::string& layer);
    template <class Layer> Layer& show(const std::string& layer) { return dynamic_cast<Layer&>(show(layer)); }
    std::vector<engine::RefPtr<LayerBase>> overlays() const;
    void endGame();
    void ask(const std::string& box, const Question& question);

    engine::RefPtr<engine::Node> root_;
};

} // namespace UI
