#pragma once

#include "foundation/CFlags.h"
#include "foundation/CNumber.h"
#include "foundation/CObjID.h"
#include "foundation/CRect.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace Teskar {

class CBlock;
class CContext;
class CExecutable;
class CExpressionScope;
class CIcon;
class CIconSet;
class CKivGenerator;
class CPane;
class CView;
class CWindow;

/// A measure that the text leaves open.
inline constexpr int32_t kUndefinedMetric = INT32_MIN;

enum class EKivPlacement : int32_t { None, Column, Row, Offscreen };
enum class EKivAlignment : int32_t { None, LeftOrTop, RightOrBottom, Center, Fill, Proportional };

/// The measures of the view that is being measured or made
struct CKivMetrics {
    EKivPlacement fPlacement = EKivPlacement::None;
    EKivAlignment fHorizontal = EKivAlignment::None;
    EKivAlignment fVertical = EKivAlignment::None;
    EKivAlignment fChildHorizontal = EKivAlignment::None;
    EKivAlignment fChildVertical = EKivAlignment::None;
    int32_t fWidth = kUndefinedMetric;
    int32_t fHeight = kUndefinedMetric;
    int32_t fLeft = kUndefinedMetric;
    int32_t fTop = kUndefinedMetric;
    int32_t fRight = kUndefinedMetric;
    int32_t fBottom = kUndefinedMetric;
    int32_t fLeftOffset = kUndefinedMetric;
    int32_t fTopOffset = kUndefinedMetric;
    int32_t fMargin = kUndefinedMetric;
    int32_t fMarginWidth = kUndefinedMetric;
    int32_t fMarginHeight = kUndefinedMetric;
    int32_t fMarginLeft = kUndefinedMetric;
    int32_t fMarginTop = kUndefinedMetric;
    int32_t fMarginRight = kUndefinedMetric;
    int32_t fMarginBottom = kUndefinedMetric;
    int32_t fOutset = kUndefinedMetric;
    int32_t fOutsetWidth = kUndefinedMetric;
    int32_t fOutsetHeight = kUndefinedMetric;
    int32_t fOutsetLeft = kUndefinedMetric;
    int32_t fOutsetTop = kUndefinedMetric;
    int32_t fOutsetRight = kUndefinedMetric;
    int32_t fOutsetBottom = kUndefinedMetric;
    int32_t fCushion = kUndefinedMetric;
    int32_t fCushionX = kUndefinedMetric;
    int32_t fCushionY = kUndefinedMetric;
    int32_t fCushionLeft = kUndefinedMetric;
    int32_t fCushionTop = kUndefinedMetric;
    int32_t fCushionRight = kUndefinedMetric;
    int32_t fCushionBottom = kUndefinedMetric;
    int32_t fSpacing = kUndefinedMetric;
    int32_t fInset = kUndefinedMetric;
    int32_t fTopInset = kUndefinedMetric;
};

/// Makes windows and panes out of layout texts. Whatever is made reads its settings from here: the measures
/// of its view, and its variables by name. The usual settings have functions of their own
/// (LayoutVariables.h).
///
/// A text comes as such, as a block of UTF-8 bytes, or from a 'KIVf' resource of the plug-in, by its name or
/// number. A faulty text throws, and leaves nothing behind of what it made. One layout runs one text at a
/// time: a builder that needs another text takes a layout of its own. A run is an event, so its views may
/// dispose of themselves; null is answered then.
class CJorvane : public CKivMetrics {
public:
    CJorvane();
    CJorvane(const CJorvane&) = delete;
    CJorvane& operator=(const CJorvane&) = delete;
    ~CJorvane();

    // Each answers what the top view became, or null.
    CView* Make(const char* text);
    CView* MakeFromBlock(const CBlock& block);
    CView* MakeFromResourceName(const char* name);
    CView* MakeFromResourceID(int16_t id);

    // The size of a pane, which isn't made; (0, 0) when the text is missing or faulty.
    CPointL MeasurePane(const char* text, CWindow& window, void* clientData);
    CPointL MeasurePaneFromBlock(const CBlock& block, CWindow& window, void* clientData);
    CPointL MeasurePaneFromResourceName(const char* name, CWindow& window, void* clientData);
    CPointL MeasurePaneFromResourceID(int16_t id, CWindow& window, void* clientData);

    CPane* MakePane(const char* text, CView& parent, void* clientData);
    CPane* MakePaneFromBlock(const CBlock& block, CView& parent, void* clientData);
    CPane* MakePaneFromResourceName(const char* name, CView& parent, void* clientData);
    CPane* MakePaneFromResourceID(int16_t id, CView& parent, void* clientData);

    // Fill a window that exists already. The text's top view must be of a window class.
    void BuildWindow(const char* text, CWindow& window);
    void BuildWindowFromBlock(const CBlock& block, CWindow& window);
    void BuildWindowFromResourceName(const char* name, CWindow& window);
    void BuildWindowFromResourceID(int16_t id, CWindow& window);

