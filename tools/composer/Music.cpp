/*
 * Renders a loop of seven parts of eight bars from tables of chords, melodies and volumes. An
 * ensemble goes through the parts in order, playing the bars with chords, bass and rhythm first
 * and the melodies on top. Notes land on a dry tape and, with their own echo level, on a second
 * tape that feeds the reverb; the two are mixed, brightened and set to a level at the end. One
 * random generator drives timing, volumes and noise, so an added note or a changed order alters
 * the notes that follow.
 */
#include "tools/composer/Music.h"

#include "tools/composer/Instruments.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <sstream>
#include <string>
#include <string_view>

namespace korvale::composer {
namespace {

// A beat lasts .6 s and a bar 2.4 s, so a part takes 19.2 s and the loop 134.4 s.
constexpr double beat = 60.0 / 100, eighth = beat / 2, bar = 4 * beat;
constexpr int barsInPart = 8;

// One bar each: the bass, then four voices.
using Chords = std::array<const char*, barsInPart>;
constexpr Chords home{"D2 F#3 A3 C#4 E4", "B2 F#3 A3 D4 E4",  "G2 F#3 A3 B3 D4", "A2 E3 G3 B3 D4",
                      "F#2 E3 A3 C#4 E4", "B2 D3 F#3 A3 C#4", "E2 G3 B3 D4 F#4", "A2 G3 B3 D4 E4"};
constexpr Chords away{"G2 F#3 A3 B3 D4", "A2 G3 A3 C#4 E4", "F#2 E3 A3 C#4 E4", "B2 F#3 A3 D4 E4",
                      "G2 F#3 B3 D4 A4", "A2 G3 C#4 E4 B4", "D2 F#3 A3 E4 A4",  "D2 F#3 A3 C#4 E4"};
constexpr Chords far{"Bb2 F3 A3 D4 F4", "C3 E3 A3 D4 G4", "D3 F#3 A3 C#4 E4", "D3 F#3 A3 B3 E4",
                     "Bb2 F3 A3 D4 F4", "C3 E3 G3 D4 A4", "E2 G3 B3 D4 F#4",  "A2 G3 B3 D4 E4"};

// Eighth notes: "-" holds the previous one, "." is a rest.
constexpr std::string_view tune =
    ". F#5 - E5 - D5 - - "
    ". E5 - - . . A4 B4 "
    ". C#5 - B4 - A4 - - "
    "- - . . . . . . "
    ". B4 - D5 - F#5 - A5 "
    "- - F#5 - E5 - C#5 - "
    "D5 - - - - - . . "
    ". . . . . . . .";
constexpr std::string_view answer =
    ". . . . . . . . "
    ". . . . A4 B4 D5 - "
    "- - . . . . . . "
    ". . . . . . . . "
    ". . . . . . . . "
    ". . . . F#5 - E5 - "
    "D5 - - - . . . . "
    ". . . . . . . .";
// Counts the spaces between words, so a melody needs single spaces and none at its end; that's why
// each row but the last closes with one.
constexpr auto lengthOf(std::string_view melody) {
    return std::ranges::count(melody, ' ') + 1;
}
static_assert(lengthOf(tune) == 8 * barsInPart && lengthOf(answer) == 8 * barsInPart);
// Five bars suffice, as playMelody() stops after the last word.
constexpr std::string_view opening =  // the first notes of the tune
    ". F#5 . E5 . D5 . . "
    ". . . . . . . . "
    ". . . . . . . . "
    ". . . . . . . . "
    ". C#5 . B4 . A4 . .";

// The instruments of a part, with their relative volumes.
struct Part {
    const Chords& chords;
    double volume;
    double piano = 1, marimba = 0, strings = 0, drum = 1;
    int bassBars = barsInPart;
    int rhythmFrom = 0;  // the first bar with drum, snap and shaker
    bool snap = true, hands = false;
};
constexpr Part parts[]{
    {.chords = home, .volume = 1.6, .bassBars = 0, .snap = false},
    {.chords = home, .volume = 1.15, .marimba = .07, .hands = true},
    {.chords = away, .volume = .95, .strings = .022},
    {.chords = home, .volume = 1.05, .marimba = .07, .strings = .022, .hands = true},
    {.chords = far, .volume = 1.12, .piano = .7, .strings = .036, .rhythmFrom = 4, .hands = true},
    {.chords = away, .volume = .9, .marimba = .07, .strings = .022},
    {.chords = home, .volume = 1.25, .marimba = .06, .drum = .7, .bassBars = 6, .snap = false},
};
// Indices into `parts` for playing that depends on the part; they have to follow when a part is
// moved or inserted.
constexpr int first = 0, third = 2, fourth = 3, fifth = 4, sixth = 5, last = 6;

double pitch(const std::string& note) {  // for example "C#4"
    // The position of a letter is its distance from C in semitones, with spaces for the black
    // keys: C is 0, E 4, F 5, A 9.
    static const std::string letters = "C D EF G A B";
    const int shift = note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0;
    const int octave = note.back() - '0';
    // Counts from A4: "C#4" gives (0 + 1 - 9) / 12, eight semitones below 440 Hz, or about 277 Hz.
    return 440 * std::pow(2, (int(letters.find(note[0])) + shift - 9) / 12.0 + octave - 4);
}

std::vector<std::string> words(std::string_view text) {
    std::istringstream in{std::string(text)};
    return {std::istream_iterator<std::string>(in), {}};
}

// Renders once per object, as play() mixes into its own tapes. part_ and volume_ have to be set
// before the other methods run, since add() and the playing methods read them.
class Ensemble {
public:
    StereoLoop play() {
        for (int part = 0; part < int(std::size(parts)); ++part) {
            part_ = part;
            volume_ = parts[part].volume;
            for (int at = 0; at < barsInPart; ++at) playBar(at);
            playMelodies();
        }
        // Notes with an echo level of 0, such as the bass, aren't in room_ and stay dry.
        dry_.add(Reverb{1.7, 6500, 1, .022}.of(room_, Reverb::Ends::Ring), .8);
        brighten(dry_);
        dry_.setLevel(-17.5);
        return dry_;
    }

private:
    // `at`: beats since the start of the part; `echo`: the level of its reverb.
    void add(double at, const Note& note, double volume, double side, double echo, double late = 0) {
        // Computed once for both tapes, so a note and its echo stay aligned. Beat 5.5 of part 2
        // starts at 2 * 19.2 + 5.5 * .6 = 41.7 s, give or take the random shift.
        const double start = part_ * barsInPart * bar + at * beat + late + .006 * dice_.noise();
        dry_.play(start, note, volume * volume_, side);
        if (echo > 0) room_.play(start, note, volume * volume_ * echo, side);
    }

