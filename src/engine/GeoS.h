// The engine: one object for a run, made first and handed to everything. It owns what is shared by name
// (programs, render-state sets, files, pictures, textures, models, sounds), remembers the state that the GPU
// holds, draws the frame, plays music, and carries the player's counters and the scene's settings for
// everybody to read.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/CMatrix.h"
#include "engine/Core.h"
#include "engine/DataLoader.h"
#include "engine/GBitmap.h"
#include "engine/GTexture.h"
#include "engine/PlayerState.h"
#include "engine/SceneState.h"
#include "platform/Gpu.h"
#include "platform/Platform.h"
#include "shaders/GShader.h"
#include "shaders/GTech.h"

class AnimationTracks;
class Bones;
class CDictionary;
class CMusicPlayer;
class CSound;
class CSoundGroup;
class FontSdf;
class GRCMesh;
class OrbitCamera;
class WinG;

enum RoundRectRows : uint32_t {
    ROUND_RECT_RENDER_MASK_TOP = 1,
    ROUND_RECT_RENDER_MASK_CENTER = 2,
    ROUND_RECT_RENDER_MASK_BOTTOM = 4,
    ROUND_RECT_RENDER_MASK_ALL = 0xFFFFFFFF,
};

class GeoS : public PlayerState, public SceneState {
public:
    static GeoS* me;

    GeoS(Platform& platform, std::function<void(int)> onGeoInit);
    ~GeoS();

    Platform& platform;

    // --- The frame
    // -------------------------------------------------------------------------------------------------
    void ProcessFrame();                    // animations, sounds, one queued picture, one model
    void Render(Core* scene, Core* winUI);  // draws and presents
    void SetCover(bool v, bool bMakeScreenShot = false,
                  bool bBlurScreenShot = false);  // a still of the scene instead of it
    bool MakeScreenShot(bool bBlurScreenShot = false);
    bool BlurTexture(GTexture* tex, GTexture* blur_buffer);
    bool Screen2World(double x, double y, double zv, CVector& v) const;  // false outside the screen
    void World2Screen(const CVector& pos, double& x, double& y) const;

    // --- The GPU context
    // -------------------------------------------------------------------------------------------
    void Init3D();
    void onContext3DCreate(Gpu& gpu);  // the first one, and a new one after each loss
    void OnInit3D();
    void SetScissorRect(bool v = false, int x = 0, int y = 0, int w = 0, int h = 0);
    GpuVertexBuffer CreateVertexBuffer(int vertices, int words);
    GpuIndexBuffer CreateIndexBuffer(int indices);
    GpuTexture CreateTexture(int width, int height, bool renderTarget, bool mips);
    void TextureResizeDown();  // out of memory: every picture at half its size, once in a run

    Gpu* context3D = nullptr;  // null before the first context; program constants and draws go straight to it

    // --- Programs and render state: only what differs from the last call reaches the GPU
    // ---------------------------
    GShader* NewShader(std::string_view name);
    GTech* NewTech(std::string_view name);
    bool SetShader(
        GShader* shader = nullptr);       // null: the default program; false: not valid, the old one stays
    void SetTech(GTech* tech = nullptr);  // null: the default set
    void InitTechState();
    void SetCulling(std::string_view sCulling = "back");
    void SetZMode(bool bZWrite = true, std::string_view sZCompareMode = "less");
    void SetStencilReferenceValue(uint32_t referenceValue, uint32_t readMask = 255, uint32_t writeMask = 255);
    void InitTextures();
    void SetTextures(GpuTexture t0 = {}, GpuTexture t1 = {}, GpuTexture t2 = {}, GpuTexture t3 = {});
    void SetTextureAt(int stage, GpuTexture t = {});
    void InitVBuffers();
    void SetVBuffer(int index, GpuVertexBuffer vbuffer, int bufferOffset,
                    int reals);  // same buffer: no call, whatever the rest
    void ClearVBuffers(int offset = 0);

