#pragma once

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <iterator>

/// The interface between the image editor and the plug-in. This header is all that they share. All records
/// are plain memory that the editor allocates and keeps valid during a call; tables contain plain functions,
/// any of which can be missing. A status of 0 means success.
namespace host {

using Status = int16_t;

constexpr uint32_t kSignature = '7QXR';

enum Selector : int16_t {
    kAbout = 0,
    kParameters = 1,
    kPrepare = 2,
    kStart = 3,
    kContinue = 4,
    kFinish = 5,
};

enum : Status {
    kSuccess = 0,
    kFailed = 1,
    kUserCanceled = -128,
    kMemoryFull = -108,
    kBadParameter = -50,
    kMissingKey = -1701,
    kWrongType = -1703,
    /// The editor doesn't have the suite or procedure.
    kNoSuchSuite = -1,
};

/// The only function that the plug-in exports. `record` is a FilterRecord, or an AboutRecord for the about
/// selector; `data` points to a word that the plug-in can use to store something between calls.
using EntryProc = void (*)(int16_t selector, void* record, void* data, int16_t* result);
constexpr const char* kEntryName = "EntryFI";

/// A pointer to the pointer to the bytes, which may move when the size changes.
using Handle = char**;
struct Buffer;
struct ChannelPort;

struct Rect16 {
    int16_t top, left, bottom, right;
};
struct Point16 {
    int16_t v, h;
};
struct VRect {
    int32_t top, left, bottom, right;
};
struct VPoint {
    int32_t v, h;
};

enum ImageMode : int16_t {
    kGrayMode = 1,
    kRGBMode = 3,
    kGray16Mode = 10,
    kRGB16Mode = 11,
};

/// The maximum value of 16-bit samples
constexpr int kWhite16 = 32768;

constexpr uint8_t To8Bits(uint32_t sample16)
{
    return uint8_t((sample16 * 255 + kWhite16 / 2) / kWhite16);
}
constexpr uint16_t To16Bits(uint8_t sample)
{
    return uint16_t(sample * kWhite16 / 255);
}

// Procedure tables. A procedure exists if it is within the count and isn't null.

struct HandleProcs {
    int16_t version;
    int16_t count;
    Handle (*newHandle)(uint32_t size);
    void (*dispose)(Handle handle);
    uint32_t (*getSize)(Handle handle);
    Status (*setSize)(Handle handle, uint32_t size);
    char* (*lock)(Handle handle, bool moveHigh);
    void (*unlock)(Handle handle);
    void (*recoverSpace)(uint32_t size);
    void (*disposeRegular)(Handle handle);
};

struct BufferProcs {
    int16_t version;
    int16_t count;
    Status (*allocate)(uint32_t size, Buffer** buffer);
    char* (*lock)(Buffer* buffer, bool moveHigh);
    void (*unlock)(Buffer* buffer);
    void (*free)(Buffer* buffer);
    uint32_t (*space)();
    /// Asks the editor to keep this much memory free.
    Status (*reserve)(uint32_t size);
};

struct ResourceProcs {
    int16_t version;
    int16_t count;
    int16_t (*countResources)(uint32_t type);
    Handle (*get)(uint32_t type, int16_t index);
    void (*remove)(uint32_t type, int16_t index);
    Status (*add)(uint32_t type, Handle data);
};

struct PropertyProcs {
    int16_t version;
    int16_t count;
    Status (*get)(uint32_t propertyClass, uint32_t key, int32_t index, intptr_t* value, Handle* complexValue);
    Status (*set)(uint32_t propertyClass, uint32_t key, int32_t index, intptr_t value, Handle complexValue);
};

/// Properties whose class is the editor's signature.
enum PropertyKey : uint32_t {
    kToolTipsProperty = 'tltp',
    kPlayInProgressProperty = 'plip',
    kTileSizeProperty = 'TSiz',
    kVersionProperty = 'vers',
    /// Big-endian 32-bit volume numbers.
    kScratchVolumesProperty = 'slvs',
    /// 1 suspends the editor's wait cursor, 0 resumes it.
    kWaitCursorProperty = 'wtch',
    kUnicodeTitleProperty = 'unnm',
    kTitleProperty = 'titl',
};

// The document

struct ReadChannelDesc {
    ReadChannelDesc* next;
    ChannelPort* port;
    VRect bounds;
    /// The user has selected this channel.
    bool isTarget;
    const char* name;
    const char16_t* unicodeName;
};

struct ReadLayerDesc {
    int32_t version;
    ReadLayerDesc* next;
    ReadChannelDesc* composite;
    ReadChannelDesc* transparency;
    ReadChannelDesc* layerMask;
    const char* name;
    /// Since version 1
    const char16_t* unicodeName;
};

struct DocumentInfo {
    int32_t version;
    ReadChannelDesc* targetComposite;
    ReadChannelDesc* targetTransparency;
    ReadChannelDesc* targetLayerMask;
    ReadChannelDesc* mergedComposite;
    ReadChannelDesc* mergedTransparency;
    ReadChannelDesc* alphaChannels;
    ReadChannelDesc* selection;
    /// Since version 2
    ReadLayerDesc* layers;
    /// Since version 4
    ReadChannelDesc* filterMask;
};

/// Sizes for documents that exceed 16 bits. Once the plug-in has enabled this, these fields are used instead
/// of those in the filter record.
struct BigDocument {
    int32_t isInUse;
    VPoint imageSize;
    VPoint wholeSize;
    VPoint floatOrigin;
    VRect filterRect;
    VRect inRect;
    VRect outRect;
    VRect maskRect;
};

/// Planar or interleaved samples for the editor to draw.
struct PixelMask {
    PixelMask* next;
    const void* data;
    int32_t rowBytes;
    int32_t columnBytes;
};
struct PixelMap {
    int32_t version;
    VRect bounds;
    int32_t mode;
    int32_t rowBytes;
    int32_t columnBytes;
    int32_t planeBytes;
    const void* base;
    PixelMask* masks;
};

// How a run is scripted

enum PlayMode : int16_t { kPlayWithDialog = 1, kPlaySilent = 2 };

/// A table whose procedures are never called; only the count is used.
struct CountedTable {
    int16_t version;
    int16_t count;
};

/// The parameters and results of a run.
enum RunKey : uint32_t {
    kSourcesKey = 'LxPs',
    kOutputDepthKey = 'LxOD',
    kGhostReferenceKey = 'LxDg',
    /// The response curve's coefficients, which can be passed on from one run to another.
    kResponseCurveKey = 'LxCV',
    kStatusKey = 'LxRS',
    kFloatMapKey = 'LxTp',
    kExposureKey = 'LxEs',
    kGammaKey = 'LxGm',
    kWhiteLuminanceKey = 'LxWL',
};

// Exposures of sources. Both sides compare them, and must arrive at the same order.

/// Converts an f-number to the scale used in the sources' records, where 0 means unknown.
inline double ApertureValue(double fNumber)
{
    const double value = 2 * std::log2(fNumber);
    return value == 0 ? 0.000001 : value;
}

/// The exposure of a source in stops; higher is brighter. Unknown values are 0.
inline double ExposureStops(double time, double aperture, double iso)
{
    double stops = 0;
    if (iso != 0)
        stops += std::log(iso) / std::log(2.0);
    if (time != 0)
        stops += std::log(time) / std::log(2.0);
    if (aperture != 0)
        stops += std::log(90.50966799187809) / std::log(1.4142135623730951) - aperture;
    return stops;
}

// The limits for merging, in stops between the darkest and brightest source. Below them, all exposures count
// as equal; no camera takes photographs of one scene that exceed them.
constexpr double kMinimumRange = 1e-6;
constexpr double kMaximumRange = 60;

/// The toning curve of a result.
enum CurveKey : uint32_t {
    kCurveClass = 'ShpC',
    kCurveNameKey = 'Nm  ',
    kCurvePointsKey = 'Crv ',
    kCurvePointClass = 'CrPt',
    kPointInputKey = 'Hrzn',
    kPointOutputKey = 'Vrtc',
    kPointContinuityKey = 'Cnty',
};

struct DescriptorParameters {
    int16_t version;
    int16_t playMode;
    /// The task. The plug-in replaces it with its result. The editor disposes of both.
    Handle descriptor;
    const CountedTable* readProcs;
    const CountedTable* writeProcs;
};

/// Gives access to suites, which are further procedure tables, by name and version.
struct BasicSuite {
    /// The suite is valid until it has been released as many times as it was acquired.
    Status (*acquire)(const char* name, int32_t version, const void** suite);
    Status (*release)(const char* name, int32_t version);
};

struct AboutRecord {
    void* platformData;
    const BasicSuite* basicSuite;
    void* pluginReference;
};

/// Returns whether the user wants to stop.
using TestAbortProc = bool (*)();
using ProgressProc = void (*)(int32_t done, int32_t total);
using ProcessEventProc = void (*)(void* event);
/// Draws a part of a map with its top left at (x, y) in the context.
using DisplayPixelsProc
    = Status (*)(const PixelMap* map, const VRect* source, int32_t y, int32_t x, void* context);
using AdvanceStateProc = Status (*)();

struct FilterRecord {
    uint32_t hostSignature;
    void* hostProc;
    void* platformData;
    const BasicSuite* basicSuite;
    void* pluginReference;

