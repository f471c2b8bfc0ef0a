/*
 * Reads a named point's position, angles and attributes, and passes over a parent matrix.
 */
#include "models/CLocator.h"

bool CLocator::Read(ByteReader& reader) {
    vPos = reader.Vector();
    vAng = reader.Vector();
    if (!AttributeList::Read(reader, reader.U32())) return false;
    if (FindAttr("parent") >= 0) reader.Skip(64);  // the matrix of the parent
    return !reader.IsCut();
}
