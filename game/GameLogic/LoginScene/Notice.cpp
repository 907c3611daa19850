#include "names/Notice.h"
#include "engine/lists/ScrollView.h"
#include "engine/text/Label.h"
#include "game/DBManager/interface/ISystemInfoHandler.h"
#include "game/UILayer/Screen.h"

namespace UI {

constexpr int boardTag = 1000, boardPriority = -40, paperTag = 20, paperZ = 10;
constexpr float textWidth = 400, titleSize = 30, contentSize = 25;
constexpr engine::Color ink{ 25, 22, 0 };

namespace {

// The news of the game over the login screen, one below the other.
class NoticeLayer : public ModelLayerBase {
    void onInstall() override
    {
        KsControllBase* area = getControllById(Notice::Area);
        board_ = engine::make<engine::ScrollView>(area->touchRect().size());
        board_->setDirection(engine::ScrollDirection::Vertical);
        board_->setAnchor({ 0.5f, 0.5f });
        board_->setPosition(area->touchRect().centre());
        area->add(board_, 0, boardTag);
        write();
    }

    void onEnterLayer() override { engine::touches().setPriority(*board_, boardPriority); }

    void write()
    {
        enum Type { Heading, TitleAndText, Text };
        auto* system = DB::handler<DB::ISystemInfoHandler>();
        float height = 0;
        std::vector<engine::RefPtr<engine::Label>> labels;
        const auto add = [&](const std::string& text, float size, engine::Align align) {
            const auto label = engine::make<engine::Label>(
                text, engine::TextStyle{ .size = size, .box = { textWidth, 0 }, .horizontal = align });
            label->tint().setColor(ink);
            label->setAnchor({ 0.5f, 1 });
            label->setPosition({ board_->viewSize().width / 2, -height });
            height += label->size().height;
            labels.push_back(label);
        };
        for (const DB::AdverticeData& notice : system->getAdvertice(true)) {
            if (notice.endDate < system->getServerTime())
                continue;
            switch (notice.type) {
            case Heading:
                if (notice.content.empty())
                    setHeading(notice.title);
                break;
            case TitleAndText:
                add(notice.title, titleSize, engine::Align::Middle);
                add(withLines(notice.content), contentSize, engine::Align::Middle);
                break;
            case Text:
                add(withLines(notice.content), contentSize, engine::Align::Start);
                break;
            }
        }
        pin(labels, std::max(height, board_->viewSize().height));
    }

    // On a paper as high as they are, at least as high as the board, which opens at its top.
    void pin(const std::vector<engine::RefPtr<engine::Label>>& labels, float height)
    {
        const engine::Size size{ board_->viewSize().width, height };
        const auto paper = engine::make<engine::ColorLayer>(engine::Color{ 255, 0, 0 }, 0, size);
        for (const auto& label : labels) {
            label->setPosition(label->position() + engine::Point{ 0, height });
            paper->add(label);
        }
        board_->add(paper, paperZ, paperTag);
        board_->setContentSize(size);
        board_->setOffset({ 0, board_->viewSize().height - height });
    }

    void setHeading(const std::string& text)
    {
        KsLabelControll* heading = getLabelById(Notice::Title);
        heading->setString(text);
        heading->setColor(ink);
    }

    static std::string withLines(std::string text)
    {
        static constexpr std::string_view lineBreak = "<br>";
        for (std::size_t at = 0; (at = text.find(lineBreak, at)) != std::string::npos;)
            text.replace(at, lineBreak.size(), "\n");
        return text;
    }

    engine::RefPtr<engine::ScrollView> board_;
};

} // namespace

REGISTER_LAYER("Notice", NoticeLayer)

} // namespace UI
