#pragma once

#include "engine/lists/ScrollView.h"
#include "engine/text/Label.h"
#include "game/DBManager/interface/SystemRecords.h"

namespace UI {

class KsControllBase;

// Texts of any length below each other, which scroll when they are higher than their place:
//
//     column_ = NoticeColumn::inPlaceOf(*getControllById(Notice::Area));
//     column_->write(notice.content, { .width = 400, .size = 25, .color = ink });
//     column_->finish();
class NoticeColumn : public engine::ScrollView {
public:
    struct Look {
        float width, size;
        engine::Color color{ 255, 255, 255 };
        engine::Align align = engine::Align::Start;
        bool hasShadow = false;
    };

    static engine::RefPtr<NoticeColumn> inPlaceOf(KsControllBase& area);
    explicit NoticeColumn(engine::Size view);

    // The server's texts begin a new line with "<br>".
    static std::string withLines(std::string text);
    void write(std::string text, const Look& look);
    // News of the game: a title and what it is about, in the colours that the server chose.
    void writeNews(const DB::AdverticeData& notice, float titleSize, float textSize);
    void skip(float points) { height_ += points; }
    // Behind all that was written since the last one.
    void putIntoBubble(const std::string& spriteFile, int animation);
    // All is written: the column opens at its top.
    void finish();

private:
    void add(const std::string& text, const Look& look, engine::Color color, engine::Point shift);

    engine::RefPtr<engine::Node> paper_; // hangs down from the top
    float height_ = 0, bubbleTop_ = 0;
};

} // namespace UI
