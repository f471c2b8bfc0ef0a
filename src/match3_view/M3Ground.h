// How ground joins: every ground token, or token under a ground cover, is drawn as four quarters that depend
// on the ground beside them. Ground that has begun to break joins nothing.
#pragma once

class M3Board;
struct M3Token;

void DetGroundUV(const M3Board& board, M3Token& token);
