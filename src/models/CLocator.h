// A named point of a model.
#pragma once

#include "models/AttributeList.h"

class CLocator : public AttributeList {
public:
    bool Read(ByteReader& reader);  // false: cut short

    CVector vPos, vAng;
    int lIndex = 0;  // its place among the points of the model
};