    TestAbortProc testAbort;
    ProgressProc updateProgress;
    ProcessEventProc processEvent;
    DisplayPixelsProc displayPixels;
    AdvanceStateProc advanceState;
    void* colorServices;

    const HandleProcs* handleProcs;
    const BufferProcs* bufferProcs;
    const ResourceProcs* resourceProcs;
    const PropertyProcs* propertyProcs;
    const CountedTable* imageServicesProcs;
    const CountedTable* channelPortProcs;
    DescriptorParameters* descriptorParameters;
    DocumentInfo* documentInfo;
    BigDocument* bigDocument;

    /// In bytes. The prepare step divides the first one between the editor's buffers and the plug-in.
    uint32_t maxSpace;
    uint32_t bufferSpace;

    int16_t imageMode;
    Point16 imageSize;
    Point16 wholeSize;
    Rect16 filterRect;
    Rect16 inRect;
    Rect16 outRect;
    Rect16 maskRect;
    int16_t inLoPlane, inHiPlane;
    int16_t outLoPlane, outHiPlane;
    /// The data requested by the out rectangle and planes, one plane after another.
    void* outData;
    int32_t outRowBytes;
    int32_t outPlaneBytes;
    /// Pixels per inch, in 16.16 fixed point.
    int32_t imageHRes;
    int32_t imageVRes;

