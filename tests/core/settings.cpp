/*
 * Checks how the player's settings are kept in userdata.txt, one key=value per line, and how the
 * password among them is sealed with a key from a second file. Saving one value reads and rewrites
 * the whole file, so each save also sorts the lines, drops malformed ones and seals a password
 * that was still clear.
 */
#include "engine/base/Files.h"
#include "game/base/MyFileUtils.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <sys/stat.h>

namespace files = engine::files;

static void writeSettings(const std::string& text)
{
    ASSERT_TRUE(files::write(files::writableFolder() + "userdata.txt", text));
}

static std::string settings()
{
    return MyFileUtils::getFileByName("userdata.txt");
}

class Settings : public testing::Test {
protected:
    // The key file stays, so a test must not leave it unusable for the next one.
    void SetUp() override { std::filesystem::remove(files::writableFolder() + "userdata.txt"); }
};

TEST_F(Settings, AreKeptAsSortedLines)
{
    MyFileUtils::saveUserDataToFile("username", "li");
    MyFileUtils::saveUserDataToFile("Sound_music", "off");
    EXPECT_EQ(settings(), "Sound_music=off\nusername=li\n");
    MyFileUtils::saveUserDataToFile("username", "");
    EXPECT_EQ(settings(), "Sound_music=off\n");

    // Lines with two equals signs, with none or with an empty key do not survive the next save. Of
    // two lines with the same key the later one counts, and its carriage return remains part of
    // the value.
    writeSettings("a=b=c\nnothing\n=x\nk=1\nk=2\r\n");
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("k"), "2\r");
    MyFileUtils::saveUserDataToFile("z", "3");
    EXPECT_EQ(settings(), "k=2\r\nz=3\n");
}

TEST_F(Settings, RefuseWhatWouldChangeOtherKeys)
{
    writeSettings("username=li\n");
    // Written as it is, this value would add a second line and change the user name. The next one
    // would make a line with two equals signs, which cannot be read back.
    MyFileUtils::saveUserDataToFile("DuplicationPlotId", "1\nusername=wang");
    MyFileUtils::saveUserDataToFile("DuplicationPlotId", "1=2");
    EXPECT_EQ(settings(), "username=li\n");
}

TEST_F(Settings, PasswordsAreSealedAndOldClearOnesToo)
{
    const std::string password = "a=b 密码";
    MyFileUtils::saveUserDataToFile("password", password);
    EXPECT_EQ(settings().find("a=b"), std::string::npos);
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("password"), password);

    struct stat key = {};
    ASSERT_EQ(stat((files::writableFolder() + "key").c_str(), &key), 0);
    EXPECT_EQ(key.st_mode & 0777, 0600u);

    writeSettings("password=clear\n");
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("password"), "clear");
    // Saving another key is enough to seal the clear password.
    MyFileUtils::saveUserDataToFile("username", "li");
    EXPECT_EQ(settings().find("clear"), std::string::npos);
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("password"), "clear");

    std::string forged = settings();
    // Flips one bit in the sealed part, 33 characters behind the 7 of "sealed:". A changed
    // password must be read as empty and not as different letters.
    forged[forged.find("sealed:") + 40] ^= 1;
    writeSettings(forged);
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("password"), "");

    // A power cut has left an empty key; then there is none at all.
    const std::string keyFile = files::writableFolder() + "key";
    std::filesystem::resize_file(keyFile, 0);
    MyFileUtils::saveUserDataToFile("password", password);
    EXPECT_EQ(MyFileUtils::getUserDataFromFile("password"), password);
    std::filesystem::remove(keyFile);
    // A folder in the key's place means that no key can be read or written. The password is then
    // left out of the file rather than saved in clear.
    std::filesystem::create_directory(keyFile);
    MyFileUtils::saveUserDataToFile("username", "wang");
    EXPECT_EQ(settings(), "username=wang\n");
    std::filesystem::remove(keyFile);
}
