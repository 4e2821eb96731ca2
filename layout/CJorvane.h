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

/// A measure that the text doesn't specify.
inline constexpr int32_t kUndefinedMetric = INT32_MIN;

enum class EKivPlacement : int32_t { None, Column, Row, Offscreen };
enum class EKivAlignment : int32_t { None, LeftOrTop, RightOrBottom, Center, Fill, Proportional };

/// The measures of the view that is being measured or created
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

/// Creates windows and panes from layout texts. Their constructors read their settings from here: the
/// measures of the view, and its variables by name. There are functions for the common settings in
/// LayoutVariables.h. A text is passed as a string or a block of UTF-8 bytes, or comes from one of the
/// plug-in's 'KIVf' resources, by name or number. An invalid text throws, and everything it has created is
/// removed. A layout runs one text at a time, so a builder that needs another text uses a separate layout. A
/// run counts as an event, so its views can dispose of themselves; it then returns null.
class CJorvane : public CKivMetrics {
public:
    CJorvane();
    CJorvane(const CJorvane&) = delete;
    CJorvane& operator=(const CJorvane&) = delete;
    ~CJorvane();

    // Each returns the top view, or null.
    CView* Make(const char* text);
    CView* MakeFromBlock(const CBlock& block);
    CView* MakeFromResourceName(const char* name);
    CView* MakeFromResourceID(int16_t id);

    // Returns the size of a pane without creating it; (0, 0) if the text is missing or invalid.
    CPointL MeasurePane(const char* text, CWindow& window, void* clientData);
    CPointL MeasurePaneFromBlock(const CBlock& block, CWindow& window, void* clientData);
    CPointL MeasurePaneFromResourceName(const char* name, CWindow& window, void* clientData);
    CPointL MeasurePaneFromResourceID(int16_t id, CWindow& window, void* clientData);

    CPane* MakePane(const char* text, CView& parent, void* clientData);
    CPane* MakePaneFromBlock(const CBlock& block, CView& parent, void* clientData);
    CPane* MakePaneFromResourceName(const char* name, CView& parent, void* clientData);
    CPane* MakePaneFromResourceID(int16_t id, CView& parent, void* clientData);

    // Fill an existing window. The text's top view must be a window.
    void BuildWindow(const char* text, CWindow& window);
    void BuildWindowFromBlock(const CBlock& block, CWindow& window);
    void BuildWindowFromResourceName(const char* name, CWindow& window);
    void BuildWindowFromResourceID(int16_t id, CWindow& window);

    // If there is no owner, the process owns the window.
    CWindow* MakeWindow(const char* text, CExecutable* owner);
    CWindow* MakeWindowFromBlock(const CBlock& block, CExecutable* owner);
    CWindow* MakeWindowFromResourceName(const char* name, CExecutable* owner);
    CWindow* MakeWindowFromResourceID(int16_t id, CExecutable* owner);

    // Create a window, run it until it closes, and dispose of it.
    void RunWindow(const char* text, CExecutable* owner);
    void RunWindowFromBlock(const CBlock& block, CExecutable* owner);
    void RunWindowFromResourceName(const char* name, CExecutable* owner);
    void RunWindowFromResourceID(int16_t id, CExecutable* owner);

    /// The data that the caller of a pane operation has passed on to the panes' constructors.
    void* ClientData() const { return fTargets.clientData; }

    // The view's variables by name. Find returns whether the name is defined, and leaves the value unchanged
    // if not; Get returns the given value in that case. The Global versions read and set variables of the
    // whole text. A text with a key, "$$$/...", is returned as written.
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

    // The layout language uses different numbers for placements and alignments.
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

    /// What a run creates its views for
    struct CTargets {
        CExecutable* owner = nullptr;
        CView* parentView = nullptr;
        CWindow* fillWindow = nullptr;
        /// The window in which panes are measured, created by the run or passed by the caller
        CWindow* window = nullptr;
        CContext* context = nullptr;
        /// If set, the run only measures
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
    /// What is being read, for error messages
    std::string fDescription = "layout text";
};

// The same functions, each with its own layout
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
