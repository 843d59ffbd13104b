// Generates the game's music, and the sounds of buttons and matches.
#include "tools/composer/Ball.h"
#include "tools/composer/Music.h"
#include "tools/composer/Stadium.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <iterator>
#include <string>

namespace {

using namespace korvale::composer;

// A piece is chosen by its name, which must equal the file name without its extension. The sound
// is synthesised only when the piece is written.
struct Piece {
    const char* name;
    StereoLoop (*play)();
    double packed = .92;  // encoder quality, 0 to 1
};
constexpr double well = .85;  // for short sounds
constexpr Piece pieces[]{{"bgNew", music, .83},
                         {"sound.BtnClick", click},
                         {"Sound_Game_Bg1", murmur},
                         {"Sound_Game_Bg2", calls},
                         {"Sound_Game_Bg3", clapsInStep},
                         {"Sound_Game_Bg4", drumAndHey},
                         {"Sound_Game_Bg5", song},
                         {"Sound_Game_Bg6", applause},
                         {"Sound_Game_Scream", scream},
                         {"Sound_Game_Goal1", cheer},
                         {"Sound_Game_Shot1", inside, well},
                         {"Sound_Game_Shot2", instep, well},
                         {"Sound_Game_Shot3", lifted, well}};

// Soft limiter: compresses peaks above 0.7 instead of clipping them.
float bent(float sample) {
    // The curve continues with the same slope at 0.7 and never passes 0.95: a sample of 1.0
    // becomes about 0.91, and -1.0 becomes -0.91.
    constexpr float straight = .7f, rest = .25f;
    const float over = std::abs(sample) - straight;
    return over <= 0 ? sample : std::copysign(straight + rest * std::tanh(over / rest), sample);
}

// Any extension other than .wav and .ogg, in lower case, means MP3.
int formatOf(const std::filesystem::path& path) {
    const std::string kind = path.extension();
    return kind == ".wav"   ? SF_FORMAT_WAV | SF_FORMAT_PCM_16
           : kind == ".ogg" ? SF_FORMAT_OGG | SF_FORMAT_OPUS
                            : SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;
}

// Writes stereo OGG or MP3 files, or mono WAV files.
bool write(const Piece& piece, const std::filesystem::path& path) {
    const bool wav = path.extension() == ".wav";
    const StereoLoop tape = piece.play();
    SF_INFO format{};
    format.samplerate = rate;
    // A mono file gets the left channel alone, not a mix of both, so sounds placed to the right
    // are weaker in it or absent.
    format.channels = wav ? 1 : 2;
    format.format = formatOf(path);
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &format);
    if (!file) return false;
    // The command takes a pointer to data that isn't const, hence the copy. It has to come before
    // the first samples are written.
    double packed = piece.packed;
    if (!wav) sf_command(file, SFC_SET_COMPRESSION_LEVEL, &packed, sizeof packed);
    std::vector<float> samples;
    // Stereo samples are interleaved, left before right, and the count below is of single samples
    // rather than of pairs.
    for (std::size_t i = 0; i < tape.left.size(); ++i) {
        samples.push_back(bent(tape.left[i]));
        if (!wav) samples.push_back(bent(tape.right[i]));
    }
    const auto count = sf_count_t(samples.size());
    // The result is kept until the file is closed, so that a short write still closes it. Closing
    // can fail too, as it finishes the file.
    const bool whole = sf_write_float(file, samples.data(), count) == count;
    return sf_close(file) == 0 && whole;
}

}  // namespace

// Each FILE is a piece, by its name.
int main(int argc, char** argv) {
    if (argc < 2) return std::cerr << "korvale-compose FILE...\n", EXIT_FAILURE;
    for (int i = 1; i < argc; ++i) {
        const std::filesystem::path path = argv[i];
        // For example, out/bgNew.ogg finds the piece bgNew and is written as Opus. An unknown name
        // and a failed write end the run with the same message; files written earlier stay.
        const auto piece = std::ranges::find(pieces, path.stem().string(), &Piece::name);
        if (piece != std::end(pieces) && write(*piece, path)) continue;
        std::cerr << argv[i] << " can't be written\n";
        return EXIT_FAILURE;
    }
}
