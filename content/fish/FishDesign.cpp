#include "fish/FishDesign.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>

#include "Files.h"

namespace {

using Words = std::istringstream;

void Need(bool isRight) {
    if (!isRight) throw std::runtime_error("can't be understood");
}

template <class... Numbers>
void Read(Words& words, Numbers&... numbers) {
    (words >> ... >> numbers);
    Need(!words.fail());
}

Color ReadColor(Words& words) {
    std::string text;
    Read(words, text);
    Need(text.size() == 6 && text.find_first_not_of("0123456789ABCDEF") == std::string::npos);
    return std::stoi(text, nullptr, 16);
}

std::string ReadRest(Words& words) {
    std::string rest;
    Need(bool(std::getline(words >> std::ws, rest)));
    return rest;
}

std::vector<Point> ReadPoints(Words& words) {
    std::vector<Point> points;
    char comma;
    for (Point p; words >> p.x;) {
        Read(words, comma, p.y);
        Need(comma == ',');
        points.push_back(p);
    }
    Need(points.size() >= 2);
    return points;
}

FishDesign::Fin& LastFin(FishDesign& fish) {
    Need(!fish.fins.empty());
    return fish.fins.back();
}

FishDesign::FinKind ReadFinKind(Words& words) {
    static const char* const names[] = {"top", "tail", "below", "side", "belly"};
    std::string name;
    Read(words, name);
    const auto found = std::find(std::begin(names), std::end(names), name);
    Need(found != std::end(names));
    return FishDesign::FinKind(found - names);
}

// The upper lip hangs from corner to corner around the nose, lowest in the middle: a smile from the front
// too. Below it the mouth is open.
void AddSmile(FishDesign& fish, float x, float y, float open) {
    const auto text = [](auto... parts) {
        std::ostringstream path;
        (path << ... << parts);
        return path.str();
    };
    const float middle = y + 0.28f * x;
    const std::string lip = text("M-3 ", middle, " Q", x * 0.35f, ' ', middle - 0.6f, ' ', x, ' ', y);
    if (open > 0) {
        const float below = middle + 1.4f * open;
        fish.marks.push_back(
            {Color(0x6E1434), 0,
             Path(text(lip, " Q", x * 0.6f, ' ', below - 0.4f, " 0 ", below, " L-3 ", below, " Z"))});
        fish.marks.push_back({Color(0xF06A84), 0, Ellipse(0, below - 0.3f * open, x * 0.3f, open * 0.4f)});
    }
    fish.marks.push_back({fish.line, 0, Curve(lip, 1.1f)});
}

const std::map<std::string, void (*)(Words&, FishDesign&)> kLines = {
    {"body",
     [](Words& words, FishDesign& fish) {
         FishDesign::Section s;
         Read(words, s.x, s.top, s.bottom, s.width);
         Need(fish.body.empty() || s.x > fish.body.back().x);
         fish.body.push_back(s);
     }},
    {"round", [](Words& words, FishDesign& fish) { Read(words, fish.noseRounding, fish.tailRounding); }},
    {"spine",
     [](Words& words, FishDesign& fish) {
         Read(words, fish.spineStart, fish.spineStep, fish.spineBones);
         Need(fish.spineBones >= 4 && fish.spineBones <= 6);
     }},
    {"colours",
     [](Words& words, FishDesign& fish) {
         for (Color* color : {&fish.back, &fish.side, &fish.belly}) *color = ReadColor(words);
     }},
    {"line",
     [](Words& words, FishDesign& fish) {
         fish.line = ReadColor(words);
         Read(words, fish.lineWidth);
     }},
    {"scales", [](Words& words, FishDesign& fish) { Read(words, fish.scaleSize, fish.scaleStrength); }},
    {"eye",
     [](Words& words, FishDesign& fish) {
         Read(words, fish.eye.x, fish.eye.y, fish.eyeRadius);
         fish.iris = ReadColor(words);
     }},
    {"gill", [](Words& words, FishDesign& fish) { Read(words, fish.gill); }},
    {"smile",
     [](Words& words, FishDesign& fish) {
         float x, y, open;
         Read(words, x, y, open);
         AddSmile(fish, x, y, open);
     }},
    {"cheek",
     [](Words& words, FishDesign& fish) {
         float x, y, radius;
         Read(words, x, y, radius);
         fish.marks.push_back({Color(0xFF5A7A, 0.5f), radius * 0.35f, Ellipse(x, y, radius, radius * 0.7f)});
     }},
    {"fill",
     [](Words& words, FishDesign& fish) {
         FishDesign::Mark mark{ReadColor(words), 0, {}};
         Read(words, mark.softness);
         mark.shape = Path(ReadRest(words));
         fish.marks.push_back(mark);
     }},
    {"stroke",
     [](Words& words, FishDesign& fish) {
         const Color color = ReadColor(words);
         float width;
         Read(words, width);
         fish.marks.push_back({color, 0, Curve(ReadRest(words), width)});
     }},
    {"spots",
     [](Words& words, FishDesign& fish) {
         FishDesign::Spots spots{ReadColor(words), 0, 0, 0, 0};
         Read(words, spots.radius, spots.count, spots.from, spots.to);
         fish.spots.push_back(spots);
     }},
    {"spikes", [](Words& words, FishDesign& fish) { Read(words, fish.spikeLength, fish.spikes); }},
    {"fin",
     [](Words& words, FishDesign& fish) {
         const FishDesign::FinKind kind = ReadFinKind(words);
         const Color base = ReadColor(words);
         fish.fins.push_back({kind, base, ReadColor(words), {}, {}});
     }},
    {"root", [](Words& words, FishDesign& fish) { LastFin(fish).root = ReadPoints(words); }},
    {"tip", [](Words& words, FishDesign& fish) { LastFin(fish).tip = ReadPoints(words); }},
};

}  // namespace

FishDesign ReadFishDesign(const std::filesystem::path& file) {
    FishDesign fish;
    fish.name = file.stem().string();
    std::istringstream lines(ReadFile(file));
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        Words words(line);
        std::string what;
        if (!(words >> what) || what[0] == '#') continue;
        try {
            const auto reader = kLines.find(what);
            Need(reader != kLines.end());
            reader->second(words, fish);
        } catch (const std::exception& error) {
            throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": " + error.what());
        }
    }
    const auto isBare = [](const FishDesign::Fin& fin) { return fin.root.empty() || fin.tip.empty(); };
    if (fish.body.size() < 3 || std::any_of(fish.fins.begin(), fish.fins.end(), isBare))
        throw std::runtime_error(file.string() + ": needs a body, and a root and a tip for each fin");
    return fish;
}
