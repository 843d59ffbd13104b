// The game's music: calm enough to hear it for an hour, with the pulse of an evening before a match. And its stadium.
#include "tools/composer/Instruments.h"
#include "tools/composer/Stadium.h"

#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <iterator>
#include <sstream>
#include <string>

namespace {

using namespace korvale::composer;

constexpr double beat = 60.0 / 100, bar = 4 * beat;
constexpr int bars = 32;

double pitch(const std::string& note) {  // "C#4"
    static const std::string letters = "C D EF G A B";
    const int sharp = note[1] == '#';
    const int octave = note[std::size_t(1 + sharp)] - '0';
    return 440 * std::pow(2, (int(letters.find(note[0])) + sharp - 9) / 12.0 + octave - 4);
}

// One bar each: the chord from its root upwards.
constexpr const char* chords[] = {"A2 E3 C4 G4", "F2 C3 A3 E4", "C3 G3 E4 B4", "G2 D3 B3 A4",
                                  "A2 E3 C4 G4", "E2 B2 G3 D4", "F2 C3 A3 G4", "G2 D3 C4 D4"};
// Eighths; "-" lets the note before sound on.
constexpr const char* melody[] = {"E5 - - D5 C5 - A4 -", "C5 - - D5 - - C5 -", "G4 - - C5 - D5 E5 -",
                                  "D5 - - - B4 - G4 -",  "E5 - - G5 - - E5 -", "D5 - - E5 - - B4 -",
                                  "C5 - - A4 - C5 D5 -", "E5 - D5 - C5 - - -"};

std::vector<std::string> words(const char* text) {
    std::istringstream in(text);
    return {std::istream_iterator<std::string>(in), {}};
}

void playChord(Tape& tape, int at, bool plucked) {
    const auto notes = words(chords[at % 8]);
    const double start = at * bar;
    for (std::size_t i = 1; i < notes.size(); ++i) {
        const double f = pitch(notes[i]);
        tape.play(start, bar + 0.9, 0.075, -0.6 + 0.4 * double(i), 0, [f](double t) { return pad(f, t, bar + 0.9); });
    }
    if (!plucked) return;
    constexpr int order[] = {1, 2, 3, 2, 1, 3, 2, 3};
    for (int i = 0; i < 8; ++i) {
        const double f = 2 * pitch(notes[std::size_t(order[i])]);
        tape.play(start + i * beat / 2, 0.9, 0.07, i % 2 ? 0.5 : -0.5, 0.4, [f](double t) { return pluck(f, t); });
    }
}

void playRhythm(Tape& tape, int at, bool full) {
    const double start = at * bar, root = pitch(words(chords[at % 8])[0]);
    for (const double on : {0.0, 1.5, 2.5}) {
        const double f = on == 2.5 ? root * 2 : root, length = beat * 0.9;
        tape.play(start + on * beat, length, 0.2, 0, 0, [=](double t) { return bass(f, t, length); });
    }
    for (int i = 0; i < 4; ++i) {
        if (full || i % 2 == 0) tape.play(start + i * beat, 0.5, 0.34, 0, 0, kick);
        if (full && i % 2 == 1) tape.play(start + i * beat, 0.25, 0.07, 0.1, 0, clap);
        tape.play(start + (i + 0.5) * beat, 0.08, 0.035, -0.3, 0, hat);
    }
}

void playMelody(Tape& tape, int at) {
    const auto notes = words(melody[at % 8]);
    for (std::size_t i = 0; i < notes.size(); ++i) {
        if (notes[i] == "-") continue;
        std::size_t end = i + 1;
        while (end < notes.size() && notes[end] == "-") ++end;
        const double f = pitch(notes[i]), length = double(end - i) * beat / 2 + 0.15;
        tape.play(at * bar + double(i) * beat / 2, length, 0.085, 0.15, 0.35,
                  [=](double t) { return lead(f, t, length); });
    }
}

// What would go beyond the edge is bent under it. A crowd's few high peaks may: it gets fuller by that.
float bent(float sample) {
    constexpr float straight = .7f, rest = .25f;
    const float over = std::abs(sample) - straight;
    return over <= 0 ? sample : std::copysign(straight + rest * std::tanh(over / rest), sample);
}

bool write(const Tape& tape, float peak, const char* path) {
    SF_INFO format{};
    format.samplerate = rate;
    format.channels = 2;
    format.format = SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;
    SNDFILE* file = sf_open(path, SFM_WRITE, &format);
    if (!file) return false;
    float loudest = 0;
    for (std::size_t i = 0; i < tape.left.size(); ++i)
        loudest = std::max({loudest, std::abs(tape.left[i]), std::abs(tape.right[i])});
    std::vector<float> stereo;
    stereo.reserve(tape.left.size() * 2);
    for (std::size_t i = 0; i < tape.left.size(); ++i)
        for (const float sample : {tape.left[i], tape.right[i]}) stereo.push_back(bent(sample * peak / loudest));
    const auto frames = sf_count_t(tape.left.size());
    const bool whole = sf_writef_float(file, stereo.data(), frames) == frames;
    return sf_close(file) == 0 && whole;
}

// The music of the screens: chords alone, rhythm, melody, and down again.
Tape music() {
    Tape tape(bars * bar);
    tape.beatDelay = beat * 0.75;
    for (int at = 0; at < bars; ++at) {
        const int part = at / 8;
        playChord(tape, at, part != 3 || at % 8 < 4);
        if (part == 1 || part == 2) playRhythm(tape, at, part == 2 || at % 8 >= 4);
        if (part == 2) playMelody(tape, at);
        if (part == 3 && at % 8 < 4) playRhythm(tape, at, false);
    }
    return tape;
}

struct Piece {
    const char* file;
    Tape (*play)();
    float peak = 0.7f;  // where its loudest sample lies
};
constexpr float full = 1.7f, modest = 0.35f;
constexpr Piece pieces[]{{"bgNew", music},
                         {"Sound_Game_Bg1", murmur, full},
                         {"Sound_Game_Bg2", [] { return ambience(2); }, full},
                         {"Sound_Game_Bg3", [] { return ambience(3); }, full},
                         {"Sound_Game_Bg4", [] { return ambience(4); }, full},
                         {"Sound_Game_Bg5", [] { return ambience(5); }, full},
                         {"Sound_Game_Bg6", [] { return ambience(6); }, full},
                         {"Sound_Game_Scream", scream, full},
                         {"Sound_Game_Goal1", cheer, full},
                         {"Sound_Game_Shot1", [] { return shot(1); }, modest},
                         {"Sound_Game_Shot2", [] { return shot(2); }, modest},
                         {"Sound_Game_Shot3", [] { return shot(3); }, modest}};

}  // namespace

// Each FILE is a piece, by its name.
int main(int argc, char** argv) {
    if (argc < 2) return std::cerr << "korvale-compose FILE.mp3...\n", EXIT_FAILURE;
    for (int i = 1; i < argc; ++i) {
        const auto piece = std::ranges::find(pieces, std::filesystem::path(argv[i]).stem().string(), &Piece::file);
        if (piece != std::end(pieces) && write(piece->play(), piece->peak, argv[i])) continue;
        std::cerr << argv[i] << " can't be written\n";
        return EXIT_FAILURE;
    }
}
