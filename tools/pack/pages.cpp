/*
 * Turns the list of pages into two headers for the game: an enum with the number of each page, and
 * tables that lead from a page to its layers and from a layer to its scene. readPages checks the
 * list before anything is written; namePages then writes the enum and looks up every layer in
 * layoutOf, so an unknown layer stops the build before the second header.
 */
#include "tools/pack/Screens.h"

#include <cctype>

namespace pack {

static fs::path pagesFile(const Folders& folders)
{
    return folders.source / "screens/pages.txt";
}

struct Page {
    int line = 0, number = 0;
    std::vector<std::string> layers;
};

static std::vector<Page> readPages(const Folders& folders)
{
    std::vector<Page> pages;
    const Source source(pagesFile(folders));
    for (const Source::Line& line : source.lines()) {
        Words words(source.file(), line);
        Page page{ line.number, words.number("the number of a page"), { words.take("a layer") } };
        while (words.more())
            page.layers.push_back(words.take("a layer"));
        // NoPage holds 0 in the enum, so no page may take it.
        if (page.number < 1)
            words.fail("the pages count from 1");
        // The first layer names the page in the enum, so it must be as unique as the number. Later
        // layers may appear on several pages.
        for (const Page& other : pages)
            if (other.number == page.number || other.layers.front() == page.layers.front())
                words.fail("line " + std::to_string(other.line) + " is the same page");
        pages.push_back(std::move(page));
    }
    return pages;
}

// Most screens include it: it changes only with a new page.
static void nameEnum(const Folders& folders, const std::vector<Page>& pages)
{
    std::string text = "#pragma once\n\nnamespace UI {\n\nenum VarnUI {\n    NoPage = 0,\n";
    for (const Page& page : pages) {
        std::string name = page.layers.front();
        // The layer "centerMenu" becomes PageCenterMenu.
        name[0] = static_cast<char>(std::toupper(name[0]));
        text += "    Page" + name + " = " + std::to_string(page.number) + ",\n";
    }
    writeIfChanged(folders.names / "VarnUI.h", text + "};\n\n}\n");
}

void namePages(const Folders& folders, const std::map<std::string, std::string>& layoutOf)
{
    const std::vector<Page> pages = readPages(folders);
    nameEnum(folders, pages);

    std::string text = "#pragma once\n\n#include \"game/base/SceneType.h\"\n\n#include <map>\n"
                       "#include <string>\n#include <vector>\n\nnamespace UI {\n\n"
                       "inline const std::map<int, std::vector<std::string>> layersOfPages = {\n";
    for (const Page& page : pages) {
        text += "    { " + std::to_string(page.number) + ", {";
        for (const std::string& layer : page.layers) {
            if (!layoutOf.count(layer))
                fail(pagesFile(folders), page.line, "there is no " + layer + ".screen");
            text += " \"" + layer + "\",";
        }
        text += " } },\n";
    }
    text += "};\n\ninline const std::map<std::string, int> scenesOfLayers = {\n";
    // This goes through all layers, also those that no page shows. The map keeps them sorted, so
    // the header stays the same from run to run.
    for (const auto& [layer, layout] : layoutOf) {
        const std::string scene = layout == "AlertScene" ? "NotifyScene" : layout;
        text += "    { \"" + layer + "\", Base::" + scene + " },\n";
    }
    writeIfChanged(folders.names / "PageTable.h", text + "};\n\n}\n");
}

} // namespace pack
