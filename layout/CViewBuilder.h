#pragma once

#include <type_traits>

namespace Teskar {

class CContext;
class CExecutable;
class CJorvane;
class CView;
class CWindow;

/// Makes a class available to layout texts under its unqualified name. A builder is a static object in the
/// class's source file:
///     const CPaneBuilder<CStaticText> gStaticTextBuilder("CStaticText");
/// A builder of this base class creates nothing.
class CViewBuilderBase {
public:
    /// Replaces any builder with the same name.
    explicit CViewBuilderBase(const char* name);
    CViewBuilderBase(const CViewBuilderBase&) = delete;
    CViewBuilderBase& operator=(const CViewBuilderBase&) = delete;
    virtual ~CViewBuilderBase() = default;

    /// Defines the class's constants before each text, using `CJorvane::SetGlobal_num32` and the like.
    virtual void SetGlobals(CJorvane&) const { }
    virtual void Calculate(CJorvane&) const { }

    /// Null for an unknown name.
    static const CViewBuilderBase* GetBuilder(const char* name);
    static void SetBuilderGlobals(CJorvane& layout);
};

class CPaneBuilderBase : public CViewBuilderBase {
public:
    using CViewBuilderBase::CViewBuilderBase;

    /// Fills in the measures that the text doesn't specify, mainly `fWidth` and `fHeight`.
    virtual void Measure(CContext& context, CJorvane& layout) const;
    virtual CView* Build(CView& parent, CJorvane& layout) const = 0;
};

class CWindowBuilderBase : public CViewBuilderBase {
public:
    using CViewBuilderBase::CViewBuilderBase;

    /// Null for windows that only the program can create; texts can still fill them.
    virtual CWindow* Build(CExecutable* owner, CJorvane& layout) const;
    /// Called after layout. Sets the window's size and title from its description.
    virtual void Finish(CWindow& window, CJorvane& layout) const;
};

/// Builds panes with their constructor T(CView& parent, CJorvane& layout), and measures them with the static
/// `Measure`(CContext&, CJorvane&) that T declares or inherits.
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

/// Builds windows with their constructor T(CExecutable* owner, CJorvane& layout).
template <typename T> class CWindowBuilder : public CWindowBuilderBase {
public:
    using CWindowBuilderBase::CWindowBuilderBase;

    CWindow* Build(CExecutable* owner, CJorvane& layout) const override { return new T(owner, layout); }
};

} // namespace Teskar
