// The engine: one object for a run, made first and handed to everything. It draws the frame, owns what is
// shared by file name (data files, pictures, textures, sounds), and carries what everybody reads: the
// player's counters, the scene's settings, what the screens share. Programs and render state come from
// RenderState, flat shapes from Shapes.
#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/CMatrix.h"
#include "engine/Core.h"
#include "engine/DataLoader.h"
#include "engine/GBitmap.h"
#include "engine/GTexture.h"
#include "engine/InterfaceState.h"
#include "engine/ModelLibrary.h"
#include "engine/PlayerState.h"
#include "engine/RECT.h"
#include "engine/SceneState.h"
#include "engine/Shapes.h"
#include "engine/TextInput.h"
#include "platform/Platform.h"

class CDictionary;
class CMusicPlayer;
class CSound;
class CSoundGroup;
class CollisionBase;
class CollisionBspNodeX;
class CollisionMatrixNode;
class FontSdf;
class Fontmap;
class OrbitCamera;

class GeoS : public Shapes, public PlayerState, public SceneState, public InterfaceState {
public:
    static GeoS* me;

    // onGeoInit is called with 0 after every new GPU context, in logo mode only once the logo was to be seen.
    GeoS(Platform& platform, std::function<void(int)> onGeoInit);
    ~GeoS();

    Platform& platform;

    // --- The frame -----------------------------------------------------------------------------------------
    void ProcessFrame();                    // animations, sounds, one queued picture, one model
    void Render(Core* scene, Core* winUI);  // draws and presents
    // A still of the scene in its place, as long as a large window covers it.
    void SetCover(bool v, bool bMakeScreenShot = false, bool bBlurScreenShot = false);
    bool IsCovered() const;                             // in this frame: what the scene holds stands still
    bool MakeScreenShot(bool bBlurScreenShot = false);  // in the next frame
    bool BlurTexture(GTexture* tex, GTexture* blur_buffer);
    bool RenderLogo();  // a frame with nothing else; false while there is no logo
    bool Screen2World(double x, double y, double zv, CVector& v) const;  // false outside the screen
    void World2Screen(const CVector& pos, double& x, double& y) const;

    // --- The GPU context -----------------------------------------------------------------------------------
    void Init3D();                     // asks for it
    void onContext3DCreate(Gpu& gpu);  // the first one, and a new one after each loss
    void SetScissorRect(bool v = false, int x = 0, int y = 0, int w = 0, int h = 0);
    // When the GPU refuses for the first time, all pictures are halved and it is asked again. None: refused.
    GpuVertexBuffer CreateVertexBuffer(int vertices, int words);
    GpuIndexBuffer CreateIndexBuffer(int indices);
    GpuTexture CreateTexture(int width, int height, bool renderTarget, bool mips);
    void Release3D() { ReleaseShaders(); }
    static void GlearGC() { Core::EmptyBin(); }  // frees what has been closed; between frames only

    // --- Files, pictures, textures -------------------------------------------------------------------------
    DataLoader* LoadFile(const std::string& filename, DataLoader::Processor processor = nullptr);
    // Pictures and textures are shared by name, and go when their last holder lets them go, also while they
    // load. Hold a texture as long as it is to be seen: without a holder it would load anew in each frame.
    [[nodiscard]] std::shared_ptr<GBitmap> LoadImage(const std::string& name, bool bFullPath = false,
                                                     int tries = -1, const std::string& fallback = "");
    void ReleaseImage(const std::string& name);  // whoever asks next has the file read again
    bool HavePicturesCome() const { return SequentialQueue.empty(); }  // but for those from the web
    void ClearSequentialLoad();                                        // the loading screen has ended
    // Null for an empty name.
    [[nodiscard]] std::shared_ptr<GTexture> LoadTexture(
        const std::string& filename, bool bMips = false, bool bFullPath = false,
        int lConvertSizeToPower2Mode = kPower2Refuse,
        const std::string& sAlphaBitmapFile = "",                            // its red becomes the alpha
        int lRetriesNum = -1, const std::string& sErrorImageFallback = "");  // see GBitmap
    [[nodiscard]] std::shared_ptr<GTexture> NewTexture(const std::string& filename,
                                                       std::shared_ptr<const Bitmap> bitmap,
                                                       bool bMips = false, bool bUpdateBitmap = false);
    [[nodiscard]] std::shared_ptr<GTexture> NewRenderTexture(const std::string& filename, int width,
                                                             int height);
    [[nodiscard]] std::shared_ptr<GTexture> NewTextureFromByteArray(const std::string& filename,
                                                                    std::shared_ptr<Bytes> bytes, int width,
                                                                    int height);
    // With mip levels, and for the whole run: an effect is over before its picture could load again.
    GTexture* KeepTexture(const std::string& filename);
    void ReleaseTexture(GTexture& texture);  // a texture calls it when nobody holds it any more
    void DisplayTexturesAsAtlas();           // all of them at an eighth of their size, for developers