    bool isFloating;
    Point16 floatCoord;
    bool haveMask;
    bool autoMask;
    int16_t filterCase;
    int16_t inTransparencyMasks;
    int16_t outTransparencyMasks;
    uint8_t backColor[4];
    uint8_t foreColor[4];
    int32_t hasICCProfile;
    Handle iccProfile;
    void* monitor;
};

// Suites. They have no header; `unused` entries are procedures that the plug-in never calls.

constexpr const char* kPluginsSuite = "YH Plug-ins Suite";
constexpr int32_t kPluginsSuiteVersion = 4;
constexpr const char* kDescriptorSuite = "df135115-c769-11d0-8079-00c04fd7ec47";
constexpr int32_t kDescriptorSuiteVersion = 3;
constexpr const char* kListSuite = "df135116-c769-11d0-8079-00c04fd7ec47";
constexpr int32_t kListSuiteVersion = 2;
constexpr const char* kReferenceSuite = "df135117-c769-11d0-8079-00c04fd7ec47";
constexpr int32_t kReferenceSuiteVersion = 3;
constexpr const char* kActionControlSuite = "3eb7c480-8797-11d1-8da7-00c04fd5f7ee";
constexpr int32_t kActionControlSuiteVersion = 2;
constexpr const char* kChannelPortsSuite = "Tamrish ChannelPorts Suite for Plug-ins";
constexpr int32_t kChannelPortsSuiteVersion = 3;
constexpr const char* kToningSuite = "HDR Tone mapping Suite for Plug-ins";
constexpr int32_t kToningSuiteVersion = 1;
constexpr const char* kFileListSuite = "Tamrish GetFileList Suite for Plug-ins";
constexpr int32_t kFileListSuiteVersion = 6;
constexpr const char* kHandleSuite = "Tamrish Handle Suite for Plug-ins";
constexpr int32_t kHandleSuiteVersion = 1;
constexpr const char* kProgressSuite = "Tamrish Progress Suite for Plug-ins";
constexpr int32_t kProgressSuiteVersion = 1;
constexpr const char* kZStringSuite = "VS ZString Suite";
constexpr int32_t kZStringSuiteVersion = 1;
constexpr const char* kZStringDictionarySuite = "VS ZString Dictionary Suite";
constexpr int32_t kZStringDictionarySuiteVersion = 1;
constexpr const char* kJorvaneSuite = "OS Direct Jorvane Suite";
constexpr int32_t kJorvaneTextVersion = 3;
constexpr int32_t kJorvanePathVersion = 4;
constexpr const char* kBufferSuite = "Tamrish Buffer Suite for Plug-ins";
constexpr int32_t kBufferSuiteVersion = 1;
constexpr const char* kPaletteSuite = "Tamrish Palette Suite";
constexpr int32_t kPaletteSuiteVersion = 1;
constexpr const char* kUIHooksSuite = "Tamrish UIHooks Suite for Plug-ins";
constexpr const char* kMouseTrackingSuite = "Tamrish Mouse Tracking Suite for Plug-ins";
constexpr const char* kHelpSuite = "Tamrish Help Suite for Plug-ins";

struct Descriptor;
struct List;
struct Reference;
/// A text owned by the editor.
struct ZString;

/// Typed values with four-character keys. Values are copied both when they are stored and when they are
/// retrieved.
struct DescriptorSuite {
    Status (*make)(Descriptor** descriptor);
    Status (*free)(Descriptor* descriptor);
    Status (*getType)(Descriptor* descriptor, uint32_t key, uint32_t* type);
    Status (*getKey)(Descriptor* descriptor, uint32_t index, uint32_t* key);
    Status (*hasKey)(Descriptor* descriptor, uint32_t key, uint8_t* hasKey);
    Status (*getCount)(Descriptor* descriptor, uint32_t* count);
    Status (*isEqual)(Descriptor* descriptor, Descriptor* other, uint8_t* isEqual);
    Status (*erase)(Descriptor* descriptor, uint32_t key);
    Status (*clear)(Descriptor* descriptor);

