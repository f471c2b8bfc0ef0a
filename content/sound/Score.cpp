#include "sound/Score.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>
#include <stdexcept>

#include "base/Numbers.h"
#include "sound/synth/Voices.h"

namespace {

using Words = std::vector<std::string>;

// The tones of a chord above its root, in half tones.
struct ChordKind {
    const char* name;
    int third, fifth, seventh;
};
constexpr ChordKind kChordKinds[] = {
    {"", 4, 7, 12},     {"m", 3, 7, 12},    {"7", 4, 7, 10},    {"maj7", 4, 7, 11},
    {"m7", 3, 7, 10},   {"6", 4, 7, 9},     {"m6", 3, 7, 9},    {"sus", 5, 7, 12},
    {"7sus", 5, 7, 10}, {"m7b5", 3, 6, 10}, {"add9", 4, 7, 14}, {"dim", 3, 6, 9},
};

struct Chord {
    int root, bass;  // keys of the lowest octave
    ChordKind kind;
};

// "Bb", "F#": the letter of a chord and what follows it.
int ReadRoot(std::string& text) {
    const size_t length = text.size() > 1 && (text[1] == 'b' || text[1] == '#') ? 2 : 1;
    std::string note = text.substr(0, length) + "0";
    if (!note.empty()) note[0] = char(std::tolower(note[0]));
    text.erase(0, length);
    return Key(note);
}

Chord ReadChord(std::string text) {  // such as "Gm7" or "C7/E"
    const std::string whole = text;
    const size_t slash = text.find('/');
    std::string bass = slash == std::string::npos ? "" : text.substr(slash + 1);
    text = text.substr(0, slash);
    Chord chord;
    chord.root = ReadRoot(text);
    chord.bass = bass.empty() ? chord.root : ReadRoot(bass);
    for (const ChordKind& kind : kChordKinds) {
        if (text != kind.name) continue;
        chord.kind = kind;
        return chord;
    }
    throw std::runtime_error("there is no chord " + whole);
}

int LowestAbove(int key, int low) {
    return low + ((key - low) % 12 + 12) % 12;
}

// The key of a degree: 1 is the root, 3 the third, 8 the root an octave higher; 0 is the bass of the chord.
int KeyOfDegree(const Chord& chord, int degree, int low) {
    if (degree == 0) return LowestAbove(chord.bass, low);
    const int steps[] = {0, 2, chord.kind.third, 5, chord.kind.fifth, 9, chord.kind.seventh};
    return LowestAbove(chord.root, low) + steps[(degree - 1) % 7] + 12 * ((degree - 1) / 7);
}

// A number is a tone of the chord; "x", or "X" when it is struck hard, is for instruments without notes.
int KeyOf(const std::string& tone, const Chord& chord, int low) {
    if (tone == "x" || tone == "X") return low;
    return std::isdigit(tone[0]) ? KeyOfDegree(chord, TextToInt(tone), low) : Key(tone);
}

struct Section {
    double tempo = 0;                                 // 0: that of the piece
    std::map<std::string, std::vector<Words>> lines;  // for each part, and for "chords", its bars
};

class ScoreReader {
public:
    Score Read(const std::string& text) {
        std::istringstream lines(text);
        std::string line;
        for (int number = 1; std::getline(lines, line); ++number) {
            try {
                if (!line.starts_with('#')) ReadLine(line);
            } catch (const std::runtime_error& error) {
                throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
            }
        }
        if (score.options["tempo"] <= 0 || score.options["beats"] <= 0)
            throw std::runtime_error("the piece needs a tempo and beats");
        for (const std::string& name : form) PlaySection(name);
        for (Part& part : score.parts) FinishPart(part);
        return score;
    }

private:
    // --- Reading

    void ReadLine(const std::string& line) {
        if (const size_t bar = line.find('|'); bar != std::string::npos)
            return ReadBars(Split(line.substr(0, bar)), line.substr(bar + 1));
        const Words words = Split(line);
        if (words.empty()) return;
        if (words[0] == "part" && words.size() > 2) {
            score.parts.push_back({words[1], words[2], ReadOptions(words, 3), {}});
        } else if (words[0] == "section" && words.size() > 1) {
            StartSection(words);
        } else if (words[0] == "form") {
            form.assign(words.begin() + 1, words.end());
        } else {
            for (const auto& [option, value] : ReadOptions(words, 0)) score.options[option] = value;
        }
    }

    static Words Split(const std::string& text) {
        std::istringstream stream(text);
        Words words;
        for (std::string word; stream >> word;) words.push_back(word);
        return words;
    }

    static std::map<std::string, double> ReadOptions(const Words& words, size_t first) {
        std::map<std::string, double> options;
        for (size_t i = first; i < words.size(); i += 2) {
            if (i + 1 == words.size()) throw std::runtime_error(words[i] + " has no value");
            const std::string& value = words[i + 1];
            options[words[i]] = std::isalpha(value[0]) ? Key(value) : ToNumber(value);
        }
        return options;
    }

