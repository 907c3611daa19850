/*
 * Builds a box to type into from a background, a clipping node and a text field inside it. Touches
 * decide whether the box was tapped and then open the field. What is typed passes through the
 * nested field class, which drops what the input mode or the maximum length excludes before the
 * base class gets the rest. The field reports to the box, which hands the news on to its own
 * listener if there is one. The text is shifted anew before the box is drawn, depending on its
 * length and on whether the field is open.
 */
#include "engine/text/EditBox.h"

#include "engine/draw/Effects.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Utf8.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace engine {

static constexpr float margin = 8;
static constexpr float largestFont = 24;
static constexpr float fontShare = 0.6f; // of the height
// A box that moved further under the finger was scrolled, not tapped.
static constexpr float tapDistance = 5;

static bool fits(InputMode mode, char32_t code)
{
    const auto in = [code](std::u32string_view set) { return set.find(code) != set.npos; };
    switch (mode) {
    case InputMode::Number:
        return in(U"-0123456789");
    case InputMode::Decimal:
        return in(U"-.0123456789");
    case InputMode::Phone:
        return in(U"+-*#0123456789");
    case InputMode::Email:
    case InputMode::Url:
        return code > U' ' && code <= U'~';
    case InputMode::Any:
    case InputMode::SingleLine:
        // Control codes, the tab among them, lie below the blank and are dropped.
        return code >= U' ';
    }
    return true;
}

// Takes only what the box allows.
class EditBox::Field : public TextField {
public:
    using TextField::TextField;

    void insertText(const std::string& text) override
    {
        // A lone line break stands for the return key, so it goes past the filter, which would
        // leave nothing of it.
        if (text == "\n")
            return TextField::insertText(text);
        const std::string allowed = allowedPart(text);
        // The base method is not called when nothing is left, so the composition is cleared here.
        if (allowed.empty())
            setComposition({});
        else
            TextField::insertText(allowed);
        // Reported when something was dropped and the box is full: with a maximum of 5, typing
        // defg after abc keeps de and calls full.
        if (allowed.size() < text.size() && maximum > 0 && utf8::length(this->text()) >= maximum)
            full();
    }

    void goOn() override { tabbed(); }

    bool covers(Point onStage) const override
    {
        // The field lies in the clipping node and that in the box, so the box is two parents up.
        // This depends on the nesting made in the constructor. The margins count as part of the
        // box.
        const Node& box = *parent()->parent();
        return Rect({}, box.size()).contains(box.fromStage(onStage));
    }

    InputMode mode = InputMode::Any;
    int maximum = 0;
    std::function<void()> full, tabbed;

private:
    std::string allowedPart(const std::string& typed) const
    {
        std::string allowed;
        int length = utf8::length(text());
        std::string_view rest(typed);
        // Keeps the first line; without a line break the position is npos and the whole text
        // stays.
        rest = rest.substr(0, rest.find_first_of("\r\n"));
        while (!rest.empty() && (maximum <= 0 || length < maximum)) {
            const std::string_view before = rest;
            // Reading has already moved rest past the character, so skipping it needs no other
            // step. In Number mode 1a2 becomes 12.
            if (!fits(mode, utf8::next(rest)))
                continue;
            // The difference in size is the number of bytes of the character just read, which may
            // be more than one.
            allowed += before.substr(0, before.size() - rest.size());
            ++length;
        }
        return allowed;
    }
};

EditBox::EditBox(Size size, RefPtr<NineSlice> background)
    : background_(std::move(background))
    , inside_(make<ClipNode>())
{
    TextStyle style;
    // A box 32 high gets 19, the floor of 19.2; one 50 high would get 30 and is held at 24.
    style.size = std::min(largestFont, std::floor(size.height * fontShare));
    field_ = make<Field>("", style);
    field_->setAnchor({ 0, 0.5f });
    field_->setListener(this);
    field_->full = [this] {
        if (listener_)
            listener_->editFull(*this);
    };
    field_->tabbed = [this] {
        if (listener_)
            listener_->editTabbed(*this);
    };
    background_->setAnchor({});
    inside_->setPosition({ margin, 0 });
    inside_->tint().setPassesOn(true);
    inside_->add(field_);
    add(background_);
    add(inside_);
    setAnchor({ 0.5f, 0.5f });
    // Comes after the children are made, because the override resizes them too.
    setSize(size);
    tint().setPassesOn(true);
    touches().listen(*this, *this, defaultPriority);
}

