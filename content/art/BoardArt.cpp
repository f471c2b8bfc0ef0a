/*
 * Hands the builder the pictures of the board: the groups that other functions add, then two
 * barnacle signs, the kraken and the ghost ship.
 */
#include "art/PictureJobs.h"
#include "art/Tokens.h"

void AddTokenAtlas(ContentBuilder& builder);
void AddBoardBack(ContentBuilder& builder);
void AddEffects(ContentBuilder& builder);
void AddPanel(ContentBuilder& builder);

void AddBoardArt(ContentBuilder& builder) {
    AddTokenAtlas(builder);
    AddBoardBack(builder);
    AddEffects(builder);
    AddPanel(builder);
    // Each painter keeps its own copy of isThick, as the loop variable ends with its pass.
    for (const bool isThick : {false, true})
        AddPicture(builder, {isThick ? "tokens/sign_thick_barnacles.png" : "tokens/sign_barnacles.png", 128,
                             128, 64, 64, [isThick](Picture& p) { PaintBarnacleSign(p, isThick); }});
    AddPicture(builder, {"tokens/kraken.png", 256, 256, 128, 128, PaintKraken});
    AddPicture(builder, {"tokens/ghostship.png", 256, 256, 128, 128, PaintGhostShip});
}
