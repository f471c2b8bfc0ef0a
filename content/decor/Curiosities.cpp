// Things that nobody expects on the sea floor.
#include "art/Reef.h"
#include "decor/Decorations.h"
#include "sculpt/Growing.h"

namespace {

// Six painters build small scenes out of solids and draw them into the picture they are given.
// Each fills a Sculpture of its own, body by body: Body names a material, and the Add and Cut
// calls after it shape that body until the next Body. Paint comes once the last body is in place,
// and StreetLamp then lays light over the result through the Sight that Paint returns. The table
// at the end gives each painter the name by which the code in Decorations.cpp finds it. The
// painters share nothing that changes.
const Clay kBluePaint{0x0A2A7A, 0x2A7AD8, 0x9AE4FF, 0.8f}, kSkin{0xB05A4A, 0xFFC09A, 0xFFF0D8, 0.3f};

// He has been waiting for a bite since the garden was flooded.
void Gnome(Picture& p) {
    Sculpture s;
    // His seat
    s.Body(Overgrown(Stone(kReefRock, 18), kMoss, 0.5f, 26))
        .Add(Boulder({0, 8, 0}, {36, 18, 28}, 4))
        .Add(Boulder({38, -1, 12}, {14, 9, 12}, 9), 2);
    // Clothes
    s.Body(Plain(kBluePaint, 18, 0.5f))
        .Add(Egg({0, 46, 0}, {21, 24, 18}))
        .Add(Cone({-12, 30, 10}, {-13, 27, 26}, 8, 7), 3)
        .Add(Cone({12, 30, 10}, {13, 27, 26}, 8, 7), 3)
        .Add(Cone({17, 56, 2}, {27, 46, 20}, 7.5f, 6), 2)
        .Add(Cone({-17, 56, 2}, {-15, 42, 18}, 7.5f, 6), 2);
    // Boots
    s.Body(Plain({0x3A1A10, 0x8A4A2A, 0xE0A070, 0.5f}, 12))
        .Add(Egg({-13, 24, 31}, {8.5f, 7, 12}))
        .Add(Egg({13, 24, 31}, {8.5f, 7, 12}));
    // Face and hands
    s.Body(kSkin)
        .Add(Ball({0, 74, 2}, 15))
        .Add(Ball({0, 73, 18}, 5))
        .Add(Ball({28, 46, 22}, 5))
        .Add(Ball({-14, 42, 21}, 5))
        .Add(Ball({-15, 74, 2}, 4))
        .Add(Ball({15, 74, 2}, 4));
    const Clay white{0x8A90B8, 0xF4F4F8, 0xFFFFFF, 0.2f};
    // Beard, moustache and brows
    s.Body(Plain(white, 8, 0.4f)
               .Carved(1.6f,
                       [](const Vec& q) {
                           // A quarter of the height goes into the noise, so its pattern is
                           // stretched four times along y and the carving runs down the beard like
                           // strands of hair.
                           return Noise({q.x, q.y * 0.25f, q.z}, 4, 2, 6);
                       }))
        .Add(Egg({0, 58, 10}, {14, 19, 11}))
        .Add(Egg({-6, 67, 17}, {7.5f, 3.6f, 4}).Turned(0, 0, 3), 1)
        .Add(Egg({6, 67, 17}, {7.5f, 3.6f, 4}).Turned(0, 0, -3), 1)
        .Add(Egg({-6, 82, 14}, {4, 1.8f, 2.4f}))
        .Add(Egg({6, 82, 14}, {4, 1.8f, 2.4f}));
    // The eyes must break through the face, a ball of 15 around {0, 74, 2}. Their centres lie
    // about 14.1 from its middle, so with a radius of 2.2 they stand out by some 1.3.
    s.Body(kInk).Add(Ball({-5.6f, 77, 14.6f}, 2.2f)).Add(Ball({5.6f, 77, 14.6f}, 2.2f));
    // Hat
    s.Body(Plain(kRedPaint, 18, 0.5f))
        .Add(Lathe(Curved({{0, 0}, {17, 0}, {17.5f, 3}, {13, 16}, {7, 34}, {2.4f, 48}, {0, 49}}))
                 .Turned(-8, 0, -7)
                 .Moved({0, 82, 0}));
    // Rod, line, float and hook
    s.Body(Wood({0x6A4010, 0xC8944A, 0xFFE0A0, 0.4f}, {0.7f, 0.7f, 0.1f}, 8))
        .Add(Tube(Bent({{22, 40, 20}, {46, 66, 24}, {68, 98, 26}, {82, 108, 26}}, 5), 2, 0.8f));
    // The line hangs straight down from the last point of the rod, {82, 108, 26}, to y 26, where
    // the hook begins. The float and its band sit on the same x and z, so if the tip of the rod
    // moves, all of these have to move with it.
    s.Body(Clay{0xA0B8D0, 0xF0F8FF, 0xFFFFFF, 0.6f}).Add(Cone({82, 108, 26}, {82, 26, 26}, 0.5f, 0.5f));
    s.Body(kRedPaint).Add(Ball({82, 58, 26}, 4));
    // The band lies at radius 4.2 around a float of radius 4, so it shows just outside the red
    // ball instead of vanishing in it.
    s.Body(kEnamel).Add(Lathe({{4.2f, 0}, {4.2f, 1.6f}}, 0.4f).Moved({82, 57, 26}));
    s.Body(Metal(kIron, kRust, 10, 0.3f))
        .Add(Tube({{82, 26, 26}, {82, 20, 26}, {79, 17, 26}, {76, 20, 26}}, 1, 0.7f));
    s.Paint(p);
}

void Bathtub(Picture& p) {
    Sculpture s;
    const Matter enamel = Plain(kEnamel, 40, 0.25f);
    // Tub and hollow get the same stretch, which turns round profiles into ovals. At y 50 the
    // radii are 34 and 30, so the wall is 4 * 1.9 = 7.6 thick at the ends and 4.4 at the sides,
    // and the bottom is 6 thick in the middle. The hollow goes on up to y 60, above the edge of
    // the tub, so that the cut leaves the top open.
    const Solid tub =
        Lathe(Curved({{0, 12}, {20, 13}, {29, 24}, {33, 46}, {34, 50}})).Stretched({1.9f, 1, 1.1f});
    const Solid inside =
        Lathe(Curved({{0, 18}, {18, 19}, {26, 28}, {30, 50}, {31, 60}})).Stretched({1.9f, 1, 1.1f});
    s.Body(enamel).Add(tub).Cut(inside, 1);
    std::vector<Vec> rim;
    // Step 40 comes back to the place of step 0, which closes the ring. The radii 64 and 36 follow
    // the upper edge of the tub, 34 * 1.9 = 64.6 by 34 * 1.1 = 37.4, and must be changed along
    // with it.
    for (int i = 0; i <= 40; ++i)
        rim.push_back({std::cos(i * kTurn / 40) * 64, 50, std::sin(i * kTurn / 40) * 36});
    s.Add(Tube(rim, 3.6f, 3.6f), 2);
    // Feet and tap
    s.Body(Metal(kBrass, kPatina, 14, 0.25f));
    // The factors push each foot outwards from its own corner, as the signs of x and z carry
    // through: from x 38 the knee goes to about 44 and the toe to 41, and from -38 to the same
    // places mirrored.
    for (const float x : {-38.f, 38.f})
        for (const float z : {-16.f, 20.f})
            s.Add(Tube(Bent({{x, 18, z}, {x * 1.16f, 10, z * 1.2f}, {x * 1.08f, 0, z * 1.2f}}, 4), 5, 3.4f))
                .Add(Ball({x * 1.1f, 1, z * 1.24f}, 4.6f), 2);
    s.Add(Tube(Bent({{56, 50, -14}, {58, 76, -14}, {46, 84, -10}, {38, 74, -8}}, 6), 3.4f, 3))
        .Add(Cone({50, 66, -14}, {66, 66, -14}, 2.4f, 2.4f))
        .Add(Ball({68, 66, -14}, 4));
    // Foam
    s.Body(Clay{0x7AA8D8, 0xE8FAFF, 0xFFFFFF, 0.8f});
    // A fixed seed gives the same foam each time. The draws are taken in order, so one more or one
    // less in the loop moves the bubbles that follow.
    Dice dice(4);
    for (int i = 0; i < 70; ++i) {
        // The square root spreads the bubbles evenly over the oval. Without it they would crowd in
        // the middle, since the area grows with the square of the distance.
        const float around = dice.Between(0, kTurn), away = std::sqrt(dice.Between(0, 1));
        // The foam is heaped up: its middle lies 9 higher than its edge, at y 59 against 50,
        // before the dice add -2 to 4. The centres reach 54 by 28 at most, within the 57 by 33 of
        // the hollow at y 50.
        const float radius = dice.Between(4, 9.5f), high = 50 + 9 * (1 - away) + dice.Between(-2, 4);
        s.Add(Ball({std::cos(around) * away * 54, high, std::sin(around) * away * 28}, radius));
    }
    const Clay yellow{0xC87400, 0xFFD02A, 0xFFFCB0, 0.85f};
    // Duck
    s.Body(yellow)
        .Add(Egg({-14, 68, 8}, {17, 12, 12}))
        .Add(Cone({-28, 70, 8}, {-36, 78, 8}, 6, 1.5f), 4)
        .Add(Ball({-2, 84, 9}, 10.5f), 3)
        .Add(Egg({-16, 70, 18}, {9, 6, 4}), 1);
    s.Body(Clay{0xB83A00, 0xFF7A1A, 0xFFD08A, 0.7f}).Add(Egg({8, 82, 11}, {6, 2.4f, 4.4f}));
    // The head looks a little aside, so the eyes are not mirror images. Both centres lie just
    // under the skin of the head, 10.3 and 9.5 from its middle at a radius of 10.5, and the rest
    // of each ball stands out.
    s.Body(kInk).Add(Ball({3, 88, 17}, 1.8f)).Add(Ball({5, 88, 4}, 1.8f));
    s.Paint(p);
}

void Gramophone(Picture& p) {
    Sculpture s;
    // Box
    s.Body(Wood({0x3A1208, 0x9A4A22, 0xF0A868, 0.6f}, {1, 0, 0}, 12))
        .Add(Block({0, 15, 0}, {70, 24, 56}, 2))
        .Add(Block({0, 2, 0}, {80, 7, 66}, 2))
        .Add(Block({0, 28, 0}, {76, 5, 62}, 2));
    // Record
    s.Body(kInk).Add(Lathe({{0, 0}, {27, 0}, {27, 2}, {0, 2}}).Moved({-2, 32, 2}));
    // The label starts at the same height as the record but is 2.6 thick instead of 2. Without
    // these extra 0.6 it would be hidden in the black disc.
    s.Body(kRedPaint).Add(Lathe({{0, 0}, {8, 0}, {8, 2.6f}, {0, 2.6f}}).Moved({-2, 32, 2}));
    const Matter brass = Metal(kBrass, kPatina, 30, 0.25f);
    std::vector<Vec> neck =
        Bent({{-14, 38, 8}, {-24, 44, 0}, {-36, 60, -14}, {-28, 82, -16}, {-8, 92, -6}}, 8);
    // Arm and horn
    s.Body(brass).Add(Tube(neck, 2.4f, 6.5f), 1);
    // Both the carving and the horn itself start from {-10, 92, -6}, close to where the neck ends.
    // Whoever moves the horn has to move this point too, or the flutes no longer run out from its
    // throat.
    const auto scallops = [=](const Vec& q) {
        const Vec way = Turned(q - Vec{-10, 92, -6}, 0, 0, 78);
        // Nine waves go round the horn. The number must stay whole, so that the wave meets itself
        // where the angle jumps from half a turn to minus half a turn. The result stays between 0
        // and 1.
        return 0.5f + 0.5f * std::cos(std::atan2(way.x, way.z) * 9);
    };
    // The flutes go into a matter of their own; the plain brass is used again for the needle and
    // the crank.
    Matter horn = Matter(brass).Carved(0.8f, scallops);
    s.Body(horn).Add(Lathe(Curved({{6, 0}, {8, 10}, {13, 24}, {24, 38}, {42, 46}, {46, 46}}), 2)
                         .Turned(0, 0, -66)
                         .Turned(0, -38, 0)
                         .Moved({-10, 92, -6}));
    // Needle and crank
    s.Body(brass)
        .Add(Ball({-13, 37, 9}, 4))
        .Add(Tube({{38, 14, 4}, {50, 14, 4}, {50, 24, 4}}, 1.8f, 1.8f))
        .Add(Ball({50, 26, 4}, 3.4f));
    s.Paint(p);
}

void StreetLamp(Picture& p) {
    Sculpture s;
    const Matter iron = Overgrown(Plain({0x06242A, 0x1E5A58, 0x7AC0B0, 0.6f}, 14, 0.5f), kMoss, 0.15f, 20);
    // Post and lantern
    s.Body(iron)
        .Add(Lathe(Curved(
                 {{15, -4}, {14, 6}, {9, 10}, {8, 20}, {5, 26}, {4, 60}, {3.4f, 120}, {5, 124}, {4, 128}})) +
             Lathe({{0, -4}, {4, -4}, {3, 128}, {0, 128}}))
        .Add(Hoop({0, 30, 0}, 5, 2))
        .Add(Hoop({0, 118, 0}, 4, 2));
    s.Add(Tube(Bent({{-16, 116, 0}, {-8, 112, 0}, {0, 116, 0}, {8, 112, 0}, {16, 116, 0}}, 4), 1.6f, 1.6f))
        .Add(Ball({-17, 116, 0}, 2.4f))
        .Add(Ball({17, 116, 0}, 2.4f));
    for (int i = 0; i < 6; ++i) {
        // The bars lean outwards with the glass and stay just outside it: from 7 to 13 away from
        // the middle, where the glass widens from 6.5 to 12. A wider glass would swallow them.
        const float a = i * kTurn / 6 + 0.26f;
        s.Add(Cone({std::cos(a) * 7, 129, std::sin(a) * 7}, {std::cos(a) * 13, 154, std::sin(a) * 13}, 1, 1));
    }
    s.Add(Lathe({{0, 126}, {9, 126}, {9, 129}, {0, 129}}))
        .Add(Lathe(Curved({{0, 178}, {2, 174}, {5, 168}, {12, 162}, {16, 154}, {16, 152}})) +
             Lathe({{0, 152}, {15, 152}, {4, 168}, {0, 174}}))
        .Add(Ball({0, 179, 0}, 3));
    s.Body(Glowing({0xFFC040, 0xFFE890, 0xFFFFF0, 0.6f}))
        .Add(Lathe({{0, 129}, {6.5f, 129}, {12, 153}, {0, 153}}));
    s.Body(Polyps(kPinkCoral, 2.4f))
        .Add(Grow({30, 0.8f, 0.8f, 0.4f, 1, 2, 2}, {13, -2, 8}, {0.5f, 1, 0.2f}, 12, 3, 5).wood, 1);
    // Halo and Shine need the view that Paint worked out, so they can only follow it. Their place
    // is given in the measures of the sculpture: y 141 is halfway up the glass, which reaches from
    // 129 to 153.
    const Sight sight = s.Paint(p);
    sight.Halo(p, {{0, 141, 0}, 46, Color(0xFFE090, 0.6f)});
    sight.Shine(p, {{0, 141, 0}, 60, Color(0xFFD080, 0.3f)});
}

void RustyRobot(Picture& p) {
    Sculpture s;
    const Matter tin = Overgrown(Metal({0x2A5A7A, 0x7AC0CC, 0xE8FFF8, 0.7f}, kRust, 20, 0.42f), kMoss, 0.25f,
                                 24),
                 joint = Metal(kIron, kRust, 12, 0.5f);
    // Body, head and feet
    s.Body(tin)
        .Add(Block({0, 46, 0}, {48, 46, 34}, 6))
        .Add(Block({0, 92, 2}, {38, 30, 30}, 6))
        .Add(Block({-13, 5, 6}, {18, 14, 28}, 4))
        .Add(Block({13, 5, 6}, {18, 14, 28}, 4));
    // Legs, neck and arms
    s.Body(joint.Carved(1.2f, [](const Vec& q) { return 0.5f + 0.5f * std::cos(q.y * 1.9f + q.x * 0.8f); }))
        .Add(Cone({-13, 8, 0}, {-12, 26, 0}, 6, 6))
        .Add(Cone({13, 8, 0}, {12, 26, 0}, 6, 6))
        .Add(Cone({0, 66, 0}, {0, 80, 0}, 7, 7))
        .Add(Tube(Bent({{26, 60, 0}, {40, 58, 4}, {44, 74, 8}, {40, 90, 10}}, 5), 4.6f, 4.2f))
        .Add(Tube(Bent({{-26, 60, 0}, {-38, 50, 2}, {-40, 30, 8}}, 5), 4.6f, 4.2f));
    // Hands
    s.Body(tin)
        .Add(Hoop({0, 0, 0}, 7, 3).Turned(90, 0, 0).Moved({38, 99, 10}))
        .Cut(Block({38, 108, 10}, {9, 10, 12}))
        .Add(Hoop({0, 0, 0}, 7, 3).Turned(90, 0, 0).Moved({-41, 20, 10}))
        .Cut(Block({-41, 12, 10}, {9, 10, 12}));
    // Rims of the eyes, antenna
    s.Body(joint)
        .Add(Hoop({0, 0, 0}, 7.5f, 2).Turned(90, 0, 0).Moved({-9, 95, 17}))
        .Add(Hoop({0, 0, 0}, 7.5f, 2).Turned(90, 0, 0).Moved({9, 95, 17}))
        .Add(Cone({0, 106, 0}, {3, 122, 0}, 1.4f, 1));
    // One eye still works.
    s.Body(Glowing({0xFFA020, 0xFFE060, 0xFFFFE0, 1})).Add(Egg({-9, 95, 15}, {7, 7, 4}));
    s.Body(kInk).Add(Egg({9, 95, 15}, {7, 7, 4})).Add(Block({0, 83, 17}, {16, 3, 2}, 1));
    // Lamps and buttons
    s.Body(kRedPaint).Add(Ball({3.5f, 124, 0}, 4)).Add(Ball({-12, 54, 17}, 3.6f));
    s.Body(kOldGold).Add(Ball({0, 54, 17}, 3.6f));
    s.Body(kGreenWeed).Add(Ball({12, 54, 17}, 3.6f));
    // Dial
    s.Body(kEnamel).Add(Cone({0, 38, 16}, {0, 38, 18.4f}, 8, 8));
    // The needle floats in front of the dial. The face ends at z 18.4 and the needle, 1 thick to
    // each side of z 19.6, begins at 18.6.
    s.Body(kRedPaint).Add(Cone({0, 38, 19.6f}, {4, 43, 19.6f}, 1, 0.7f));
    s.Paint(p);
}

void GrandPiano(Picture& p) {
    Sculpture s;
    const Clay lacquer{0x04041A, 0x2A1E3A, 0xB0A0D0, 1};
    // The outline as seen from above, with the straight keyboard edge at -28. Laying it flat turns
    // that edge to the front, to z 28, where the keys and the cut for them are.
    const std::vector<Corner> side{{-46, -28}, {46, -28}, {46, 2},   {30, 14}, {14, 24},
                                   {4, 40},    {-12, 50}, {-32, 50}, {-46, 40}};
    // Body and lid come from the same outline, so they always match. To open the lid, it is first
    // moved by 46 so that its left edge lies on the axis, then turned by 38 degrees and moved back
    // onto the body. Turned without that first move, it would swing around its middle.
    const auto flat = [&](float thick) { return Slab(side, thick, 1).Turned(-90, 0, 0); };
    // Body and lid
    s.Body(Overgrown(Plain(lacquer, 30, 0.3f), kMoss, 0.2f, 28))
        .Add(flat(16).Moved({0, 46, 0}))
        .Cut(Block({0, 54, 25}, {80, 14, 14}))
        .Add(flat(3).Moved({46, 0, 0}).Turned(0, 0, 38).Moved({-46, 57, 0}));
    for (const Vec& foot : {Vec{-38, 0, 20}, {38, 0, 20}, {-20, 0, -36}})
        s.Add(Lathe(Curved({{0, -3}, {3, -3}, {4, 4}, {3, 10}, {6, 30}, {6, 40}, {0, 40}})).Moved(foot));
    s.Add(Cone({10, 56, -8}, {18, 92, -8}, 1, 1));
    // Keys
    s.Body(kEnamel).Add(Block({0, 48.5f, 25}, {78, 3, 13}, 0.6f));
    s.Body(kInk);
    // Leaving out places 2 and 6 of every seven gives the groups of two and three black keys. Of
    // the 22 places, 3.5 apart, 16 get a key.
    for (int i = 0; i < 22; ++i)
        if (i % 7 != 2 && i % 7 != 6) s.Add(Block({-36 + i * 3.5f, 51, 22}, {1.9f, 3, 8}, 0.5f));
    // Strings
    s.Body(kOldGold).Add(Block({0, 56, -6}, {70, 1, 36}));
    // Stool
    s.Body(Plain(kRedPaint, 14)).Add(Block({0, 24, 50}, {44, 7, 20}, 3));
    s.Body(lacquer);
    // The legs end at y 22, inside the seat, which begins at 20.5, so no gap can show between
    // them.
    for (const float x : {-18.f, 18.f})
        s.Add(Cone({x, -3, 44}, {x, 22, 44}, 2, 2)).Add(Cone({x, -3, 56}, {x, 22, 56}, 2, 2));
    // The tilt belongs to the whole sculpture and has to be set before Paint.
    s.tilt = 20;
    s.Paint(p);
}

// A name here must agree with a file in db/decor.tsv: "gnome" is looked up as decor/gnome.png. A
// name on one side alone stops the build with an error. The array lives as long as the program, so
// spans and pointers into it stay good.
constexpr Decoration kCuriosities[] = {{"gnome", Gnome},           {"bathtub", Bathtub},
                                       {"gramophone", Gramophone}, {"streetlamp", StreetLamp},
                                       {"robot", RustyRobot},      {"piano", GrandPiano}};

}  // namespace

std::span<const Decoration> Curiosities() {
    return kCuriosities;
}
