#pragma once

#include "foundation/text/CString.h"
#include "platform/Status.h"

#include <cstdint>
#include <exception>

namespace Teskar {

/// The base of all exceptions thrown by the framework. It tells the user what couldn't be done (the task) and
/// why (the error), and tells the reporter how prominently to show it.
class CException {
public:
    CException() = default;
    CException(const CException&) = default;
    CException& operator=(const CException&) = default;
    virtual ~CException() = default;

    virtual bool IsSilent() const { return false; }
    virtual bool ShowAlert() const { return true; }

    CString Task() const;
    virtual void GetTask(CString& task) const;
    virtual void SetTask(const CString&) { }
    CString Error() const;
    virtual void GetError(CString& error) const;
    virtual void SetError(const CString&) { }
};

/// A status code of the operating system.
class CSystemError : public CException {
public:
    explicit CSystemError(int32_t code = 0)
        : fCode(code)
    {
    }

    int32_t Code() const { return fCode; }
    void GetError(CString& error) const override;

private:
    int32_t fCode;
};

/// The user cancelled.
class CAbort : public CException {
public:
    CAbort(bool silent, bool showAlert)
        : fSilent(silent)
        , fShowAlert(showAlert)
    {
    }

    bool IsSilent() const override { return fSilent; }
    bool ShowAlert() const override { return fShowAlert; }
    void GetTask(CString& task) const override;
    void GetError(CString& error) const override;

private:
    bool fSilent;
    bool fShowAlert;
};

/// An error with its own message. `char` texts are UTF-8. Constructors with a single text set the error, not
/// the task.
class CError : public CException {
public:
    CError(bool silent, bool showAlert);
    explicit CError(const std::exception& exception);
    CError(const CString& task, const std::exception& exception);
    explicit CError(const CException& exception);
    CError(const CString& task, const CException& exception);
    CError(const CString& task, const CString& error, bool silent, bool showAlert);
    CError(const char* task, const char* error, bool silent, bool showAlert);
    CError(const CString& error, bool silent, bool showAlert);
    CError(const char* error, bool silent, bool showAlert);
    CError(const CError&) = default;
    CError& operator=(const CError&) = default;

    bool IsSilent() const override { return fSilent; }
    bool ShowAlert() const override { return fShowAlert; }
    void GetTask(CString& task) const override { task = fTask; }
    void SetTask(const CString& task) override { fTask = task; }
    void GetError(CString& error) const override { error = fError; }
    void SetError(const CString& error) override { fError = error; }

private:
    CString fTask;
    CString fError;
    bool fSilent = false;
    bool fShowAlert = true;
};

/// A debugging error with its source location. The texts must be literals.
class CDebugError : public CException {
public:
    CDebugError() = default;
    CDebugError(const char* text, const char* file, int32_t line)
        : fText(text)
        , fFile(file)
        , fLine(line)
    {
    }

    void GetTask(CString& task) const override;
    void GetError(CString& error) const override;

private:
    const char* fText = nullptr;
    const char* fFile = nullptr;
    int32_t fLine = 0;
};

// Each throws a CSystemError if its argument indicates an error.
void RSThrow(int32_t code);
void RSThrowNull(const void* pointer);
void RSThrowMemNull(const void* pointer);
void RSThrowResNull(const void* pointer);
void RSThrowResNeg(int16_t value);
void RSThrowQDNull(const void* pointer);

// The same, but writes a line to the debug log first.
void DSThrow(int32_t code, const char* file, int32_t line);
void DSThrowNull(const void* pointer, const char* file, int32_t line);
void DSThrowMemNull(const void* pointer, const char* file, int32_t line);
void DSThrowResNull(const void* pointer, const char* file, int32_t line);
void DSThrowResNeg(int16_t value, const char* file, int32_t line);
void DSThrowQDNull(const void* pointer, const char* file, int32_t line);

/// Writes a line to standard error. Lines from other threads are passed to the main one.
void DebugMessage(const char* text, const char* file, int32_t line, bool thenThrow);

} // namespace Teskar