    Status (*putInteger)(Descriptor* descriptor, uint32_t key, int32_t value);
    Status (*putFloat)(Descriptor* descriptor, uint32_t key, double value);
    Status (*putUnitFloat)(Descriptor* descriptor, uint32_t key, uint32_t unit, double value);
    Status (*putString)(Descriptor* descriptor, uint32_t key, const char* text);
    Status (*putBoolean)(Descriptor* descriptor, uint32_t key, uint8_t value);
    Status (*putList)(Descriptor* descriptor, uint32_t key, List* list);
    Status (*putObject)(Descriptor* descriptor, uint32_t key, uint32_t objectClass, Descriptor* object);
    Status (*putGlobalObject)(Descriptor* descriptor, uint32_t key, uint32_t objectClass, Descriptor* object);
    Status (*putEnumerated)(Descriptor* descriptor, uint32_t key, uint32_t type, uint32_t value);
    Status (*putReference)(Descriptor* descriptor, uint32_t key, Reference* reference);
    Status (*putClass)(Descriptor* descriptor, uint32_t key, uint32_t objectClass);
    Status (*putGlobalClass)(Descriptor* descriptor, uint32_t key, uint32_t objectClass);
    Status (*putAlias)(Descriptor* descriptor, uint32_t key, Handle alias);