    void StartSection(const Words& words) {  // section NAME [like OTHER] [tempo NUMBER]
        section = words[1];
        Section& made = sections[section];
        for (size_t i = 2; i + 1 < words.size(); i += 2) {
            if (words[i] == "like") made = Find(words[i + 1]);
            if (words[i] == "tempo") made.tempo = ToNumber(words[i + 1]);
        }
        fresh.clear();
    }

    // The first line of a part in a section replaces what came from another section, the next ones go on.
    void ReadBars(const Words& words, const std::string& text) {
        if (words.size() != 1) throw std::runtime_error("a line of music begins with the name of its part");
        const std::string& name = words[0];
        const auto known = [&](const Part& part) { return part.name == name; };
        if (name != "chords" && std::none_of(score.parts.begin(), score.parts.end(), known))
            throw std::runtime_error("there is no part " + name);
        std::vector<Words>& bars = sections[section].lines[name];
        if (!fresh[name]) bars.clear();
        fresh[name] = true;
        std::istringstream stream(text);
        for (std::string bar; std::getline(stream, bar, '|');)
            if (!Split(bar).empty()) bars.push_back(Split(bar));
    }

    const Section& Find(const std::string& name) const {
        const auto found = sections.find(name);
        if (found == sections.end()) throw std::runtime_error("there is no section " + name);
        return found->second;
    }

    // --- Playing

    void PlaySection(const std::string& name) {
        const Section& played = Find(name);
        const auto chords = played.lines.find("chords");
        if (chords == played.lines.end()) throw std::runtime_error("section " + name + " has no chords");
        const size_t count = chords->second.size();
        const double tempo = played.tempo > 0 ? played.tempo : score.options["tempo"];
        const double barSeconds = score.options["beats"] * 60 / tempo;
        for (Part& part : score.parts) {
            const auto line = played.lines.find(part.name);
            if (line == played.lines.end()) {
                held.erase(part.name);
                continue;
            }
            const std::vector<Words>& bars = line->second;
            if (bars.empty() || count % bars.size() != 0)
                throw std::runtime_error("section " + name + ": the bars of " + part.name + " don't fit");
            for (size_t i = 0; i < count; ++i) {
                phrase = double(i) / double(count);
                PlayBar(part, bars[i % bars.size()], chords->second[i],
                        score.seconds + barSeconds * double(i), barSeconds);
            }
        }
        score.seconds += barSeconds * double(count);
    }

    // Everything in a bar lasts equally long; "_" makes what is before it longer, "." is a rest.
    void PlayBar(Part& part, const Words& bar, const Words& chords, double start, double seconds) {
        const double step = seconds / double(bar.size());
        for (size_t i = 0; i < bar.size(); ++i) {
            if (bar[i] == "_") {
                for (size_t& last : held[part.name]) part.notes[last].length += step;
                continue;
            }
            held[part.name].clear();
            if (bar[i] == ".") continue;
            const Chord chord = ReadChord(chords[i * chords.size() / bar.size()]);
            const double accent = bar[i] == "X" ? 0.2 : i == 0 ? 0.07 : i * 2 == bar.size() ? 0.03 : 0;
            const double swell = 0.08 * std::sin(phrase * std::numbers::pi);  // to the middle of the phrase
            std::istringstream tones(bar[i]);
            for (std::string tone; std::getline(tones, tone, '+');) {
                const int key = KeyOf(tone, chord, int(part.Option("low", 36)));
                const double roll = part.Option("roll", 0) * double(held[part.name].size());
                held[part.name].push_back(part.notes.size());
                part.notes.push_back({start + step * double(i) + roll, step - roll, key,
                                      part.Option("touch", kUsualTouch) + accent + swell});
            }
        }
    }

    // A player is never quite exact. A string that is struck again stops ringing first, and so do its
    // neighbours, which would rub against the new note.
    void FinishPart(Part& part) {
        const double ring = part.Option("ring", 0);
        std::map<int, Note*> last;
        for (Note& note : part.notes) {
            note.start = std::max(0.0, note.start + (chance.Next() - 0.5) * 0.014);
            note.strength = std::clamp(note.strength + (chance.Next() - 0.5) * 0.1, 0.05, 1.0);
            note.length += ring;
            for (const int key : {note.key - 1, note.key, note.key + 1}) {
                Note* const before = last[key];
                if (!before) continue;
                const double written = key == note.key ? 0 : before->length - ring;
                before->length = std::clamp(note.start - before->start - 0.003, written, before->length);
            }
            last[note.key] = &note;
        }
        std::stable_sort(part.notes.begin(), part.notes.end(),
                         [](const Note& a, const Note& b) { return a.start < b.start; });
    }

    Score score;
    std::map<std::string, Section> sections;
    std::string section;                // the one that is being read
    std::map<std::string, bool> fresh;  // the parts that it has lines of its own for
    Words form;
    double phrase = 0;                                // how much of the section has been played, 0 to 1
    std::map<std::string, std::vector<size_t>> held;  // for each part, the notes that "_" makes longer
    Random chance{1};
};

}  // namespace

double Part::Option(const std::string& option, double usual) const {
    const auto found = options.find(option);
    return found != options.end() ? found->second : usual;
}

Score ReadScore(const std::string& text) {
    return ScoreReader().Read(text);
}