    // `at` is a bar here and in the methods called below, but beats in add(), hence the factor 4.
    void playBar(int at) {
        const Part& part = parts[part_];
        const std::vector<std::string> notes = words(part.chords[std::size_t(at)]);
        const std::array<double, 4> voices{pitch(notes[1]), pitch(notes[2]), pitch(notes[3]), pitch(notes[4])};
        playPiano(at, voices);
        if (part.marimba > 0) playMarimba(at, voices);
        for (std::size_t i = 0; part.strings > 0 && i < voices.size(); ++i)
            add(4 * at, strings(voices[i], bar), part.strings, -.9 + .6 * double(i), .5);
        if (at < part.bassBars) playBass(at, pitch(notes[0]));
        if (at >= part.rhythmFrom) playRhythm(at);
        if (part.hands && at == barsInPart - 1)
            for (const double on : {0.0, 1.0, 2.0, 2.5, 3.0})  // the rhythm that the crowd claps
                for (int i = 0; i < 9; ++i)
                    add(4 * at + on, hand(dice_), .07 * (.4 + .6 * dice_.u()), .85 * dice_.noise(), .8,
                        .022 * dice_.u());
    }

    void playPiano(int at, const std::array<double, 4>& voices) {
        struct Touch {
            double on, length;
        };
        static const std::vector<Touch> rhythms[]{{{0, 2.2}, {1.5, .9}, {3, .9}},
                                                  {{0, 1.2}, {1.5, 2.2}},
                                                  {{0, .8}, {1.5, .8}, {2.5, 1.4}},
                                                  {{0, 2.8}, {3.5, .5}}};
        // Adding the part shifts the cycle, so the same bar has another rhythm in the next part.
        for (const Touch& touch : rhythms[(at + part_) % 4])
            for (std::size_t i = 0; i < voices.size(); ++i) {
                const double volume = dice_.about(touch.on == 0 ? .046 : .036, .1) * parts[part_].piano;
                // Each voice comes 8 ms after the one before, which rolls the chord upwards.
                add(4 * at + touch.on, piano(voices[i], touch.length * beat), volume, -.69 + .46 * double(i), .35,
                    .008 * double(i));
            }
    }