    // --- Music and sounds, by file name --------------------------------------------------------------------
    void MusicOn(bool v) { bMusic = v; }
    void SoundOn(bool v) { bSound = v; }
    // While a track plays, it fades out first, also when it is the same one (see bAlwaysCrossfade).
    CMusicPlayer* PlayMusic(const std::string& file, double volume = 1, int loops = 1048575);
    void FadeMusic(std::function<void()> callback = nullptr, double time = 2);
    bool IsMusicPlay() const;
    void StopMusic();
    CSound* NewRCSound(const std::string& file);  // loads it; only such sounds can be played
    CSound* GetSound(std::string_view file);
    void PlaySound(std::string_view file, int loops = 0, double volume = 1);
    void StopSound(std::string_view file);
    void FadeSound(std::string_view file, double seconds);
    void StopAllSounds();

    // --- Input ---------------------------------------------------------------------------------------------
    void onMouseDown(double x, double y);
    void onMouseUp(double x, double y);
    void onMouseMove(double x, double y);
    void onMouseWheel(int delta);
    // A strip at the top of the screen into which the player types. The window gets the whole
    // text after every change and once more when the strip closes: on Enter, on Escape, on a
    // click elsewhere, on deactivation.
    void OpenSoftKeyboard(bool v, Core* key_processor = nullptr, const std::string& text = "",
                          int lNameMaxLen = 0);
    bool IsSoftKeyboardOpen() const { return SoftKeyboardTextField != nullptr; }
    bool OnText(std::string_view typed);  // true: the strip took it
    bool OnKey(StageKey key);
    void OnDeactivate();

    // --- Language, fonts, logo, log ------------------------------------------------------------------------
    void SetLang(const std::string& lang_id, std::function<void()> onUpdate = nullptr);
    void InitFontmap();  // a new font, at the start and for each language
    void SetScreenSize(int width, int height);
    void SetLogo(bool v = false, const std::string& filename = "");
    void SetFullScreen(bool v);
    void Log(std::string_view line);     // what went wrong
    void DevLog(std::string_view line);  // for developers: only with bDevLog

    // Settings, made by the entry class
    std::string sDataDir = Transport::kDataFolder;
    bool bMobile = false;      // fewer tries for each picture
    bool bFontSdfMode = true;  // false: letters drawn once, at one size
    bool bDevMode = false;
    bool bDevLog = false;
    bool bSelectLanguageOnTutorial = false;
    int lFilesLoadVersion = 62;
    int net_code = 0;
    bool bSequentialImageLoad = false;       // pictures load one after the other, but for those from the web
    int lSequentialLoadImagesLoadLimit = 1;  // or so many at a time
    int lSequentialLoadImagesNum = 0, lSequentialLoadImagesLoadedNum = 0;  // asked for so, and done with
    CDictionary* Dict = nullptr;
    bool bLogoMode = false;
    std::string sLogoName;
    std::string sLog;                                       // all that Log was told, a line each
    std::function<void(std::string_view)> pLogProcessFunc;  // gets the lines instead
    std::function<void(int)> pOnMouseWheel;
    int lWheel = 0;  // turned since the last frame, if nobody has taken it there

