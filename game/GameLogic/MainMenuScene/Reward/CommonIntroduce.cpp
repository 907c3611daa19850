/*
 * Fills a title and a text from the introduction handler when the layer is shown, and clears the
 * handler's data when it is hidden. Whoever opens the layer must therefore set the data before
 * each opening.
 */
#include "names/CommonIntroduce.h"
#include "game/DBManager/interface/ICommonIntroduceHandler.h"
#include "game/UILayer/Screen.h"

namespace UI {

namespace {

// Explains a feature, in the words of whoever opens it.
class CommonIntroduceLayer : public ModelLayerBase {
    void onLayerShow(engine::Object*, engine::Object*) override
    {
        // Without data the labels keep what they had.
        if (const DB::CommonIntroduceData* data = introduction_->getIntroduceData(); ENGINE_CHECK(data))
            showCommonIntroduce(*data);
    }

    void showCommonIntroduce(const DB::CommonIntroduceData& data)
    {
        setLabelString(CommonIntroduce::Title, data.getTitle());
        setLabelString(CommonIntroduce::Content, data.getContent());
    }

    void onLayerHide() override { introduction_->clearDataAndType(); }

    DB::ICommonIntroduceHandler* const introduction_ = DB::handler<DB::ICommonIntroduceHandler>();
};

} // namespace

REGISTER_LAYER("CommonIntroduce", CommonIntroduceLayer)

} // namespace UI