    Status (*getInteger)(Descriptor* descriptor, uint32_t key, int32_t* value);
    Status (*getFloat)(Descriptor* descriptor, uint32_t key, double* value);
    Status (*getUnitFloat)(Descriptor* descriptor, uint32_t key, uint32_t* unit, double* value);
    /// Without a terminator.
    Status (*getStringLength)(Descriptor* descriptor, uint32_t key, uint32_t* length);
    /// Writes at most `maximum` bytes, and a terminator only if there is space after the text.
    Status (*getString)(Descriptor* descriptor, uint32_t key, char* text, uint32_t maximum);
    Status (*getBoolean)(Descriptor* descriptor, uint32_t key, uint8_t* value);
    Status (*getList)(Descriptor* descriptor, uint32_t key, List** list);
    Status (*getObject)(Descriptor* descriptor, uint32_t key, uint32_t* objectClass, Descriptor** object);
    Status (*getGlobalObject)(
        Descriptor* descriptor, uint32_t key, uint32_t* objectClass, Descriptor** object);
    Status (*getEnumerated)(Descriptor* descriptor, uint32_t key, uint32_t* type, uint32_t* value);
    Status (*getReference)(Descriptor* descriptor, uint32_t key, Reference** reference);
    Status (*getClass)(Descriptor* descriptor, uint32_t key, uint32_t* objectClass);
    Status (*getGlobalClass)(Descriptor* descriptor, uint32_t key, uint32_t* objectClass);
    Status (*getAlias)(Descriptor* descriptor, uint32_t key, Handle* alias);

    /// The keys are terminated by 0.
    Status (*hasKeys)(Descriptor* descriptor, const uint32_t* keys, uint8_t* hasKeys);
    Status (*putIntegers)(Descriptor* descriptor, uint32_t key, uint32_t count, const int32_t* values);
    Status (*getIntegers)(Descriptor* descriptor, uint32_t key, uint32_t count, int32_t* values);
    /// The flattened copy is independent of the descriptor, and of descriptors created from it.
    Status (*asHandle)(Descriptor* descriptor, Handle* handle);
    Status (*fromHandle)(Handle handle, Descriptor** descriptor);
    Status (*putZString)(Descriptor* descriptor, uint32_t key, ZString* text);
    Status (*getZString)(Descriptor* descriptor, uint32_t key, ZString** text);
    Status (*putData)(Descriptor* descriptor, uint32_t key, int32_t length, const void* data);
    Status (*getDataLength)(Descriptor* descriptor, uint32_t key, int32_t* length);
    Status (*getData)(Descriptor* descriptor, uint32_t key, void* data);
};

/// The same for lists. Indexes start at 0; values are always appended.
struct ListSuite {
    Status (*make)(List** list);
    Status (*free)(List* list);
    Status (*getType)(List* list, uint32_t index, uint32_t* type);
    Status (*getCount)(List* list, uint32_t* count);

    Status (*putInteger)(List* list, int32_t value);
    Status (*putFloat)(List* list, double value);
    Status (*putUnitFloat)(List* list, uint32_t unit, double value);
    Status (*putString)(List* list, const char* text);
    Status (*putBoolean)(List* list, uint8_t value);
    Status (*putList)(List* list, List* value);
    Status (*putObject)(List* list, uint32_t objectClass, Descriptor* object);
    Status (*putGlobalObject)(List* list, uint32_t objectClass, Descriptor* object);
    Status (*putEnumerated)(List* list, uint32_t type, uint32_t value);
    Status (*putReference)(List* list, Reference* reference);
    Status (*putClass)(List* list, uint32_t objectClass);
    Status (*putGlobalClass)(List* list, uint32_t objectClass);
    Status (*putAlias)(List* list, Handle alias);