    // Without an owner the process owns the window.
    CWindow* MakeWindow(const char* text, CExecutable* owner);
    CWindow* MakeWindowFromBlock(const CBlock& block, CExecutable* owner);
    CWindow* MakeWindowFromResourceName(const char* name, CExecutable* owner);
    CWindow* MakeWindowFromResourceID(int16_t id, CExecutable* owner);

    // Make a window, run it until it closes, and dispose of it.
    void RunWindow(const char* text, CExecutable* owner);
    void RunWindowFromBlock(const CBlock& block, CExecutable* owner);
    void RunWindowFromResourceName(const char* name, CExecutable* owner);
    void RunWindowFromResourceID(int16_t id, CExecutable* owner);

    /// What the caller of a pane operation handed over for the constructors of the panes.
    void* ClientData() const { return fTargets.clientData; }

    // The view's variables by name. Find answers whether the name is defined, and otherwise leaves the
    // value; Get answers the given value then. The Global forms read and set what the whole text sees.
    // A text with a key, "$$$/...", comes as it is written.
#define LAYOUT_VALUE(tag, type)                                                                              \
    bool Find_##tag(const char* name, type& value) const;                                                    \
    bool Find(const char* name, type& value) const                                                           \
    {                                                                                                        \
        return Find_##tag(name, value);                                                                      \
    }                                                                                                        \
    type Get_##tag(const char* name, type value) const;                                                      \
    bool FindGlobal_##tag(const char* name, type& value) const;                                              \
    type GetGlobal_##tag(const char* name, type value) const;
#define LAYOUT_VALUE_OR_EMPTY(tag, type)                                                                     \
    LAYOUT_VALUE(tag, type)                                                                                  \
    type Get_##tag(const char* name) const;                                                                  \
    type GetGlobal_##tag(const char* name) const;
#define LAYOUT_VARIABLE(tag, type)                                                                           \
    LAYOUT_VALUE(tag, type)                                                                                  \
    void Set_##tag(const char* name, type value);                                                            \
    void SetGlobal_##tag(const char* name, type value);

#include "layout/LayoutValues.def"

    // The layout language has numbers of its own for placements and alignments.
    static EKivPlacement IntToPlacement(long value);
    static long PlacementToInt(EKivPlacement placement);
    static EKivAlignment IntToAlignment(long value, bool horizontal);
    static long AlignmentToInt(EKivAlignment alignment, bool horizontal);

    void SetDefaultMetrics()
    {
        static_cast<CKivMetrics&>(*this) = {};
    }

private:
    friend class CKivGenerator;

    /// What a run makes its views for
    struct CTargets {
        CExecutable* owner = nullptr;
        CView* parentView = nullptr;
        CWindow* fillWindow = nullptr;
        /// The window in which panes are measured, made by the run or given
        CWindow* window = nullptr;
        CContext* context = nullptr;
        /// Makes the run measure only
        CPointL* measureResult = nullptr;
        void* clientData = nullptr;
    };
    using MakeText = std::function<CView*()>;

    CView* MakeFor(const CTargets& targets, const MakeText& make);
    CView* MakeDescribed(std::string description, const CBlock& block);
    CPointL MeasurePaneBy(const MakeText& make, CWindow& window, void* clientData);
    CPane* MakePaneBy(const MakeText& make, CView& parent, void* clientData);
    void BuildWindowBy(const MakeText& make, CWindow& window);
    CWindow* MakeWindowBy(const MakeText& make, CExecutable* owner);
    void RunWindowBy(const MakeText& make, CExecutable* owner);
    void CheckIsIdle() const;

    std::unique_ptr<CKivGenerator> fGenerator;
    CTargets fTargets;
    /// What is being read, for who has to mend it
    std::string fDescription = "layout text";
};

// The same, each with a layout of its own
CPointL MeasureKivPane(const char* text, CWindow& window, void* clientData);
CPointL MeasureKivPaneFromBlock(const CBlock& block, CWindow& window, void* clientData);
CPointL MeasureKivPaneFromResourceName(const char* name, CWindow& window, void* clientData);
CPointL MeasureKivPaneFromResourceID(int16_t id, CWindow& window, void* clientData);
CPane* MakeKivPane(const char* text, CView& parent, void* clientData);
CPane* MakeKivPaneFromBlock(const CBlock& block, CView& parent, void* clientData);
CPane* MakeKivPaneFromResourceName(const char* name, CView& parent, void* clientData);
CPane* MakeKivPaneFromResourceID(int16_t id, CView& parent, void* clientData);
CWindow* MakeWindow(const char* text, CExecutable* owner);
CWindow* MakeWindowFromBlock(const CBlock& block, CExecutable* owner);
CWindow* MakeWindowFromResourceName(const char* name, CExecutable* owner);
CWindow* MakeWindowFromResourceID(int16_t id, CExecutable* owner);
void RunWindow(const char* text, CExecutable* owner);
void RunWindowFromBlock(const CBlock& block, CExecutable* owner);
void RunWindowFromResourceName(const char* name, CExecutable* owner);
void RunWindowFromResourceID(int16_t id, CExecutable* owner);

} // namespace Teskar
