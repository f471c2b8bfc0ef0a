/*
 * Paints cells with value 0 light grey and others black.
 */
#include "editor/WinM3EditorPattern.h"

void WinM3EditorPattern::RenderCells() {
    for (int node = 0; node < int(values.size()); ++node) DrawCell(node, values[node] == 0 ? 0xC0C0C0 : 0);
}
