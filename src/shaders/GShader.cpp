#include "shaders/GShader.h"

#include "shaders/ShaderLibrary.h"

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
}

void GShader::Release(Gpu* gpu) {
    if (shaderProgram) gpu->Release(shaderProgram);
    shaderProgram = {};
}
