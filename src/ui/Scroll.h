// How far a list, a strip or a map has moved along its way, and what moves it: a finger, the speed that the
// finger leaves behind, a button that turns pages. The window that shows the list hands on the pointer, and
// places everything anew whenever it hears "true":
//
//     void onMouseDown(int x, int y) { scroll.Press(x, y); }
//     void onMouseMove(int x, int y) { if (scroll.Drag(x, y)) OffsetUpdate(); }
//     void ProcessFrame(bool)        { ... if (scroll.ProcessFrame()) OffsetUpdate(); }
//
// A release needs no word, and the wheel moves whatever list is shown. Lengths are pixels, speeds pixels a
// second.
#pragma once

class GeoS;

class Scroll {
public:
    enum Way { ACROSS, DOWN };
    enum Feel {
        STAYS,   // where the finger leaves it
        THROWN,  // glides on, as fast as the whole drag was. A press stops it
        PUSHED,  // glides on: each move adds speed, and a press takes none away
    };
    Scroll(const GeoS& geo, Way way, Feel feel) : geo(geo), way(way), feel(feel) {}

    void SetLength(double content, double opening);  // what there is, and how much of it is seen at once

    void Press(int x, int y, double ratio = 1);  // so far it moves with each pixel of the finger
    bool Drag(int x, int y);
    bool ProcessFrame();

    void MoveTo(double offset);                // at once
    void TurnPage(int direction, int length);  // 1: on, -1: back; two pages a second

    // The press that is on has stopped a moving list. It meant just that, and is no tap.
    bool HasStopped() const { return bStopped; }
    bool IsMoving() const { return bMoving; }  // by itself

    double Offset() const { return offset; }  // 0 at the start, else negative
    double End() const { return end; }        // the offset that shows the end; 0 if everything is seen

private:
    int Along(int x, int y) const { return way == ACROSS ? x : y; }
    double Bounded(double v) const;
    void Glide(double dt);
    void MovePage(double dt);

    const GeoS& geo;
    const Way way;
    const Feel feel;

    double offset = 0, end = 0;
    double shown = 0;  // the offset that the owner knows
    bool bMoving = false, bStopped = false;

    bool bHeld = false;
    int lLock = 0, lLockOffset = 0;  // pointer and offset at the press
    int lLast = 0;                   // pointer at the last move
    double fRatio = 1;
    double fHeldTime = 0;  // seconds

    double fInertia = 0;  // while a thrown list is held, the length of the drag
    int lPage = 0;        // length of the page that is turning; 0 for none
    double page_offset = 0;
};
