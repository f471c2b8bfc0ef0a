/*
 * Set stores the name and leaves the building to OnInit3D, which releases the old program first,
 * so the first build and a rebuild in a new context take the same path.
 */
#include "shaders/GShader.h"

#include "shaders/ShaderLibrary.h"

static GShader::QuadConstants QuadConstantsOf(std::string_view name) {
    if (name == "circle") return GShader::EDGE;
    return name == "radial_rays" || name == "win_light" ? GShader::TIME : GShader::NOTHING_MORE;
}

bool GShader::Set(Gpu* gpu, std::string_view name) {
    if (!gpu) return false;
    sName = name;
    OnInit3D(gpu);
    return valid;
}

void GShader::OnInit3D(Gpu* gpu) {
    Release(gpu);
    shaderProgram = CreateLibraryProgram(*gpu, sName);
    valid = bool(shaderProgram);
    quadConstants = QuadConstantsOf(sName);
}

void GShader::Release(Gpu* gpu) {
    if (shaderProgram) gpu->Release(shaderProgram);
    // Emptied so that a second Release finds nothing to give back.
    shaderProgram = {};
}
