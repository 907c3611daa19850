/*
 * Checks the XTEA, Base64 and web address codecs against fixed results and round trips, then runs
 * the downloader against a small HTTP server in the same process. The download tests have to call
 * serve themselves, in loops with a deadline of 20 seconds, while the downloader works. Finished
 * downloads, failed ones included, are then taken out in the order in which they were added.
 */
#include "game/NetManager/Downloader.h"
#include "game/base/CXTEA.h"
#include "game/base/UrlText.h"
#include "game/base/ZBase64.h"
#include "practice/LineServer.h"

#include "engine/base/Files.h"

#include <gtest/gtest.h>

#include <chrono>

TEST(Codecs, XteaGivesThePublishedResultAndEveryTextBack)
{
    const int key[] = { 0x00010203, 0x04050607, 0x08090a0b, 0x0c0d0e0f };
    const int plain[] = { 0x41424344, 0x45464748 };
    int block[2];
    xtea(plain, block, key, 32);
    EXPECT_EQ(static_cast<unsigned>(block[0]), 0x497df3d0u);
    EXPECT_EQ(static_cast<unsigned>(block[1]), 0x72612cb5u);

    const int otherKey[] = { 1, 2, 3, 4 };
    // Lengths of 1, 7, 8 and 24 bytes: less than a block, one byte short of it, exactly one block
    // and three of them.
    for (const std::string text : { "a", "1234567", "12345678", "a text of several blocks" }) {
        char sealed[64], opened[64];
        const int length = static_cast<int>(text.size());
        const int sealedLength = CXTEA::Encrypt(text.data(), length, sealed, sizeof sealed, key);
        EXPECT_EQ(sealedLength % 8, 0);
        EXPECT_EQ(CXTEA::Decrypt(sealed, sealedLength, opened, sizeof opened, key), length);
        EXPECT_EQ(std::string(opened, text.size()), text);
        EXPECT_EQ(CXTEA::Decrypt(sealed, sealedLength, opened, sizeof opened, otherKey), 0);
        // One byte too little room makes Decrypt give 0, not a part of the text.
        EXPECT_EQ(CXTEA::Decrypt(sealed, sealedLength, opened, length - 1, key), 0);
        // Room for just the text is too small even at 8 or 24 bytes, where the blocks are full:
        // the sealed form is longer than the text.
        EXPECT_EQ(CXTEA::Encrypt(text.data(), length, sealed, length, key), 0);
    }
}

TEST(Codecs, Base64PadsAndBreaksLines)
{
    const auto encode = [](const std::string& text) {
        return ZBase64::Encode(
            reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    };
    EXPECT_EQ(encode("fo"), "Zm8=");
    EXPECT_EQ(encode("foobar"), "Zm9vYmFy");
    // 57 bytes fill a line of 76 characters, so the 58th stands as /w== behind the break;
    // substr(74) keeps the last two characters of the full line.
    EXPECT_EQ(encode(std::string(58, '\xFF')).substr(74), "//\r\n/w==");
    // Steps of 19 run through the three remainders by 3, and 57, 114 and 171 end just where a line
    // is full.
    for (std::size_t size = 0; size < 200; size += 19) {
        const std::string text(size, '\xA5'), encoded = encode(text);
        int length = 0;
        EXPECT_EQ(ZBase64::Decode(encoded.data(), static_cast<int>(encoded.size()), length), text);
        EXPECT_EQ(length, static_cast<int>(size));
    }
}

TEST(Codecs, WebAddressesHoldAnyText)
{
    // A blank becomes a plus, so a real plus has to be written as %2B; other characters are
    // escaped byte by byte.
    EXPECT_EQ(Base::urlEncode("a-Z_0.9~ b&c=/%+\xC3\xBF"), "a-Z_0.9~+b%26c%3D%2F%25%2B%C3%BF");
}

TEST(Downloads, EndWithTheWholeFileOrWithout)
{
    practice::LineServer server;
    server.onLine = [&](int client, const std::string& line) {
        if (line.starts_with("GET /good"))
            server.send(client, "HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\ndata");
        else if (line.starts_with("GET /cut"))
            server.send(client, "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\ndata");
        else if (line.starts_with("GET"))
            server.send(client, "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n");
        // Four of nine promised bytes are out when the connection drops, so they must not pass for
        // the whole file.
        if (line.starts_with("GET /cut"))
            server.dropAll();
    };
    const std::string folder = engine::files::writableFolder();
    const std::string host = "http://127.0.0.1:" + std::to_string(server.port());
    Downloader downloader;
    EXPECT_FALSE(downloader.append("none", "", "x"));
    for (const char* name : { "/good", "/missing", "/cut" })
        EXPECT_TRUE(downloader.append(name, (host + name).c_str(), (folder + name).c_str()));

    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (downloader.getDownloadedSize() < 3 && std::chrono::steady_clock::now() < end)
        server.serve(1);
    // A failed download leaves no file at its path, hence the size of -1.
    for (const auto& [name, ok, size] :
        { std::tuple("/good", true, 4), std::tuple("/missing", false, -1), std::tuple("/cut", false, -1) }) {
        stDownloadUrl file;
        ASSERT_TRUE(downloader.peekDownloaded(file));
        EXPECT_EQ(file.name, name);
        EXPECT_EQ(file.result == 0, ok);
        EXPECT_EQ(Downloader::getLocalFileSize(file.path.c_str()), size);
    }
}

TEST(Downloads, KeepNobodyWaitingAtTheEnd)
{
    using Clock = std::chrono::steady_clock;
    practice::LineServer silent;
    const std::string page = "http://127.0.0.1:" + std::to_string(silent.port());
    const auto start = Clock::now();
    {
        // The destructor runs at the end of this block while the page is still unanswered, and its
        // time counts towards the minute below.
        Downloader downloader;
        downloader.append("page", page.c_str(), (engine::files::writableFolder() + "page").c_str());
        while (silent.clients() == 0 && Clock::now() < start + std::chrono::seconds(20))
            silent.serve(1);
    }
    EXPECT_LT(Clock::now() - start, std::chrono::minutes(1));
}
