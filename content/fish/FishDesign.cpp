/*
 * Reads a fish from a text file in which the first word of a line chooses a reader from kLines and
 * the rest are its values. The order of lines has meaning: fin, feeler and coat words belong to
 * what was begun last, so the body's own patterns stand before the first fin, and fins before
 * feelers. Readers throw on what they can't use, and ReadFishDesign adds the place to the message.
 * Whatever can only be judged at the end, such as a fin without a tip, is left to CheckWhole.
 */
#include "fish/FishDesign.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>

#include "Files.h"

namespace {

using Words = std::istringstream;

// The message names no place, since the caller puts file and line in front of it.
void Need(bool isRight) {
    if (!isRight) throw std::runtime_error("can't be understood");
}

// Reads from left to right. After a failure the stream takes nothing more, so one check at the end
// covers all values.
template <class... Numbers>
void Read(Words& words, Numbers&... numbers) {
    (words >> ... >> numbers);
    Need(!words.fail());
}

Color ReadColor(Words& words) {
    std::string text;
    Read(words, text);
    // Exactly six digits, capitals only, as in FF8000. The check comes first because stoi alone
    // would also take a sign or 0x, and would stop quietly at a wrong letter.
    Need(text.size() == 6 && text.find_first_not_of("0123456789ABCDEF") == std::string::npos);
    return std::stoi(text, nullptr, 16);
}

std::string ReadRest(Words& words) {
    std::string rest;
    // Fails when only blanks are left, because getline then gets no character.
    Need(bool(std::getline(words >> std::ws, rest)));
    return rest;
}

std::vector<Point> ReadPoints(Words& words) {
    std::vector<Point> points;
    char comma;
    // Takes pairs such as "0,5 10,7" until no number follows. That leaves the stream failed, so
    // points must be the last thing on their line.
    for (Point p; words >> p.x;) {
        Read(words, comma, p.y);
        Need(comma == ',');
        points.push_back(p);
    }
    Need(points.size() >= 2);
    return points;
}

FishDesign::Mark ReadMark(Words& words) {
    // Braces are evaluated in order, so the colour is taken first; the path has to come last, as
    // it swallows the rest of the line.
    FishDesign::Mark mark{ReadColor(words), 0, {}};
    Read(words, mark.softness);
    mark.shape = Path(ReadRest(words));
    return mark;
}

FishDesign::Fin& LastFin(FishDesign& fish) {
    // Throws for a line such as `root` before any `fin`, where back() would have nothing to
    // return.
    Need(!fish.fins.empty());
    return fish.fins.back();
}
FishDesign::Feeler& LastFeeler(FishDesign& fish) {
    Need(!fish.feelers.empty());
    return fish.feelers.back();
}
// What is painted now: the body, or the fin that was begun last
FishDesign::Coat& LastCoat(FishDesign& fish) {
    // Mouth, smile and cheek don't ask here: they go onto the body even after a fin has begun.
    return fish.fins.empty() ? fish.coat : fish.fins.back().coat;
}

FishDesign::FinKind ReadFinKind(Words& words) {
    // The index is cast to FinKind, so the names must keep the order of that enum.
    static const char* const names[] = {"top", "tail", "below", "side", "belly"};
    std::string name;
    Read(words, name);
    const auto found = std::find(std::begin(names), std::end(names), name);
    Need(found != std::end(names));
    return FishDesign::FinKind(found - names);
}

// The upper lip hangs from corner to corner around the nose, where it is `front`
// high. Below it the mouth is open.
void AddMouth(FishDesign& fish, const Point& corner, float front, float open, const Color& lips,
              float thickness) {
    // Joins numbers and letters into the text of a path.
    const auto text = [](auto... parts) {
        std::ostringstream path;
        (path << ... << parts);
        return path.str();
    };
    std::vector<FishDesign::Mark>& marks = fish.coat.marks;
    // y points down, so front > corner.y means corners that are turned up. The control point is
    // then lifted by 0.6, otherwise lowered, which bows the lip.
    const float x = corner.x, bend = front > corner.y ? -0.6f : 0.6f;
    // Starts at -3, ahead of x = 0, so that the line doesn't end short of the nose. A corner at
    // 10, 0 with front 2.8 gives "M-3 2.8 Q3.5 2.2 10 0".
    const std::string upper = text("M-3 ", front, " Q", x * 0.35f, ' ', front + bend, ' ', x, ' ', corner.y);
    const float below = front + 1.4f * open;
    // Has no M of its own: it goes on from the corner where `upper` ends, and together they
    // enclose the opening. Front 3 and open 2 put its lower edge at 5.8.
    const std::string lower = text(" Q", x * 0.6f, ' ', below - 0.4f, " 0 ", below, " L-3 ", below);
    if (open > 0) {
        marks.push_back({Color(0x6E1434), 0, Path(upper + lower + " Z")});
        marks.push_back({Color(0xF06A84), 0, Ellipse(0, below - 0.3f * open, x * 0.3f, open * 0.4f)});
    }
    const bool isThick = thickness > 1.2f;
    // Mixed at once from the line colour known so far, so a `line` further down the file doesn't
    // change a mouth already drawn.
    const Color line = Mix(fish.line, Color(0x14082A), 0.5f);
    if (isThick) {
        const std::string both = text("M", x, ' ', corner.y, lower);
        // The same curves, wider by 0.7 and laid under the lips, leave a rim of 0.35 on each side.
        marks.push_back({line, 0, Curve(upper, thickness + 0.7f) + Curve(both, thickness + 0.7f)});
        marks.push_back({lips, 0, Curve(upper, thickness) + Curve(both, thickness)});
    }
    // Thin lips are nothing but this line. Thick ones get a fine line where they meet, unless the
    // mouth is open by 0.5 or more and the gap itself parts them.
    if (open < 0.5f || !isThick) marks.push_back({line, 0, Curve(upper, isThick ? 0.6f : thickness)});
}

// Each reader takes its values in the order they have on the line. The lambdas capture nothing,
// which lets them be plain function pointers.
const std::map<std::string, void (*)(Words&, FishDesign&)> kLines = {
    // Shape
    {"body",
     [](Words& words, FishDesign& fish) {
         FishDesign::Section s;
         Read(words, s.x, s.top, s.bottom, s.width);
         // x must grow strictly, because FishBody divides by the distance between neighbouring
         // sections and searches them in order.
         Need(fish.body.empty() || s.x > fish.body.back().x);
         fish.body.push_back(s);
     }},
    {"round", [](Words& words, FishDesign& fish) { Read(words, fish.noseRounding, fish.tailRounding); }},
    {"boxy", [](Words& words, FishDesign& fish) { Read(words, fish.boxiness); }},
    {"spine",
     [](Words& words, FishDesign& fish) {
         Read(words, fish.spineStart, fish.spineStep, fish.spineBones);
         Need(fish.spineBones >= 4 && fish.spineBones <= 6);
     }},
    {"spikes", [](Words& words, FishDesign& fish) { Read(words, fish.spikeLength, fish.spikes); }},
    {"axis", [](Words& words, FishDesign& fish) { fish.axis = ReadPoints(words); }},
    {"curl",
     [](Words& words, FishDesign& fish) {
         Read(words, fish.curlStart, fish.curlBones);
         Need(fish.curlBones > 0);
     }},

    // Face
    {"eye",
     [](Words& words, FishDesign& fish) {
         Read(words, fish.eye.x, fish.eye.y, fish.eyeRadius);
         fish.iris = ReadColor(words);
     }},
    {"lid", [](Words& words, FishDesign& fish) { Read(words, fish.lid, fish.lidSlope); }},
    {"smile",
     [](Words& words, FishDesign& fish) {
         float x, y, open;
         Read(words, x, y, open);
         // A smile's front hangs 0.28 of its width below the corners: "10 4 0" gives 6.8. The
         // thickness 1.1 stays under the limit for thick lips, so the mouth is drawn as a line.
         AddMouth(fish, {x, y}, y + 0.28f * x, open, fish.line, 1.1f);  // also a smile from the front
     }},
    {"mouth",
     [](Words& words, FishDesign& fish) {
         float x, y, front, open, thickness;
         Read(words, x, y, front, open);
         const Color lips = ReadColor(words);
         Read(words, thickness);
         AddMouth(fish, {x, y}, front, open, lips, thickness);
     }},
    {"cheek",
     [](Words& words, FishDesign& fish) {
         float x, y, radius;
         Read(words, x, y, radius);
         fish.coat.marks.push_back(
             {Color(0xFF5A7A, 0.5f), radius * 0.35f, Ellipse(x, y, radius, radius * 0.7f)});
     }},
    {"gill", [](Words& words, FishDesign& fish) { Read(words, fish.gill); }},

    // Skin
    {"colours",
     [](Words& words, FishDesign& fish) {
         for (Color* color : {&fish.back, &fish.side, &fish.belly}) *color = ReadColor(words);
     }},
    {"line",
     [](Words& words, FishDesign& fish) {
         fish.line = ReadColor(words);
         Read(words, fish.lineWidth);
     }},
    {"scales",
     [](Words& words, FishDesign& fish) {
         Read(words, fish.scaleSize, fish.scaleStrength);
         // The rim colour may be left out. Blanks are skipped first, so spaces at the end of the
         // line don't count as one; without it the rim is fully clear.
         fish.scaleRim = words >> std::ws && !words.eof() ? ReadColor(words) : Color(0, 0, 0, 0);
     }},

    // Coats
    {"spots",
     [](Words& words, FishDesign& fish) {
         FishDesign::Spots spots{ReadColor(words), 0, 0, 0, 0};
         Read(words, spots.radius, spots.count, spots.from, spots.to);
         LastCoat(fish).spots.push_back(spots);
     }},
    {"stripes",
     [](Words& words, FishDesign& fish) {
         FishDesign::Stripes stripes{ReadColor(words), 0, 0, 0, 0};
         Read(words, stripes.distance, stripes.share, stripes.degrees, stripes.winding);
         LastCoat(fish).stripes.push_back(stripes);
     }},
    {"net",
     [](Words& words, FishDesign& fish) {
         FishDesign::Net net{ReadColor(words), 0, 0};
         Read(words, net.size, net.thread);
         LastCoat(fish).nets.push_back(net);
     }},
    {"fill", [](Words& words, FishDesign& fish) { LastCoat(fish).marks.push_back(ReadMark(words)); }},
    {"glow", [](Words& words, FishDesign& fish) { LastCoat(fish).lights.push_back(ReadMark(words)); }},
    {"stroke",
     [](Words& words, FishDesign& fish) {
         const Color color = ReadColor(words);
         float width;
         Read(words, width);
         LastCoat(fish).marks.push_back({color, 0, Curve(ReadRest(words), width)});
     }},

    // Fins and feelers
    {"fin",
     [](Words& words, FishDesign& fish) {
         // A fin after a feeler is refused, since `spread` and `sway` go to the feelers as soon as
         // there is one and could no longer reach this fin.
         Need(fish.feelers.empty());
         FishDesign::Fin& fin = fish.fins.emplace_back();
         fin.kind = ReadFinKind(words);
         fin.base = ReadColor(words);
         fin.edge = ReadColor(words);
     }},
    {"root", [](Words& words, FishDesign& fish) { LastFin(fish).root = ReadPoints(words); }},
    {"tip", [](Words& words, FishDesign& fish) { LastFin(fish).tip = ReadPoints(words); }},
    {"over", [](Words& words, FishDesign& fish) { LastFin(fish).over = ReadPoints(words); }},
    {"rays", [](Words& words, FishDesign& fish) { Read(words, LastFin(fish).rays, LastFin(fish).notch); }},
    {"rim",
     [](Words& words, FishDesign& fish) {
         FishDesign::Fin& fin = LastFin(fish);
         fin.rim = ReadColor(words);
         Read(words, fin.rimFrom, fin.rimTo);
     }},
    {"feeler",
     [](Words& words, FishDesign& fish) {
         std::string number;
         Read(words, number);
         // Checked before the feeler is added, so another word than these two ends the reading
         // here.
         Need(number == "single" || number == "pair");
         FishDesign::Feeler& feeler = fish.feelers.emplace_back();
         feeler.isPair = number == "pair";
         feeler.base = ReadColor(words);
         feeler.end = ReadColor(words);
         Read(words, feeler.rootRadius, feeler.endRadius);
     }},
    {"way", [](Words& words, FishDesign& fish) { LastFeeler(fish).way = ReadPoints(words); }},
    {"lamp",
     [](Words& words, FishDesign& fish) {
         LastFeeler(fish).lamp = ReadColor(words);
         Read(words, LastFeeler(fish).lampRadius);
     }},
    {"spread",
     [](Words& words, FishDesign& fish) {
         // The last feeler if there is one, otherwise the last fin; with neither, LastFin throws.
         Read(words, fish.feelers.empty() ? LastFin(fish).spread : LastFeeler(fish).spread);
     }},
    {"sway",
     [](Words& words, FishDesign& fish) {
         Read(words, fish.feelers.empty() ? LastFin(fish).swayBones : LastFeeler(fish).swayBones);
     }},
};

// Root, tip and way stand on lines of their own after the one that begins the part, so their
// absence shows only when all lines are read.
void CheckWhole(const FishDesign& fish) {
    if (fish.body.size() < 3) throw std::runtime_error("needs a body");
    for (const FishDesign::Fin& fin : fish.fins)
        if (fin.root.empty() || fin.tip.empty()) throw std::runtime_error("a fin needs a root and a tip");
    for (const FishDesign::Feeler& feeler : fish.feelers)
        if (feeler.way.empty()) throw std::runtime_error("a feeler needs a way");
}

}  // namespace

FishDesign ReadFishDesign(const std::filesystem::path& file) {
    FishDesign fish;
    fish.name = file.stem().string();
    // Outside the try, so an error from ReadFile keeps its own text.
    std::istringstream lines(ReadFile(file));
    int number = 0;
    std::string place;
    try {
        for (std::string line; std::getline(lines, line);) {
            // Counted before blank lines and comments are skipped, so the number is the one an
            // editor shows.
            place = file.string() + ":" + std::to_string(++number);
            Words words(line);
            std::string what;
            // A blank line yields no word and is skipped too; after a successful read `what` has
            // at least one letter, so what[0] exists.
            if (!(words >> what) || what[0] == '#') continue;
            const auto reader = kLines.find(what);
            Need(reader != kLines.end());
            reader->second(words, fish);
        }
        // What CheckWhole finds belongs to no single line, so only the file is named.
        place = file.string();
        CheckWhole(fish);
    } catch (const std::exception& error) {
        // Also catches what the library throws inside a reader, so that a message from there gets
        // its place as well.
        throw std::runtime_error(place + ": " + error.what());
    }
    return fish;
}