    void playMarimba(int at, const std::array<double, 4>& voices) {
        constexpr std::size_t order[]{0, 2, 1, 3, 2, 1, 3, 2};
        constexpr const char* rhythms[]{"x.xx.xx.", ".x.xx.xx", "xx.xx.x.", "x.xx.x.."};
        for (std::size_t i = 0; i < std::size(order); ++i) {
            if (rhythms[(at + part_) % 4][i] != 'x') continue;
            const double volume = parts[part_].marimba * (.75 + .35 * dice_.u());
            add(4 * at + double(i) / 2, marimba(2 * voices[order[i]]), volume, i % 2 ? .75 : -.7, .45, i % 2 ? .02 : 0);
        }
    }

    void playBass(int at, double root) {
        add(4 * at, bass(root, 1.3 * beat), .105, 0, 0);
        if (part_ != fifth) add(4 * at + 1.5, bass(root, .4 * beat), .08, 0, 0);
        // The last note is an octave above the root in even bars and a fifth above it in odd ones.
        add(4 * at + 2.5, bass(root * (at % 2 ? 1.5 : 2), .9 * beat), .07, 0, 0);
    }

    void playRhythm(int at) {
        const Part& part = parts[part_];
        const bool opens = part_ == first, light = part_ == third || part_ == sixth;
        // The first part drums on beats 0 and 2; the others move the second stroke to 2.5 and omit
        // it in their last bar.
        add(4 * at, drum_, (opens ? .1 : .17) * part.drum, 0, .05);
        if (opens)
            add(4 * at + 2, drum_, .1, 0, .05);
        else if (at + 1 < barsInPart)
            add(4 * at + 2.5, drum_, .13 * part.drum, 0, .05);
        if (part.snap) {
            add(4 * at + 1, snap(dice_), .12, .12, .5, .006);
            add(4 * at + 3, snap(dice_), .14, .12, .5, .006);
        }
        for (int i = 0; i < 8; ++i) {
            const double on = 4 * at + double(i) / 2;
            if (i % 2 || !opens) add(on, shaker(dice_), dice_.about(i % 2 ? .075 : .035, .2), -.35, .15);
            if (light && dice_.u() < .5) add(on + .28, shaker(dice_), dice_.about(.035, .2), -.35, .15);
        }
    }

    void playMelodies() {
        // Both factories return the callback that playMelody() expects; a share of .5 lowers the
        // tune by an octave.
        const auto reedPlays = [this](double share, double volume, double side) {
            return [=, this](double at, double f, double length) {
                add(at, reed(f * share, .95 * length), volume, side, .55);
            };
        };
        const auto marimbaPlays = [this](double share, double volume, double side) {
            return [=, this](double at, double f, double) { add(at, marimba(f * share), volume, side, .45); };
        };
        if (part_ == first) {
            playMelody(opening, marimbaPlays(1, .085, .25));
            playMelody(opening, marimbaPlays(.5, .04, -.25));
        }
        if (part_ == third || part_ == sixth) playMelody(tune, reedPlays(1, .075, .12));
        if (part_ == sixth) {
            playMelody(tune, reedPlays(.5, .03, -.3));
            playMelody(tune, marimbaPlays(1, .035, .3));
        }
        if (part_ == fourth || part_ == last) playMelody(answer, reedPlays(1, .05, .12));
    }

    // Calls play() with the start in beats, the pitch in hertz and the length in seconds.
    template <class Play>
    static void playMelody(std::string_view melody, Play play) {
        const std::vector<std::string> notes = words(melody);
        for (std::size_t i = 0; i < notes.size(); ++i) {
            if (notes[i] == "-" || notes[i] == ".") continue;
            // Holds run on across bar lines: the A4 in the third bar of `tune`, word 21 counted
            // from 0, ends at word 26 and lasts 5 * .3 = 1.5 s.
            std::size_t end = i + 1;
            while (end < notes.size() && notes[end] == "-") ++end;
            play(double(i) / 2, pitch(notes[i]), double(end - i) * eighth);
        }
    }

    // Raises all frequencies above 1400 Hz.
    static void brighten(StereoLoop& tape) {
        for (std::vector<float>* side : {&tape.left, &tape.right}) {
            LowPass low(1400);
            for (std::size_t i = side->size() - rate; i < side->size(); ++i)
                low((*side)[i]);  // initialises the filter with the end of the loop
            for (float& x : *side) x += float(.9 * (x - low(x)));
        }
    }

    // room_ copies the still empty dry_ for its length, so dry_ has to be declared first.
    StereoLoop dry_{std::size(parts) * barsInPart * bar}, room_{dry_};
    Dice dice_{1};
    const Note drum_ = drum();
    int part_ = 0;
    double volume_ = 1;
};

}  // namespace

StereoLoop music() {
    return Ensemble().play();
}

}  // namespace korvale::composer