    // --- 2D shapes in pixels from the top left corner
    // --------------------------------------------------------------- The fill stays until it is changed.
    // Colours are 0xAARRGGBB.
    void SetColorFill(uint32_t color);
    void SetTextureFill(GTexture* tex = nullptr, int uv_mode = 0,
                        uint32_t color = 0xFFFFFFFF);  // uv_mode 1: radial
    void SetGradientFill(uint32_t color0, uint32_t color1);
    void SetGradientFill3(uint32_t color0, uint32_t color1, uint32_t color2, double pos0, double pos1,
                          double pos2);
    void SetGradientFill4(uint32_t color0, uint32_t color1, uint32_t color2, uint32_t color3, double pos0,
                          double pos1, double pos2, double pos3);
    void DisplayRectX(double x0, double y0, double width, double height);
    void DisplayRoundRect(double x0, double y0, double width, double height, double round_corner,
                          double round_corner_bottom = 0, uint32_t render_mask = ROUND_RECT_RENDER_MASK_ALL);
    void DisplayCircle(double x0, double y0, double width, double height);
    void DisplayRing(double x0, double y0, double width, double height, double ring_width = 0);
    void DisplayArc(double x0, double y0, double width, double height, double ring_width, double arc);
    // One quad with a program of the caller's, who has bound its textures and set fragment constant 0.
    struct RectUV {
        double u0 = 0, v0 = 0, u1 = 1, v1 = 1;
        bool rotate90 = false;
    };
    void DisplayRect(double x0, double y0, double width, double height, GShader* shader = nullptr,
                     bool bSetUV = false, const RectUV& uv = {}, double fTime = 0, int buffer_w = 0,
                     int buffer_h = 0);

    // --- Files, pictures, textures
    // ----------------------------------------------------------------------------------
    DataLoader* LoadFile(const std::string& filename, DataLoader::Processor processor = nullptr);
    GBitmap* LoadImage(const std::string& name, bool bFullPath = false, int tries = -1,
                       const std::string& fallback = "");
    GTexture* LoadTexture(const std::string& filename, bool bMips = false, bool bFullPath = false,
                          int lConvertSizeToPower2Mode = kPower2Refuse);  // counted: give each back once
    GTexture* NewTexture(const std::string& filename, std::shared_ptr<const Bitmap> bitmap,
                         bool bMips = false, bool bUpdateBitmap = false);
    GTexture* NewRenderTexture(const std::string& filename, int width, int height);
    GTexture* NewTextureFromByteArray(const std::string& filename, std::shared_ptr<Bytes> bytes, int width,
                                      int height);
    void ReleaseTexture(const std::string& filename);
    void ReleaseTexture(GTexture*& texture);  // by its name, and forgets it
    void ClearSequentialLoad();

    // --- Models
    // -----------------------------------------------------------------------------------------------------
    using ModelCallback = std::function<void(GRCMesh&)>;
    int LoadRCMesh(const std::string& filename, ModelCallback callback = nullptr,
                   std::shared_ptr<Bytes> bytes = nullptr,
                   bool bChangePngToJpgA = false);  // the model's handle: its index in RCMeshList
    void ReleaseRCMesh(int handle);
    void AddRCMeshToOnLoadProcessList(GRCMesh* mesh);
    AnimationTracks* LoadAnimation(const std::string& filename);
    Bones* NewBones(const std::string& filename);
    void ReleaseBones(Bones* bones);

    // --- Music and sounds, by file name
    // -------------------------------------------------------------------------------
    void MusicOn(bool v) { bMusic = v; }
    void SoundOn(bool v) { bSound = v; }
    CMusicPlayer* PlayMusic(const std::string& file, double volume = 1, int loops = 1048575);
    void FadeMusic(std::function<void()> callback = nullptr, double time = 2);
    bool IsMusicPlay() const;
    void StopMusic();
    void PlaySound(std::string_view file, int loops = 0, double volume = 1);
    void StopSound(std::string_view file);
    void FadeSound(std::string_view file, double seconds);
    void StopAllSounds();
    CSound* NewRCSound(const std::string& file);
    CSound* GetSound(std::string_view file);

    // --- Input, language, log
    // -------------------------------------------------------------------------------------------
    void onMouseDown(double x, double y);
    void onMouseUp(double x, double y);
    void onMouseMove(double x, double y);
    void onMouseWheel(int delta);
    void OpenSoftKeyboard(bool v, WinG* key_processor = nullptr, const std::string& text = "",
                          int lNameMaxLen = 0);
    void SetLang(const std::string& lang_id, std::function<void()> onUpdate = nullptr);
    void InitFontmap();
    void SetScreenSize(int width, int height);
    void SetLogo(bool v = false, const std::string& filename = "");
    void SetFullScreen(bool v);
    void Log(std::string_view line);     // what went wrong
    void DevLog(std::string_view line);  // for developers of the web builds

