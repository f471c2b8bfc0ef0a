#pragma once

class Picture;

// The quiet backdrop of all shop pictures, square. Decorations are painted on exactly this one: where a shop
// picture does not differ from it, the game shows the plain backdrop.
void PaintShopBackdrop(Picture& p);
