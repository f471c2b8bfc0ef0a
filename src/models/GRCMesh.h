// One model file: its parts and its named points. The library shares it by name, and has it read its bytes on
// a frame after they have arrived.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/DataLoader.h"
#include "models/CLocator.h"
#include "models/Chunk.h"
#include "models/DRCSubObject.h"

struct SubObjectControl;

class GRCMesh : public DataLoadProcessor {
public:
    GRCMesh(GeoS& geo, int handle) : lRCMesh(handle), geo(geo) {}

    // Its pictures lie beside the model, or in a folder of their own.
    void LoadMesh(const std::string& filename, const std::string& texturePath = "");
    void onDataLoad(std::shared_ptr<Bytes> bytes) override;
    void onDataLoad_Phase2(const Bytes& bytes);  // reads it
    void OnInit3D();

    // Callbacks get the model once it has been read: now, or later in the order in which they came.
    using Callback = std::function<void(GRCMesh&)>;
    void PushCallBack(Callback callback);
    void CallOnLoadCallback();

    // Draws all parts, or one, for a placed model whose program and render-state set are bound
    void Render(GMesh& mesh) const;
    bool RenderSubObject(int index, GMesh& mesh, bool bSolidColor = false) const;

    int GetSubobjectIndex(std::string_view attribute, std::string_view value) const;  // -1: none
    const CLocator* GetLocator(std::string_view attribute, std::string_view value, int first = 0) const;

    const int lRCMesh;  // its handle
    std::string sFileName, sSpecialTexturePath;
    bool bChangePngToJpgA = false;  // PNG pictures are read as JPEG ones with a second one for the alpha
    int lReferenceNum = 0;
    bool bGeometryLoaded = false;
    bool bGeometryLoadError = false;        // the file didn't come
    std::shared_ptr<Bytes> LoadedFileData;  // between their arrival and the reading

    int SubObjectsNum = 0;  // as the file counts them: more than there are, when it holds other things too
    std::vector<std::unique_ptr<DRCSubObject>> Subobjects;
    std::vector<CLocator> LocatorsList;

private:
    bool Parse(ByteReader reader);
    bool ReadSubobjects(ByteReader& reader);
    std::string PathOnly() const;  // where its pictures lie

    GeoS& geo;
    std::vector<Callback> onLoadCallback;
};

// The control of the first part whose attribute has this value. Null: no such part, or no control for it.
SubObjectControl* GetSubObjectsControlByAttr(GMesh& mesh, std::string_view attribute, std::string_view value);