    // Settings, made by the entry class
    std::string sDataDir;
    bool bMobile = false;  // fewer tries for each picture
    bool bFontSdfMode = true;
    bool bDevMode = false;
    bool bSelectLanguageOnTutorial = false;
    int lFilesLoadVersion = 62;
    int net_code = 0;
    bool bSequentialImageLoad = false;
    CDictionary* Dict = nullptr;
    bool bLogoMode = false;
    std::string sLogoName;
    std::function<void(std::string_view)> pLogProcessFunc;
    std::function<void(int)> pOnMouseWheel;

    // Screen, in pixels. Every size of the interface is a size on a screen 1080 high times fScreenScale.
    int lWidth = 1280, lHeight = 752;
    int lWidthHalf = 640, lHeightHalf = 376;
    double fAspectRatio = 1;  // height / width
    double fScreenScale = 1;

    // Clock, written at the end of each frame
    double fDeltaTime = 0;  // seconds between the last two frames
    int lDeltaTimeMS = 0;
    double fFPS = 1;
    bool bFPSUpdate = false;  // for one frame a second
    uint32_t dwFrame = 0;

    // Pointer
    bool bLMBOn = false;
    int lCursorX = 0, lCursorY = 0;
    bool bMouseMove = false;

    // Roots and fonts
    std::shared_ptr<WinG> ui;
    std::shared_ptr<Core> scene;
    std::shared_ptr<FontSdf> fmsdf;
    std::unique_ptr<OrbitCamera> Camera;

    // The frame's matrices and statistics
    double fFov = 0.5, fNearZ = 0.1, fFarZ = 2000;
    CMatrix ProjectionMatrix, ViewMatrix, VPMatrix, viewMatrixInv;
    CVector vCameraPos;
    bool bShowCover = false;
    int dwTrianglesRendered = 0, dwObjectsRendered = 0;
    std::string sDriverInfo = "Not initialized";
    bool bTextureRestoreMode = false;
    bool bScissorRect = false;
    struct {
        int x = 0, y = 0, width = 0, height = 0;
    } ScissorRect;

    // Built on every context, shared by everybody who draws quads
    GpuVertexBuffer RectVertexBufferX;  // the unit quad: x, y, z, u, v
    GpuIndexBuffer RectIndexBuffer;     // 0, 1, 2, 0, 2, 3

    // Pictures of the board and the dialogs
    std::string sM3TilesTexture = "interface/tiles35_s.png";
    int lM3TextureTilesU = 16, lM3TextureTilesV = 8;
    double fM3TextureTexelOffsetU = 1.0 / 1024, fM3TextureTexelOffsetV = 1.0 / 512;
    std::string sWinStyleDialog = "interface/window_style_dialog.png";

    // Scroll position and tab of the shop, kept between openings; other lists keep theirs in the same place
    double lAquaShopOffsetX = 0;
    int lAquaShopActiveTab = 0;

    // Registries, in order of request
    std::vector<std::unique_ptr<GShader>> ShadersList;
    std::vector<std::unique_ptr<GTech>> TechList;
    std::vector<std::unique_ptr<GTexture>> TexturesList;
    std::vector<std::unique_ptr<GBitmap>> BitmapsList;
    std::vector<std::unique_ptr<DataLoader>> DataFilesList;
    std::vector<std::unique_ptr<GRCMesh>> RCMeshList;
    std::vector<std::unique_ptr<AnimationTracks>> AnimationList;
    std::vector<std::unique_ptr<Bones>> BonesList;
    std::vector<std::unique_ptr<CSound>> RCSoundLib;
    std::unique_ptr<CMusicPlayer> MusicPlayer;
};

// Small text helpers
std::string Int2String(int val, std::string_view separator_sym = ",");  // 1,500
std::string GetFilenameExtension(std::string_view filename);
std::string DelFilenameExtension(std::string_view filename);
std::string DelFilenamePath(std::string_view filename);
