// The pictures of everything that lies on the board. Each is painted on 64 x 64 units, two of them clear at
// each side, and at any size: the atlas, the boosters and the signs of the panel show the same things.
#pragma once

#include "art/Picture.h"

inline const Clay kGold{0xB86800, 0xFFC820, 0xFFF8B8, 0.9f};

// Faces. `look` is how far the pupil stands to the right of the middle.
void Eye(Picture& p, float x, float y, float radius, float look = 0);
void Smile(Picture& p, float x, float y, float width, const Color& color = 0x22123C);

// Colours. Each is an animal whose body is the shape that players look for.
void PaintOctopus(Picture& p);    // red, circle
void PaintTurtle(Picture& p);     // green, hexagon
void PaintWhale(Picture& p);      // blue, square
void PaintStarfish(Picture& p);   // yellow, star
void PaintRay(Picture& p);        // purple, diamond
void PaintClownfish(Picture& p);  // orange, triangle
void PaintPearl(Picture& p);      // white, drop

// Blasts: one family in midnight blue, crimson and gold, the stronger the larger
void PaintBomb(Picture& p);
void PaintMine(Picture& p);
void PaintDynamite(Picture& p);
void PaintTorpedo(Picture& p);
void PaintRowBlast(Picture& p);
void PaintColumnBlast(Picture& p);
void PaintPrism(Picture& p);

// Things that are brought down, freed or broken
void PaintGold(Picture& p);
void PaintGoldInCrust(Picture& p);
void PaintFish(Picture& p);
void PaintCrab(Picture& p);
void PaintStartledCrab(Picture& p);
void PaintChest(Picture& p);
void PaintSand(Picture& p);
void PaintPebbles(Picture& p);  // lie on the joined sand
void PaintStone(Picture& p);
void PaintThickStone(Picture& p);
void PaintSeaweed(Picture& p);
void PaintSeaweed2(Picture& p);
void PaintSeaweed3(Picture& p);

// Plates, under the tokens
void PaintPlate(Picture& p);
void PaintDoublePlate(Picture& p);
void PaintCoralPlate(Picture& p);
void PaintHiddenPicture(Picture& p);

// Covers, over the tokens
void PaintChain(Picture& p);
void PaintJelly(Picture& p);
void PaintBox1(Picture& p);
void PaintBox2(Picture& p);
void PaintBox3(Picture& p);
void PaintCloud(Picture& p);
void PaintThickCloud(Picture& p);

// Curiosities of later levels
void PaintOyster(Picture& p);
void PaintOpenOyster(Picture& p);
void PaintOysterPearl(Picture& p);
void PaintBubble(Picture& p);  // a cover, like the barnacles and the ink
void PaintBarnacles(Picture& p);
void PaintThickBarnacles(Picture& p);
void PaintRiddleShell(Picture& p);
void PaintPuffer(Picture& p);
void PaintTiredPuffer(Picture& p);
void PaintHourglass(Picture& p);
void PaintSquid(Picture& p);
void PaintAngrySquid(Picture& p);
void PaintFuriousSquid(Picture& p);
void PaintInk(Picture& p);
void PaintCrabNest(Picture& p);
void PaintSubmarine(Picture& p);
void PaintFizz(Picture& p);
void PaintKraken(Picture& p);  // on 128 x 128 units

// Novelties of the last levels
void PaintCannon(Picture& p);
void PaintLoadedCannon(Picture& p);
void PaintSpeedboat(Picture& p);
void PaintLuckyStar(Picture& p);
void PaintJewelBox(Picture& p);
void PaintLockedJewelBox(Picture& p);
void PaintGhostShip(Picture& p);  // on 128 x 128 units

// Marks on cells
void PaintSelection(Picture& p);
void PaintWayOut(Picture& p);  // of a teleport, seen from below
void PaintWayIn(Picture& p);
void PaintExit(Picture& p);
void PaintSwirls(Picture& p);

// Gifts
void PaintGiftBox(Picture& p);
void PaintOpenGiftBox(Picture& p);
void PaintSoapBubble(Picture& p);  // added to the screen
void PaintCoins(Picture& p);
void PaintGem(Picture& p);
void PaintHarpoonGift(Picture& p);
void PaintEndlessHeart(Picture& p);
