/*
 * Turns a file of scores into the MP3 files of the game. The pieces are read, then played, encoded
 * and written one after the other, with a single player for them all, so that the sound font is
 * loaded once. A slip in the scores ends the program before a sound is written.
 */
#include "tools/sounds/Player.h"

#include <lame/lame.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace sounds {

namespace fs = std::filesystem;

static std::string toMp3(const Samples& samples)
{
    static constexpr int channels = 2;
    static constexpr float quality = 5; // 0 is the best
    static constexpr std::size_t roomForEnd = 7200;
    const std::unique_ptr<lame_global_flags, decltype(&lame_close)> encoder(lame_init(), lame_close);
    lame_set_in_samplerate(encoder.get(), samplesPerSecond);
    lame_set_num_channels(encoder.get(), channels);
    lame_set_VBR(encoder.get(), vbr_default);
    lame_set_VBR_quality(encoder.get(), quality);
    // Puts the settings above into effect, so it has to follow them and come before the encoding.
    lame_init_params(encoder.get());

    const std::size_t frames = samples.size() / channels;
    // LAME asks for 1.25 bytes a frame and 7200 more in the worst case. The second 7200 is held
    // back from the encoding, so that the flush has its room.
    std::string mp3(frames * 5 / 4 + 2 * roomForEnd, '\0');
    const auto at = [&](std::size_t place) { return reinterpret_cast<unsigned char*>(mp3.data() + place); };
    std::size_t size = lame_encode_buffer_interleaved_ieee_float(encoder.get(), samples.data(),
        static_cast<int>(frames), at(0), static_cast<int>(mp3.size() - roomForEnd));
    size += lame_encode_flush(encoder.get(), at(size), roomForEnd);
    // The first frame tells players where the sound begins and ends, so that loops have no gap.
    lame_get_lametag_frame(encoder.get(), at(0), mp3.size());
    // Drops the unused room. The tag above overwrites the place kept for it at the front and adds
    // nothing to size.
    mp3.resize(size);
    return mp3;
}

static void write(const fs::path& path, const std::string& content)
{
    fs::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    file << content;
    // Flushing brings out errors of the last bytes, and the stream also remembers a failed opening
    // or writing.
    if (file.flush())
        return;
    std::fprintf(stderr, "%s: error: cannot be written\n", path.c_str());
    std::exit(EXIT_FAILURE);
}

} // namespace sounds

int main(int count, char** arguments)
{
    if (count != 4) {
        std::fprintf(stderr, "usage: sounds SCORES SOUNDFONT GAME\n");
        return 2;
    }
    sounds::Player player(arguments[2]);
    const std::filesystem::path game = arguments[3];
    for (const sounds::Piece& piece : sounds::readScores(arguments[1])) {
        const std::string mp3 = sounds::toMp3(player.play(piece));
        sounds::write(game / "game_data/sound" / (piece.name + ".mp3"), mp3);
        // Copies go below master_data, not game_data, with the same bytes, so the piece is encoded
        // once.
        for (const std::string& copy : piece.copies)
            sounds::write(game / "master_data/sound" / (copy + ".mp3"), mp3);
    }
    return 0;
}