    Status (*getInteger)(List* list, uint32_t index, int32_t* value);
    Status (*getFloat)(List* list, uint32_t index, double* value);
    Status (*getUnitFloat)(List* list, uint32_t index, uint32_t* unit, double* value);
    Status (*getStringLength)(List* list, uint32_t index, uint32_t* length);
    Status (*getString)(List* list, uint32_t index, char* text, uint32_t maximum);
    Status (*getBoolean)(List* list, uint32_t index, uint8_t* value);
    Status (*getList)(List* list, uint32_t index, List** value);
    Status (*getObject)(List* list, uint32_t index, uint32_t* objectClass, Descriptor** object);
    Status (*getGlobalObject)(List* list, uint32_t index, uint32_t* objectClass, Descriptor** object);
    Status (*getEnumerated)(List* list, uint32_t index, uint32_t* type, uint32_t* value);
    Status (*getReference)(List* list, uint32_t index, Reference** reference);
    Status (*getClass)(List* list, uint32_t index, uint32_t* objectClass);
    Status (*getGlobalClass)(List* list, uint32_t index, uint32_t* objectClass);
    Status (*getAlias)(List* list, uint32_t index, Handle* alias);

    Status (*putIntegers)(List* list, uint32_t count, const int32_t* values);
    Status (*getIntegers)(List* list, uint32_t count, int32_t* values);
    Status (*putData)(List* list, int32_t length, const void* data);
    Status (*getDataLength)(List* list, uint32_t index, int32_t* length);
    Status (*getData)(List* list, uint32_t index, void* data);
    Status (*putZString)(List* list, ZString* text);
    Status (*getZString)(List* list, uint32_t index, ZString** text);
};

struct ActionControlSuite {
    void* unused;
    /// A number for a text. It is always the same, and never a four-character code that is in use.
    Status (*stringToType)(const char* text, uint32_t* type);
};

/// Where to write the samples of a plane. `data` receives the first sample of the rectangle that is read.
struct PixelMemory {
    void* data;
    int32_t rowBits;
    int32_t columnBits;
    int32_t bitOffset;
    int32_t depth;
};

struct Scaling {
    VRect source;
    VRect destination;
};

struct ChannelPortsSuite {
    Status (*countLevels)(ChannelPort* port, int32_t* levels);
    void* unused[8];
    /// Copies the part of the rectangle that the channel covers. Level 0 is full size.
    Status (*readPixels)(ChannelPort* port, int32_t level, VRect* area, const PixelMemory* memory);
    void* unusedToo;
    /// Averages the source over each pixel of the destination, always with 8 bits. Only writes the part of
    /// the rectangle inside the destination, and sets the rectangle to it.
    Status (*readScaledPixels)(
        ChannelPort* port, VRect* area, const Scaling* scaling, const PixelMemory* memory);
};

/// The toning curve, with levels from 0 to 255: a natural cubic spline that is divided by corners, and flat
/// outside its points. The plug-in draws it, and the editor applies it.
struct SplineCurve {
    static constexpr int kMaximumPoints = 16;

    struct Point {
        int32_t output;
        int32_t input;
    };