    // What the engine asks of those above it; the start sets them.
    std::function<void()> pInitFontmap;  // makes the fonts below
    std::function<void(const std::string& lang_id, std::function<void()> onLoaded)> pSwitchDictionary;
    std::function<void(const TextInput&, const RECT& place)> pDrawTextInput;  // white, in the middle

    // Every size of the interface is a size on a screen fScreenScaleRefY pixels high times fScreenScale.
    static constexpr double fScreenScaleRefY = 1080;
    double fScreenScale = 1;
    int lWidthHalf = 640, lHeightHalf = 376;
    double fAspectRatio = 1;                             // height / width
    int lAppScreenWidth = 1200, lAppScreenHeight = 760;  // at the last GPU context
    int defaultWidth = 1200, defaultHeight = 760;        // at the last one that was not full screen

    // Clock, written at the end of each frame
    double fDeltaTime = 0;  // seconds between the last two frames
    int lDeltaTimeMS = 0;
    double fShownTime = 0;  // seconds that somebody has looked at frames: one that took long counts little
    double fFPS = 1;
    bool bFPSUpdate = false;  // for one frame a second
    uint32_t dwFrame = 0;

    // What ray tests cost, for developers
    int dwRays = 0, dwTrianglesRay = 0;  // asked and tested since the last step
    int dwBspSplits = 0;                 // triangles more, if the trees cut those that lie in two cells
    int lDebug1 = 0, lDebug2 = 0;        // models asked, and their triangles, since the last step

    // Pointer
    bool bLMBOn = false;
    int lCursorX = 0, lCursorY = 0;
    bool bMouseMove = false;

    // Roots, fonts, models
    std::shared_ptr<Core> ui;  // the root window
    std::shared_ptr<Core> scene;
    std::shared_ptr<FontSdf> fmsdf;          // with bFontSdfMode; may still be loading
    std::shared_ptr<Fontmap> fm, fm_shadow;  // without, once they have been drawn
    std::unique_ptr<OrbitCamera> Camera;
    bool bCameraLock = false;              // the pointer's moves don't reach the camera
    std::unique_ptr<ModelLibrary> Models;  // null: a run without models

    // Trees over the scene's triangles. A tank has too few of them: nobody builds one, and rays walk `scene`.
    void BuildBsp() {}
    void BuildCollisionMatrix() {}
    std::shared_ptr<CollisionBspNodeX> scene_bsp;
    std::shared_ptr<CollisionMatrixNode> scene_collision_matrix;
    std::shared_ptr<CollisionBase> ground_collision;

    // The frame's matrices, and what is going on
    double fFov = 0.5, fNearZ = 0.1, fFarZ = 2000;
    CMatrix ProjectionMatrix, ViewMatrix, VPMatrix, viewMatrixInv;
    CVector vCameraPos;
    bool bRenderScene = true;
    bool bShowCover = false;
    static constexpr int lScreenShotTextureWidth = 512, lScreenShotTextureHeight = 256;  // the whole view
    // Null: there is no shadow map, and it costs nothing. A render texture of the size above gets the scene
    // as it looks from high above the ground, with soft edges, anew in each frame.
    std::shared_ptr<GTexture> ShadowMapTexture;
    std::string sDriverInfo = "Not initialized";
    bool bTextureRestoreMode = false;  // the frame shows only that textures are being made
    bool bScissorRect = false;
    struct ScissorArea {
        int x = 0, y = 0, width = 0, height = 0;
    } ScissorRect;
    int lVertexBuffersNum = 0, lIndexBuffersNum = 0;  // made so far
    int lHWTexturesNum = 0;                           // there now
    int lForceMip = 0;  // 1 once the GPU was out of memory: every picture at half its size

