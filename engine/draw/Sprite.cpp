/*
 * Draws pictures and plain colour as nodes. A draw call gives the painter a part of a texture,
 * counted from the top, and a place in the node's box, counted from the bottom, together with the
 * colour and opacity that the node's tint displays. A new picture also resizes a Sprite or a
 * ProgressBar, while a NineSlice takes its picture's size only when it is made.
 */
#include "engine/draw/Sprite.h"

#include <algorithm>

namespace engine {

static constexpr Point middle{ 0.5f, 0.5f };

Sprite::Sprite()
{
    setAnchor(middle);
}

Sprite::Sprite(Picture picture)
    : Sprite()
{
    setPicture(std::move(picture));
}

RefPtr<Sprite> Sprite::fromFile(const std::string& path)
{
    const auto texture = textures().load(path);
    return texture ? make<Sprite>(texture) : nullptr;
}

void Sprite::setPicture(Picture picture)
{
    picture_ = std::move(picture);
    setSize(picture_.size());
}

void Sprite::draw(Painter& painter)
{
    const Tint& shown = tint();
    painter.picture(picture_, Rect({}, size()), shown.displayedColor(), shown.displayedOpacity(), blend_);
}

static NineSlice::Insets thirds(const Picture& picture)
{
    // A picture of 90 x 60 gets 30 on the left and right and 20 at the top and bottom.
    const float across = picture.area.width / 3, up = picture.area.height / 3;
    return { across, across, up, up };
}

NineSlice::NineSlice(Picture picture)
    : NineSlice(picture, thirds(picture))
{
}

NineSlice::NineSlice(Picture picture, Insets insets)
{
    setAnchor(middle);
    tint().setPassesOn(true);
    setPicture(std::move(picture), insets);
    // Done here and not in setPicture, so a later change of picture keeps the size to which the
    // node was stretched.
    setSize(picture_.size());
}

RefPtr<NineSlice> NineSlice::fromFile(const std::string& path)
{
    const auto texture = textures().load(path);
    return texture ? make<NineSlice>(texture) : nullptr;
}

void NineSlice::setPicture(Picture picture)
{
    // Insets that were given for the earlier picture are replaced by thirds of the new one.
    const Insets insets = thirds(picture);
    setPicture(std::move(picture), insets);
}

void NineSlice::setPicture(Picture picture, Insets insets)
{
    picture_ = std::move(picture);
    insets_ = insets;
}

void NineSlice::draw(Painter& painter)
{
    const Tint& shown = tint();
    const Rect& area = picture_.area;
    const auto& [left, right, top, bottom] = insets_;
    // Insets of 20 and 20 in a width of 30 give 0.75: both corners become 15 wide and the middle
    // column has no width. The lower bound of 1 avoids a division by zero when there are no
    // insets.
    const float shrinkX = std::min(1.0f, size().width / std::max(left + right, 1.0f));
    const float shrinkY = std::min(1.0f, size().height / std::max(top + bottom, 1.0f));
    // The lines between the slices: in the picture (rows from the top) and in the node (from the bottom).
    const float columns[] = { area.x, area.x + left, area.right() - right, area.right() };
    // Starts at the picture's lower edge, which has the largest y, so that row 0 is the bottom
    // slice both here and in y.
    const float rows[] = { area.top(), area.top() - bottom, area.y + top, area.y };
    const float x[] = { 0, left * shrinkX, size().width - right * shrinkX, size().width };
    const float y[] = { 0, bottom * shrinkY, size().height - top * shrinkY, size().height };

    Picture slice = picture_;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            // A slice begins at its upper edge, the smaller y, which is the next entry of rows.
            slice.area = { columns[column], rows[row + 1], columns[column + 1] - columns[column],
                rows[row] - rows[row + 1] };
            const Rect place{ x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row] };
            painter.picture(slice, place, shown.displayedColor(), shown.displayedOpacity());
        }
}

ColorLayer::ColorLayer(Color color, int opacity, Size size)
{
    setAnchor(middle);
    setAnchorPlaces(false);
    setSize(size);
    tint().setColor(color);
    tint().setOpacity(opacity);
}

void ColorLayer::draw(Painter& painter)
{
    painter.fill(Rect({}, size()), tint().displayedColor(), tint().displayedOpacity());
}

ProgressBar::ProgressBar(Picture picture)
{
    setAnchor(middle);
    setPicture(std::move(picture));
}

void ProgressBar::setPercentage(float percentage)
{
    // Keeps both sides of share() within 0 to 1 as long as the rate is too.
    percentage_ = std::clamp(percentage, 0.0f, 100.0f);
}

void ProgressBar::setPicture(Picture picture)
{
    picture_ = std::move(picture);
    setSize(picture_.size());
}

Rect ProgressBar::share() const
{
    // A side that does not change is always whole.
    const float shown = percentage_ / 100;
    // At 25 percent with rate (1, 0), across is 1 - 0.75 = 0.25 and up stays 1. Midpoint x then
    // spreads the empty 0.75: 0 puts the bar at the left edge, 0.5 starts it at 0.375.
    const float across = 1 - rate_.x * (1 - shown), up = 1 - rate_.y * (1 - shown);
    return { midpoint_.x * (1 - across), midpoint_.y * (1 - up), across, up };
}

Rect ProgressBar::filled() const
{
    const auto [left, bottom, across, up] = share();
    return { left * size().width, bottom * size().height, across * size().width, up * size().height };
}

void ProgressBar::draw(Painter& painter)
{
    const auto [left, bottom, across, up] = share();
    const Rect& area = picture_.area;
    // Turns the share over, since it counts from below and the picture from above. The lowest
    // quarter of a picture 100 high starts at 75.
    const Picture part(picture_.texture,
        { area.x + left * area.width, area.y + (1 - bottom - up) * area.height, across * area.width,
            up * area.height });
    painter.picture(part, filled(), tint().displayedColor(), tint().displayedOpacity());
}

} // namespace engine
