/*
 * Puts a panel over the running scene that lists the cached textures with their sizes and numbers
 * of users. refresh copies the texture cache into a sorted list, from which the list view gets its
 * pages through numberOfCells and cellForRow. One timer keeps the watcher in the running scene,
 * another delays a refresh until the old pages are gone. The watcher holds references of its own,
 * which both the count of users and the order of a refresh allow for.
 */
#include "game/UIManager/TextureWatcherEx.h"

#include "engine/draw/Window.h"
#include "engine/stage/Scenes.h"
#include "engine/text/Label.h"
#include "game/base/Format.h"

#include <algorithm>

constexpr int onPage = 4, topZ = 9999, topPriority = -1000;
constexpr float panelShare = 0.6f, buttonHeight = 40, textHeight = 24;
constexpr engine::Color panelColor{ 128, 128, 128 }, red{ 255, 0, 0 }, green{ 0, 255, 0 };

static engine::RefPtr<TextureWatcherEx>& shown()
{
    // Never destroyed, so no static destructor releases textures when the program ends.
    static auto& watcher = *new engine::RefPtr<TextureWatcherEx>;
    return watcher;
}

void TextureWatcherEx::setDisplayWatcher(bool show)
{
    // A removed watcher is no longer in the scene, so its frame timer would add it again if it
    // were not stopped first.
    if (shown()) {
        shown()->watching_.stop(); // it lives to the end of the frame
        shown()->remove();
    }
    shown() = show ? engine::make<TextureWatcherEx>() : nullptr;
}

TextureWatcherEx::TextureWatcherEx()
{
    const engine::Size window = engine::window().designSize();
    // In a window 640 high the panel takes 384, the list the lower 344 of it, and the buttons are
    // centred at 364.
    const engine::Size size{ window.width, window.height * panelShare };
    panel_ = engine::make<engine::ColorLayer>(panelColor, 128, size);
    list_ = engine::make<ListViewEx>(engine::Size{ size.width, size.height - buttonHeight }, *this);
    list_->setDirection(engine::ScrollDirection::Horizontal);
    panel_->add(list_);
    add(panel_);
    hide_ = addButton("Hide", 60);
    fresh_ = addButton("Fresh", 180);
    engine::touches().listen(*this, *this, topPriority);
    watching_.everyFrame([this](float) { stayOnTop(); });
    refresh();
}

engine::RefPtr<engine::Label> TextureWatcherEx::addButton(const char* text, float x)
{
    const auto button = engine::make<engine::Label>(text);
    button->tint().setColor(red);
    button->setPosition({ x, engine::window().designSize().height * panelShare - buttonHeight / 2 });
    // The buttons are children of the watcher and not of the panel, so they stay when the panel is
    // hidden and can bring it back.
    add(button);
    return button;
}

// Scenes come and go.
void TextureWatcherEx::stayOnTop()
{
    engine::Node* scene = engine::scenes().running();
    if (scene && parent() != scene)
        scene->add(this, topZ);
}

// Expects an empty list, because entries are appended and a texture still held here would count as
// used. The constructor starts with none, and touchBegan clears them beforehand.
void TextureWatcherEx::refresh()
{
    engine::textures().dropUnused(0);
    for (const auto& [path, texture] : engine::textures().all())
        textures_.push_back({ path.substr(path.find_last_of("/\\") + 1), texture });
    std::sort(
        textures_.begin(), textures_.end(), [](const Entry& a, const Entry& b) { return a.name < b.name; });
    list_->reloadCells();
}

bool TextureWatcherEx::touchBegan(const engine::Touch& touch)
{
    const auto hit = [&touch](const engine::Node& button) {
        return engine::Rect({}, button.size()).contains(button.fromStage(touch.now));
    };
    if (hit(*hide_)) {
        panel_->setVisible(!panel_->visible());
        hide_->setText(panel_->visible() ? "Hide" : "Show");
        return true;
    }
    if (!hit(*fresh_))
        return false;
    // What the pages show must not count, and they live to the end of the frame.
    textures_.clear();
    list_->reloadCells();
    refreshing_.once(0, [this](float) { refresh(); });
    return true;
}

int TextureWatcherEx::numberOfCells(ListViewEx&)
{
    // Rounds up: 9 textures give (9 + 3) / 4 = 3 pages, the last with a single texture.
    return (static_cast<int>(textures_.size()) + onPage - 1) / onPage;
}

engine::RefPtr<ListViewCellEx> TextureWatcherEx::cellForRow(ListViewEx& list, int row)
{
    const engine::Size size = list.viewSize();
    auto page = engine::make<ListViewCellEx>(panelColor, 0, size);
    const auto write = [&page](const std::string& text, engine::Point place, engine::Color color = {}) {
        const auto label = engine::make<engine::Label>(text);
        label->setFontSize(16);
        label->tint().setColor(color);
        label->setPosition(place);
        page->add(label);
    };
    write(Base::format("%d/%d", row + 1, numberOfCells(list)), { size.width / 2, textHeight / 2 });
    const float column = size.width / onPage;
    const int first = row * onPage, end = std::min(first + onPage, static_cast<int>(textures_.size()));
    for (int i = first; i < end; ++i) {
        // Bound by reference, since a copied pointer would add one to the count below. The sprite,
        // which also uses the texture, is made after counting.
        const auto& [name, texture] = textures_[i];
        const float middle = (static_cast<float>(i - first) + 0.5f) * column;
        // The cache holds one reference and this list another.
        const int users = texture->references() - 2;
        float y = size.height;
        write(Base::format("[%d]", users), { middle, y -= textHeight }, users == 0 ? red : green);
        write(Base::format("%d*%d", texture->width(), texture->height()), { middle, y -= textHeight });
        write(name, { middle, y -= textHeight });
        const auto picture = engine::make<engine::Sprite>(texture);
        // Shrinks the longer side to the column but never enlarges: in a column of 240, a texture
        // of 480 by 100 is shown at 0.5.
        picture->setScale(
            std::min(1.0f, column / static_cast<float>(std::max(texture->width(), texture->height()))));
        picture->setPosition({ middle, (y - textHeight) / 2 });
        page->add(picture);
    }
    return page;
}