    // By name. Whoever uses them holds them.
    std::unordered_map<std::string, GTexture*> TexturesList;
    std::unordered_map<std::string, std::weak_ptr<GBitmap>> BitmapsList;  // also some that have gone
    // Held here: for the run what KeepTexture and the loading screen have loaded, and for a while the
    // pictures let go last, so that a dialog opened again shows them at once.
    std::unordered_set<std::shared_ptr<GTexture>> KeptTextures;
    std::vector<std::shared_ptr<GBitmap>> KeptImages;
    std::vector<std::shared_ptr<GBitmap>> RecentImages;
    static constexpr size_t kRecentImagesBytes = 16 << 20;

    // In order of request
    std::vector<std::unique_ptr<DataLoader>> DataFilesList;
    std::vector<std::unique_ptr<CSound>> RCSoundLib;
    std::shared_ptr<CMusicPlayer> MusicPlayer;
    double musicVolume = 1, soundVolume = 1;  // no track and no sound is louder
    bool bAlwaysCrossfade = true;             // false: a new track cuts the old one off

private:
    // Context
    void OnInit3D();
    void TextureResizeDown();
    void StartTextureRestore();
    void ProcessTextureRestoreMode();
    void RenderRestoreMode();
    template <class Create>
    auto CreateOrResizeDown(const char* operation, Create create) -> decltype(create());

    // Frame
    void BuildMatrices();
    void LookFrom(const CMatrix& view);
    void RenderFullScreen(const GTexture& tex);
    void MakeBlurBuffer();
    void RenderScreenShot(Core* scene);
    void RenderShadowMap(Core* scene);
    void DisplayLogo();
    void RenderSoftKeyboard();

    // Textures
    std::shared_ptr<GTexture> FindTexture(const std::string& filename) const;
    std::shared_ptr<GTexture> RegisterTexture(const std::string& filename);
    void MakeFromImages(GTexture& texture);
    void AddRecentImage(const std::shared_ptr<GBitmap>& image);
    void OnLoadImage(GBitmap& image);
    using ImageQueue = std::deque<std::weak_ptr<GBitmap>>;
    void ProcessSequentialLoad(ImageQueue& queue);

    void OnDictLoad();
    void OnCrossFade();

    // Text strip
    RECT SoftKeyboardPlace() const;
    void UpdateSoftKeyboardBuffer();  // hands the text over
    void OnSoftKeyboardDeactivate();  // typing has ended: hands the text over and closes the strip
    void ReleaseTFO();

    std::function<void(int)> pOnGeoInit;
    bool bNeedGeoInitOnLogoRenderOnce = false;
    bool bLogoRenderOnce = false;
    std::shared_ptr<GTexture> DefaultCoverTex;  // the logo
    int ProgressColorsIndex = 0;

    GTech* RectTextureTech = nullptr;
    GShader* RectTextureShader = nullptr;
    GShader* BlurShader = nullptr;
    GShader* WinMeshShader = nullptr;  // at hand for windows that draw a mesh; none does

    bool bMakeScreenShot = false;     // in the next frame
    bool bBlurScreenShot = false;     // that one
    bool bScreenShotBlurred = false;  // the one that there is
    std::shared_ptr<GTexture> ScreenShotTexture, BlurBufferTexture;

    // Pictures that wait for their turn. Those from the web can take long, so they have a queue of their own.
    ImageQueue SequentialQueue, WebSequentialQueue;

    std::unique_ptr<CSoundGroup> SoundGroup;
    // Follows the track that is fading out
    std::string sCrossfadeMusicFile;
    double fCrossfadeMusicVol = 1;
    int iCrossfadeMusicLoops = 1048575;

    std::unique_ptr<TextInput> SoftKeyboardTextField;
    Weak<Core> pSoftKeyboardProcessor;
    std::string sSoftKeyboardBuffer;  // the text last handed over
    std::function<void()> pOnSetLang;
};

// Small text helpers
std::string Int2String(int val, std::string_view separator_sym = ",");  // 1,500
std::string GetFilenameExtension(std::string_view filename);
std::string DelFilenameExtension(std::string_view filename);
std::string DelFilenamePath(std::string_view filename);
