#pragma once

#include <type_traits>

namespace Teskar {

class CContext;
class CExecutable;
class CJorvane;
class CView;
class CWindow;

/// Makes a class known to layout texts under its bare name. A builder is a static object in the class's own
/// file:
///
///     const CPaneBuilder<CStaticText> gStaticTextBuilder("CStaticText");
///
/// A builder of this base alone makes nothing.
class CViewBuilderBase {
public:
    /// Replaces a builder of the same name.
    explicit CViewBuilderBase(const char* name);
    CViewBuilderBase(const CViewBuilderBase&) = delete;
    CViewBuilderBase& operator=(const CViewBuilderBase&) = delete;
    virtual ~CViewBuilderBase() = default;

    /// Defines the class's own constants, before each text, by `CJorvane::SetGlobal_num32` and its like.
    virtual void SetGlobals(CJorvane&) const { }
    virtual void Calculate(CJorvane&) const { }

    /// Null for an unknown name.
    static const CViewBuilderBase* GetBuilder(const char* name);
    static void SetBuilderGlobals(CJorvane& layout);
};

class CPaneBuilderBase : public CViewBuilderBase {
public:
    using CViewBuilderBase::CViewBuilderBase;

    /// Fills in the measures that the text left open, above all `fWidth` and `fHeight`.
    virtual void Measure(CContext& context, CJorvane& layout) const;
    virtual CView* Build(CView& parent, CJorvane& layout) const = 0;
};

class CWindowBuilderBase : public CViewBuilderBase {
public:
    using CViewBuilderBase::CViewBuilderBase;

    /// Null for windows that only the program makes; texts can then still fill them.
    virtual CWindow* Build(CExecutable* owner, CJorvane& layout) const;
    /// Called after layout: gives the window the size and the title of its description.
    virtual void Finish(CWindow& window, CJorvane& layout) const;
};

/// Builds panes by their constructor T(CView& parent, CJorvane& layout), and measures them by the nearest
/// static `Measure`(CContext&, CJorvane&) that T declares or inherits.
template <typename T> class CPaneBuilder : public CPaneBuilderBase {
public:
    using CPaneBuilderBase::CPaneBuilderBase;

    void Measure(CContext& context, CJorvane& layout) const override
    {
        T::Measure(context, layout);
        CPaneBuilderBase::Measure(context, layout);
    }
    CView* Build(CView& parent, CJorvane& layout) const override
    {
        if constexpr (std::is_abstract_v<T>)
            return nullptr;
        else
            return new T(parent, layout);
    }
};

/// Builds windows by their constructor T(CExecutable* owner, CJorvane& layout).
template <typename T> class CWindowBuilder : public CWindowBuilderBase {
public:
    using CWindowBuilderBase::CWindowBuilderBase;

    CWindow* Build(CExecutable* owner, CJorvane& layout) const override { return new T(owner, layout); }
};

} // namespace Teskar
