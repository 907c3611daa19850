/*
 * Parses a piece of HTML and lays its text out as labels in a flow, clipped to a fixed size. While
 * walking the parsed tree it works out the style of each node from that of its parent, and
 * remembers which labels belong to a link. Touches are then compared with those labels, and the
 * target of the one hit goes to the callback.
 */
#include "game/UIManager/HtmlTTF.h"

#include "game/base/ColorText.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <htmlcxx/html/ParserDom.h>
#include <htmlcxx/html/utils.h>

namespace UI {

using Tree = tree<htmlcxx::HTML::Node>;

constexpr float defaultSize = 12;

HtmlTTF::HtmlTTF(const std::string& html, engine::Size size)
    : flow_(engine::make<TextFlow>())
{
    setSize(size);
    setClips(true);
    tint().setPassesOn(true);
    add(flow_);
    // Needs the size and the flow set up above, as the text is laid out to this width.
    setString(html);
    engine::touches().listen(*this, *this, defaultPriority);
}

// --- What the tags say ------------------------------------------------------------------------------------

struct HtmlStyle {
    TextFlow::Style text{ "Arial", defaultSize, {} };
    std::string link;
};

static bool isTag(const htmlcxx::HTML::Node& node, const char* name)
{
    return node.isTag() && strcasecmp(node.tagName().c_str(), name) == 0;
}

static void readFont(const htmlcxx::HTML::Node& tag, HtmlStyle& style)
{
    // The later name wins when a tag has both.
    for (const char* name : { "family", "font-family" })
        if (const auto [given, family] = tag.attribute(name); given)
            style.text.font = family;
    // Read as hexadecimal digits: FF8000 becomes 0xFF8000.
    if (const auto [given, color] = tag.attribute("color"); given)
        style.text.color =
            Base::intToColor3B(static_cast<unsigned>(std::strtoul(color.c_str(), nullptr, 16)));
    if (const auto [given, size] = tag.attribute("size"); given) {
        // Text that is no number gives 0, and that falls back to the default size like any value
        // below 1.
        const auto points = static_cast<float>(std::atoi(size.c_str()));
        style.text.size = points > 0 ? points : defaultSize;
    }
    if (const auto [given, target] = tag.attribute("href"); given)
        style.link = target;
}

void HtmlTTF::setString(const std::string& html)
{
    flow_->clear(size().width);
    links_.clear();
    htmlcxx::HTML::ParserDom parser;
    const Tree& page = parser.parseTree(html);
    std::vector<HtmlStyle> outer; // what holds inside the tags around a node
    for (Tree::iterator node = page.begin(); node != page.end(); ++node) {
        // Parents come before their children in this walk, so entry n is the style of the open
        // node at depth n. A node at depth 2 keeps entries 0 and 1 and inherits from entry 1;
        // whatever deeper nodes left behind is dropped.
        outer.resize(static_cast<std::size_t>(page.depth(node)));
        HtmlStyle style = outer.empty() ? HtmlStyle() : outer.back();
        // A paragraph starts on a new line and with the default style, so a font or link around it
        // does not reach inside.
        if (isTag(*node, "p")) {
            flow_->breakLine(0);
            style = {};
        }
        if (node->isTag()) {
            // The parser leaves attributes unread until asked; without this call readFont() would
            // find none.
            node->parseAttributes();
            readFont(*node, style);
        } else if (!node->isComment()) {
            std::string text = htmlcxx::HTML::decode_entities(node->text());
            // Line breaks in the source count as spaces; only tags and the width of the flow break
            // lines.
            std::replace(text.begin(), text.end(), '\n', ' ');
            // One text can become several labels, and each of them has to answer to the link.
            for (const auto& label : flow_->addText(text, style.text))
                if (!style.link.empty())
                    links_.emplace_back(label, style.link);
        }
        outer.push_back(style);
    }
    flow_->setPosition({ 0, size().height });
}

// --- Taps -------------------------------------------------------------------------------------------------

const std::string* HtmlTTF::linkAt(engine::Point onStage) const
{
    // The point is converted into each label's own coordinates, so the label's rectangle starts at
    // zero. The returned pointer points into links_ and is good only until the next setString().
    for (const auto& [label, target] : links_)
        if (engine::Rect({}, label->size()).contains(label->fromStage(onStage)))
            return &target;
    return nullptr;
}

bool HtmlTTF::touchBegan(const engine::Touch& touch)
{
    // Only a touch that starts on a link is claimed.
    return visibleOnStage() && linkAt(touch.now);
}

void HtmlTTF::touchEnded(const engine::Touch& touch)
{
    // Looked up again where the finger lifts, so sliding off the link cancels the tap. The
    // callback gets a copy of the target, because it may call setString(), which empties links_.
    if (const std::string* target = linkAt(touch.now))
        tapped_(std::string(*target));
}

} // namespace UI