const std::string& EditBox::text() const
{
    return field_->text();
}

void EditBox::setText(std::string text)
{
    field_->setText(std::move(text));
}

void EditBox::setPlaceholder(std::string text, Color color)
{
    field_->setPlaceholder(std::move(text));
    field_->setPlaceholderColor(color);
}

void EditBox::setFont(const std::string& font, float size)
{
    TextStyle style = field_->style();
    style.font = font;
    style.size = size;
    field_->setStyle(style);
}

void EditBox::setFontSize(float size)
{
    setFont(field_->style().font, size);
}

void EditBox::setFontColor(Color color)
{
    field_->tint().setColor(color);
}

void EditBox::setMaximumLength(int characters)
{
    // Takes effect at the next insertion. A text that is already longer is not cut here.
    field_->maximum = characters;
}

int EditBox::maximumLength() const
{
    return field_->maximum;
}

void EditBox::setMasked(bool masked)
{
    field_->setMasked(masked);
}

void EditBox::setInputMode(InputMode mode)
{
    field_->mode = mode;
}

void EditBox::setEnabled(bool enabled)
{
    enabled_ = enabled;
    if (!enabled)
        close();
}

void EditBox::open()
{
    field_->open();
}

void EditBox::close()
{
    field_->close();
}

bool EditBox::isOpen() const
{
    return field_->isOpen();
}

void EditBox::setSize(Size size)
{
    Node::setSize(size);
    background_->setSize(size);
    inside_->setSize({ size.width - 2 * margin, size.height });
}

bool EditBox::touchBegan(const Touch& touch)
{
    // Remembers where the box's origin is on the stage, so that a box carried along by a scrolled
    // parent can be told from one that stayed.
    touchedAt_ = toStage({});
    isTapped_ = enabled_ && visibleOnStage() && field_->covers(touch.now);
    return isTapped_;
}

void EditBox::touchMoved(const Touch& touch)
{
    const Point moved = toStage({}) - touchedAt_;
    // A tap once lost does not come back during the same touch. A box moved by 3 and 4 has gone 5
    // and still counts; one moved by 4 and 4 does not.
    isTapped_ = isTapped_ && field_->covers(touch.now) && std::hypot(moved.x, moved.y) <= tapDistance;
}

void EditBox::touchEnded(const Touch& touch)
{
    touchMoved(touch);
    // Asked again, since the box may have been disabled or hidden while the finger was down.
    if (isTapped_ && enabled_ && visibleOnStage())
        open();
}

void EditBox::drawTree(Painter& painter)
{
    placeField();
    Node::drawTree(painter);
}

// A text longer than the box shows its end while it is typed, and its start else.
void EditBox::placeField()
{
    const Size room = inside_->size();
    // The cursor needs room behind the last character. If both reach to 130 in a room of 100, the
    // open field moves to -30; a short text gives a negative value and stays at 0.
    const float over = field_->end().x + TextField::cursorWidth - room.width;
    field_->setPosition({ isOpen() ? -std::max(over, 0.0f) : 0, room.height / 2 });
}

void EditBox::fieldOpened(TextField&)
{
    if (listener_)
        listener_->editBegan(*this);
}

void EditBox::fieldClosed(TextField&)
{
    if (listener_)
        listener_->editEnded(*this);
}

bool EditBox::refusesInsertion(TextField&, const std::string& text)
{
    if (text == "\n" && listener_)
        listener_->editReturned(*this);
    // Nothing is refused; the question serves to hear of the return key.
    return false;
}

void EditBox::fieldChanged(TextField&)
{
    // Hands over a copy, because the listener may call setText while it still reads the string.
    if (listener_)
        listener_->editChanged(*this, std::string(text()));
}

} // namespace engine
