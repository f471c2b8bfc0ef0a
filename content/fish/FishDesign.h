// A kind of fish in a few numbers that a designer can read and change: one text file for each kind, beside
// this source. The fish is drawn from its left side: x runs from the nose (0) to the end of the tail fin
// (100), y down from the middle line of the body. A line begins with what it tells.
//
// Its shape
//     body    0 -9 9 8               the outline at x = 0: upper edge, lower edge, half the thickness
//     round   9 6                    so much of the nose, and of the root of the tail, is rounded off
//     boxy    0.5                    how square it is, seen from the front: 0 round, 1 a box
//     spine   26 13 6                the first bone, just behind the eyes; the length of each; how many
//     spikes  3 90                   all over the body: their length, and how many
//     axis    0,0 20,0 26,30         for an upright fish: the middle line is bent into this one
//     curl    60 5                   ... and winds from x = 60 on, on so many bones
//
// Its face
//     eye     14 -5 6.4 3A9AE0       its middle, its radius, and the colour of the iris
//     lid     0.3 -12                how far it hangs over the eye; its slope, below 0 toward the nose
//     smile   12 5 2                 the corner of the mouth, and how far it is open
//     mouth   12 5 7 2 F08070 1.5    any other: its corner, its height at the nose, how far it is open,
//                                    colour and thickness of the lips
//     cheek   17 5 3                 its middle and its radius
//     gill    25                     where the cover of the gills ends
//
// Its skin
//     colours D63A06 FF7A14 FFC060   back, side, belly
//     line    5A1A0A 0.5             the thin line around the body, and its width
//     scales  3.4 0.12 FFE080        their size, how much they show, and the colour of their rims, if any
//
// What is painted on the body, or below a "fin" line on that fin. First the patterns, then marks and lines
// over each other, then what glows; each kind in the order of its lines.
//     spots   FFE080 1.2 60 -1 1     colour, radius, how many, between which heights (-1 back, 1 belly; on a
//                                    fin 0 root, 1 edge)
//     stripes FFFFFF 6 0.4 90 0.3    colour, distance, the part that it fills, degrees from the middle line,
//                                    and how much they wind: from 1 on they are a maze
//     net     5A1A0A 8 0.2           colour, size of a mesh, how thick the threads are
//     fill    FFFFFF 0.4 M...        colour, softness of its edge, SVG path
//     stroke  5A1A0A 1.2 M...        colour, width, SVG path
//     glow    80FFFF 1.5 M...        light of its own, with a halo so wide
//
// Fins, horns and feelers
//     fin     top FF9426 FFE0A0      which one, colour at its root and at its edge. Others: tail, below,
//                                    belly, side; the last two are pairs
//     root    30,-18 50,-20          where it grows, from front to back
//     tip     34,-30 58,-28          where its rays end, in the same order
//     over    32,-24 54,-26          what they pass half way, when they are bent
//     rays    9 0.6                  how many, and how deep the edge is cut between them
//     rim     5A1A0A 0.8 0.95        a band along the edge: colour, from where to where (0 root, 1 edge)
//     spread  12                     how far its edge leans out; a single fin becomes a pair
//     sway    3                      it hangs loose, on so many bones of its own
//
//     feeler  pair FF8040 FFE0A0 1 0.4   or "single": colour, then radius, at its root and at its end.
//                                    It sways and spreads like a fin; without "sway" it is a horn
//     way     10,4 4,12 10,20        its middle line, from the root on
//     lamp    C0FFF0 4               a glowing ball at its end: colour and radius
//
// Lines that begin with # are remarks.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "art/Picture.h"

struct FishDesign {
    struct Section {
        float x, top, bottom, width;
    };

    struct Spots {
        Color color;
        float radius;
        int count;
        float from, to;
    };
    struct Stripes {
        Color color;
        float distance, share, degrees, winding;
    };
    struct Net {
        Color color;
        float size, thread;
    };
    struct Mark {
        Color color;
        float softness;
        Shape shape;
    };
    struct Coat {
        std::vector<Spots> spots;
        std::vector<Stripes> stripes;
        std::vector<Net> nets;
        std::vector<Mark> marks, lights;
    };

    // The tail and the fins below belong to the spine; the upper ones have bones of their own,
    // and so have the side fins, with which the fish paddles.
    enum FinKind { Top, Tail, Below, Side, Belly };
    struct Fin {
        FinKind kind;
        Color base, edge;
        std::vector<Point> root, tip, over;
        int rays = 0;  // 0: as many as look natural
        float notch = 0;
        Color rim{0, 0, 0, 0};
        float rimFrom = 0, rimTo = 0;
        float spread = 0;
        int swayBones = 0;
        Coat coat;

        bool IsPair() const { return kind == Side || kind == Belly || spread != 0; }
    };
    struct Feeler {
        bool isPair;
        Color base, end;
        float rootRadius, endRadius;
        std::vector<Point> way;
        float spread = 0;
        int swayBones = 0;
        Color lamp;
        float lampRadius = 0;
    };

    std::string name;

    std::vector<Section> body;
    float noseRounding = 10, tailRounding = 4;
    float boxiness = 0;
    float spineStart = 26, spineStep = 13;
    int spineBones = 6;
    float spikeLength = 0;
    int spikes = 0;
    std::vector<Point> axis;  // none: it is straight
    float curlStart = 1000;
    int curlBones = 0;

    Point eye;
    float eyeRadius = 5;
    Color iris;
    float lid = 0, lidSlope = 0;
    float gill = 0;  // 0: there is none to be seen

    Color back, side, belly;
    Color line;
    float lineWidth = 0.9f;
    float scaleSize = 3.4f, scaleStrength = 0;
    Color scaleRim{0, 0, 0, 0};
    Coat coat;

    std::vector<Fin> fins;
    std::vector<Feeler> feelers;
};

// Throws with file and line when a line can't be understood.
FishDesign ReadFishDesign(const std::filesystem::path& file);