    int32_t count;
    Point points[kMaximumPoints];
    /// 1 for a smooth knot, 0 for a corner.
    uint8_t continuity[kMaximumPoints];
};
static_assert(sizeof(SplineCurve) == 148);

enum ToningMethod : int32_t {
    kHighlightCompression = 0,
    kExposureAndGamma = 1,
    kEqualizeHistogram = 2,
    kLocalAdaptation = 3,
    /// Keep this last.
    kToningMethodCount,
};

struct ToningVars {
    int32_t method;
    float exposure;
    float gamma;
    /// For Local Adaptation only. The radius is in pixels of the current image.
    float radius;
    float threshold;
    float contrast;
    float vibrance;
    float highlights;
    float detail;
    float saturation;
    float brightness;
    float shallow;
    SplineCurve curve;
    int32_t presetIndex;
    uint8_t deghost;
    uint8_t smooth;
    uint8_t reserved[2];
};
// Other editors rely on this size. A new flag takes a reserved byte; there is no space for another number.
static_assert(sizeof(ToningVars) == 204);

/// A setting that is stored by name, in presets and in results.
template <class Type> struct ToningSetting {
    const char* name;
    Type ToningVars::*field;
    /// The methods that use it. The results of other methods don't contain it.
    std::initializer_list<ToningMethod> methods;

    constexpr bool IsUsedBy(int32_t method) const
    {
        return std::find(methods.begin(), methods.end(), method) != methods.end();
    }
};

constexpr ToningSetting<float> kToningValues[] = {
    { "exposure", &ToningVars::exposure, { kExposureAndGamma } },
    { "gamma", &ToningVars::gamma, { kExposureAndGamma } },
    { "radius", &ToningVars::radius, { kLocalAdaptation } },
    { "threshold", &ToningVars::threshold, { kLocalAdaptation } },
    { "contrast", &ToningVars::contrast, { kLocalAdaptation } },
    { "highlights", &ToningVars::highlights, { kLocalAdaptation } },
    { "detail", &ToningVars::detail, { kLocalAdaptation } },
    { "saturation", &ToningVars::saturation, { kLocalAdaptation } },
    { "vibrance", &ToningVars::vibrance, { kLocalAdaptation } },
    { "brightness", &ToningVars::brightness, { kLocalAdaptation } },
    { "shallow", &ToningVars::shallow, { kLocalAdaptation } },
};

constexpr ToningSetting<uint8_t> kToningFlags[] = {
    { "smooth", &ToningVars::smooth, { kLocalAdaptation } },
    // The merge uses this one, not the toning.
    { "deghost", &ToningVars::deghost, {} },
};
static_assert(std::size(kToningFlags) == offsetof(ToningVars, reserved) - offsetof(ToningVars, deghost),
    "Each flag of ToningVars needs a row in kToningFlags.");

struct ToningSuite {
    void* unused;
    /// Each plane has width × height samples: radiance as input, 8 bits as output.
    Status (*toneMap)(const ToningVars* vars, int32_t width, int32_t height, float* const source[3],
        void* const destination[3]);
    Status (*getDefaults)(ToningVars* vars);
    /// Discards cached data about the previous picture.
    Status (*reset)();
    /// The names are terminated by null and valid until the next call. Until then, indexes refer to this
    /// list.
    Status (*listPresets)(const char* const** names, int32_t* fixedCount);
    Status (*loadPreset)(ToningVars* vars, int32_t index);
    Status (*savePreset)(ToningVars* vars);
    Status (*deletePreset)(int32_t index);
};

/// A file, identified by its absolute path as raw bytes, with a terminator.
struct FileSpecification {
    char path[4096];
};

struct FileListSuite {
    void* unused[3];
    Status (*openURL)(const char* url);
    void* unusedToo[9];
    Status (*getTemporaryFolder)(FileSpecification* folder);
    Status (*getTemporarySpace)(int64_t* bytes);
};

struct PluginsSuite {
    void* unused[8];
    Status (*getPluginFile)(void* pluginReference, FileSpecification* file);
};

struct ZStringSuite {
    void* unused[13];
    Status (*release)(ZString* text);
    void* unusedToo[3];
    /// In UTF-16 units, including the terminator.
    Status (*getLength)(ZString* text, uint32_t* length);
    Status (*copy)(ZString* text, char16_t* units, uint32_t capacity);
};

struct ZStringDictionarySuite {
    void* unused[2];
    Status (*lookUp)(void* pluginReference, const char* key, ZString** text);
};

struct JorvaneSuite {
    void* unused[16];
    /// Converts a length-prefixed text. Returns the number of UTF-16 units written, including the terminator.
    int32_t (*translate)(const uint8_t* text, char16_t* units, int32_t capacity);
    void* unusedToo;
    Status (*pathToAlias)(const char16_t* path, Handle* alias);
    Status (*aliasToPath)(Handle alias, char16_t* path, int32_t capacity);
    Status (*getFileName)(const char16_t* path, char16_t* name, int32_t capacity);
};

struct BufferSuite {
    /// `size` is set to the size that was granted. Returns null if even the minimum isn't available.
    void* (*allocate)(uint32_t* size, uint32_t minimum);
    void (*dispose)(void** block);
};

struct PaletteSuite {
    Status (*setHidden)(int32_t hidden);
};

} // namespace host
