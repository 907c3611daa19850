#include "tools/pack/Screens.h"

#include <cctype>

namespace pack {

static fs::path pagesFile(const Folders& folders)
{
    return folders.source / "screens/pages.txt";
}

Pages readPages(const Folders& folders)
{
    Pages pages;
    const Source source(pagesFile(folders));
    for (const Source::Line& line : source.lines()) {
        Words words(source.file(), line);
        if (words.takeIf("to-come")) {
            while (words.more())
                pages.toCome.push_back(words.take("a layer"));
            continue;
        }
        Pages::Page page{ line.number, words.number("the number of a page"), { words.take("a layer") } };
        while (words.more())
            page.layers.push_back(words.take("a layer"));
        if (page.number < 1)
            words.fail("the pages count from 1");
        for (const Pages::Page& other : pages.pages)
            if (other.number == page.number || other.layers.front() == page.layers.front())
                words.fail("line " + std::to_string(other.line) + " is the same page");
        pages.pages.push_back(std::move(page));
    }
    return pages;
}

// Most screens include it: it changes only with a new page.
static void nameEnum(const Folders& folders, const Pages& pages)
{
    std::string text = "#pragma once\n\nnamespace UI {\n\nenum VarnUI {\n    NoPage = 0,\n";
    for (const Pages::Page& page : pages.pages) {
        std::string name = page.layers.front();
        name[0] = static_cast<char>(std::toupper(name[0]));
        text += "    Page" + name + " = " + std::to_string(page.number) + ",\n";
    }
    writeIfChanged(folders.names / "VarnUI.h", text + "};\n\n}\n");
}

void namePages(const Folders& folders, const std::map<std::string, std::string>& drawn)
{
    const Pages pages = readPages(folders);
    nameEnum(folders, pages);

    auto layoutOf = drawn;
    for (const std::string& layer : pages.toCome)
        layoutOf.emplace(layer, layoutToCome);
    std::string text = "#pragma once\n\n#include \"game/base/SceneType.h\"\n\n#include <map>\n"
                       "#include <string>\n#include <vector>\n\nnamespace UI {\n\n"
                       "inline const std::map<int, std::vector<std::string>> layersOfPages = {\n";
    for (const Pages::Page& page : pages.pages) {
        text += "    { " + std::to_string(page.number) + ", {";
        for (const std::string& layer : page.layers) {
            if (!layoutOf.count(layer))
                fail(pagesFile(folders), page.line, "there is no " + layer + ".screen");
            text += " \"" + layer + "\",";
        }
        text += " } },\n";
    }
    text += "};\n\ninline const std::map<std::string, int> scenesOfLayers = {\n";
    for (const auto& [layer, layout] : layoutOf) {
        const std::string scene = layout == "AlertScene" ? "NotifyScene" : layout;
        text += "    { \"" + layer + "\", Base::" + scene + " },\n";
    }
    writeIfChanged(folders.names / "PageTable.h", text + "};\n\n}\n");
}

} // namespace pack
